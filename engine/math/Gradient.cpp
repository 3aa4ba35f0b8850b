/*
 * Looks up colour and opacity in two separate key lists and joins the results. The search takes
 * the first key that fits, so both lists must be in the order of time; the constructor sorts them,
 * while `SetKeys` takes them as they come.
 */
#include "engine/math/Gradient.h"

#include <algorithm>

#include "engine/math/Math.h"

namespace Engine {
namespace {

template <class Key>
std::vector<Key> GradientKeysInOrder(std::vector<Key> keys) {
  // Cut before sorting, so the keys dropped are the last ones given, not the latest in time.
  keys.resize(std::min(keys.size(), Gradient::MostKeys));
  std::stable_sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) { return a.Time < b.Time; });
  return keys;
}

template <class Key>
auto GradientValueAt(const std::vector<Key>& keys, float time, Gradient::Mode mode) {
  if (keys.empty()) return Key().Value;

  const auto next = std::find_if(keys.begin(), keys.end(), [time](const Key& key) { return key.Time >= time; });
  if (next == keys.end()) return keys.back().Value;
  // With keys at 0.5 and 1, a stepped gradient gives the first key's value at 0.3 and the second's
  // at 0.6.
  if (next == keys.begin() || mode == Gradient::Mode::Stepped) return next->Value;

  const Key& previous = next[-1];
  return Lerp(previous.Value, next->Value, InverseLerp(previous.Time, next->Time, time));
}

}  // namespace

Gradient::Gradient(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas, Mode mode)
    : _colors(GradientKeysInOrder(std::move(colors))), _alphas(GradientKeysInOrder(std::move(alphas))), _mode(mode) {}

void Gradient::SetKeys(std::span<const ColorKey> colors, std::span<const AlphaKey> alphas, Mode mode) {
  _colors.assign(colors.begin(), colors.end());
  _alphas.assign(alphas.begin(), alphas.end());
  _mode = mode;
}

Color Gradient::Evaluate(float time) const {
  return GradientValueAt(_colors, time, _mode).WithAlpha(GradientValueAt(_alphas, time, _mode));
}

}  // namespace Engine
