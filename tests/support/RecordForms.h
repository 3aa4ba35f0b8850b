#pragma once

#include <algorithm>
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

/// Empty when the texts are the same. Else both from the last comma before they part: a whole world is too long to
/// read.
inline std::string FirstDifference(std::string_view text, std::string_view expected) {
  const size_t parting = std::ranges::mismatch(text, expected).in1 - text.begin();
  if (parting == text.size() && text.size() == expected.size()) return "";
  const size_t comma = text.substr(0, parting).rfind(',');
  const size_t begin = comma == text.npos ? 0 : comma + 1;
  const auto show = [begin](std::string_view all) { return std::string(all.substr(begin, 80)); };
  return "at byte " + std::to_string(parting) + ": " + show(text) + "\n            expected: " + show(expected);
}

/// The file holds documents under the names of their types; each must come back byte for byte.
inline void CheckRecordsComeBack(const char* path) {
  const Engine::JsonValue documents = Engine::JsonValue::Parse(Engine::ReadFile(path));
  REQUIRE(!documents.Entries().empty());
  for (const auto& [type, document] : documents.Entries()) {
    CAPTURE(type);
    CHECK(FirstDifference(Rewritten(type, document.ToText()), document.ToText()) == "");
  }
}

}  // namespace Testing
