/*
 * Draws a whole prop as a single SVG picture. Draw has Collect walk the tree of objects and gather
 * pieces, each with its path, transform, depth and a function for its colours; it then measures
 * and sorts them, and Describe writes them one after the other into the text. Objects use units
 * with y upwards, the SVG points with y downwards, so signs change on the way. _pieces and _prop
 * belong to the current call of Draw, whereas _assets keeps documents from one prop to the next.
 */
#include "tools/bake/pictures/Preview.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "engine/device/Files.h"
#include "tools/bake/Document.h"

namespace Bake {

using Engine::Color;
using Engine::JsonValue;
using Engine::Vector2;

namespace {

// A palette's colours are read as rows of this many, in the order of the file's text.
constexpr size_t TonesInPalette = 4;  // from dark to light

// A single number counts for both axes. A missing scale, or a list with fewer than two numbers,
// leaves the size as it is.
Vector2 ReadScale(const JsonValue& object) {
  const JsonValue* scale = object.Find("scale");
  if (!scale) return Vector2(1);
  if (scale->IsNumber()) return Vector2(scale->AsFloat());
  const auto axes = ItemsOfMember(object, "scale");
  return axes.size() < 2 ? Vector2(1) : Vector2(axes[0].AsFloat(), axes[1].AsFloat());
}

float ReadTurn(const JsonValue& object) {
  const JsonValue* turn = object.Find("turn");
  return turn && turn->IsNumber() ? turn->AsFloat() * std::numbers::pi_v<float> / 180 : 0;
}

// Adds the object's own z to the depth, so that it sums up along the parents.
glm::mat3 MakeTransform(const JsonValue& object, float& depth) {
  const Engine::Vector3 at = ReadPlace(object);
  const Vector2 place = Vector2(at) * Picture::PointsPerUnit, scale = ReadScale(object);
  depth += at.z;
  // The sine is negated because y points downwards in the picture. With a turn of 90 degrees the
  // first column becomes (0, -1), so what pointed right now points up.
  const float cosine = std::cos(ReadTurn(object)), sine = -std::sin(ReadTurn(object));
  // glm takes columns: where the x axis goes, where the y axis goes, then the shift.
  return {{cosine * scale.x, sine * scale.x, 0}, {-sine * scale.y, cosine * scale.y, 0}, {place.x, -place.y, 1}};
}

const JsonValue* FindComponent(const JsonValue& object, std::string_view className) {
  for (const JsonValue& component : ItemsOfMember(object, "components")) {
    if (TextOfMember(component, "is") == className) return &component;
  }
  return nullptr;
}

/// Of the prop, wherever it sits.
const JsonValue* FindComponentBelow(const JsonValue& object, std::string_view className) {
  // The object itself comes before its children, and the first match in the order of the tree
  // wins.
  if (const JsonValue* found = FindComponent(object, className)) return found;
  for (const JsonValue& child : ItemsOfMember(object, "children")) {
    if (const JsonValue* found = FindComponentBelow(child, className)) return found;
  }
  return nullptr;
}

bool ComponentSays(const JsonValue* component, std::string_view field, const JsonValue& value) {
  return component && Says(*component, field, value);
}

/// A state's own pictures, a night's, a shadow, a glow, and what only the light uses.
bool IsUnseen(const JsonValue& object) {
  return Says(object, "active", false) || Says(object, "layer", 30) || TextOfMember(object, "name") == "Shadow" ||
         TextOfMember(object, "name") == "Glow" || FindComponent(object, "PropState") ||
         FindComponent(object, "NightActiveRenderer") ||
         ComponentSays(FindComponent(object, "DayNightSpriteFade"), "invert", true);
}

/// Calls it with each colour and the place of its text, which may take another of the same length.
template <class Visit>
void ForEachColor(std::string& svg, Visit visit) {
  // A hash and six digits. The closing quote is checked as well, so longer values are passed over.
  constexpr size_t length = 7;
  for (size_t at = svg.find("\"#"); at != std::string::npos; at = svg.find("\"#", at + 1)) {
    const std::optional<Color> color = Color::Parse(svg.substr(at + 1, length));
    if (color && svg[at + 1 + length] == '"') visit(*color, at + 1);
  }
}

bool IsLiquid(const JsonValue& object) {
  return ComponentSays(FindComponent(object, "SpriteRenderer"), "material", "materials/liquid");
}

void ReplaceAll(std::string& text, std::string_view from, const std::string& to) {
  // Goes on behind what it has put in, so the new text may contain the old one without being
  // replaced again.
  for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
}

}  // namespace

std::optional<Picture> PreviewArtist::Draw(const JsonValue& prop, const std::string& file, float longestSide) {
  _pieces.clear();
  _prop = &prop;
  Collect(prop, glm::mat3(1), false, 0);

  Vector2 low(std::numeric_limits<float>::max()), high = -low;
  for (const Piece& piece : _pieces) {
    const Engine::Rect drawn = _gallery.MeasureExactly(piece.Path);
    // All four corners are needed, since a turned piece can reach furthest with any of them.
    for (const float x : {drawn.X, drawn.GetXMax()}) {
      for (const float y : {drawn.Y, drawn.GetYMax()}) {
        const Vector2 corner(piece.ToProp * Engine::Vector3(Vector2(x, -y) * Picture::PointsPerUnit, 1));
        low = glm::min(low, corner);
        high = glm::max(high, corner);
      }
    }
  }
  const float side = _pieces.empty() ? 0 : std::max(high.x - low.x, high.y - low.y);
  // Holds for a prop without visible pieces, for one without any extent, and also when the side is
  // not a number.
  if (!(side > 0)) return std::nullopt;

  // Later elements of an SVG cover earlier ones. So those not in front come first, and among them
  // the greatest depth; equal ones keep the order of the tree.
  std::ranges::stable_sort(_pieces, [](const Piece& first, const Piece& second) {
    return std::pair(first.IsInFront, -first.Depth) < std::pair(second.IsInFront, -second.Depth);
  });
  // Shrinks but never enlarges. A prop of 500 by 250 with a longest side of 200 gets the scale 0.4
  // and a size of 202 by 102.
  const float scale = std::min(1.0f, longestSide / side);
  const Vector2 size = glm::ceil((high - low) * scale) + 2.0f;  // an empty pixel on each side, for the smooth edge
  // Where the prop's origin falls, with the drawing centred. If x runs from -250 to 250 and y from
  // -250 to 0 at 0.4 in 202 by 102, that is (101, 101). It also becomes the anchor.
  const Vector2 corner = (size - (low + high) * scale) / 2.0f;
  std::string svg = fmt::format(
      "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" width=\"{0}\" "
      "height=\"{1}\" viewBox=\"0 0 {0} {1}\" data-anchor=\"{3:.2f},{4:.2f}\"><g transform=\"matrix({2:.4f} 0 0 "
      "{2:.4f} {3:.2f} {4:.2f})\">\n",
      size.x, size.y, scale, corner.x, corner.y);
  for (size_t number = 0; number < _pieces.size(); ++number) svg += Describe(_pieces[number], number);
  return Picture(file, svg + "</g></svg>\n", "centre");
}

void PreviewArtist::Collect(const JsonValue& object, glm::mat3 toProp, bool isInFront, float depth) {
  // Leaves out the children too, as they would be unseen with it.
  if (IsUnseen(object) || ReadScale(object).x == 0 || ReadScale(object).y == 0) return;
  if (IsLiquid(object) && !FindColorOfLiquid()) return;

  // The parent's transform stands on the left, so a point passes through the object's own first.
  // Matrix, depth and isInFront are copies, and siblings don't affect each other.
  toProp *= MakeTransform(object, depth);
  // Passed on to everything below, so a whole branch comes to the front.
  isInFront |= TextOfMember(object, "name") == "Front";
  const JsonValue* renderer = FindComponent(object, "SpriteRenderer");
  std::string path = renderer && !ComponentSays(renderer, "enabled", false) ? TextOfMember(*renderer, "sprite") : "";
  if (const JsonValue* canvas = FindComponent(object, "MainTextureSwapHandler"))
    path = TextOfMember(*canvas, "textureA");
  // An object without a known picture still hands its transform to its children.
  if (_gallery.Find(path)) _pieces.push_back({path, toProp, isInFront, depth, FindPaint(object)});

  for (const JsonValue& child : ItemsOfMember(object, "children")) Collect(child, toProp, isInFront, depth);
}

PreviewArtist::Paint PreviewArtist::FindPaint(const JsonValue& object) {
  if (const JsonValue* colored = FindComponent(object, "RendererColorManipulationComponent")) {
    const JsonValue& set = ReadAsset(TextOfMember(*colored, "colorVariationSet"));
    const auto variations = ItemsOfMember(set, "variations");
    const auto chosen = std::ranges::find(variations, TextOfMember(*colored, "variation"),
                                          [](const JsonValue& each) { return TextOfMember(each, "guid"); });
    // The place of the variation in the list is also its row in the palette. An unknown one takes
    // the first row.
    const size_t row = chosen == variations.end() ? 0 : chosen - variations.begin();
    return PaintFromPalette(TextOfMember(set, "lookupTexture"), row, Color::White);
  }

  const JsonValue* renderer = FindComponent(object, "SpriteRenderer");
  const JsonValue* material = renderer ? renderer->Find("material") : nullptr;
  // An empty Paint leaves the colours as they are drawn.
  if (!material) return nullptr;
  if (material->IsObject() && TextOfMember(*material, "shader") == "shaders/three-colors") {
    const JsonValue* colorful = FindComponentBelow(*_prop, "ChameleonComponent");
    return [colors = ItemsOfMember(*colorful, "baseColors")](const Color& drawn) {
      const auto read = [&](size_t index) { return Color::Parse(colors[index].AsString()).value(); };
      // The red, green and blue of the drawn colour say how much of each base colour goes in: pure
      // red gives the first one. Alpha would be summed too and is therefore set to 1.
      return (read(0) * drawn.R + read(1) * drawn.G + read(2) * drawn.B).WithAlpha(1);
    };
  }

  std::string palette;
  float height = 0;
  for (const JsonValue& value : ItemsOfMember(ReadAsset(TextOfMember(*renderer, "material")), "values")) {
    if (TextOfMember(value, "name") == "_LookupTex") palette = TextOfMember(value, "texture");
    if (TextOfMember(value, "name") == "_VariationV") height = value.At("number").AsFloat();
  }
  const Measures* measures = _gallery.Find(palette);
  if (!measures) return nullptr;
  // The height is a share of the palette, whose points count as rows. At 0.4 in a palette 8 points
  // high it is 3.2, so row 3.
  const size_t row = height * measures->Canvas.Height * Picture::PointsPerUnit;
  return PaintFromPalette(palette, row, IsLiquid(object) ? FindColorOfLiquid().value_or(Color::White) : Color::White);
}

std::optional<Color> PreviewArtist::FindColorOfLiquid() {
  const JsonValue* vessel = FindComponentBelow(*_prop, "MovableLiquidComponent");
  const JsonValue* colors = vessel ? ReadAsset(TextOfMember(*vessel, "liquid")).Find("colorPair") : nullptr;
  return colors ? Color::Parse(TextOfMember(*colors, "primaryColor")) : std::nullopt;
}

PreviewArtist::Paint PreviewArtist::PaintFromPalette(const std::string& palette, size_t row, Color tint) const {
  std::string svg = Engine::ReadFile(_root / (palette + ".svg"));
  std::vector<Color> colors;
  ForEachColor(svg, [&](const Color& color, size_t) { colors.push_back(color * tint); });
  return [colors, row](const Color& grey) {
    // Cuts the brightness into four equal steps: 0.6 gives tone 2. Full white would give 4 and is
    // held at 3.
    const size_t tone = std::min(TonesInPalette - 1, static_cast<size_t>(grey.R * TonesInPalette));
    // Row 3 with tone 2 is colour 14, counted from zero. A row beyond the palette throws.
    return colors.at(row * TonesInPalette + tone);
  };
}

const JsonValue& PreviewArtist::ReadAsset(const std::string& path) {
  const auto [known, isNew] = _assets.try_emplace(path, JsonValue::MakeObject());
  // A missing file leaves an empty object, which is remembered as well, so the disk is asked once
  // per path.
  if (isNew && std::filesystem::exists(_root / (path + ".json"))) known->second = ReadDocument(_root, path + ".json");
  return known->second;
}

std::string PreviewArtist::Describe(const Piece& piece, size_t number) const {
  std::string svg = Engine::ReadFile(_root / (piece.Path + ".svg"));
  // Whatever precedes the element, such as an XML declaration, may not stand in the middle of the
  // new file.
  svg.erase(0, svg.find("<svg"));

  const Engine::Rect canvas = _gallery.Find(piece.Path)->Canvas;
  // Puts the piece's anchor at the origin, round which its matrix turns and scales. A canvas from
  // X -0.5 with its top at 1.5 begins at (-50, -150).
  const Vector2 corner = Vector2(canvas.X, -canvas.GetYMax()) * Picture::PointsPerUnit;
  svg.insert(4, fmt::format(" x=\"{:.2f}\" y=\"{:.2f}\"", corner.x, corner.y));

  // Names are shared by all that is in one file.
  const std::string own = fmt::format("p{}-", number);
  // Names and both kinds of references need the same prefix, or they no longer meet. This comes
  // before the painting, which could otherwise take a reference such as "#facade" for a colour.
  ReplaceAll(svg, " id=\"", " id=\"" + own);
  ReplaceAll(svg, "href=\"#", "href=\"#" + own);
  ReplaceAll(svg, "url(#", "url(#" + own);
  if (piece.Colors) {
    ForEachColor(svg, [&](const Color& color, size_t at) {
      const std::string painted = piece.Colors(color).ToString();
      svg.replace(at, painted.size() - 2, painted, 0, painted.size() - 2);  // without its opacity
    });
  }

  const glm::mat3& matrix = piece.ToProp;
  // SVG lists the matrix by columns, as glm stores it, without the constant third row.
  return fmt::format("<g transform=\"matrix({:.4f} {:.4f} {:.4f} {:.4f} {:.2f} {:.2f})\">{}</g>\n", matrix[0].x,
                     matrix[0].y, matrix[1].x, matrix[1].y, matrix[2].x, matrix[2].y, svg);
}

}  // namespace Bake
