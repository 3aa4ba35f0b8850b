/*
 * Reads an SVG text, draws it with librsvg and Cairo, and derives measures, silhouettes, opaque
 * areas and outlines from it. Left, Top, Width and Height describe a window on the whole picture,
 * which UseSvg shifts and scales into place; TrimTo narrows that window. Most of the rest starts
 * from the pixels that Rasterise returns, top row first and with opacity in the highest byte. A
 * SilhouetteScale above zero switches Rasterise to a distance field made from the traced outline.
 */
#include "tools/bake/pictures/Picture.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <memory>
#include <optional>

#include "engine/graphics/Sprite.h"
#include "engine/text/DistanceField.h"
#include "tools/bake/BakeError.h"
#include "tools/bake/pictures/Outline.h"

namespace Bake {
namespace {

// In points; the anchors "bottom" and "top" lie this far inside the canvas.
constexpr float AirAroundThing = 4;
// The message in ReadPictureSide spells this number out, so the two must change together.
constexpr float LargestPictureSide = 4000;

/// The value of an attribute of the outermost element.
std::optional<std::string_view> FindSvgAttribute(std::string_view svg, const std::string& name) {
  const size_t start = svg.find("<svg");
  if (start == std::string_view::npos) return std::nullopt;
  // Only the opening tag is searched, so attributes of inner elements are not found. The result is
  // a view into `svg` and lives no longer than that text.
  const std::string_view tag = svg.substr(start, svg.find('>', start) - start);

  for (size_t at = tag.find(name + "="); at != std::string_view::npos; at = tag.find(name + "=", at + 1)) {
    const size_t quote = at + name.size() + 1;
    // A blank must stand before the name; otherwise "width" would also be found inside
    // "stroke-width".
    if (!g_ascii_isspace(tag[at - 1]) || quote >= tag.size()) continue;
    // Whichever quote opens the value also has to close it.
    return tag.substr(quote + 1, tag.find(tag[quote], quote + 1) - quote - 1);
  }
  return std::nullopt;
}

std::optional<float> ParseSvgNumber(std::string_view text) {
  // One leading blank and a unit of px are accepted, so " 12.5px" is 12.5. Anything else left
  // over, as in "50%" or "2em", makes the whole text invalid, and so does an empty text.
  if (text.starts_with(' ')) text.remove_prefix(1);
  if (text.ends_with("px")) text.remove_suffix(2);

  float number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return std::nullopt;
  return number;
}

int ReadPictureSide(const Picture& picture, const std::string& name) {
  // A missing attribute becomes an empty text, which is no number and is refused below.
  const std::optional<float> length = ParseSvgNumber(FindSvgAttribute(picture.Svg, name).value_or(""));
  if (!length || *length <= 0 || *length > LargestPictureSide) {
    throw BakeError(picture.File, name + ": a number of points from 1 to 4000 is needed");
  }
  // Rounded up so that a part of a pixel at the edge is not cut off: 99.2 becomes 100.
  return static_cast<int>(std::ceil(*length));
}

/// `use` gets the parsed file, the rectangle that all of it fills, and a place for its error.
void UseSvg(const Picture& picture, auto use) {
  GError* error = nullptr;
  const auto* bytes = reinterpret_cast<const guint8*>(picture.Svg.data());
  if (RsvgHandle* handle = rsvg_handle_new_from_data(bytes, picture.Svg.size(), &error)) {
    // The whole picture is moved left and up by the corner of the window, so with Left = 10 its
    // column 10 is drawn at column 0. Its size comes from the Whole fields, so enlarging these
    // enlarges the drawing without blur.
    const RsvgRectangle whole = {-1.0 * picture.Left, -1.0 * picture.Top, 1.0 * picture.WholeWidth,
                                 1.0 * picture.WholeHeight};
    use(handle, &whole, &error);
    g_object_unref(handle);
  }
  // Reached after the handle is released, so an error from parsing and one from `use` take the
  // same way out.
  if (!error) return;

  // The text belongs to the error and must be copied before that is freed.
  const std::string message = error->message;
  g_error_free(error);
  throw BakeError(picture.File, message);
}

/// Of whole pixels, from the top left.
struct PixelBox {
  // Right and Bottom lie just past the last pixel, so a box of equal edges is empty.
  int Left = 0;
  int Top = 0;
  int Right = 0;
  int Bottom = 0;

