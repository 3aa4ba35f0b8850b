/*
 * Lays the loose parts of a picture out as child objects of a prop, and works out a catalogue
 * thumbnail from what a prop shows. Both go by the object named "Picture": the parts are hung
 * below it, and the thumbnail is gathered by walking down from it and adding up places. The
 * Gallery supplies each canvas in units from its anchor, and the thumbnail turns these back into
 * points.
 */
#include "tools/bake/authoring/Rows.h"

#include <algorithm>
#include <cctype>
#include <map>

#include "tools/bake/Document.h"
#include "tools/bake/pictures/Picture.h"

namespace Bake {

using Engine::JsonValue;
using Engine::Vector2;

namespace {

// Parts behind all share this depth, while those in front get nearer with their index in the whole
// list: one part behind followed by two in front get 0.001, -0.002 and -0.003.
constexpr double DepthOfLoosePart = 0.001;

/// "art/toys/toy-car-wheel" is "ToyCarWheel".
std::string ObjectNameOfPicture(const std::string& path) {
  std::string name;
  bool startsWord = true;
  for (unsigned char letter : std::filesystem::path(path).stem().string()) {
    if (letter != '-') name += static_cast<char>(startsWord ? std::toupper(letter) : letter);
    startsWord = letter == '-';
  }
  return name;
}

struct ShownPicture {
  std::string Path;
  Engine::Rect Canvas;
  float Depth;
};

// `at` is passed by value, so each child starts from its parent's place and siblings do not shift
// one another. An inactive object hides everything below it too.
void CollectShownPictures(const JsonValue& object, Engine::Vector3 at, Gallery& gallery,
                          std::vector<ShownPicture>& shown) {
  if (Says(object, "active", false)) return;

  at += ReadPlace(object);
  for (const JsonValue& component : ItemsOfMember(object, "components")) {
    const std::string path = TextOfMember(component, "sprite");
    // An empty path finds nothing, so a component without a sprite adds nothing.
    if (const Measures* picture = gallery.Find(path)) {
      const Vector2 corner = picture->Canvas.GetMin() + Vector2(at), size = picture->Canvas.GetSize();
      shown.push_back({path, Engine::Rect(corner.x, corner.y, size.x, size.y), at.z});
    }
  }
  for (const JsonValue& child : ItemsOfMember(object, "children")) CollectShownPictures(child, at, gallery, shown);
}

// Needs at least one picture, because the bounds start from the first.
JsonValue DescribePropThumbnail(std::vector<ShownPicture> shown) {
  Vector2 low = shown[0].Canvas.GetMin(), high = shown[0].Canvas.GetMax();
  for (const ShownPicture& picture : shown) {
    low = glm::min(low, picture.Canvas.GetMin());
    high = glm::max(high, picture.Canvas.GetMax());
  }

  // The farthest comes first; pictures of equal depth keep the order in which they were collected.
  std::ranges::stable_sort(shown, std::greater(), &ShownPicture::Depth);
  JsonValue parts = JsonValue::MakeArray();
  for (const ShownPicture& picture : shown) {
    // Positions count from the middle of the common bounds: if these go from x = -1 to 3, a
    // picture centred on 2 lies one unit to the right.
    const Vector2 position = (picture.Canvas.GetCenter() - (low + high) / 2.0f) * Picture::PointsPerUnit;
    parts.Items().push_back(ObjectOf({{"spriteReference", picture.Path}, {"position", RoundedPair(position)}}));
  }
  const JsonValue data = ObjectOf({{"size", RoundedPair((high - low) * Picture::PointsPerUnit)}, {"parts", parts}});
  return ObjectOf({{"is", "PropThumbnailDataTag"}, {"thumbnailData", data}});
}

}  // namespace

JsonValue DescribeLooseParts(const Measures& picture) {
  if (picture.LooseParts.empty()) return {};

  std::map<std::string, int> counts;
  JsonValue parts = JsonValue::MakeArray();
  for (const Measures::LoosePart& part : picture.LooseParts) {
    // Keeps sibling names apart: two parts "wheel" become "Wheel" and "Wheel2".
    const int number = ++counts[part.Path];
    JsonValue at = RoundedPair(part.At);
    at.Items().push_back(
        RoundedNumber(part.IsBehind ? DepthOfLoosePart : -DepthOfLoosePart * (parts.Items().size() + 1)));
    parts.Items().push_back(
        ObjectOf({{"add", true},
                  {"name", ObjectNameOfPicture(part.Path) + (number > 1 ? std::to_string(number) : "")},
                  {"at", at},
                  {"components", ListOf({ObjectOf({{"is", "SpriteRenderer"}, {"sprite", part.Path}})})}}));
  }
  return ObjectOf({{"children", ListOf({ObjectOf({{"name", "Picture"}, {"children", parts}})})}});
}

bool ShowsPicture(const JsonValue& written, const std::string& path) {
  if (written.IsArray()) {
    return std::ranges::any_of(written.Items(), [&](const JsonValue& item) { return ShowsPicture(item, path); });
  }
  if (!written.IsObject()) return false;
  return TextOfMember(written, "picture") == path || TextOfMember(written, "sprite") == path ||
         std::ranges::any_of(written.Entries(), [&](const auto& entry) { return ShowsPicture(entry.Value, path); });
}

JsonValue TakeCatalogEntry(JsonValue& prop, Gallery& gallery) {
  JsonValue entry = ObjectOf({{"is", "PropCatalogEntry"}});
  for (const auto& [key, value] : prop.At("entry").Entries()) entry.Set(key, value);
  // Only after the copying, since the loop reads the values out of the prop itself.
  prop.Remove("entry");

  std::vector<ShownPicture> shown;
  for (const JsonValue& child : ItemsOfMember(prop, "children")) {
    if (TextOfMember(child, "name") == "Picture") CollectShownPictures(child, {}, gallery, shown);
  }
  // Metadata written by hand wins over the computed thumbnail.
  if (!shown.empty() && !FindField(entry, "metadata")) entry.Set("metadata", ListOf({DescribePropThumbnail(shown)}));
  return entry;
}

}  // namespace Bake
