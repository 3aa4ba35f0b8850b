/*
 * Mixes, compares and hashes pairs of colours, and passes them to particle systems. Equality comes
 * in two kinds: operator== tolerates small differences, while Equals and GetHashCode work on the
 * same eight exact channels and must change together.
 */
#include "game/data/colors/ColorPair.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/particles/ParticleSystem.h"

namespace Corvane::World {

namespace {

// Sums the squared differences of all four channels. With one channel off by 0.000005 the sum is
// 2.5e-11, which passes; off by 0.00002 it is 4e-10, which doesn't.
bool AreColorsAlike(Color a, Color b) {
  const Color difference = a - b;
  const Color squares = difference * difference;
  return squares.R + squares.G + squares.B + squares.A < 9.99999944e-11f;
}

std::array<float, 8> ChannelsOfPair(const ColorPair& pair) {
  const Color one = pair.GetPrimaryColor();
  const Color other = pair.GetSecondaryColor();
  return {one.R, one.G, one.B, one.A, other.R, other.G, other.B, other.A};
}

}  // namespace

ColorPair ColorPair::Lerp(const ColorPair& a, const ColorPair& b, float t) {
  t = std::clamp(t, 0.0f, 1.0f);
  return {a._primaryColor + (b._primaryColor - a._primaryColor) * t,
          a._secondaryColor + (b._secondaryColor - a._secondaryColor) * t};
}

bool ColorPair::operator==(const ColorPair& other) const {
  return AreColorsAlike(_primaryColor, other._primaryColor) && AreColorsAlike(_secondaryColor, other._secondaryColor);
}

bool ColorPair::Equals(const ColorPair& other) const {
  const auto areEqual = [](float a, float b) { return a == b || (std::isnan(a) && std::isnan(b)); };
  return std::ranges::equal(ChannelsOfPair(*this), ChannelsOfPair(other), areEqual);
}

size_t ColorPair::GetHashCode() const {
  size_t hash = 0;
  // Every NaN counts as 1, because Equals takes them all as equal. Multiplying by 31 makes the
  // order matter, so swapped colours usually hash differently.
  for (float channel : ChannelsOfPair(*this))
    hash = hash * 31 + (std::isnan(channel) ? 1 : std::hash<float>()(channel));
  return hash;
}

void ColorPair::ApplyToParticleSystem(Ref<ParticleSystem> particleSystem) const {
  particleSystem->SetStartColors(_primaryColor, _secondaryColor);
}

REGISTER(ColorPair)

}  // namespace Corvane::World
