#pragma once

#include <string>

#include "engine/json/JsonValue.h"
#include "tools/bake/Gallery.h"

namespace Bake {

/// Where an object "asks" for values, puts the answers in the place of every "$name" in and below it, and takes
/// questions and answers out. content/README.md has the rules. Throws BakeError.
void PutInAnswers(Engine::JsonValue& document, const std::string& file, Gallery& gallery);

}  // namespace Bake
