#pragma once

#include "engine/math/Color.h"
#include "engine/types/Fields.h"
#include "game/util/Namespaces.h"

namespace Engine {
class ParticleSystem;
}

namespace Corvane::World {

/// A primary and a secondary colour.
class ColorPair : public Record {
 public:
  ColorPair() = default;
  ColorPair(Color primaryColor, Color secondaryColor) : _primaryColor(primaryColor), _secondaryColor(secondaryColor) {}

  /// `t` is held between 0 and 1.
  static ColorPair Lerp(const ColorPair& a, const ColorPair& b, float t);

  Color GetPrimaryColor() const { return _primaryColor; }
  Color GetSecondaryColor() const { return _secondaryColor; }

  /// Each new particle gets a colour between the two.
  void ApplyToParticleSystem(Ref<ParticleSystem> particleSystem) const;

  /// Forgives differences of rounding.
  bool operator==(const ColorPair& other) const;
  /// Exact, as keys need it; channels that are both not a number are equal.
  bool Equals(const ColorPair& other) const;
  /// Goes with Equals.
  size_t GetHashCode() const;

 private:
  Color _primaryColor = Color::Clear;
  Color _secondaryColor = Color::Clear;

  FIELDS(Record, _primaryColor, _secondaryColor)
};

}  // namespace Corvane::World
