#pragma once

#include <span>
#include <vector>

#include "engine/math/Color.h"

namespace Engine {

/// A colour over the times 0 to 1. Colour and opacity have keys of their own; without keys it is opaque white.
class Gradient {
 public:
  static constexpr size_t MostKeys = 8;

  struct ColorKey {
    float Time = 0;
    Color Value;  // its opacity is not used

    bool operator==(const ColorKey&) const = default;
  };

  struct AlphaKey {
    float Time = 0;
    float Value = 1;

    bool operator==(const AlphaKey&) const = default;
  };

  enum class Mode {
    Blended,
    Stepped,  // each key's value holds for the time up to it
  };

  Gradient() = default;
  /// The keys may come in any order; those beyond `MostKeys` of a kind are left out.
  Gradient(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas, Mode mode = Mode::Blended);

  /// Replaces all keys and uses their memory again. They must be in the order of time, and no more than `MostKeys`.
  void SetKeys(std::span<const ColorKey> colors, std::span<const AlphaKey> alphas, Mode mode);

  Color Evaluate(float time) const;

  const std::vector<ColorKey>& GetColorKeys() const { return _colors; }
  const std::vector<AlphaKey>& GetAlphaKeys() const { return _alphas; }
  Mode GetMode() const { return _mode; }

  bool operator==(const Gradient&) const = default;

 private:
  std::vector<ColorKey> _colors;
  std::vector<AlphaKey> _alphas;
  Mode _mode = Mode::Blended;
};

}  // namespace Engine
