#include "tools/bake/ContentFolder.h"

#include <algorithm>
#include <set>

#include "engine/audio/OggSound.h"
#include "engine/core/Guid.h"
#include "engine/device/Files.h"
#include "engine/graphics/PackedPixels.h"
#include "engine/text/Typeface.h"
#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"
#include "tools/bake/Downloads.h"
#include "tools/bake/IdLedger.h"
#include "tools/bake/PictureUsers.h"
#include "tools/bake/SoundRecipe.h"

namespace Bake {

using Engine::JsonValue;

namespace {

/// What a file becomes when nothing else is said; empty for one that is no asset.
std::string DefaultClassOfFile(const std::filesystem::path& file) {
  static const std::map<std::string, std::string> classes = {
      {".svg", "Sprite"}, {".ogg", "AudioClip"}, {".sox", "AudioClip"}, {".ttf", "Font"}, {".txt", "TextAsset"}};
  const auto found = classes.find(file.extension());
  return found == classes.end() || file == IdLedger::FileName ? "" : found->second;
}

bool IsAuthoredAsset(const std::filesystem::path& file) {
  return file.extension() == ".json" && file.filename() != "layout.json" && file != Downloads::FileName;
}

std::string AssetPathOfFile(const std::string& file) { return std::filesystem::path(file).replace_extension(); }

// What the bake makes of a picture when somebody names it.
constexpr const char* SilhouetteEnding = ".silhouette";
constexpr const char* CloseUpEnding = ".close-up";

std::string AssetPathOfPicture(const Picture& picture) {
  return AssetPathOfFile(picture.File) + (picture.SilhouetteScale > 0 ? SilhouetteEnding : "");
}

JsonValue DescribePivot(const Picture& picture) {
  return ListOf({picture.AnchorX / picture.Width, 1 - picture.AnchorY / picture.Height});
}

/// In units from the anchor.
JsonValue DescribeOutline(const Picture& picture, Workshop& workshop) {
  const std::string points = workshop.Get("outline " + picture.Svg, [&](const auto&) {
    JsonValue list = JsonValue::MakeArray();
    for (const Engine::Vector2& point : picture.TraceOutline()) list.Items().push_back(RoundedPair(point));
    return list.ToText();
  });
  return JsonValue::Parse(points);
}

/// Says where it hides what lies below, and where nothing of it is seen. Small parts aren't worth knowing.
void DescribeParts(const Picture& picture, bool repeats, Workshop& workshop, JsonValue& settings) {
  constexpr float SmallestWorthKnowing = 100 * 100;
  if (picture.Width * picture.Height < SmallestWorthKnowing) return;

  const std::string text = workshop.Get((repeats ? "parts of band " : "parts ") + picture.Svg, [&](const auto&) {
    JsonValue list = JsonValue::MakeObject();
    const auto describe = [&](const char* name, const Engine::Rect& part) {
      if (part.IsEmpty() || part.Width * part.Height < SmallestWorthKnowing) return;
      list.Set(name, ListOf({part.X, part.Y, part.Width, part.Height}));
    };
    const auto [opaque, empty] = picture.FindParts(repeats);
    describe("opaquePart", opaque);
    describe("emptyPart", empty);
    return list.ToText();
  });
  const JsonValue parts = JsonValue::Parse(text);
  for (const auto& [name, part] : parts.Entries()) settings.Set(name, part);
}

/// Whether so much of it is empty that it is worth a texture of its own, which leaves that out.
bool IsMostlyAir(const Picture& picture, Workshop& workshop) {
  constexpr int WorthLeavingOut = 5'000;
  if (picture.Width * picture.Height < WorthLeavingOut) return false;

  return workshop.Get("air of " + std::to_string(WorthLeavingOut) + picture.Svg, [&](const auto&) {
    Picture trimmed = picture;
    trimmed.Trim();
    const int air = picture.Width * picture.Height - trimmed.Width * trimmed.Height;
    return std::string(air >= WorthLeavingOut && 4 * air >= picture.Width * picture.Height ? "yes" : "no");
  }) == "yes";
}

JsonValue DescribePackedTexture(const std::string& page, const Page::Place& place) {
  const Picture& shown = place.Shown;
  JsonValue texture = JsonValue::MakeObject();
  texture.Set("is", "Texture");
  texture.Set("width", shown.WholeWidth);
  texture.Set("height", shown.WholeHeight);
  texture.Set("page", page);
  texture.Set("packedPart",
              ListOf({shown.Left, shown.WholeHeight - shown.Top - shown.Height, shown.Width, shown.Height}));
  texture.Set("placeOnPage", ListOf({place.X, place.Y}));
  return texture;
}

/// Takes a text that is meant for the bake out of a file's settings.
std::string TakeTextSetting(JsonValue& settings, const std::string& key, const std::string& file) {
  const JsonValue* setting = settings.Find(key);
  if (!setting) return "";
  if (!setting->IsString()) throw BakeError(file, key + ": a text is needed");

  const std::string text = setting->AsString();
  settings.Remove(key);
  return text;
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
    : _root(std::move(root)), _workshop(workshop), _authoring(_root, workshop) {
  ReadFolder("");
  for (Source& made : _authoring.Finish()) {
    Source& source = Add(made.File, made.Stored.Path, {});
    source = std::move(made);
  }
  AddSharedPages();
  AddPreviews();
  AddSilhouettes();
  AddCloseUps();
  for (Source& list : _texts.MakeAssets(_sources)) Add(list.File, list.Stored.Path, std::move(list.Document));
  StoreDocuments();
}

void ContentFolder::ReadFolder(const std::filesystem::path& folder) {
  std::set<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(_root / folder)) names.insert(entry.path().filename());
  const JsonValue imports =
      names.erase(ImportFileName) ? ReadDocument(_root, folder / ImportFileName) : JsonValue::MakeObject();

  std::set<std::string> usedPatterns;
  std::vector<Picture> sharingPages;
  for (const std::string& name : names) {
    if (name.starts_with('.')) continue;
    if (std::filesystem::is_directory(_root / folder / name)) {
      ReadFolder(folder / name);
    } else {
      ReadAsset(folder / name, SettingsOfFile(imports, name, usedPatterns), sharingPages);
    }
  }
  for (const auto& [pattern, fields] : imports.Entries()) {
    if (usedPatterns.contains(pattern)) continue;
    throw BakeError(folder / ImportFileName, pattern + (fields.IsObject() ? ": matches no file" : ": needs an object"));
  }

  if (!sharingPages.empty()) _sharingPages.emplace(folder, std::move(sharingPages));
}

/// Whoever shows one picture has its whole page in memory. So what only one place shows, or the same few, lies apart
/// from what others borrow, where it fills a page.
void ContentFolder::AddSharedPages() {
  constexpr int PixelsOfPage = 2'000'000;

  const PictureUsers users(_sources);
  for (auto& [folder, pictures] : _sharingPages) {
    std::map<PictureUsers::Folders, std::vector<Picture>> picturesByUsers;
    for (Picture& picture : pictures) {
      picturesByUsers[users.Of(AssetPathOfFile(picture.File))].push_back(std::move(picture));
    }

    std::vector<std::vector<Picture>> groups(1);  // the first takes the rest
    for (auto& [places, shown] : picturesByUsers) {
      int pixels = 0;
      for (const Picture& picture : shown) pixels += picture.Width * picture.Height;
      std::vector<Picture>& group = pixels < PixelsOfPage ? groups.front() : groups.emplace_back();
      std::ranges::move(shown, std::back_inserter(group));
    }

    int number = 0;
    for (std::vector<Picture>& group : groups) {
      for (const Page& page : Page::Pack(std::move(group))) {
        AddPage(folder / ("page." + std::to_string(++number)), page, JsonValue::MakeObject());
      }
    }
  }
}

void ContentFolder::ReadAsset(const std::string& file, JsonValue settings, std::vector<Picture>& sharingPages) {
  if (Texts::IsFileOfTexts(file)) return _texts.Read(_root, file);

  const std::string path = AssetPathOfFile(file);
  if (!settings.Find("is") && IsAuthoredAsset(file)) return _authoring.AddFile(file);

  if (!settings.Find("is")) settings.Set("is", DefaultClassOfFile(file));
  if (Says(settings, "is", "")) return;
  if (Says(settings, "is", "Sprite")) return ReadPicture(file, std::move(settings), sharingPages);

  Source& source = Add(file, path, std::move(settings));
  Engine::StoredAsset& stored = source.Stored;
  stored.HasBytes = true;
  stored.Bytes = Engine::ReadFile(_root / file);
  if (file.ends_with(".sox")) {
    const auto cook = [file, recipe = stored.Bytes](const auto& scratch) {
      return CookSoundRecipe(file, recipe, scratch);
    };
    _workshop.Order("recipe " + stored.Bytes, cook, stored.Bytes);
  } else {
    CheckSoundOrFont(source);
  }
}

void ContentFolder::ReadPicture(const std::string& file, JsonValue settings, std::vector<Picture>& sharingPages) {
  const std::string anchor = TakeTextSetting(settings, "anchor", file);
  Picture picture(file, Engine::ReadFile(_root / file), anchor.empty() ? "centre" : anchor);
  settings.Set("pivot", DescribePivot(picture));

  if (Says(settings, "outline", true)) settings.Set("outline", DescribeOutline(picture, _workshop));

  const JsonValue* texture = settings.Find("texture");
  const bool repeats = texture && texture->IsObject() && Says(*texture, "repeats", true);
  DescribeParts(picture, repeats, _workshop, settings);
  const std::string path = AssetPathOfFile(file);
  const bool isPlain = !settings.Find("texture") && !settings.Find("border") && !settings.Find("outline");
  if (Says(settings, "texture", "packed") || (isPlain && IsMostlyAir(picture, _workshop))) {
    picture.Trim();
    settings.Set("texture", path + ".texture");
    settings.Set("rect", ListOf({0, 0, picture.WholeWidth, picture.WholeHeight}));
    Add(file, path, std::move(settings));
    return sharingPages.push_back(std::move(picture));
  }

  const JsonValue* ownTexture = Add(file, path, std::move(settings)).Document.Find("texture");
  if (!ownTexture) return sharingPages.push_back(std::move(picture));
  if (!ownTexture->IsObject()) throw BakeError(file, "texture: an object or \"packed\" is needed");
  AddPage(path + ".texture", Page::Alone(std::move(picture)), *ownTexture);
}

/// Those of which some text names what the bake makes under that ending.
std::vector<Picture> ContentFolder::FindPicturesWanted(std::string_view ending) const {
  std::set<std::string> paths;
  for (const Source& source : _sources) {
    ForEachText(source.Document, [&](const std::string& text) {
      if (text.ends_with(ending)) paths.insert(text.substr(0, text.size() - ending.size()));
    });
  }

  std::vector<Picture> pictures;
  for (const std::string& path : paths) {
    const auto found = _sourcesByPath.find(path);
    if (found == _sourcesByPath.end() || !found->second->File.ends_with(".svg")) continue;

    Picture& picture =
        pictures.emplace_back(found->second->File, Engine::ReadFile(_root / found->second->File), "centre");
    const std::vector<JsonValue>& pivot = found->second->Document.At("pivot").Items();
    picture.AnchorX = pivot[0].AsFloat() * picture.Width;
    picture.AnchorY = (1 - pivot[1].AsFloat()) * picture.Height;
  }
  return pictures;
}

/// Those of a folder share pages of their own.
void ContentFolder::AddSilhouettes() {
  std::map<std::filesystem::path, std::vector<Picture>> silhouettesByFolder;
  const auto add = [&](const Picture& picture, const std::filesystem::path& folder) {
    const Picture silhouette = picture.MakeSilhouette();
    JsonValue sprite =
        ObjectOf({{"is", "Sprite"}, {"pixelsPerUnit", Picture::PointsPerUnit / Picture::SilhouetteReduction}});
    sprite.Set("pivot", DescribePivot(silhouette));
    Add(picture.File, AssetPathOfPicture(silhouette), std::move(sprite)).Folder = folder;
    silhouettesByFolder[folder].push_back(silhouette);
  };
  for (const Picture& picture : FindPicturesWanted(SilhouetteEnding)) {
    add(picture, std::filesystem::path(picture.File).parent_path());
  }
  for (const Preview& whole : _authoring.GetOutlined()) add(whole.Drawn, whole.Folder);
  for (auto& [folder, silhouettes] : silhouettesByFolder) {
    int number = 0;
    for (const Page& page : Page::Pack(std::move(silhouettes))) {
      AddPage(folder / ("silhouettes." + std::to_string(++number)), page, JsonValue::MakeObject());
    }
  }
}

/// Textures in place of the pictures' own, for whoever shows a face over the whole screen. A folder's are a bundle of
/// their own, which closes again after that.
void ContentFolder::AddCloseUps() {
  for (Picture& picture : FindPicturesWanted(CloseUpEnding)) {
    picture.EnlargeDrawn(7);
    const std::string path = AssetPathOfFile(picture.File) + CloseUpEnding, pagePath = path + ".page";
    const std::string folder = std::filesystem::path(picture.File).parent_path() / "close-ups";
    const Page page = Page::Alone(std::move(picture));
    Add(page.Places[0].Shown.File, path, DescribePackedTexture(pagePath, page.Places[0])).Folder = folder;
    AddTexture(pagePath, page, JsonValue::MakeObject()).Folder = folder;
  }
}

/// Each has textures of its own, since a list shows a few of hundreds.
void ContentFolder::AddPreviews() {
  for (const Preview& preview : _authoring.GetPreviews()) {
    const Picture& drawn = preview.Drawn;
    const auto addSprite = [&](const std::string& path, const Page& page) {
      JsonValue sprite = ObjectOf({{"is", "Sprite"}, {"texture", path + ".texture"}});
      sprite.Set("rect", ListOf({0, 0, page.Width, page.Height}));
      Add(drawn.File, path, std::move(sprite)).Folder = preview.Folder;
      AddTexture(path + ".texture", page, JsonValue::MakeObject()).Folder = preview.Folder;
    };
    addSprite(preview.Path + ".picture", Page::Alone(drawn));
    addSprite(preview.Path + ".outline", Page::Alone(drawn.MakeSquareSilhouette()));

    const Engine::Vector2 size(drawn.Width, drawn.Height);
    const Engine::Vector2 share = size * Picture::ShareOfSquare / std::max(size.x, size.y);
    JsonValue data = ObjectOf({{"is", "PropUIPreviewData"}, {"outlineSdfTexture", preview.Path + ".outline"}});
    data.Set("spritesWithScalesAndOffsets",
             ListOf({ObjectOf({{"sprite", preview.Path + ".picture"}, {"relSize", RoundedPair(share)}})}));
    Add(drawn.File, preview.Path, std::move(data)).Folder = preview.Folder;
  }
}

void ContentFolder::AddPage(const std::string& path, const Page& page, JsonValue fields) {
  for (const Page::Place& place : page.Places) {
    if (place.Shown.IsTrimmed) {
      Add(place.Shown.File, AssetPathOfFile(place.Shown.File) + ".texture", DescribePackedTexture(path, place));
      continue;
    }
    JsonValue& sprite = _sourcesByPath.at(AssetPathOfPicture(place.Shown))->Document;
    sprite.Set("texture", path);
    sprite.Set("rect", ListOf({place.X, place.Y, place.Shown.Width, place.Shown.Height}));
  }
  AddTexture(path, page, std::move(fields));
}

Source& ContentFolder::AddTexture(const std::string& path, const Page& page, JsonValue fields) {
  fields.Set("is", "Texture");
  fields.Set("width", page.Width);
  fields.Set("height", page.Height);
  Source& source = Add(page.Places.front().Shown.File, path, std::move(fields));
  source.Stored.HasBytes = true;
  const auto draw = [page](const auto&) { return Engine::PackedPixels::Pack(page.Draw(), page.Width); };
  _workshop.Order(page.Describe(), draw, source.Stored.Bytes);
  return source;
}

Source& ContentFolder::Add(const std::string& file, const std::string& path, JsonValue document) {
  Source& source = _sources.emplace_back(Source{file, std::move(document)});
  source.Stored.Path = path;
  if (const auto [other, isNew] = _sourcesByPath.emplace(path, &source); !isNew) {
    throw BakeError(file, "'" + path + "' is also the name of " + other->second->File);
  }
  return source;
}

void ContentFolder::StoreDocuments() {
  std::map<std::string, std::string> filesByGuid;
  for (Source& source : _sources) {
    const std::string fixed = TakeTextSetting(source.Document, "guid", source.File);
    const auto guid = fixed.empty() ? Engine::Guid::FromName(source.Stored.Path) : Engine::Guid::Parse(fixed);
    if (!guid) throw BakeError(source.File, "guid: 32 hexadecimal digits are needed");

    source.Stored.Guid = guid->ToDigits();
    source.Stored.Fields = source.Document.ToText();
    source.Document = {};  // its memory serves the check
    if (const auto [other, isNew] = filesByGuid.emplace(source.Stored.Guid, source.File); !isNew) {
      throw BakeError(source.File, "guid: " + other->second + " has the same");
    }
  }
}

}  // namespace Bake
