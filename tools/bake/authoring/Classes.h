#pragma once

#include <string_view>

#include "engine/json/JsonValue.h"

namespace Bake {

/// Whether the class that a component's "is" names is `base` or derives from it. `base` is a short name.
bool IsKindOf(const Engine::JsonValue& component, std::string_view base);

/// Whether the class that a component's "is" names has an authored field.
bool HasField(const Engine::JsonValue& component, std::string_view field);

}  // namespace Bake
