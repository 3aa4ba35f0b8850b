/*
 * Turns colours into stored bytes and back. RGBA pixels hold the colour multiplied by the opacity,
 * so Set multiplies and Get divides, while a distance picture has one byte, which Get reports as
 * the opacity of white. Both find their bytes through GetOffset, which throws for a place outside.
 */
#include "engine/graphics/Pixels.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Errors.h"

namespace Engine {

Pixels::Pixels(int width, int height, PixelFormat format) : Width(width), Height(height), Format(format) {
  if (width < 0 || height < 0) throw ArgumentError("A picture can't have a negative size");

  Bytes.resize(static_cast<size_t>(width) * height * GetBytesPerPixel());
}

Pixels Pixels::Filled(int width, int height, Color color) {
  Pixels pixels(width, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) pixels.Set(x, y, color);
  }
  return pixels;
}

Color Pixels::Get(int x, int y) const {
  const uint8_t* pixel = &Bytes[GetOffset(x, y)];
  if (Format == PixelFormat::Distance) return Color::FromBytes(255, 255, 255, pixel[0]);
  if (pixel[3] == 0) return Color::Clear;

  const float alpha = pixel[3];
  // The division also brings the bytes to between 0 and 1: a stored 64 with an alpha of 128 gives
  // 0.5.
  return {pixel[0] / alpha, pixel[1] / alpha, pixel[2] / alpha, alpha / 255};
}

void Pixels::Set(int x, int y, Color color) {
  uint8_t* pixel = &Bytes[GetOffset(x, y)];
  if (Format == PixelFormat::Rgba) {
    // The pointer ends on the fourth byte, where the opacity goes; in a distance picture it hasn't
    // left the only one.
    for (float channel : {color.R, color.G, color.B}) *pixel++ = ChannelToByte(channel * color.A);
  }
  *pixel = ChannelToByte(color.A);
}

size_t Pixels::GetOffset(int x, int y) const {
  if (x < 0 || x >= Width || y < 0 || y >= Height) throw OutOfRangeError("The pixel lies outside the picture");

  return (static_cast<size_t>(y) * Width + x) * GetBytesPerPixel();
}

bool AreAlike(Color a, Color b) {
  const Color off = a - b;
  return std::max({std::abs(off.R), std::abs(off.G), std::abs(off.B), std::abs(off.A)}) < 0.02f;
}

}  // namespace Engine
