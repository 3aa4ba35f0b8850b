/*
 * Sorts the content's files as they are added, then makes one list of assets from them. Rows of
 * tables are entered in the inheritance under paths made from their names, and Finish resolves
 * them once all are known. It also puts in answers and colors, and splits a prop into a template
 * and a catalog entry. Ids, previews and outlines pile up on the way for the getters. The AddFile
 * calls have to come before Finish, which hands the list away.
 */
#include "tools/bake/authoring/Authoring.h"

#include <algorithm>
#include <cctype>
#include <limits>
#include <set>

#include "engine/types/RightNames.h"
#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"
#include "tools/bake/authoring/Answers.h"
#include "tools/bake/authoring/PropFiller.h"
#include "tools/bake/authoring/Rows.h"

namespace Bake {

using Engine::JsonValue;

namespace {

// AddTable and AddPropRow enter rows in the inheritance under these folders, and MakeProp and
// MakeOption resolve the same paths, so both sides must build them alike.
const std::string PropTemplateFolder = "templates/props/";
const std::string PropEntryFolder = "catalogs/props/";
const std::string OptionFolder = "catalogs/options/";

/// "props.json" and "toys.props.json" both hold "props".
bool IsFileOf(const std::filesystem::path& file, const std::string& what) {
  // The dot in front lets "props.json" match while "toyprops.json" doesn't.
  const std::string name = "." + file.filename().string();
  return name.ends_with("." + what + ".json");
}

/// "BeachBall" is "beach-ball", "Scene-TVRoom2" is "scene-tvroom2".
std::string AssetNameOfRow(const std::string& name) {
  std::string words;
  unsigned char last = 0;
  for (unsigned char letter : name) {
    // A hyphen goes in only where a capital follows a small letter or a digit: "Room2Door" is
    // "room2-door", while the capitals of "TV" stay together.
    if (std::isupper(letter) && (std::islower(last) || std::isdigit(last))) words += '-';
    words += static_cast<char>(std::tolower(letter));
    last = letter;
  }
  return words;
}

/// Names the file in errors about a value of the wrong kind, which know of none.
template <class Work>
void WithinFile(const std::string& file, Work work) {
  try {
    work();
  } catch (const Engine::JsonError& error) {
    throw BakeError(file, error.what());
  }
}

}  // namespace

void Authoring::AddFile(const std::string& file) {
  // Kinds make no assets of their own; rows reach them through FindKind. The added slash lets a
  // "kinds" folder right below the root match too.
  if (("/" + file).find("/kinds/") != std::string::npos) return;

  const bool isOfAPlace = file.starts_with("places/");
  if ((IsFileOf(file, "props") && !file.starts_with("catalogs/")) || (isOfAPlace && IsFileOf(file, "place"))) {
    AddTable(file, true);
  } else if (IsFileOf(file, "options") && !file.starts_with("catalogs/")) {
    AddTable(file, false);
  } else {
    (isOfAPlace && IsFileOf(file, "start") ? _startFiles : _assetFiles).push_back(file);
  }
}

void Authoring::AddTable(const std::filesystem::path& table, bool holdsProps) {
  JsonValue rows = ReadJsonFile(_root, table);
  if (!rows.IsArray()) rows = ListOf({rows});

  for (size_t index = 0; index < rows.Items().size(); ++index) {
    JsonValue& written = rows.Items()[index];
    const std::string id = TextOfMember(written, "id");
    if (id.empty()) throw BakeError(table, "row " + std::to_string(index + 1) + ": id: a text is needed");

    const std::string name = written.Find("name") ? TextOfMember(written, "name") : id;
    const Row row = {table.string() + ": " + id, table, id, AssetNameOfRow(name)};
    // From here on a kind is just something to inherit from, and takes the place of a "from" in
    // the row.
    if (written.Find("kind")) {
      written.Set("from", FindKind(row, TextOfMember(written, "kind")));
      written.Remove("kind");
    }

    if (holdsProps) {
      written.Set("name", name);
      AddPropRow(row, std::move(written));
    } else {
      written.Remove("name");
      _inheritance.Add(OptionFolder + row.Name, std::move(written), row.File);
      _optionRows.push_back(row);
    }
  }
}

// The nearest folder wins: for "ball" in places/beach/props.json it tries places/beach/kinds,
// places/kinds and then kinds at the root, where `folder` has become empty. The names met on the
// way are gathered for the message.
std::string Authoring::FindKind(const Row& row, const std::string& kind) const {
  std::set<std::string> others;
  for (std::filesystem::path folder = row.Table.parent_path();; folder = folder.parent_path()) {
    const std::string path = folder / "kinds" / kind;
    if (std::filesystem::exists(_root / (path + ".json"))) return path;

    std::error_code noSuchFolder;
    for (const auto& file : std::filesystem::directory_iterator(_root / folder / "kinds", noSuchFolder))
      if (file.path().extension() == ".json") others.insert(file.path().stem());
    if (folder.empty()) {
      throw BakeError(row.File, "kind: there is no kinds/" + kind + ".json" +
                                    Engine::ListRightNames({others.begin(), others.end()}));
    }
  }
}

void Authoring::AddPropRow(const Row& row, JsonValue written) {
  const std::string path = PropTemplateFolder + row.Name;
  if (Says(written, "looseParts", false)) {
    written.Remove("looseParts");
  } else if (const Measures* picture = _gallery.Find(TextOfMember(written, "picture"));
             picture && written.Find("from")) {
    for (const Measures::LoosePart& part : picture->LooseParts) {
      if (!ShowsPicture(written, part.Path)) continue;
      throw BakeError(
          row.File, part.Path + " is shown twice, since it is a loose part of the picture: say \"looseParts\": false.");
    }
    // They come between the kind and the row, so that the row can change them.
    if (JsonValue parts = DescribeLooseParts(*picture); !parts.IsNull()) {
      // The chain becomes row, parts, kind: "ball" inherits from "ball.parts", which inherits from
      // what "ball" had named. The old "from" has to be read before it is overwritten.
      parts.Set("from", written.At("from"));
      _inheritance.Add(path + ".parts", std::move(parts), row.File);
      written.Set("from", path + ".parts");
    }
  }

  JsonValue entry = ObjectOf({{"id", row.Id}, {"prefabReference", path}});
  // The row of places/beach/place.json points to places/beach/start, right beside it.
  if (IsFileOf(row.Table, "place"))
    entry.Set("defaultStateTextAssetReference", (row.Table.parent_path() / "start").string());
  if (const JsonValue* own = written.Find("entry")) {
    if (!own->IsObject()) throw BakeError(row.File, "entry: an object is needed");
    // Set last, so that the row's own fields win over those above.
    for (const auto& [key, value] : own->Entries()) entry.Set(key, value);
  }
  written.Set("entry", entry);

  _inheritance.Add(path, std::move(written), row.File);
  _propRows.push_back(row);
}

// Starts come after props because describing them needs `_props`, and the lists of entries come
// last because they look through everything made.
std::deque<Source> Authoring::Finish() {
  for (const std::string& file : _assetFiles) WithinFile(file, [&] { MakeAsset(file); });
  for (const Row& row : _propRows) WithinFile(row.File, [&] { MakeProp(row); });
  for (const Row& row : _optionRows) WithinFile(row.File, [&] { MakeOption(row); });
  for (const std::string& file : _startFiles) WithinFile(file, [&] { MakeStart(file); });
  for (Source& source : _made) {
    if (TextOfMember(source.Document, "is") != "Template") ListEntries(source.Document);
  }
  return std::move(_made);
}

// Takes the same steps as for an asset from a file, but neither keeps the document in `_made` nor
// notes its ids.
JsonValue Authoring::Complete(const JsonValue& written, const std::string& name) {
  Source source = {name, _inheritance.Resolve(written, name)};
  PutInValues(source);
  FillInProps(source.Document, name, name);
  return std::move(source.Document);
}

void Authoring::PutInValues(Source& source) {
  // Answers first, so that a color name that comes from an answer is replaced too.
  PutInAnswers(source, _gallery);
  _colorNames.Replace(source.Document);
}

void Authoring::MakeAsset(const std::string& file) {
  const std::filesystem::path path = std::filesystem::path(file).replace_extension();
  JsonValue& document = AddWhole(file, path).Document;
  for (const std::string& id : FillInProps(document, path.filename(), file)) _savedIds.insert(id);
}

void Authoring::MakeProp(const Row& row) {
  Source& prop = AddWhole(row.File, PropTemplateFolder + row.Name);
  prop.Folder = row.Table.parent_path();
  const auto [other, isNew] = _props.emplace(row.Id, &prop);
  if (!isNew) throw BakeError(row.File, "id: \"" + row.Id + "\" is taken by " + other->second->File);

  JsonValue entry = TakeCatalogEntry(prop.Document, _gallery);
  // Has to come before Add, which moves the entry away, as it may write the preview's path into
  // it.
  if (!IsFileOf(row.Table, "place")) DrawWhole(row, prop, entry);
  Source& listed = Add(row.File, PropEntryFolder + row.Name, std::move(entry));
  // The entry is now an asset of its own, so the answer of "entry.labels[0]" is noted there under
  // "labels[0]".
  for (const auto& [field, answer] : prop.Answers) {
    if (field.starts_with("entry.")) listed.Answers.emplace(field.substr(6), answer);
  }
  prop.Document.Set("entry", PropEntryFolder + row.Name);
  for (const std::string& id : FillInProps(prop.Document, row.Name, row.File)) _savedIds.insert(id);
  // A path still lying here was not taken up by FillInProps, which is how a kind without the
  // component shows.
  if (prop.Document.Find("entry")) throw BakeError(row.File, "kind: it has no PropComponent");
  _savedIds.insert(row.Id);
}

/// For menus, and for the outline of what the builder offers.
void Authoring::DrawWhole(const Row& row, Source& prop, JsonValue& entry) {
  constexpr float longestInMenus = 320, any = std::numeric_limits<float>::max();
  const std::string path = PropTemplateFolder + row.Name;
  // A preview already named in the entry is kept. If nothing can be drawn, the entry stays without
  // one.
  if (!FindField(entry, "uiPreviewDataReference")) {
    if (std::optional<Picture> drawn = _previewArtist.Draw(prop.Document, row.File, longestInMenus)) {
      entry.Set("uiPreviewDataReference", path + ".preview");
      _previews.push_back({path + ".preview", prop.Folder, std::move(*drawn)});
    }
  }

  const JsonValue* labels = entry.Find("labels");
  if (!labels || ItemsOfMember(*labels, "builderSortingLabels").empty()) return;
  for (JsonValue& picture : ItemsOfMember(prop.Document, "children")) {
    for (JsonValue& outline : ItemsOfMember(picture, "children")) {
      if (TextOfMember(outline, "name") != "Outline") continue;
      // The outline is found two levels down, and its first component gets the sprite, so the one
      // that shows it has to stand first.
      outline.At("components").Items().front().Set("sprite", path + ".silhouette");
      if (std::optional<Picture> drawn = _previewArtist.Draw(prop.Document, path + ".svg", any)) {
        _outlined.push_back({path, prop.Folder, std::move(*drawn)});
      }
    }
  }
}

void Authoring::MakeOption(const Row& row) {
  JsonValue& option = AddWhole(row.File, OptionFolder + row.Name).Document;
  DressRigs(option, row.File, _gallery);
  _savedIds.insert(row.Id);
}

/// A thing may be `{ "from": another start, "moved": x, "until": x }`: all that stands there left of `until`. Who lives
/// in another place stays there.
JsonValue Authoring::TakeOverThings(JsonValue start) const {
  JsonValue* on = start.Find("on");
  if (!on || !on->IsArray()) return start;

  JsonValue things = JsonValue::MakeArray();
  for (JsonValue& thing : on->Items()) {
    const std::string from = TextOfMember(thing, "from");
    if (from.empty()) {
      things.Items().push_back(std::move(thing));
      continue;
    }
    const double moved = thing.Find("moved") ? thing.At("moved").AsDouble() : 0;
    const double until = thing.Find("until") ? thing.At("until").AsDouble() : std::numeric_limits<double>::max();
    // The other start may borrow in turn, so its own list is completed first. Its things then
    // stand where the borrowing one stood.
    JsonValue other = TakeOverThings(ReadDocument(_root, from + ".json"));
    DescribeSavedGame(other, _props, from + ".json");  // so that an error names the file with the fault
    const bool isSamePlace = TextOfMember(other, "id") == TextOfMember(start, "id");
    for (JsonValue& borrowed : other.At("on").Items()) {
      if (!isSamePlace && !TextOfMember(borrowed, "character").empty()) continue;
      if (const auto at = ItemsOfMember(borrowed, "at"); !at.empty()) {
        // `until` is compared before moving: with "moved" 10 and "until" 5, a thing at 3 lands at
        // 13 and one at 5 is left out. What has no "at" is taken without either step.
        if (at[0].AsDouble() >= until) continue;
        at[0] = RoundedNumber(at[0].AsDouble() + moved);
      }
      things.Items().push_back(std::move(borrowed));
    }
  }
  *on = std::move(things);
  return start;
}

/// A list of starts becomes saved games by the ids of their places.
void Authoring::MakeStart(const std::string& file) {
  const JsonValue written = ReadJsonFile(_root, file);
  const auto describe = [&](const JsonValue& start) { return DescribeSavedGame(TakeOverThings(start), _props, file); };
  JsonValue saved = JsonValue::MakeObject();
  if (written.IsArray()) {
    for (const JsonValue& start : written.Items()) saved.Set(TextOfMember(start, "id"), describe(start));
  } else {
    saved = describe(written);
  }
  // The saved game travels as the asset's bytes; its document says no more than the class.
  Engine::StoredAsset& stored = Add(file, Source::PathOfFile(file), ObjectOf({{"is", "TextAsset"}})).Stored;
  stored.HasBytes = true;
  stored.Bytes = saved.ToText();
}

/// A last entry "folder/*" stands for the assets of that folder that aren't listed before it.
void Authoring::ListEntries(JsonValue& value) const {
  if (!value.IsObject()) return;
  for (JsonValue::Entry& member : value.Entries()) ListEntries(member.Value);

  const auto listed = ItemsOfMember(value, "entries");
  if (listed.empty() || !listed.back().IsString() || !listed.back().AsString().ends_with("/*")) return;

  std::vector<JsonValue>& entries = value.At("entries").Items();
  const std::filesystem::path folder = std::filesystem::path(entries.back().AsString()).parent_path();
  entries.pop_back();
  for (const Source& source : _made) {
    const JsonValue path = source.Stored.Path;
    const bool isInFolder = std::filesystem::path(source.Stored.Path).parent_path() == folder;
    if (isInFolder && std::ranges::count(entries, path) == 0) entries.push_back(path);
  }
}

Source& Authoring::AddWhole(const std::string& file, const std::string& path) {
  Source& source = Add(file, path, _inheritance.Resolve(path));
  PutInValues(source);
  return source;
}

Source& Authoring::Add(const std::string& file, const std::string& path, JsonValue document) {
  // A deque leaves its elements where they are when it grows at the end. The pointers in `_props`
  // and the references that MakeProp holds across another Add count on that; a vector would break
  // them.
  Source& source = _made.emplace_back(Source{file, std::move(document)});
  source.Stored.Path = path;
  return source;
}

}  // namespace Bake
