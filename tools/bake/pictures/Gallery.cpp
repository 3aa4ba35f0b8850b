/*
 * Finds and measures SVG pictures, and gives their bounds in units with y upwards from the anchor.
 * Find and MeasureExactly remember their results by path; below them, Take keeps the costly
 * measurements in the Workshop by the content of the picture. The anchor comes from the import
 * settings of the folder, which are read once per folder, and is applied only after a measurement
 * is fetched.
 */
#include "tools/bake/pictures/Gallery.h"

#include <cstring>
#include <set>
#include <sstream>

#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"

namespace Bake {

using Engine::JsonValue;
using Engine::Rect;
using Engine::Vector2;

namespace {

// Points count downwards from the top left, units upwards, so y is subtracted the other way round:
// with the anchor at 50,80 the point 60,30 lies 10 points to the right and 50 up.
Vector2 UnitsFromAnchor(const Picture& picture, float x, float y) {
  return Vector2(x - picture.AnchorX, picture.AnchorY - y) / Picture::PointsPerUnit;
}

Rect UnitsFromAnchor(const Picture& picture, const Rect& points) {
  // The largest y in points is the bottom edge, which becomes the lower corner once y is turned
  // over.
  const Vector2 corner = UnitsFromAnchor(picture, points.GetMin().x, points.GetMax().y);
  const Vector2 size = points.GetSize() / Picture::PointsPerUnit;
  return Rect(corner.x, corner.y, size.x, size.y);
}

/// "wheel 31,58 91,58 flag 60,4": each name with the places of its anchor.
void ReadLooseParts(const Picture& picture, const std::string& attribute, Measures& measures) {
  std::istringstream words(picture.GetAttribute(attribute));
  std::string path;
  for (std::string word; words >> word;) {
    if (word.find(',') == std::string::npos) {
      // The name holds for all points up to the next name. Without an extension, the path has the
      // form that Find takes.
      path = std::filesystem::path(picture.File).replace_filename(word);
    } else {
      const Vector2 point = picture.ReadPoint(attribute, word);
      measures.LooseParts.push_back({path, UnitsFromAnchor(picture, point.x, point.y), attribute == "data-behind"});
    }
  }
}

}  // namespace

const Measures* Gallery::Find(const std::string& path) {
  // The empty entry is made first, so a path without a picture is looked up on disk only once.
  // Entries of a std::map do not move, which keeps the returned pointer valid while others are
  // added.
  const auto [known, isNew] = _measured.try_emplace(path);
  if (isNew && !path.empty()) known->second = MeasureFile(path + ".svg");
  return known->second ? &*known->second : nullptr;
}

std::optional<Measures> Gallery::MeasureFile(const std::string& file) {
  if (!std::filesystem::is_regular_file(_root / file)) return std::nullopt;

  const Picture picture(file, Engine::ReadFile(_root / file), ReadAnchor(file));
  Measures measures = {UnitsFromAnchor(picture, Rect(0, 0, picture.Width, picture.Height)),
                       Take(&Picture::MeasureDrawn, "drawn", picture)};
  ReadLooseParts(picture, "data-behind", measures);
  ReadLooseParts(picture, "data-parts", measures);
  return measures;
}

Rect Gallery::MeasureExactly(const std::string& path) {
  // Unlike Find, this does not check that the file exists.
  if (const auto known = _exactly.find(path); known != _exactly.end()) return known->second;

  const std::string file = path + ".svg";
  const Picture picture(file, Engine::ReadFile(_root / file), ReadAnchor(file));
  return _exactly[path] = Take(&Picture::MeasurePixels, "pixels", picture);
}

Rect Gallery::Take(Measure measure, const char* name, const Picture& picture) {
  // The key holds the whole SVG text, so a changed picture is measured anew, and the name keeps
  // the two kinds of measurement apart. What is kept is in plain points, so a changed anchor needs
  // no new measurement.
  const std::string kept = _workshop.Get(Engine::Format("{0} {1}", name, picture.Svg), [&](const auto&) {
    const Rect points = (picture.*measure)();
    return std::string(reinterpret_cast<const char*>(&points), sizeof points);
  });
  Rect points;
  // The bytes are copied because the string need not be aligned for a Rect; the smaller size
  // avoids reading past its end.
  std::memcpy(&points, kept.data(), std::min(kept.size(), sizeof points));
  return UnitsFromAnchor(picture, points);
}

std::string Gallery::ReadAnchor(const std::filesystem::path& file) {
  const std::filesystem::path folder = file.parent_path();
  const auto [imports, isNew] = _imports.try_emplace(folder, JsonValue::MakeObject());
  if (isNew && std::filesystem::exists(_root / folder / ImportFileName)) {
    imports->second = ReadDocument(_root, folder / ImportFileName);
  }

  std::set<std::string> usedPatterns;
  // The patterns used are of no interest here, but SettingsOfFile wants a place for them.
  const std::string anchor = TextOfMember(SettingsOfFile(imports->second, file.filename(), usedPatterns), "anchor");
  return anchor.empty() ? "centre" : anchor;
}

}  // namespace Bake
