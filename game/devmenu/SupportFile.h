#pragma once

#include <string>
#include <string_view>

#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

/// Writes a file that the letter to support brings along, and says so on the screen. One that could not be written is
/// reported there too, and leaves what was there before; then it throws FileError.
void SaveForSupport(const std::string& name, std::string_view bytes);

}  // namespace Corvane::World
