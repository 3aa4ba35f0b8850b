/*
 * Turns a share of time into a share of the way along a chosen curve.
 */
#include "engine/ui/Easing.h"

#include "engine/math/Math.h"

namespace Engine {

float Ease(Easing easing, float t) {
  // Makes the ends exact: the exponential curve by itself would begin at 2^-11, not at 0.
  if (t <= 0 || t >= 1) return Clamp01(t);
  const float rest = 1 - t;
  switch (easing) {
    case Easing::OutCubic:
      return 1 - rest * rest * rest;
    case Easing::InOutCubic:
      return t < 0.5f ? 4 * t * t * t : 1 - 4 * rest * rest * rest;
    case Easing::InOutExponential:
      return t < 0.5f ? std::exp2(20 * t - 11) : 1 - std::exp2(20 * rest - 11);
    default:
      return t;
  }
}

}  // namespace Engine
