#pragma once

namespace Engine {

enum class JsonKind { Null, Bool, Number, String, Array, Object };

/// How deep arrays and objects may lie in one another. Whoever reads them recurses, so this guards the stack.
/// A saved prop lies five deeper than the one it rests on.
inline constexpr int MaxJsonDepth = 2048;

}  // namespace Engine
