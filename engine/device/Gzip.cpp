/*
 * Packs and unpacks whole strings with zlib. Both directions point a stream at the input and let
 * GiveStreamRoom supply the output; Gunzip starts from the size that the stream claims and doubles
 * the room while that proves too small.
 */
#include "engine/device/Gzip.h"

#define ZLIB_CONST
#include <zlib.h>

#include <algorithm>
#include <new>

namespace Engine {
namespace {

constexpr int GzipWindowBits = MAX_WBITS + 16;  // 16 asks for the gzip frame
constexpr int GzipMemoryLevel = 8;

z_stream StreamFrom(std::string_view bytes) {
  return {.next_in = reinterpret_cast<const Bytef*>(bytes.data()), .avail_in = static_cast<uInt>(bytes.size())};
}

/// A stream ends with its unpacked size, which is believed as far as packing can go.
size_t GuessUnpackedSize(std::string_view packed) {
  constexpr size_t bestRatio = 1032;
  size_t size = 0;
  // The size is stored lowest byte first, so it is read from the back: the final bytes 00 01 00 00
  // give 256.
  for (size_t back = 1; back <= 4 && back <= packed.size(); ++back)
    size = size << 8 | (packed[packed.size() - back] & 0xFF);
  return std::min(size, packed.size() * bestRatio);
}

// Resizing may move the string, so the output pointer is worked out anew from the bytes written so
// far.
void GiveStreamRoom(z_stream& stream, std::string& output, size_t size) {
  output.resize(size);
  stream.next_out = reinterpret_cast<Bytef*>(output.data()) + stream.total_out;
  stream.avail_out = size - stream.total_out;
}

}  // namespace

std::string Gzip(std::string_view bytes) {
  z_stream stream = StreamFrom(bytes);
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipWindowBits, GzipMemoryLevel, Z_DEFAULT_STRATEGY)) {
    throw std::bad_alloc();
  }

  std::string packed;
  // deflateBound gives room for the worst case, so a single call with Z_FINISH completes the
  // stream.
  GiveStreamRoom(stream, packed, deflateBound(&stream, bytes.size()));
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

std::optional<std::string> Gunzip(std::string_view packed) {
  z_stream stream = StreamFrom(packed);
  if (inflateInit2(&stream, GzipWindowBits) != Z_OK) throw std::bad_alloc();

  std::string bytes;
  int state = Z_OK;
  // The extra 64 keep the room above zero, which doubling could never leave: a guess of 0 tries
  // 64, 128, 256.
  size_t room = std::min(GuessUnpackedSize(packed), LargestUnpackedSize) + 64;
  for (; state == Z_OK && room <= LargestUnpackedSize + 64; room *= 2) {
    GiveStreamRoom(stream, bytes, room);
    state = inflate(&stream, Z_NO_FLUSH);
  }
  bytes.resize(stream.total_out);
  inflateEnd(&stream);

  // Input that ends too early makes inflate stop without progress, which isn't Z_STREAM_END
  // either.
  if (state != Z_STREAM_END) return std::nullopt;
  return bytes;
}

}  // namespace Engine