  int GetArea() const { return (Right - Left) * (Bottom - Top); }
};

/// The largest box in which every pixel passes. It keeps a pixel away from the others.
PixelBox FindLargestBox(const PixelBox& bounds, auto passes, int leastWidth) {
  std::vector<int> heights(bounds.Right + 1);  // of the passing columns that end in this row; the last one has none
  struct Block {
    int Left;
    int Height;
  };
  std::vector<Block> open;  // each higher than the one before
  PixelBox largest;
  for (int row = bounds.Top; row < bounds.Bottom; ++row) {
    // Each row is treated as the ground line of a bar chart: a column's bar grows while its pixels
    // pass and falls back to 0 at the first that does not.
    for (int x = bounds.Left; x < bounds.Right; ++x) heights[x] = passes(x, row) ? heights[x] + 1 : 0;

    open.clear();
    // Runs one column past the end, where the height is always 0 and closes every block still
    // open.
    for (int x = bounds.Left; x <= bounds.Right; ++x) {
      int left = x;
      // A block ends where a bar is no higher than it. With heights 2, 3, 1 the third column
      // closes the block of 3 (area 3) and then that of 2, which is two wide (area 4).
      for (; !open.empty() && open.back().Height >= heights[x]; open.pop_back()) {
        left = open.back().Left;
        const PixelBox box{left, row + 1 - open.back().Height, x, row + 1};
        if (x - left >= leastWidth && box.GetArea() > largest.GetArea()) largest = box;
      }
      // The new block reaches back to the left edge of those it closed, as they were at least this
      // high.
      open.push_back({left, heights[x]});
    }
  }
  if (largest.GetArea() == 0) return {};

  // An edge on the border stays, since no other pixels follow there; the others move inwards by
  // one. Columns 5 to 20 of 0 to 20 become 6 to 20.
  const auto keepAway = [](int edge, int border, int step) { return edge == border ? edge : edge + step; };
  return {keepAway(largest.Left, bounds.Left, 1), keepAway(largest.Top, bounds.Top, 1),
          keepAway(largest.Right, bounds.Right, -1), keepAway(largest.Bottom, bounds.Bottom, -1)};
}

}  // namespace

Picture::Picture(std::string file, std::string svg, const std::string& anchor)
    : File(std::move(file)), Svg(std::move(svg)) {
  Width = WholeWidth = ReadPictureSide(*this, "width");
  Height = WholeHeight = ReadPictureSide(*this, "height");

  AnchorX = Width / 2.0f;
  if (anchor == "centre") {
    AnchorY = Height / 2.0f;
  } else if (anchor == "bottom") {
    // AnchorY counts downwards from the top, so the bottom is the larger value.
    AnchorY = Height - AirAroundThing;
  } else if (anchor == "top") {
    AnchorY = AirAroundThing;
  } else {
    // Thrown even if the file has an anchor of its own, because the word is checked first.
    throw BakeError(File, "anchor: '" + anchor + "' is none of bottom, top and centre");
  }

  // An anchor in the picture itself overrides the one from the settings.
  if (const auto own = FindSvgAttribute(Svg, "data-anchor")) {
    const Engine::Vector2 point = ReadPoint("data-anchor", *own);
    AnchorX = point.x;
    AnchorY = point.y;
  }
}

std::string Picture::GetAttribute(const std::string& name) const {
  return std::string(FindSvgAttribute(Svg, name).value_or(""));
}

Engine::Vector2 Picture::ReadPoint(const std::string& attribute, std::string_view text) const {
  const size_t comma = text.find(',');
  const std::optional<float> x = ParseSvgNumber(text.substr(0, comma));
  // Without a comma, y is read from an empty text and the point is refused.
  const std::optional<float> y = ParseSvgNumber(comma == std::string_view::npos ? "" : text.substr(comma + 1));
  if (!x || !y) throw BakeError(File, attribute + ": \"x,y\" is needed");
  return {*x, *y};
}

Engine::Rect Picture::MeasureDrawn() const {
  const cairo_rectangle_t canvas = {0, 0, double(WholeWidth), double(WholeHeight)};
  // A recording surface keeps the drawing commands and no pixels, so the extents are not tied to
  // whole pixels.
  const std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> record(
      cairo_recording_surface_create(CAIRO_CONTENT_COLOR_ALPHA, &canvas), cairo_surface_destroy);
  const std::unique_ptr<cairo_t, void (*)(cairo_t*)> pen(cairo_create(record.get()), cairo_destroy);

  RsvgRectangle ink = {};
  UseSvg(*this, [&](RsvgHandle* handle, const RsvgRectangle* whole, GError** error) {
    // Rendering is skipped if the geometry fails, so that the first error is the one reported.
    if (rsvg_handle_get_geometry_for_layer(handle, nullptr, whole, &ink, nullptr, error)) {
      rsvg_handle_render_document(handle, pen.get(), whole, error);
    }
  });

  // The geometry is exact, but one straight stroke stretches it to the origin. What was painted is only a little
  // larger.
  cairo_rectangle_t painted = {};
  cairo_recording_surface_ink_extents(record.get(), &painted.x, &painted.y, &painted.width, &painted.height);
  const Engine::Vector2 low(painted.x, painted.y), high(painted.x + painted.width, painted.y + painted.height);
  // Each side takes the geometry, limited to what was painted: geometry from 0 to 90 and paint
  // from 40 to 92 give 40 to 90.
  return Engine::Rect::FromMinMax(glm::clamp(Engine::Vector2(ink.x, ink.y), low, high),
                                  glm::clamp(Engine::Vector2(ink.x + ink.width, ink.y + ink.height), low, high));
}

Engine::Rect Picture::MeasurePixels() const {
  const std::vector<uint32_t> pixels = Rasterise();
  int left = Width, top = Height, right = 0, bottom = 0;
  for (int y = 0; y < Height; ++y) {
    const uint32_t* row = pixels.data() + y * Width;
    for (int x = 0; x < Width; ++x) {
      // Colours are premultiplied, so a pixel is zero only where it is fully transparent; the
      // faintest trace counts as drawn.
      if (!row[x]) continue;
      left = std::min(left, x);
      top = std::min(top, y);
      right = std::max(right, x + 1);
      // Rows come in rising order, so the latest one drawn is the lowest.
      bottom = y + 1;
    }
  }
  // A picture with nothing drawn counts as filled, which spares callers an empty rectangle.
  return left < right ? Engine::Rect(left, top, right - left, bottom - top) : Engine::Rect(0, 0, Width, Height);
}

void Picture::EnlargeDrawn(int times) {
  // Measured at the old size and multiplied afterwards. The picture must not be trimmed yet: this
  // counts from the corner of the window, while TrimTo counts from that of the whole picture.
  const Engine::Rect drawn = MeasurePixels();
  for (int* length : {&Width, &Height, &WholeWidth, &WholeHeight}) *length *= times;
  AnchorX *= times;
  AnchorY *= times;
  TrimTo(Engine::Rect::FromMinMax(drawn.GetMin() * float(times), drawn.GetMax() * float(times)));
}

// `ink` counts from the top left of the whole picture. The anchor is left as it is, so it still
// refers to the whole picture.
void Picture::TrimTo(const Engine::Rect& ink) {
  // An empty pixel stays on each side, for the smooth edge.
  Left = std::clamp(static_cast<int>(std::floor(ink.GetMin().x)) - 1, 0, WholeWidth - 1);
  Top = std::clamp(static_cast<int>(std::floor(ink.GetMin().y)) - 1, 0, WholeHeight - 1);
  // Ink from 10.3 to 20.2 gives Left = 9 and a right edge of 22, so a width of 13. Left is at most
  // WholeWidth - 1, so the limits of the clamp stay in order and at least one pixel remains.
  Width = std::clamp(static_cast<int>(std::ceil(ink.GetMax().x)) + 1, Left + 1, WholeWidth) - Left;
  Height = std::clamp(static_cast<int>(std::ceil(ink.GetMax().y)) + 1, Top + 1, WholeHeight) - Top;
  IsTrimmed = true;
}

Picture Picture::MakeSilhouette() const {
  constexpr int Air = Engine::DistanceField::Reach;
  Picture silhouette = *this;
  silhouette.SilhouetteScale = 1.0f / SilhouetteReduction;
  silhouette.SilhouetteCorner = Engine::Vector2(Air);
  // The division rounds up so that the last, partly covered pixel is kept. The air on both sides
  // gives the distance field room to fade out.
  silhouette.Width = (Width + SilhouetteReduction - 1) / SilhouetteReduction + 2 * Air;
  silhouette.Height = (Height + SilhouetteReduction - 1) / SilhouetteReduction + 2 * Air;
  silhouette.AnchorX = AnchorX / SilhouetteReduction + Air;
  // Worked out from the bottom, because the outline is placed from the bottom left; what rounding
  // adds to the height ends up at the top.
  silhouette.AnchorY = silhouette.Height - (Height - AnchorY) / SilhouetteReduction - Air;
  return silhouette;
}

Picture Picture::MakeSquareSilhouette() const {
  constexpr int Side = 96;
  Picture silhouette = *this;
  silhouette.Width = silhouette.Height = Side;
  // The longer side decides the scale and takes ShareOfSquare of the square; the shorter one keeps
  // its proportion.
  silhouette.SilhouetteScale = ShareOfSquare * Side / std::max(Width, Height);
  // Half of what is left over on each axis centres the picture.
  silhouette.SilhouetteCorner = (float(Side) - silhouette.SilhouetteScale * Engine::Vector2(Width, Height)) / 2.0f;
  // The middle of the square, whatever anchor the picture itself has.
  silhouette.AnchorX = silhouette.AnchorY = Side / 2.0f;
  return silhouette;
}

std::vector<uint32_t> Picture::RasteriseSilhouette() const {
  Picture whole = *this;
  // With a scale of zero, Rasterise draws the real picture; otherwise it would call this method
  // again without end.
  whole.SilhouetteScale = 0;
  whole.Width = WholeWidth;
  whole.Height = WholeHeight;

  std::vector<Engine::OutlineEdge> edges;
  const auto place = [&](Engine::Vector2 point) { return point * SilhouetteScale + SilhouetteCorner; };
  for (const Outline& outline : TraceOutlines(whole.Rasterise(), WholeWidth, WholeHeight)) {
    for (size_t index = 0; index < outline.size(); ++index) {
      // The remainder joins the last point to the first and closes the outline.
      edges.push_back({place(outline[index]), place(outline[(index + 1) % outline.size()])});
    }
  }
  const auto field = Engine::DistanceField::FromOutline(edges);

  std::vector<uint32_t> pixels(Width * Height);
  for (int y = 0; y < field.Size.y; ++y) {
    for (int x = 0; x < field.Size.x; ++x) {
      const Engine::Vector2Int at = Engine::Vector2Int(x, y) + field.Corner;
      // The field has its own size and corner and may reach past the picture. What lies outside is
      // skipped, and pixels it does not cover stay 0.
      if (at.x < 0 || at.y < 0 || at.x >= Width || at.y >= Height) continue;
      // The field counts rows from the bottom, the pixels from the top. The factor repeats the
      // value in all four channels: 0x80 becomes 0x80808080.
      pixels[(Height - 1 - at.y) * Width + at.x] = 0x01010101u * field.Texels[y * field.Size.x + x];
    }
  }
  return pixels;
}

Picture::Parts Picture::FindParts(bool repeats) const {
  const std::vector<uint32_t> pixels = Rasterise();
  const auto opacityAt = [&](int x, int row) { return pixels[row * Width + x] >> 24; };
  const PixelBox all{0, 0, Width, Height};
  // Starts inside out, so that the first drawn pixel sets all four edges.
  PixelBox drawn{Width, Height, 0, 0};
  for (int row = 0; row < Height; ++row) {
    for (int x = 0; x < Width; ++x) {
      if (opacityAt(x, row) == 0) continue;
      drawn = {std::min(drawn.Left, x), std::min(drawn.Top, row), std::max(drawn.Right, x + 1), row + 1};
    }
  }

  const auto fromBottom = [&](const PixelBox& box) {
    // Turns rows from the top into heights from the bottom: rows 10 to 30 of 100 become 70 to 90.
    return Engine::Rect::FromMinMax({box.Left, Height - box.Bottom}, {box.Right, Height - box.Top});
  };
  const auto isOpaque = [&](int x, int row) { return opacityAt(x, row) == 255; };
  const auto isEmpty = [&](int x, int row) { return opacityAt(x, row) == 0; };
  // For a repeating picture only a box of the full width counts, and no empty box is looked for.
  // The search for emptiness stays within the drawn bounds, so the air around the drawing is not
  // taken for a hole.
  return {fromBottom(FindLargestBox(all, isOpaque, repeats ? Width : 1)),
          repeats ? Engine::Rect() : fromBottom(FindLargestBox(drawn, isEmpty, 1))};
}

std::string Picture::FindOpaqueSquares() const {
  constexpr int Side = Engine::Sprite::OpaqueSquare, HardlyTransparent = 230;
  const std::vector<uint32_t> pixels = Rasterise();
  const int columns = (Width + Side - 1) / Side, rows = (Height + Side - 1) / Side;
  std::vector<int> counts(size_t(columns) * rows);
  for (int y = 0; y < Height; ++y) {
    for (int x = 0; x < Width; ++x) {
      // Squares are counted from the bottom left, so the row is turned over. Pixels count from an
      // opacity of 230 out of 255, not only when fully opaque.
      const bool isOpaque = pixels[size_t(Height - 1 - y) * Width + x] >> 24 >= HardlyTransparent;
      counts[size_t(y / Side) * columns + x / Side] += isOpaque;
    }
  }

  std::string digits((counts.size() + 3) / 4, '0');
  for (size_t first = 0; first < counts.size(); first += 4) {
    int digit = 0;
    for (size_t number = first; number < std::min(first + 4, counts.size()); ++number) {
      // Each digit holds four squares, the first in the lowest bit: squares 0 and 2 give 1 + 4, so
      // "5". The limit is half of a full square even at the right and top edges, where squares may
      // be cut short.
      if (counts[number] > Side * Side / 2) digit |= 1 << (number - first);
    }
    digits[first / 4] = "0123456789abcdef"[digit];
  }
  return digits;
}

std::vector<Engine::Vector2> Picture::TraceOutline() const {
  Outline outline = TakeLargest(TraceOutlines(Rasterise(), Width, Height));
  for (Engine::Vector2& point : outline) {
    // The outline counts from the bottom left and AnchorY from the top, hence the subtraction from
    // Height. Without a shape the outline is empty and is returned as such.
    point = (point - Engine::Vector2(AnchorX, Height - AnchorY)) / PointsPerUnit;
  }
  return outline;
}

std::vector<uint32_t> Picture::Rasterise() const {
  if (SilhouetteScale > 0) return RasteriseSilhouette();

  std::vector<uint32_t> pixels(Width * Height);
  // Cairo draws straight into the vector. The vector is declared first and so outlives the
  // surface, and it must not be resized meanwhile.
  const std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
      cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels.data()), CAIRO_FORMAT_ARGB32, Width,
                                          Height, Width * 4),
      cairo_surface_destroy);
  const std::unique_ptr<cairo_t, void (*)(cairo_t*)> canvas(cairo_create(surface.get()), cairo_destroy);
  UseSvg(*this, [&](RsvgHandle* svg, const RsvgRectangle* whole, GError** error) {
    rsvg_handle_render_document(svg, canvas.get(), whole, error);
  });
  // Pending drawing has to reach the memory before it is read directly below.
  cairo_surface_flush(surface.get());

  // Cairo keeps blue in the lowest byte.
  for (uint32_t *pixel = pixels.data(), *end = pixel + pixels.size(); pixel != end; ++pixel) {
    // Red and blue change places while opacity and green stay: 0xFF112233 becomes 0xFF332211.
    const uint32_t value = *pixel;
    *pixel = (value & 0xFF00FF00) | (value >> 16 & 0xFF) | (value & 0xFF) << 16;
  }
  return pixels;
}

}  // namespace Bake
