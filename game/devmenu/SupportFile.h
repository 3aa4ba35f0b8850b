#pragma once

#include <initializer_list>
#include <string>

#include "game/util/Namespaces.h"

namespace Corvane::World {

struct SupportFile {
  std::string Name;
  std::string Bytes;
};

/// Writes files that the letter to support brings along, and names the first on the screen. One that could not be
/// written is reported there instead, and leaves what was there before; then it throws FileError.
void SaveForSupport(std::initializer_list<SupportFile> files);

}  // namespace Corvane::World
