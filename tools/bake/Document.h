#pragma once

#include <filesystem>
#include <string>

#include "engine/json/JsonValue.h"

namespace Bake {

/// A JSON object out of a file below `root`. Throws BakeError.
Engine::JsonValue ReadDocument(const std::filesystem::path& root, const std::string& file);

}  // namespace Bake
