/*
 * Copies chunk by chunk; the last read may fall short and fail, but the bytes it got are still
 * written.
 */
#include "game/platform/util/StreamUtils.h"

#include <istream>
#include <ostream>
#include <vector>

namespace Corvane::Enterprise {

void StreamUtils::Copy(std::istream& input, std::ostream& output, int bufferSize) {
  std::vector<char> buffer(bufferSize);
  while (input.read(buffer.data(), bufferSize).gcount() > 0) output.write(buffer.data(), input.gcount());
}

}  // namespace Corvane::Enterprise
