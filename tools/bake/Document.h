#pragma once

#include <filesystem>
#include <string>

#include "engine/json/JsonValue.h"

namespace Bake {

/// A JSON object out of a file below `root`. Throws BakeError.
Engine::JsonValue ReadDocument(const std::filesystem::path& root, const std::string& file);

/// Empty when the value is no object, or the member is missing or no text.
std::string TextOfMember(const Engine::JsonValue& object, std::string_view key);

/// A field by either of its spellings, `_likeThis` or "likeThis"; null when it is not written.
Engine::JsonValue* FindField(Engine::JsonValue& record, std::string_view name);

/// Records change key by key, unless they become another class. Everything else, lists and calls too, is replaced.
void MergeValue(Engine::JsonValue& value, const Engine::JsonValue& change);

}  // namespace Bake
