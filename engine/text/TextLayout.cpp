/*
 * Sets a text into a rectangle. The letters are read once, at construction; Arrange then picks a
 * size, breaks the lines and gives each letter a box and a glyph origin. The lookups by place and
 * AddQuads read what Arrange stored. Letters and lines are measured in em, and multiplied by _size
 * where they meet the area.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "engine/text/GlyphAtlas.h"

namespace Engine {

TextLayout::TextLayout(std::string_view text, Typefaces typefaces, const TextStyle& style)
    : _typefaces(std::move(typefaces)), _style(style), _letters(Letters::Read(text, _typefaces, style)) {}

Vector2 TextLayout::Measure(float width) const { return BreakAt(_style.Size, width).Size * _style.Size; }

Lines TextLayout::BreakAt(float size, float width) const {
  // Lines are broken in em, so 720 units at size 36 become a width of 20. Without wrapping, or at
  // a size of 0 that can't divide, the width is endless.
  return Lines::Break(_letters.All, _style.Wraps && size > 0 ? width / size : INFINITY, _style.LineSpacing);
}

float TextLayout::FindFittingSize(Vector2 room) const {
  const auto fits = [&](float size) {
    // Lets a text that fills its room exactly pass in spite of float rounding.
    constexpr float rounding = 1.0001f;
    const Lines lines = BreakAt(size, room.x);
    return !lines.CutsWords && glm::all(glm::lessThanEqual(lines.Size * size, room * rounding));
  };
  if (_style.MinSize <= 0 || _style.MinSize >= _style.Size || fits(_style.Size)) return _style.Size;

  constexpr int halvings = 8;
  float fitting = _style.MinSize;
  float tooLarge = _style.Size;
  // Eight halvings between 20 and 36 end within 16 / 256, about 0.06, of the limit. MinSize itself
  // isn't tested, so the text may still overflow at the size returned.
  for (int i = 0; i < halvings; ++i) {
    const float middle = (fitting + tooLarge) / 2;
    (fits(middle) ? fitting : tooLarge) = middle;
  }
  return fitting;
}

float TextLayout::FindBalancedWidth(float width) const {
  const auto count = BreakAt(_size, width).All.size();
  constexpr int halvings = 6;
  float tooNarrow = 0;
  // The width shrinks only to values that keep the line count and cut no word. From 400, six
  // halvings narrow the search to 6.25 units. A single line keeps the full width.
  for (int i = 0; i < halvings && count > 1; ++i) {
    const float middle = (tooNarrow + width) / 2;
    const Lines lines = BreakAt(_size, middle);
    (lines.All.size() == count && !lines.CutsWords ? width : tooNarrow) = middle;
  }
  return width;
}

void TextLayout::Arrange(const Rect& area) {
  // Letters and style stay as they were constructed, so the same area would give the same places.
  if (_area == area) return;
  _area = area;
  _size = FindFittingSize(area.GetSize());
  const Vector2 share = ToShares(_style.AlignedTo);
  // Centred lines are about equally long, so that no word stands alone in the last one.
  _lines = BreakAt(_size, _style.Wraps && share.x == 0.5f ? FindBalancedWidth(area.Width) : area.Width);
  _places.resize(_letters.All.size());

  // Y runs upwards, and share.y splits the free height: a text 60 high in an area of 100 with a
  // share of 0.5 begins 20 below the upper edge.
  const float top = area.GetYMax() - (area.Height - _lines.Size.y * _size) * (1 - share.y);
  for (const TextLine& line : _lines.All) {
    const float width = line.Width * _size;
    const float left = area.X + (area.Width - width) * share.x;
    PlaceLine(line, {_style.IsRightToLeft ? left + width : left, top - line.Baseline * _size});
    // Must follow PlaceLine, whose origins it moves.
    PlaceMarks(line);
  }
}

void TextLayout::PlaceLine(const TextLine& line, Vector2 origin) {
  const float bottom = origin.y - line.Descent * _size;
  const float height = (line.Ascent + line.Descent) * _size;
  float pen = 0;
  for (int i = line.Begin; i < line.End; ++i) {
    const Letter& letter = _letters.All[i];
    // Kerning belongs to the gap before a letter, so the first one in a line has none.
    if (i > line.Begin) pen += letter.Kerning * _size;

    const float width = letter.Advance * _size;
    // The pen counts the distance from the line's start in either direction. From right to left,
    // an origin at 100, a pen of 10 and a width of 8 give a left edge of 82.
    const float left = _style.IsRightToLeft ? origin.x - pen - width : origin.x + pen;
    _places[i] = {{left, bottom, width, height}, {left, origin.y}};
    pen += width;
  }
}

/// Centres each mark over or under its letter, clear of the letter's ink and of the marks before it.
void TextLayout::PlaceMarks(const TextLine& line) {
  Rect taken;
  for (int i = line.Begin; i < line.End; ++i) {
    const Letter& letter = _letters.All[i];
    if (!letter.Shape) continue;

    const float em = letter.Scale * _size;
    const Vector2 low = letter.Shape->Ink.GetMin() * em;
    const Vector2 high = letter.Shape->Ink.GetMax() * em;
    Vector2& origin = _places[i].Origin;
    // Each letter starts a new stack. A mark with no ink before it stays on the pen's place and
    // becomes the base itself.
    if (!letter.IsMark() || taken.IsEmpty()) {
      taken = Rect::FromMinMax(origin + low, origin + high);
      continue;
    }
    const float gap = 0.06f * em;
    // The middle of the mark's ink, seen from the baseline, tells on which side it belongs.
    const bool isAbove = low.y + high.y > 0;
    origin = {taken.GetCenter().x - (low.x + high.x) / 2,
              isAbove ? taken.GetYMax() + gap - low.y : taken.Y - gap - high.y};
    taken = Rect::FromMinMax(glm::min(taken.GetMin(), origin + low), glm::max(taken.GetMax(), origin + high));
  }
}

Rect TextLayout::GetCharacterBox(int character) const {
  // Before the first Arrange there are no places, so any index is refused.
  if (character < 0 || character >= std::ssize(_places)) ThrowOutOfRange(character, _places.size());
  return _places[character].Box;
}

Rect TextLayout::GetGap(int character) const {
  const Rect box = GetCharacterBox(character);
  return {_style.IsRightToLeft ? box.GetXMax() : box.X, box.Y, 0, box.Height};
}

int TextLayout::FindGapAt(Vector2 point) const {
  // First the nearest line, then the nearest gap in it.
  const auto distance = [&](int character) {
    const Vector2 offset = glm::abs(point - GetGap(character).GetCenter());
    return std::pair(offset.y, offset.x);
  };
  // Pairs compare the vertical distance first. The range includes the end of the text, and of
  // equal distances the first wins.
  return std::ranges::min(std::views::iota(0, GetCharacterCount() + 1), {}, distance);
}

Text TextLayout::FindLinkAt(Vector2 point) const {
  for (size_t i = 0; i < _places.size(); ++i) {
    const int link = _letters.All[i].Link;
    if (link < 0) continue;

    // Kerning may leave a slit before a letter; it belongs to the link too.
    Rect box = _places[i].Box;
    const float slit = std::max(_letters.All[i].Kerning, 0.0f) * _size;
    box.Width += slit;
    // From right to left the slit lies on the right, where the added width already covers it.
    if (!_style.IsRightToLeft) box.X -= slit;
    if (box.Contains(point)) return _letters.LinkIds[link];
  }
  return nullptr;
}

void TextLayout::AddQuads(Geometry& geometry, Color color) const {
  // Comes first because the atlas keeps the Quad and Uv that are read below.
  GlyphAtlas::Prepare(_letters.All);
  for (size_t i = 0; i < _places.size(); ++i) {
    const Letter& letter = _letters.All[i];
    if (!letter.Shape || !GlyphAtlas::Has(*letter.Shape) || letter.Shape->Quad.IsEmpty()) continue;

    const float em = letter.Scale * _size;
    const Vector2 origin = _places[i].Origin;
    const Rect& quad = letter.Shape->Quad;
    geometry.AddQuad(Rect::FromMinMax(origin + quad.GetMin() * em, origin + quad.GetMax() * em), letter.Shape->Uv,
                     letter.Tint ? letter.Tint->WithAlpha(letter.Tint->A * color.A) : color);
  }
}

}  // namespace Engine
