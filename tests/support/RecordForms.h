#pragma once

#include <string>
#include <string_view>

#include "engine/device/Files.h"
#include "engine/json/JsonValue.h"
#include "game/serialization/RecordType.h"
#include "tests/support/Test.h"

namespace Testing {

/// What a record of that type makes of the text.
inline std::string Rewritten(std::string_view type, std::string_view json) {
  return Corvane::Enterprise::RecordType::Find(type).Rewrite(json);
}

/// The file holds documents under the names of their types; each must come back byte for byte.
inline void CheckRecordsComeBack(const char* path) {
  const Engine::JsonValue documents = Engine::JsonValue::Parse(Engine::ReadFile(path));
  REQUIRE(!documents.Entries().empty());
  for (const auto& [type, document] : documents.Entries()) {
    CHECK(Rewritten(type, document.ToText()) == document.ToText());
  }
}

}  // namespace Testing
