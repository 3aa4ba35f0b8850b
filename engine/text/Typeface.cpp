/*
 * Opens a font from bytes in memory, and gives measures and outlines of single characters and the
 * kerning of pairs. Both libraries read straight from _file, so those bytes must outlive them.
 * FindGlyph and GetKerning measure once and remember the answer, while Trace loads the outline
 * anew. A face has one glyph slot, so each outline must be used before the next is loaded. Font
 * units become em through _emPerUnit.
 */
#include "engine/text/Typeface.h"

#include <freetype/freetype.h>
#include <freetype/ftoutln.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/math/Bezier.h"

namespace Engine {
namespace {

// In em. Arabic fonts reserve room for towers of marks, which would tear ordinary lines apart.
constexpr float HighestAscent = 1;
// Caps on the font's own ascent and descent; smaller values are kept.
constexpr float DeepestDescent = 0.45f;

// In em. Only a damaged file has larger glyphs, and they would not fit into the atlas.
constexpr float LargestGlyph = 12;

/// Follows FreeType's lines and curves, and keeps them as straight edges.
class OutlineTracer {
 public:
  explicit OutlineTracer(float scale) : _scale(scale) {}

  std::vector<OutlineEdge> Trace(FT_Outline& outline) {
    // The shift and delta left out here are zero, so points arrive in plain font units. FreeType
    // closes each contour with a line of its own, and goes on as long as the steps return 0.
    const FT_Outline_Funcs steps{MoveTo, LineTo, ConicTo, CubicTo};
    if (FT_Outline_Decompose(&outline, &steps, this) != 0) return {};
    return std::move(_edges);
  }

 private:
  static int MoveTo(const FT_Vector* to, void* tracer) {
    auto& self = *static_cast<OutlineTracer*>(tracer);
    self._pen = self.Scaled(to);
    return 0;
  }

  static int LineTo(const FT_Vector* to, void* tracer) {
    auto& self = *static_cast<OutlineTracer*>(tracer);
    self.AddLine(self.Scaled(to));
    return 0;
  }

  static int ConicTo(const FT_Vector* control, const FT_Vector* to, void* tracer) {
    auto& self = *static_cast<OutlineTracer*>(tracer);
    // A quadratic curve is raised to a cubic of the same shape, with control points at (end + 2 *
    // control) / 3. Along one axis, 0, 3, 3 becomes 0, 2, 3, 3.
    const Vector2 pull = self.Scaled(control) * 2.0f;
    self.AddCurve((self._pen + pull) / 3.0f, (self.Scaled(to) + pull) / 3.0f, self.Scaled(to));
    return 0;
  }

  static int CubicTo(const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* tracer) {
    auto& self = *static_cast<OutlineTracer*>(tracer);
    self.AddCurve(self.Scaled(first), self.Scaled(second), self.Scaled(to));
    return 0;
  }

  Vector2 Scaled(const FT_Vector* point) const { return Vector2(point->x, point->y) * _scale; }

  void AddLine(Vector2 to) {
    _edges.push_back({_pen, to});
    _pen = to;
  }

  void AddCurve(Vector2 first, Vector2 second, Vector2 to) {
    constexpr float tolerance = 0.03f;  // texels between the curve and its edges

    const Vector2 from = _pen;
    // A cubic cut into n equal steps strays from its chords by at most 0.75 * bend / n², which is
    // solved for n here. A bend of 0.9 gives the root of 22.5, so 5 pieces. A straight curve has
    // no bend and becomes one line.
    const float bend = std::max(glm::length(from - 2.0f * first + second), glm::length(first - 2.0f * second + to));
    const int pieces = std::ceil(std::sqrt(0.75f * bend / tolerance));
    for (int piece = 1; piece < pieces; ++piece) {
      AddLine(GetBezierPoint(from, first, second, to, static_cast<float>(piece) / pieces));
    }
    // The end is added as given, not computed, so that neighbouring edges meet exactly.
    AddLine(to);
  }

