/*
 * Turns an option's short form, pictures by rig part and a list of rigs, into the stored one:
 * variants for each rig, a thumbnail and overrides for when other options hide parts. DressRigs
 * drives this, and Tailor looks the pictures up in the gallery. An option without "pictures" is
 * left as it is.
 */
#include "tools/bake/authoring/Rows.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"
#include "tools/bake/pictures/Picture.h"

namespace Bake {

using Engine::JsonValue;
using Engine::Vector2;

namespace {

constexpr float ThumbnailFrame = 140;  // points
constexpr float LargestThumbnailScale = 2.4f;

/// Finds the pictures of one option on each body.
class Tailor {
 public:
  Tailor(const JsonValue& option, const std::string& file, Gallery& gallery)
      : _pictures(option.At("pictures")), _rigs(option.At("rigs")), _file(file), _gallery(gallery) {}

  JsonValue DescribeVariants(const std::set<std::string>& hiddenParts) const {
    JsonValue variants = JsonValue::MakeArray();
    for (const JsonValue& rig : _rigs.Items()) {
      JsonValue skinParts = JsonValue::MakeArray();
      // A hidden part is left out, but its rig stays in the list, if need be with no skin parts.
      for (const auto& [part, path] : FindPictures(rig)) {
        if (hiddenParts.contains(part)) continue;
        // Each skin part starts as a copy of the rig's "skinPart", so what is common to the rig is
        // written once and the fields below are set on top.
        JsonValue& skinPart = skinParts.Items().emplace_back(rig.At("skinPart"));
        skinPart.Set("rigPart", rig.At("rig").AsString() + "#" + part);
        skinPart.Set("skinPartTextureReference", path);
        if (HasCloseUp(rig, part)) skinPart.Set("closeUpTextureReference", path + ".close-up");
        skinPart.Set("recolorable", path.ends_with(".tone"));
      }
      variants.Items().push_back(ObjectOf({{"rig", rig.At("rig")}, {"skinParts", skinParts}}));
    }
    return variants;
  }

  /// What is drawn for the first body, in the middle of the frame.
  JsonValue DescribeThumbnail(const JsonValue* layers) const {
    JsonValue parts = JsonValue::MakeArray();
    // Starting inside out lets the first picture set both corners without a special case.
    Vector2 low(INFINITY), high(-INFINITY);
    Engine::Rect canvas;
    for (const std::string& path : FindThumbnailPictures(layers)) {
      const Engine::Rect drawn = _gallery.MeasureExactly(path);
      canvas = _gallery.Find(path)->Canvas;
      low = glm::min(low, drawn.GetMin());
      high = glm::max(high, drawn.GetMax());
      parts.Items().push_back(ObjectOf({{"spriteReference", path}, {"disableRecoloring", !path.ends_with(".tone")}}));
    }

    const Vector2 size = (high - low) * Picture::PointsPerUnit;
    // The longer side fills the frame unless that enlarges too much: 100 by 50 points give 140 /
    // 100 = 1.4, while 20 by 20 would give 7 and are held at 2.4.
    const float scale = std::min(LargestThumbnailScale, ThumbnailFrame / std::max(size.x, size.y));
    // Moves the middle of what is drawn to the middle of the canvas. If it lies 10 points too far
    // along x, a scale of 1.4 makes the offset -14.
    const Vector2 offset = (canvas.GetCenter() - (low + high) / 2.0f) * Picture::PointsPerUnit * scale;
    return ObjectOf({{"offset", RoundedPair(glm::round(offset))},
                     {"scale", RoundedNumber(scale)},
                     {"size", RoundedPair(canvas.GetSize() * Picture::PointsPerUnit)},
                     {"parts", parts}});
  }

 private:
  static bool HasCloseUp(const JsonValue& rig, const std::string& part) {
    const auto parts = ItemsOfMember(rig, "closeUps");
    return std::ranges::find(parts, JsonValue(part)) != parts.end();
  }

  /// A layer is a rig part, or the name of another picture. Without any, all parts are shown.
  std::vector<std::string> FindThumbnailPictures(const JsonValue* layers) const {
    const auto worn = FindPictures(_rigs.Items().at(0));
    std::vector<std::string> paths;
    if (!layers) {
      for (const auto& [part, path] : worn) paths.push_back(path);
      return paths;
    }
    // Paths follow the order of the layers, not that of the rig parts.
    for (const JsonValue& layer : layers->Items()) {
      const std::string name = layer.AsString();
      for (const auto& [part, path] : worn) {
        if (part == name) paths.push_back(path);
      }
      // A name without a slash can only be a rig part. If that part is bare on the first body, the
      // layer is passed over without an error.
      if (name.find('/') == std::string::npos) continue;
      if (!_gallery.Find(name)) throw BakeError(_file, "thumbnail: there is no picture " + name);
      paths.push_back(name);
    }
    return paths;
  }

  /// By rig part. A part whose picture isn't drawn stays bare.
  std::vector<std::pair<std::string, std::string>> FindPictures(const JsonValue& rig) const {
    std::vector<std::pair<std::string, std::string>> found;
    std::string tried;
    for (const auto& [part, name] : _pictures.Entries()) {
      if (name.IsNull()) continue;
      const std::string plain = rig.At("prefix").AsString() + name.AsString();
      // The picture with ".tone" wins where there is one. Its ending stays in the path, and
      // DescribeVariants and DescribeThumbnail tell from it whether the part can be recoloured.
      const std::string path = _gallery.Find(plain + ".tone") ? plain + ".tone" : plain;
      if (_gallery.Find(path)) found.emplace_back(part, path);
      tried += " " + plain;
    }
    // One missing picture is fine, but a rig for which none is found stops the bake, with the
    // names that were tried.
    if (found.empty()) throw BakeError(_file, "picture: there is none of" + tried);
    return found;
  }

  // These are copies, so DressRigs can set fields on the option while the Tailor is in use.
  const JsonValue _pictures;
  const JsonValue _rigs;
  const std::string& _file;
  Gallery& _gallery;
};

}  // namespace

void DressRigs(JsonValue& option, const std::string& file, Gallery& gallery) {
  if (!option.Find("pictures")) return;

  const Tailor tailor(option, file, gallery);
  if (!FindField(option, "variants")) option.Set("variants", tailor.DescribeVariants({}));

  JsonValue thumbnail = tailor.DescribeThumbnail(option.Find("thumbnail"));
  // What is written by hand is laid over the computed thumbnail, so an author can correct one
  // value and keep the rest.
  if (const JsonValue* written = option.Find("thumbnailData")) MergeValue(thumbnail, *written);
  option.Set("thumbnailData", thumbnail);

  JsonValue overrides = JsonValue::MakeArray();
  // Each rule gives one override for each option it names: two options with the same parts make
  // two entries with equal variants.
  for (const JsonValue& rule : ItemsOfMember(option, "hiddenBy")) {
    std::set<std::string> parts;
    for (const JsonValue& part : rule.At("parts").Items()) parts.insert(part.AsString());
    for (const JsonValue& other : rule.At("options").Items()) {
      overrides.Items().push_back(ObjectOf({{"option", other}, {"rigVariants", tailor.DescribeVariants(parts)}}));
    }
  }
  if (!overrides.Items().empty()) option.Set("rigVariantOverrides", overrides);

  // These keys go last, since the steps above still read "hiddenBy" and "thumbnail" from the
  // option.
  for (const char* key : {"pictures", "rigs", "hiddenBy", "thumbnail"}) option.Remove(key);
}

}  // namespace Bake
