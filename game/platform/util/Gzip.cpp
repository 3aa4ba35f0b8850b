/*
 * Wraps the engine's gzip functions. Empty input skips them in both directions, so what was packed
 * from nothing unpacks to nothing again.
 */
#include "game/platform/util/Gzip.h"

#include "engine/device/Gzip.h"

namespace Corvane::Enterprise {

Text Gzip::CompressBytes(const Text& bytes) { return bytes.IsNullOrEmpty() ? bytes : Text(Engine::Gzip(*bytes)); }

Text Gzip::DecompressBytes(const Text& bytes) {
  if (bytes.IsNullOrEmpty()) return bytes;
  std::optional<std::string> unpacked = Gunzip(*bytes);
  if (!unpacked) throw InvalidDataError("The bytes are no gzip stream.");
  return std::move(*unpacked);
}

}  // namespace Corvane::Enterprise