  float _scale;
  Vector2 _pen{0};
  std::vector<OutlineEdge> _edges;
};

/// Numbers have 32 bits, the highest byte first. What lies beyond the end reads as zero.
uint32_t ReadFontNumber(std::string_view bytes, size_t offset) {
  uint32_t number = 0;
  // The mask keeps bytes from 0x80 up from spreading their sign over the higher bits where char is
  // signed.
  for (size_t at = offset; at < offset + 4; ++at) number = number << 8 | (at < bytes.size() ? bytes[at] & 0xFF : 0);
  return number;
}

/// `entry` is the table's line in the file's directory: name, checksum, offset and size.
bool IsFontTableWhole(std::string_view file, size_t entry) {
  const size_t offset = ReadFontNumber(file, entry + 8);
  const size_t size = ReadFontNumber(file, entry + 12);
  // Has to come before substr, which throws when the offset lies beyond the end.
  if (offset + size > file.size()) return false;

  const std::string_view table = file.substr(offset, size);
  uint32_t sum = 0;
  // The sum wraps at 32 bits, as the format wants. Reading from the table's own view fills a last
  // incomplete word with zeros, not with bytes of the next table.
  for (size_t at = 0; at < size; at += 4) sum += ReadFontNumber(table, at);
  if (ReadFontNumber(file, entry) == HB_TAG('h', 'e', 'a', 'd')) sum -= ReadFontNumber(table, 8);  // the file's own sum
  return sum == ReadFontNumber(file, entry + 4);
}

void AddContour(std::vector<OutlineEdge>& outline, Vector2 corner, Vector2 opposite) {
  // The diagonal sets the direction: lower left to upper right runs clockwise, lower right to
  // upper left counterclockwise.
  const Vector2 corners[] = {corner, {corner.x, opposite.y}, opposite, {opposite.x, corner.y}};
  for (int i = 0; i < 4; ++i) outline.push_back({corners[i], corners[(i + 1) % 4]});
}

}  // namespace

Glyph& Glyph::GetBox() {
  // One box is shared by all callers, and can be changed because the atlas keeps its data in it.
  // The ink is centred: 0.08 + 0.46 + 0.08 = 0.62.
  static Glyph box{.Advance = 0.62f, .Ink = {0.08f, 0, 0.46f, 0.72f}};
  return box;
}

std::vector<OutlineEdge> Glyph::Trace(float texelsPerEm) const {
  if (Owner) return Owner->Trace(*this, texelsPerEm);

  const Vector2 min = Ink.GetMin() * texelsPerEm;
  const Vector2 max = Ink.GetMax() * texelsPerEm;
  const float stroke = 0.07f * texelsPerEm;
  std::vector<OutlineEdge> outline;
  AddContour(outline, min, max);
  AddContour(outline, {max.x - stroke, min.y + stroke}, {min.x + stroke, max.y - stroke});  // the other way round
  return outline;
}

/// FreeType reads the outlines. It knows no kerning but the oldest kind, so HarfBuzz is asked for that.
struct Typeface::Libraries {
  FT_Library FreeType = nullptr;
  FT_Face Face = nullptr;
  hb_font_t* Shaper = nullptr;
  hb_buffer_t* Pair = hb_buffer_create();

