#pragma once

#include <map>
#include <string>

#include "tools/bake/Source.h"

namespace Bake {

/// Filled-in templates by the ids of their props.
using PropTemplates = std::map<std::string, Source*>;

/// Turns a place's short list of what stands where into a saved game. Throws BakeError.
Engine::JsonValue DescribeSavedGame(const Engine::JsonValue& start, const PropTemplates& props,
                                    const std::string& file);

}  // namespace Bake
