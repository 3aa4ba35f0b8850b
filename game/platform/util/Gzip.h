#pragma once

#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Packs and unpacks bytes. Absent or empty ones come back as they are.
class Gzip {
 public:
  static Text CompressBytes(const Text& bytes);
  /// Throws InvalidDataError for what is no whole gzip stream.
  static Text DecompressBytes(const Text& bytes);
};

}  // namespace Corvane::Enterprise