  // Also runs when the constructor of Typeface throws, so some of these may still be null.
  ~Libraries() {
    hb_buffer_destroy(Pair);
    hb_font_destroy(Shaper);
    FT_Done_FreeType(FreeType);  // closes the face too
  }
};

Typeface::Typeface(std::string file) : _file(std::move(file)), _libraries(std::make_unique<Libraries>()) {
  const auto* bytes = reinterpret_cast<const FT_Byte*>(_file.data());
  FT_Face& face = _libraries->Face;
  if (FT_Init_FreeType(&_libraries->FreeType) != 0 ||
      FT_New_Memory_Face(_libraries->FreeType, bytes, _file.size(), 0, &face) != 0 || !FT_IS_SCALABLE(face)) {
    throw ArgumentError("The file is no font of outlines.");
  }
  _emPerUnit = 1.0f / face->units_per_EM;
  // With 2000 units to the em, an ascender of 2400 gives 1.2 and is capped at 1. Descenders are
  // negative below the baseline, so -500 gives 0.25.
  _ascent = std::min(face->ascender * _emPerUnit, HighestAscent);
  _descent = std::min(-face->descender * _emPerUnit, DeepestDescent);

  hb_blob_t* blob = hb_blob_create(_file.data(), _file.size(), HB_MEMORY_MODE_READONLY, {}, {});
  hb_face_t* tables = hb_face_create(blob, 0);
  // A new HarfBuzz font measures in font units, so _emPerUnit serves its results too. It holds its
  // own references to face and blob, so ours can be released.
  _libraries->Shaper = hb_font_create(tables);
  hb_face_destroy(tables);
  hb_blob_destroy(blob);
}

// Stands here because unique_ptr needs the complete Libraries to delete it. Members go in reverse
// order, so the libraries close before _file is freed.
Typeface::~Typeface() = default;

void Typeface::CheckFile(const std::string& file) {
  const Typeface opened(file);
  // The count is the upper half of this number. Entries of 16 bytes follow a header of 12, so the
  // third one begins at 44.
  const size_t tableCount = ReadFontNumber(file, 4) >> 16;
  for (size_t table = 0; table < tableCount; ++table) {
    if (!IsFontTableWhole(file, 12 + 16 * table)) throw ArgumentError("The font is cut short or has a damaged table.");
  }
}

Glyph* Typeface::FindGlyph(char32_t character) {
  // A missing character is remembered too, as a glyph without an owner, and not looked up again.
  // Map entries don't move when others are added, so the returned pointer stays valid.
  const auto [entry, isNew] = _glyphs.try_emplace(character);
  if (isNew) entry->second = MeasureGlyph(character);
  return entry->second.Owner ? &entry->second : nullptr;
}

float Typeface::GetKerning(char32_t left, char32_t right) {
  if (!_libraries->Shaper) return 0;

  // The left character fills the upper 32 bits, so "AV" and "VA" are kept apart.
  const auto [entry, isNew] = _kernings.try_emplace(static_cast<uint64_t>(left) << 32 | right);
  if (isNew) entry->second = MeasureKerning(left, right);
  return entry->second;
}

void Typeface::DropKerning() {
  // Null tells GetKerning to answer 0, and keeps the destructor from releasing the font twice.
  hb_font_destroy(std::exchange(_libraries->Shaper, nullptr));
  _kernings = {};
}

std::vector<OutlineEdge> Typeface::Trace(const Glyph& glyph, float texelsPerEm) {
  if (!LoadOutline(glyph.Index)) return {};
  // Combines both scales: 48 texels per em and 2000 units per em make 0.024 texels per unit.
  return OutlineTracer(texelsPerEm * _emPerUnit).Trace(_libraries->Face->glyph->outline);
}

// Without scaling, the outline comes in font units and no size has to be set first. It stays in
// the face's slot until the next load.
bool Typeface::LoadOutline(unsigned index) { return FT_Load_Glyph(_libraries->Face, index, FT_LOAD_NO_SCALE) == 0; }

Glyph Typeface::MeasureGlyph(char32_t character) {
  const unsigned index = FT_Get_Char_Index(_libraries->Face, character);
  if (index == 0 || !LoadOutline(index)) return {};

  const FT_GlyphSlot loaded = _libraries->Face->glyph;
  FT_BBox box;
  // This box encloses the control points as well, so it may be larger than the ink but never cuts
  // it.
  FT_Outline_Get_CBox(&loaded->outline, &box);
  const Rect ink = Rect::FromMinMax(Vector2(box.xMin, box.yMin) * _emPerUnit, Vector2(box.xMax, box.yMax) * _emPerUnit);
  if (std::max(ink.Width, ink.Height) > LargestGlyph) return {};

  return {.Owner = this, .Index = index, .Advance = loaded->metrics.horiAdvance * _emPerUnit, .Ink = ink};
}

float Typeface::MeasureKerning(char32_t left, char32_t right) {
  hb_buffer_t* pair = _libraries->Pair;
  const hb_codepoint_t characters[] = {left, right};
  // Also forgets the last pair's direction and script, since the guess below fills in only what is
  // unset.
  hb_buffer_clear_contents(pair);
  hb_buffer_add_codepoints(pair, characters, 2, 0, 2);
  hb_buffer_guess_segment_properties(pair);
  if (hb_buffer_get_direction(pair) != HB_DIRECTION_LTR) return 0;  // joined letters must touch as they are drawn

  const hb_feature_t noLigatures{HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
  hb_shape(_libraries->Shaper, pair, &noLigatures, 1);
  // If the two characters still became one glyph, or more than two, there is no gap to measure.
  if (hb_buffer_get_length(pair) != 2) return 0;

  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(pair, nullptr);
  const hb_codepoint_t leftIndex = hb_buffer_get_glyph_infos(pair, nullptr)[0].codepoint;
  const int plainAdvance = hb_font_get_glyph_h_advance(_libraries->Shaper, leftIndex);
  // Compares the advance with that of the left glyph alone, and adds any shift of the right one:
  // 1100 against 1200 in a font of 2000 units gives -0.05.
  return (places[0].x_advance + places[1].x_offset - plainAdvance) * _emPerUnit;
}

}  // namespace Engine
