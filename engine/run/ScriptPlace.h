#pragma once

#include <string>

#include "engine/core/Ref.h"
#include "engine/math/Rect.h"
#include "engine/run/ScriptCommand.h"

namespace Engine {

class SceneObject;

/// Where a script points: at an object, by its name or the end of its path, or at `x,y` in reference pixels.
class ScriptPlace {
 public:
  /// The screen as scripts see it, whatever its size; counted from the bottom left.
  static constexpr Vector2 ReferenceSize{1706, 960};

  /// Throws a ScriptError unless it is a point or exactly one active object.
  static ScriptPlace Take(ScriptWords& words);
  static Ref<SceneObject> TakeObject(ScriptWords& words);

  /// In screen pixels: what a touch layer says, else what the object draws, else its position.
  static Rect GetArea(Ref<SceneObject> object);
  static Vector2 ToReference(Vector2 screenPoint);
  /// "x,y" in reference pixels.
  static std::string Describe(Vector2 screenPoint);

  bool IsObject() const { return _object.IsSet(); }
  /// In screen pixels: the point, or the middle of the object.
  Vector2 GetPoint() const;
  /// The point, or one near the middle at which the object gets a finger. Throws a ScriptError when there is none.
  Vector2 Aim() const;

 private:
  Ref<SceneObject> _object;
  Vector2 _point;
};

}  // namespace Engine
