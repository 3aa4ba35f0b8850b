#pragma once

#include <string>

#include "engine/core/Ref.h"

namespace Engine {

class JsonValue;
class SceneObject;

/// What `tree` writes: a JSON list with a line for every object.
std::string DescribeObjectTree();

/// A static one adds what its folder knows of an object to the object's line.
struct ObjectTreeDetail {
  using Writer = void (*)(Ref<SceneObject> object, JsonValue& line);

  explicit ObjectTreeDetail(Writer write);
};

}  // namespace Engine
