/*
 * Samples two gradients at the same times, blends each pair of colours by t and hands the
 * resulting keys to the target.
 */
#include "game/util/GradientUtils.h"

#include <algorithm>
#include <array>

#include "engine/math/Math.h"

namespace Corvane::World::GradientUtils {

void LerpNonAlloc(const Gradient& a, const Gradient& b, float t, Gradient& target, int precision) {
  // At least 2, because the step between keys is 1 / (samples - 1): 5 samples give a step of 0.25,
  // while 1 would divide by zero.
  const int samples = std::clamp<int>(precision, 2, Gradient::MostKeys);
  std::array<Gradient::ColorKey, Gradient::MostKeys> colors;
  std::array<Gradient::AlphaKey, Gradient::MostKeys> alphas;
  for (size_t key = 0; key < Gradient::MostKeys; ++key) {
    const float time = static_cast<float>(key) / static_cast<float>(samples - 1);
    const Color color = Lerp(a.Evaluate(time), b.Evaluate(time), t);
    colors[key] = {time, color};
    alphas[key] = {time, color.A};
  }
  target.SetKeys(colors, alphas, t < 0.5f ? a.GetMode() : b.GetMode());
}

}  // namespace Corvane::World::GradientUtils
