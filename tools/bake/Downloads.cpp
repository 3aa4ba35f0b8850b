/*
 * Reads downloads.json into a Downloads, whose defaults stand for whatever the file leaves out.
 * The folders that authors list become bundle names on the way, and FindReferenceOf later compares
 * against those.
 */
#include "tools/bake/Downloads.h"

#include "engine/json/Json.h"
#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"
#include "tools/bake/Source.h"

namespace Bake {
namespace {

template <class T>
void ReadDownloadSetting(const Engine::JsonValue& value, T& setting) {
  // FromJson works on text, so the value is written out again for it.
  setting = Engine::FromJson<T>(value.ToText());
}

void ReadDownloadSetting(Downloads& downloads, const std::string& key, const Engine::JsonValue& value) {
  if (key == "storageKey") return ReadDownloadSetting(value, downloads.StorageKey);
  if (key == "buildType") return ReadDownloadSetting(value, downloads.BuildType);
  if (key == "usesStorePacks") return ReadDownloadSetting(value, downloads.UsesStorePacks);
  if (key == "references") return ReadDownloadSetting(value, downloads.References);
  if (key == "files") return ReadDownloadSetting(value, downloads.Files);
  // A JsonError, so that the handler in Read puts the file and the key in front, as for a bad
  // value.
  throw Engine::JsonError("there is no such setting");
}

}  // namespace

Downloads Downloads::Read(const std::filesystem::path& content) {
  Downloads downloads;
  if (!std::filesystem::exists(content / FileName)) return downloads;

  const Engine::JsonValue document = ReadDocument(content, FileName);
  for (const auto& [key, value] : document.Entries()) {
    try {
      ReadDownloadSetting(downloads, key, value);
    } catch (const Engine::JsonError& error) {
      throw BakeError(FileName, key + ": " + error.what());
    }
  }
  for (const auto& [name, folders] : downloads.References) {
    // Replaced in place: "Maps/North" becomes "Maps-North", as Source::GetBundle spells it.
    for (std::string& folder : folders) folder = Source::BundleOfFolder(folder);
  }
  return downloads;
}

std::string Downloads::FindReferenceOf(const std::string& bundle) const {
  // Where several references list a bundle, the first one is the answer.
  for (const auto& [name, bundles] : References) {
    if (bundles.Contains(bundle)) return name;
  }
  return "";
}

}  // namespace Bake
