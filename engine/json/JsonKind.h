#pragma once

namespace Engine {

enum class JsonKind { Null, Bool, Number, String, Array, Object };

/// How deep arrays and objects may lie in one another. Whoever reads them recurses, so this guards the stack.
inline constexpr int MaxJsonDepth = 512;

}  // namespace Engine
