/*
 * Packs pixel rows into gzip streams laid end to end, one for each strip, and unpacks them one at
 * a time into a single buffer.
 */
#include "engine/graphics/PackedPixels.h"

#include <libdeflate.h>

#include <memory>
#include <vector>

#include "engine/core/Errors.h"
#include "engine/device/Gzip.h"

namespace Engine {

std::string PackedPixels::Pack(std::string_view bytes, int width) {
  // A width of 100 gives strips of 25600 bytes. The last strip may be shorter: 150 rows make
  // strips of 64, 64 and 22.
  const size_t stripSize = size_t(width) * 4 * StripRows;
  std::string packed;
  for (size_t start = 0; start < bytes.size(); start += stripSize) packed += Gzip(bytes.substr(start, stripSize));
  return packed;
}

// Not by zlib, which takes several times as long over the long runs of one colour.
void PackedPixels::Unpack(std::string_view packed, int width, int height,
                          const std::function<void(int, int, const uint8_t*)>& take) {
  const std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> unpacker(
      libdeflate_alloc_decompressor(), &libdeflate_free_decompressor);
  std::vector<uint8_t> strip(size_t(width) * 4 * std::min(height, StripRows));
  for (int row = 0; row < height; row += StripRows) {
    const int rows = std::min(height - row, StripRows);
    size_t read = 0;
    // Without a place for the output's size, the library demands exactly as many bytes as asked
    // for, so a short strip fails too.
    if (libdeflate_gzip_decompress_ex(unpacker.get(), packed.data(), packed.size(), strip.data(),
                                      size_t(width) * 4 * rows, &read, nullptr) != LIBDEFLATE_SUCCESS)
      throw ArgumentError("The pixels don't fit the picture's size");
    // The next stream begins where this one ended.
    packed.remove_prefix(read);
    // The bytes hold only during the call, as the next strip overwrites them.
    take(row, rows, strip.data());
  }
}

}  // namespace Engine
