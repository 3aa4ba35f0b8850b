/*
 * Makes sprite and texture documents out of SVG files and puts them into the shared Sources. Read
 * handles one file at a time and either gives it a page at once or keeps the picture by folder in
 * _sharingPages. Finish, which runs after that, packs those kept, then adds previews, silhouettes
 * and close-ups. AddPage links sprites with the page they lie on, and AddTexture orders the pixels
 * of a page from the workshop.
 */
#include "tools/bake/pictures/Pictures.h"

#include <algorithm>
#include <set>

#include "engine/device/Files.h"
#include "engine/graphics/PackedPixels.h"
#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"
#include "tools/bake/pictures/PictureUsers.h"

namespace Bake {

using Engine::JsonValue;

namespace {

// What the bake makes of a picture when somebody names it.
constexpr const char* SilhouetteEnding = ".silhouette";
constexpr const char* CloseUpEnding = ".close-up";

std::string AssetPathOfPicture(const Picture& picture) {
  return Source::PathOfFile(picture.File) + (picture.SilhouetteScale > 0 ? SilhouetteEnding : "");
}

// As shares of the size from the bottom left, whereas the anchor counts from the top. With a
// height of 200 and AnchorY 150, the second number is 1 - 0.75 = 0.25.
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
  // No part can be larger than the picture, so a small one needs no search: 99 by 100 is 9,900
  // pixels and is left out.
  if (picture.Width * picture.Height < SmallestWorthKnowing) return;

