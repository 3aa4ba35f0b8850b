/*
 * Turns the files below the content folder into the list of sources that the rest of the bake
 * works on. ReadFolder goes through the tree and ReadAsset hands each file to the texts, the
 * authoring, the pictures or the plain assets with bytes. Once all files are known, the
 * constructor finishes these helpers in turn, and StoreDocuments gives each source its guid and
 * its final text.
 */
#include "tools/bake/ContentFolder.h"

#include <set>

#include "engine/audio/OggSound.h"
#include "engine/core/Guid.h"
#include "engine/device/Files.h"
#include "engine/text/Typeface.h"
#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"
#include "tools/bake/Downloads.h"
#include "tools/bake/IdLedger.h"
#include "tools/bake/SoundRecipe.h"

namespace Bake {

using Engine::JsonValue;

namespace {

/// What a file becomes when nothing else is said; empty for one that is no asset.
std::string DefaultClassOfFile(const std::filesystem::path& file) {
  static const std::map<std::string, std::string> classes = {
      {".svg", "Sprite"}, {".ogg", "AudioClip"}, {".sox", "AudioClip"}, {".ttf", "Font"}, {".txt", "TextAsset"}};
  const auto found = classes.find(file.extension());
  // Compares the whole path below the content folder, so a file of the ledger's name in a
  // subfolder is still a text asset.
  return found == classes.end() || file == IdLedger::FileName ? "" : found->second;
}

bool IsAuthoredAsset(const std::filesystem::path& file) {
  return file.extension() == ".json" && file.filename() != "layout.json" && file != Downloads::FileName;
}

/// The game would put a stand-in in the place of a damaged sound or font.
void CheckSoundOrFont(const Source& source) try {
  if (Says(source.Document, "is", "AudioClip")) Engine::OggSound::CheckFile(source.Stored.Bytes);
  if (Says(source.Document, "is", "Font")) Engine::Typeface::CheckFile(source.Stored.Bytes);
} catch (const Engine::ArgumentError& error) {
  throw BakeError(source.File, error.what());
}

}  // namespace

ContentFolder::ContentFolder(std::filesystem::path root, Workshop& workshop)
    : _root(std::move(root)), _workshop(workshop), _pictures(_root, workshop, _sources), _authoring(_root, workshop) {
  // The order matters: the pictures need the previews and outlines that authoring has finished,
  // the texts look at all sources so far, and StoreDocuments empties the documents and so comes
  // last.
  ReadFolder("");
  // Add still sees the file and path, because std::move alone moves nothing; the assignment does,
  // after Add has returned.
  for (Source& made : _authoring.Finish()) _sources.Add(made.File, made.Stored.Path, {}) = std::move(made);
  _pictures.Finish(_authoring.GetPreviews(), _authoring.GetOutlined());
  for (Source& list : _texts.MakeAssets(_sources.GetAll())) {
    _sources.Add(list.File, list.Stored.Path, std::move(list.Document));
  }
  StoreDocuments();
}

void ContentFolder::ReadFolder(const std::filesystem::path& folder) {
  // Sorted, so that sources are read in the same order whatever the file system lists first.
  std::set<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(_root / folder)) names.insert(entry.path().filename());
  // Erasing the name also keeps the import file from being read as an asset below.
  const JsonValue imports =
      names.erase(ImportFileName) ? ReadDocument(_root, folder / ImportFileName) : JsonValue::MakeObject();

  std::set<std::string> usedPatterns;
  for (const std::string& name : names) {
    if (name.starts_with('.')) continue;
    if (std::filesystem::is_directory(_root / folder / name)) {
      ReadFolder(folder / name);
    } else {
      ReadAsset(folder / name, SettingsOfFile(imports, name, usedPatterns));
    }
  }
  // A pattern that was never used is an error, so a misspelt file name in the imports can't go
  // unnoticed.
  for (const auto& [pattern, fields] : imports.Entries()) {
    if (usedPatterns.contains(pattern)) continue;
    throw BakeError(folder / ImportFileName, pattern + (fields.IsObject() ? ": matches no file" : ": needs an object"));
  }
}

void ContentFolder::ReadAsset(const std::string& file, JsonValue settings) {
  if (Texts::IsFileOfTexts(file)) return _texts.Read(_root, file);

  // A .json file whose import settings name a class skips authoring and is stored with its bytes,
  // like a sound or font.
  if (!settings.Find("is") && IsAuthoredAsset(file)) return _authoring.AddFile(file);

  if (!settings.Find("is")) settings.Set("is", DefaultClassOfFile(file));
  if (Says(settings, "is", "")) return;
  if (Says(settings, "is", "Sprite")) return _pictures.Read(file, std::move(settings));

  Source& source = _sources.Add(file, Source::PathOfFile(file), std::move(settings));
  Engine::StoredAsset& stored = source.Stored;
  stored.HasBytes = true;
  stored.Bytes = Engine::ReadFile(_root / file);
  if (file.ends_with(".sox")) {
    // The job has its own copy of the recipe and doesn't rely on the stored bytes still holding
    // it. What is stored at this point is a recipe and no sound, so the check in the other branch
    // isn't for it.
    const auto cook = [file, recipe = stored.Bytes](const auto& scratch) {
      return CookSoundRecipe(file, recipe, scratch);
    };
    _workshop.Order("recipe " + stored.Bytes, cook, stored.Bytes);
  } else {
    CheckSoundOrFont(source);
  }
}

void ContentFolder::StoreDocuments() {
  std::map<std::string, std::string> filesByGuid;
  for (Source& source : _sources.GetAll()) {
    const std::string fixed = TakeText(source.Document, "guid", source.File);
    // Without a fixed guid it follows from the path: it stays the same from bake to bake, but
    // changes when the file is moved or renamed.
    const auto guid = fixed.empty() ? Engine::Guid::FromName(source.Stored.Path) : Engine::Guid::Parse(fixed);
    if (!guid) throw BakeError(source.File, "guid: 32 hexadecimal digits are needed");

    source.Stored.Guid = guid->ToDigits();
    source.Stored.Fields = source.Document.ToText();
    source.Document = {};  // its memory serves the check
    // Compares the digits of the parsed guid, and covers fixed guids and those made from paths
    // alike.
    if (const auto [other, isNew] = filesByGuid.emplace(source.Stored.Guid, source.File); !isNew) {
      throw BakeError(source.File, "guid: " + other->second + " has the same");
    }
  }
}

}  // namespace Bake
