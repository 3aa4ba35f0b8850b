#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonValue.h"

namespace Bake {

/// Writes into every prop of a template what nobody should write by hand: the lists of its tags, its cached references,
/// its faces and the ids of its tags. A field that is written stays. A prop goes by its "id", else by its object's
/// name, else by `assetName`.
/// Answers the ids that saved worlds will be filed under. Throws BakeError.
std::vector<std::string> FillInProps(Engine::JsonValue& document, const std::string& assetName,
                                     const std::string& file);

}  // namespace Bake
