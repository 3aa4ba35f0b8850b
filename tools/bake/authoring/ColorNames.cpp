/*
 * Loads the colour sets into a map from set and display name to GUID, then walks a JSON value to
 * any depth and swaps each string that is exactly such a name.
 */
#include "tools/bake/authoring/ColorNames.h"

#include "tools/bake/Document.h"

namespace Bake {

using Engine::JsonValue;

ColorNames::ColorNames(const std::filesystem::path& root) {
  const std::filesystem::path folder = "catalogs/colors";
  std::error_code noSuchFolder;
  // With the error code, a missing folder gives an empty loop and so no names, not an exception.
  for (const auto& file : std::filesystem::directory_iterator(root / folder, noSuchFolder)) {
    const JsonValue set = ReadDocument(root, folder / file.path().filename());
    for (const JsonValue& color : ItemsOfMember(set, "variations")) {
      _guids.emplace(file.path().stem() / TextOfMember(color, "displayName"), TextOfMember(color, "guid"));
    }
  }
}

void ColorNames::Replace(JsonValue& value) const {
  if (value.IsString()) {
    if (const auto color = _guids.find(value.AsString()); color != _guids.end()) value = color->second;
  } else if (value.IsArray()) {
    for (JsonValue& item : value.Items()) Replace(item);
  } else if (value.IsObject()) {
    for (JsonValue::Entry& member : value.Entries()) Replace(member.Value);
  }
}

}  // namespace Bake
