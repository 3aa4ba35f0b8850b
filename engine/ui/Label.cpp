/*
 * Sets a text into glyph quads through a TextLayout that is made when first needed and kept.
 * Setters that change a value drop it through Forget, and RequireLayout makes it anew for the next
 * measuring, drawing or link search. The letters carry the label's colour, while its alpha goes
 * into the tint.
 */
#include "engine/ui/Label.h"

#include <cmath>

#include "engine/core/Utf8.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Texture.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Markup.h"
#include "engine/text/RightToLeft.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/controls/PointerEvents.h"

namespace Engine {

Label::Label() = default;

// Defined here, where TextLayout is a complete type, as the unique_ptr needs that to delete it.
Label::~Label() = default;

void Label::SetCharacters(std::string_view characters) {
  // Setting the same text again keeps the layout, so it costs no more than the comparison.
  if (_text == characters) return;
  _text = characters;
  Forget();
}

Ref<Font> Label::GetFont() const { return _font ? _font : Font::GetDefault(); }

void Label::SetFont(Ref<Font> font) { Change(_font, font); }

void Label::SetFontFeatures(const ReadOnlyList<Text>& features) {
  // An absent list turns kerning off, just as one without "kern" does.
  Change(_hasKerning, features && features.Contains("kern"));
}

Text Label::FindLinkAt(Vector2 screenPoint, Ref<Camera> camera) {
  return GetLayout().FindLinkAt(ScreenToLocalPoint(GetTransform(), screenPoint, camera));
}

const TextLayout& Label::GetLayout() {
  // Arranged at each call, because the rectangle can change without a setter of the label. A
  // reference from an earlier call therefore shows the newest arrangement.
  RequireLayout().Arrange(GetRect());
  return *_layout;
}

TextLayout Label::MakeLayout(std::string_view text) const {
  // Markup is taken out first, or the Latin letters of a leading tag would decide the direction.
  const bool needsShaping = _isShapedHere && BeginsRightToLeft(FromUtf8(WithoutMarkup(text)));
  const TextStyle style{.Size = _size,
                        .MinSize = _minSize,
                        .AlignedTo = _alignment,
                        .Wraps = _wraps,
                        .LineSpacing = _lineSpacing,
                        .HasMarkup = _hasMarkup,
                        .HasKerning = _hasKerning,
                        .IsRightToLeft = _isShapedHere ? needsShaping : _isRightToLeft};
  // When the label shapes the text itself, the direction it found replaces _isRightToLeft in the
  // style.
  return TextLayout(needsShaping ? ShapeRightToLeft(text) : text, GetFont()->GetTypefaces(), style);
}

LayoutSize Label::Measure(Axis axis) {
  // The preferred width is that of unbroken lines. The height depends on where lines wrap, so it
  // uses the width that the rectangle already has.
  const float width = axis == Axis::Horizontal ? INFINITY : GetRect().Width;
  return {.Preferred = Along(RequireLayout().Measure(width), axis)};
}

// The colour goes into the letters and not into the tint, which would darken the colours of markup.
void Label::BuildGeometry(Geometry& geometry) { GetLayout().AddQuads(geometry, GetColor().WithAlpha(1)); }

Ref<Texture> Label::GetTexture() const { return GlyphAtlas::GetTexture(); }

void Label::Forget() { _layout.reset(); }

TextLayout& Label::RequireLayout() {
  if (!_layout) _layout = std::make_unique<TextLayout>(MakeLayout(_text));
  return *_layout;
}

REGISTER(Label, &Label::SetText, &Label::SetSize)

}  // namespace Engine
