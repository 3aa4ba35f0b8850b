#include "tools/bake/Document.h"

#include <algorithm>

#include "engine/device/Files.h"
#include "tools/bake/BakeError.h"

namespace Bake {

using Engine::JsonValue;

JsonValue ReadDocument(const std::filesystem::path& root, const std::string& file) {
  const std::string text = Engine::ReadFile(root / file);
  try {
    JsonValue document = JsonValue::Parse(text);
    if (!document.IsObject()) throw BakeError(file, "a JSON object is needed");
    return document;
  } catch (const Engine::JsonError& error) {
    const auto line = 1 + std::ranges::count(text.substr(0, error.GetOffset()), '\n');
    throw BakeError(file, "line " + std::to_string(line) + ": " + error.what());
  }
}

}  // namespace Bake
