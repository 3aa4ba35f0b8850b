#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Text.h"
#include "engine/graphics/Geometry.h"
#include "engine/text/Lines.h"

namespace Engine {

/// A text that is set into an area. What doesn't fit runs over the area's edges; nothing is left out.
/// Characters are counted without the markup.
class TextLayout {
 public:
  TextLayout(std::string_view text, Typefaces typefaces, const TextStyle& style);

  /// The room that the text wants at its full size, if its lines may be so wide.
  Vector2 Measure(float width) const;

  /// Breaks, shrinks and aligns. All that follows tells of the last area, and needs one.
  void Arrange(const Rect& area);

  /// The size after shrinking.
  float GetSize() const { return _size; }
  int GetLineCount() const { return _lines.All.size(); }
  int GetCharacterCount() const { return _letters.All.size() - 1; }
  /// As high as its line and as wide as its advance. The count of characters stands for the end of the text.
  Rect GetCharacterBox(int character) const;
  /// Where a character begins, as a box without width.
  Rect GetGap(int character) const;
  /// The character that begins nearest to the point.
  int FindGapAt(Vector2 point) const;
  /// The id of the link under the point, or none.
  Text FindLinkAt(Vector2 point) const;

  /// A quad a glyph, for the texture that GlyphAtlas has after this call. Colours of markup keep `color`'s opacity.
  void AddQuads(Geometry& geometry, Color color) const;

 private:
  struct Place {
    Rect Box;
    Vector2 Origin;  // of the glyph
  };

  Lines BreakAt(float size, float width) const;
  float FindFittingSize(Vector2 room) const;
  /// The least width in which the text has no more lines.
  float FindBalancedWidth(float width) const;
  void PlaceLine(const TextLine& line, Vector2 origin);
  void PlaceMarks(const TextLine& line);

  Typefaces _typefaces;  // own the glyphs
  TextStyle _style;
  Letters _letters;

  std::optional<Rect> _area;
  float _size = 0;
  Lines _lines;
  std::vector<Place> _places;  // one a letter
};

}  // namespace Engine
