#pragma once

#include <iosfwd>

#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Moves bytes from one stream to another.
class StreamUtils {
 public:
  /// To the input's end, through one buffer of so many bytes. A failure is left in the state of its stream.
  static void Copy(std::istream& input, std::ostream& output, int bufferSize);
};

}  // namespace Corvane::Enterprise
