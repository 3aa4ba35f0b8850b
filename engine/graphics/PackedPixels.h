#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace Engine {

/// How a texture's pixels are shipped and kept: as one gzip stream for each strip of rows. Flat art shrinks to a
/// fiftieth, and a strip can go to the device through a small buffer, so that the whole is never in memory.
class PackedPixels {
 public:
  /// Of rows with four bytes a pixel.
  static std::string Pack(std::string_view bytes, int width);
  /// Strip by strip, from the first row on. Throws ArgumentError for damage, and when they are not so many rows.
  static void Unpack(std::string_view packed, int width, int height,
                     const std::function<void(int firstRow, int rowCount, const uint8_t* bytes)>& take);
  static bool IsPacked(std::string_view bytes) { return bytes.starts_with("\x1F\x8B"); }

 private:
  static constexpr int StripRows = 64;
};

}  // namespace Engine