  // The same drawing has other parts when it repeats, so the key tells the two cases apart.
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

void DescribeSquares(const Picture& picture, Workshop& workshop, JsonValue& settings) {
  const auto find = [&](const auto&) { return picture.FindOpaqueSquares(); };
  settings.Set("opaqueSquares", workshop.Get("opaque squares " + picture.Svg, find));
}

/// Whether so much of it is empty that it is worth a texture of its own, which leaves that out.
bool IsMostlyAir(const Picture& picture, Workshop& workshop) {
  // The air must be at least this many pixels and also a quarter of the picture. Of 200 by 100,
  // trimmed to 150 by 100, the air is 5,000 of 20,000, which just meets both.
  constexpr int WorthLeavingOut = 5'000;
  if (picture.Width * picture.Height < WorthLeavingOut) return false;

  return workshop.Get("air of " + std::to_string(WorthLeavingOut) + picture.Svg, [&](const auto&) {
    // Trims a copy, because the caller goes on with the whole picture when the answer is no.
    Picture trimmed = picture;
    trimmed.Trim();
    const int air = picture.Width * picture.Height - trimmed.Width * trimmed.Height;
    return std::string(air >= WorthLeavingOut && 4 * air >= picture.Width * picture.Height ? "yes" : "no");
  }) == "yes";
}

// Stands for the file at its full size, though only the trimmed part lies on the page. Thus a
// sprite can use the texture as if nothing had been cut off.
JsonValue DescribePackedTexture(const std::string& page, const Page::Place& place) {
  const Picture& shown = place.Shown;
  JsonValue texture = JsonValue::MakeObject();
  texture.Set("is", "Texture");
  texture.Set("width", shown.WholeWidth);
  texture.Set("height", shown.WholeHeight);
  texture.Set("page", page);
  // Top counts from the upper edge, but the part is given from the lower one. With a whole height
  // of 100, Top 10 and Height 60, it begins at 30.
  texture.Set("packedPart",
              ListOf({shown.Left, shown.WholeHeight - shown.Top - shown.Height, shown.Width, shown.Height}));
  texture.Set("placeOnPage", ListOf({place.X, place.Y}));
  return texture;
}

}  // namespace

void Pictures::Read(const std::string& file, JsonValue settings) {
  const std::string anchor = TakeText(settings, "anchor", file);
  Picture picture(file, Engine::ReadFile(_root / file), anchor.empty() ? "centre" : anchor);
  // This and the outline, parts and squares below are taken before any trimming, so that they
  // refer to the whole file, as the rect of a packed sprite does.
  settings.Set("pivot", DescribePivot(picture));

  // Replaces the true from the settings with the points themselves.
  if (Says(settings, "outline", true)) settings.Set("outline", DescribeOutline(picture, _workshop));

  const JsonValue* texture = settings.Find("texture");
  const bool repeats = texture && texture->IsObject() && Says(*texture, "repeats", true);
  DescribeParts(picture, repeats, _workshop, settings);
  DescribeSquares(picture, _workshop, settings);

  const std::string path = Source::PathOfFile(file);
  const std::filesystem::path folder = std::filesystem::path(file).parent_path();
  // A border or outline, whatever its value, keeps a picture from being packed unless the settings
  // ask for that.
  const bool isPlain = !settings.Find("texture") && !settings.Find("border") && !settings.Find("outline");
  if (Says(settings, "texture", "packed") || (isPlain && IsMostlyAir(picture, _workshop))) {
    picture.Trim();
    // This texture doesn't exist yet. AddPage adds it under the same name once Finish has packed
    // the folder's pictures.
    settings.Set("texture", path + ".texture");
    settings.Set("rect", ListOf({0, 0, picture.WholeWidth, picture.WholeHeight}));
    _sources.Add(file, path, std::move(settings));
    return _sharingPages[folder].push_back(std::move(picture));
  }

  const JsonValue* ownTexture = _sources.Add(file, path, std::move(settings)).Document.Find("texture");
  // Without settings for a texture, the sprite gets its texture and rect later, when AddPage knows
  // the page.
  if (!ownTexture) return _sharingPages[folder].push_back(std::move(picture));
  if (!ownTexture->IsObject()) throw BakeError(file, "texture: an object or \"packed\" is needed");
  // The sprite has been added above because AddPage looks it up. AddPage gets a copy of the
  // texture's settings, as it overwrites this very member with the path of the page.
  AddPage(path + ".texture", Page::Alone(std::move(picture)), *ownTexture);
}

void Pictures::Finish(const std::vector<Preview>& previews, const std::vector<Preview>& outlined) {
  AddSharedPages();
  AddPreviews(previews);
  AddSilhouettes(outlined);
  AddCloseUps();
}

/// Whoever shows one picture has its whole page in memory. So what only one place shows, or the same few, lies apart
/// from what others borrow, where it fills a page.
void Pictures::AddSharedPages() {
  // Pictures with exactly the same set of users are counted together. Three of 1000 by 700 make
  // 2.1 million pixels and get a group of their own; two make 1.4 million and go to the rest.
  constexpr int PixelsOfPage = 2'000'000;

  const PictureUsers users(_sources.GetAll());
  for (auto& [folder, pictures] : _sharingPages) {
    std::map<PictureUsers::Folders, std::vector<Picture>> picturesByUsers;
    for (Picture& picture : pictures) {
      // Moves the pictures out of _sharingPages, so this can't run a second time.
      picturesByUsers[users.Of(Source::PathOfFile(picture.File))].push_back(std::move(picture));
    }

    std::vector<std::vector<Picture>> groups(1);  // the first takes the rest
    for (auto& [places, shown] : picturesByUsers) {
      int pixels = 0;
      // A packed picture counts with its trimmed size, which is what it takes up on a page.
      for (const Picture& picture : shown) pixels += picture.Width * picture.Height;
      std::vector<Picture>& group = pixels < PixelsOfPage ? groups.front() : groups.emplace_back();
      std::ranges::move(shown, std::back_inserter(group));
    }

    // Counts on through all groups of the folder, since their pages share one range of names.
    int number = 0;
    for (std::vector<Picture>& group : groups) {
      for (const Page& page : Page::Pack(std::move(group))) {
        AddPage(folder / ("page." + std::to_string(++number)), page, JsonValue::MakeObject());
      }
    }
  }
}

/// Those of which some text names what the bake makes under that ending.
std::vector<Picture> Pictures::FindPicturesWanted(std::string_view ending) const {
  // A set, so that a picture named by several texts is drawn once.
  std::set<std::string> paths;
  for (const Source& source : _sources.GetAll()) {
    ForEachText(source.Document, [&](const std::string& text) {
      if (text.ends_with(ending)) paths.insert(text.substr(0, text.size() - ending.size()));
    });
  }

  std::vector<Picture> pictures;
  for (const std::string& path : paths) {
    const Source* source = _sources.Find(path);
    // Skips names that lead to no asset, or to one that wasn't made from an SVG file.
    if (!source || !source->File.ends_with(".svg")) continue;

    // Read again from the file, as the picture that Read made has gone into a page. "centre" is a
    // mere stopgap: the anchor may have come from the settings, so it is worked out from the
    // stored pivot, the reverse of DescribePivot. A pivot of 0.25 at a height of 200 gives AnchorY
    // 150 again.
    Picture& picture = pictures.emplace_back(source->File, Engine::ReadFile(_root / source->File), "centre");
    const std::vector<JsonValue>& pivot = source->Document.At("pivot").Items();
    picture.AnchorX = pivot[0].AsFloat() * picture.Width;
    picture.AnchorY = (1 - pivot[1].AsFloat()) * picture.Height;
  }
  return pictures;
}

/// Those of a folder share pages of their own.
void Pictures::AddSilhouettes(const std::vector<Preview>& outlined) {
  std::map<std::filesystem::path, std::vector<Picture>> silhouettesByFolder;
  const auto add = [&](const Picture& picture, const std::filesystem::path& folder) {
    const Picture silhouette = picture.MakeSilhouette();
    // 100 / 4 = 25 pixels per unit, so that the silhouette, a quarter as large in pixels, covers
    // the picture at its true size.
    JsonValue sprite =
        ObjectOf({{"is", "Sprite"}, {"pixelsPerUnit", Picture::PointsPerUnit / Picture::SilhouetteReduction}});
    sprite.Set("pivot", DescribePivot(silhouette));
    // The sprite has to be there before the pages are added below, since AddPage fills in its
    // texture and rect.
    _sources.Add(picture.File, AssetPathOfPicture(silhouette), std::move(sprite)).Folder = folder;
    silhouettesByFolder[folder].push_back(silhouette);
  };
  for (const Picture& picture : FindPicturesWanted(SilhouetteEnding)) {
    add(picture, std::filesystem::path(picture.File).parent_path());
  }
  for (const Preview& whole : outlined) add(whole.Drawn, whole.Folder);
  // Waits until both kinds are collected, so that those with the same folder are packed together
  // and numbered in one row.
  for (auto& [folder, silhouettes] : silhouettesByFolder) {
    int number = 0;
    for (const Page& page : Page::Pack(std::move(silhouettes))) {
      AddPage(folder / ("silhouettes." + std::to_string(++number)), page, JsonValue::MakeObject());
    }
  }
}

/// Textures in place of the pictures' own, for whoever shows a face over the whole screen. A folder's are a bundle of
/// their own, which closes again after that.
void Pictures::AddCloseUps() {
  for (Picture& picture : FindPicturesWanted(CloseUpEnding)) {
    picture.EnlargeDrawn(7);
    // Both names are made before the picture is moved into its page.
    const std::string path = Source::PathOfFile(picture.File) + CloseUpEnding, pagePath = path + ".page";
    const std::string folder = std::filesystem::path(picture.File).parent_path() / "close-ups";
    const Page page = Page::Alone(std::move(picture));
    // Doesn't go through AddPage, which would name the texture after the picture with ".texture"
    // and not with the close-up's ending.
    _sources.Add(page.Places[0].Shown.File, path, DescribePackedTexture(pagePath, page.Places[0])).Folder = folder;
    AddTexture(pagePath, page, JsonValue::MakeObject()).Folder = folder;
  }
}

/// Each has textures of its own, since a list shows a few of hundreds.
void Pictures::AddPreviews(const std::vector<Preview>& previews) {
  for (const Preview& preview : previews) {
    const Picture& drawn = preview.Drawn;
    const auto addSprite = [&](const std::string& path, const Page& page) {
      JsonValue sprite = ObjectOf({{"is", "Sprite"}, {"texture", path + ".texture"}});
      sprite.Set("rect", ListOf({0, 0, page.Width, page.Height}));
      _sources.Add(drawn.File, path, std::move(sprite)).Folder = preview.Folder;
      AddTexture(path + ".texture", page, JsonValue::MakeObject()).Folder = preview.Folder;
    };
    addSprite(preview.Path + ".picture", Page::Alone(drawn));
    addSprite(preview.Path + ".outline", Page::Alone(drawn.MakeSquareSilhouette()));

    const Engine::Vector2 size(drawn.Width, drawn.Height);
    // The longer side gets the share that a silhouette fills of its square, so that picture and
    // outline match. 300 by 200 becomes 0.82 by about 0.55.
    const Engine::Vector2 share = size * Picture::ShareOfSquare / std::max(size.x, size.y);
    JsonValue data = ObjectOf({{"is", "PropUIPreviewData"}, {"outlineSdfTexture", preview.Path + ".outline"}});
    data.Set("spritesWithScalesAndOffsets",
             ListOf({ObjectOf({{"sprite", preview.Path + ".picture"}, {"relSize", RoundedPair(share)}})}));
    _sources.Add(drawn.File, preview.Path, std::move(data)).Folder = preview.Folder;
  }
}

// A trimmed picture gets a texture document that points into the page, and its sprite stays as it
// is. Otherwise the sprite itself is pointed at the page. Either way the picture's sprite must
// have been added before.
void Pictures::AddPage(const std::string& path, const Page& page, JsonValue fields) {
  for (const Page::Place& place : page.Places) {
    if (place.Shown.IsTrimmed) {
      _sources.Add(place.Shown.File, Source::PathOfFile(place.Shown.File) + ".texture",
                   DescribePackedTexture(path, place));
      continue;
    }
    JsonValue& sprite = _sources.Find(AssetPathOfPicture(place.Shown))->Document;
    sprite.Set("texture", path);
    sprite.Set("rect", ListOf({place.X, place.Y, place.Shown.Width, place.Shown.Height}));
  }
  AddTexture(path, page, std::move(fields));
}

// The page needs at least one picture, as the first one's file is entered as the origin of the
// whole texture.
Source& Pictures::AddTexture(const std::string& path, const Page& page, JsonValue fields) {
  fields.Set("is", "Texture");
  fields.Set("width", page.Width);
  fields.Set("height", page.Height);
  Source& source = _sources.Add(page.Places.front().Shown.File, path, std::move(fields));
  source.Stored.HasBytes = true;
  // Holds a copy of the page, so drawing doesn't depend on how long the caller keeps its own.
  const auto draw = [page](const auto&) { return Engine::PackedPixels::Pack(page.Draw(), page.Width); };
  _workshop.Order(page.Describe(), draw, source.Stored.Bytes);
  return source;
}

}  // namespace Bake
