#pragma once

#include "engine/math/Gradient.h"
#include "game/util/Namespaces.h"

namespace Corvane::World::GradientUtils {

/// Blends two gradients at `precision` even places, 2 to 8, into `target`, whose memory is used again. The mode is
/// that of the nearer one.
void LerpNonAlloc(const Gradient& a, const Gradient& b, float t, Gradient& target, int precision);

}  // namespace Corvane::World::GradientUtils
