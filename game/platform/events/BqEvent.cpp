/*
 * Turns a member's number into the text at that position, and throws for a negative number or one
 * past the end.
 */
#include "game/platform/events/BqEvent.h"

namespace Corvane::Enterprise {

const char* ChooseEventText(std::span<const char* const> values, int member) {
  const int count = static_cast<int>(values.size());
  if (member < 0 || member >= count) ThrowOutOfRange(member, count);
  return values[member];
}

}  // namespace Corvane::Enterprise
