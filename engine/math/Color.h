#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Engine {

/// Red, green, blue and opacity from 0 to 1, not premultiplied. Opaque white unless told otherwise.
struct Color {
  float R = 1;
  float G = 1;
  float B = 1;
  float A = 1;

  static const Color White, Black, Clear, Gray, Red, Green, Blue, Yellow, Cyan, Magenta;

  /// Reads "#RRGGBB" or "#RRGGBBAA".
  static std::optional<Color> Parse(std::string_view text);
  static constexpr Color FromBytes(int red, int green, int blue, int alpha = 255) {
    return {red / 255.0f, green / 255.0f, blue / 255.0f, alpha / 255.0f};
  }

  /// "#RRGGBBAA"; channels outside 0 to 1 are cut off.
  std::string ToString() const;
  constexpr Color WithAlpha(float alpha) const { return {R, G, B, alpha}; }

  constexpr bool operator==(const Color&) const = default;
  constexpr Color operator+(const Color& other) const { return {R + other.R, G + other.G, B + other.B, A + other.A}; }
  constexpr Color operator-(const Color& other) const { return {R - other.R, G - other.G, B - other.B, A - other.A}; }
  constexpr Color operator*(const Color& other) const { return {R * other.R, G * other.G, B * other.B, A * other.A}; }
  constexpr Color operator*(float factor) const { return {R * factor, G * factor, B * factor, A * factor}; }
};

inline constexpr Color Color::White{1, 1, 1, 1};
inline constexpr Color Color::Black{0, 0, 0, 1};
inline constexpr Color Color::Clear{0, 0, 0, 0};
inline constexpr Color Color::Gray{0.5f, 0.5f, 0.5f, 1};
inline constexpr Color Color::Red{1, 0, 0, 1};
inline constexpr Color Color::Green{0, 1, 0, 1};
inline constexpr Color Color::Blue{0, 0, 1, 1};
inline constexpr Color Color::Yellow{1, 1, 0, 1};
inline constexpr Color Color::Cyan{0, 1, 1, 1};
inline constexpr Color Color::Magenta{1, 0, 1, 1};

/// A channel as 0 to 255, rounded. What is not a number gives 0.
constexpr unsigned char ChannelToByte(float channel) {
  return channel >= 1 ? 255 : channel > 0 ? static_cast<unsigned char>(channel * 255 + 0.5f) : 0;
}

}  // namespace Engine
