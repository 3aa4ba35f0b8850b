#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Text.h"
#include "engine/ui/Graphic.h"

namespace Engine {

class Camera;
class Font;
class TextLayout;

/// Shows a text in its rectangle. Markup: `<br>`, `<size=150%>`, `<color=#E5484D>`, `<link="terms">`.
class Label : public Graphic {
 public:
  Label();
  ~Label() override;

  const std::string& GetText() const { return _text; }
  /// An absent text is shown as the empty one.
  void SetText(Text text) { SetCharacters(text.OrEmpty()); }
  /// SetText without making a string.
  void SetCharacters(std::string_view characters);

  /// Without one of its own, the default font.
  Ref<Font> GetFont() const;
  void SetFont(Ref<Font> font);
  /// OpenType tags. Only "kern" has an effect: letter forms are chosen before a text gets here.
  void SetFontFeatures(const ReadOnlyList<Text>& features);

  float GetSize() const { return _size; }
  void SetSize(float size) { Change(_size, size); }
  Alignment GetAlignment() const { return _alignment; }
  void SetAlignment(Alignment alignment) { Change(_alignment, alignment); }
  void SetWraps(bool wraps) { Change(_wraps, wraps); }
  bool HasMarkup() const { return _hasMarkup; }
  void SetHasMarkup(bool hasMarkup) { Change(_hasMarkup, hasMarkup); }

  /// For a text that comes out of ShapeRightToLeft. The alignment stays as it is.
  bool IsRightToLeft() const { return _isRightToLeft; }
  void SetIsRightToLeft(bool isRightToLeft) { Change(_isRightToLeft, isRightToLeft); }
  /// For a text as it was typed: if it begins from right to left, the label shapes it and sets it so.
  void SetIsShapedHere(bool isShapedHere) { Change(_isShapedHere, isShapedHere); }

  /// The id of the link at a point of the screen, or none.
  Text FindLinkAt(Vector2 screenPoint, Ref<Camera> camera);

  /// The text as it stands in the rectangle now; good until the label is changed.
  const TextLayout& GetLayout();
  /// How another text would be set.
  TextLayout MakeLayout(std::string_view text) const;

  LayoutSize Measure(Axis axis) override;

 protected:
  void FieldsChanged() override { Forget(); }
  void BuildGeometry(Geometry& geometry) override;
  Ref<Texture> GetTexture() const override;
  Color GetTint() const override { return Color::White.WithAlpha(GetColor().A); }

 private:
  template <class T>
  void Change(T& field, T value) {
    if (field != value) Forget();
    field = value;
  }
  void Forget();
  TextLayout& RequireLayout();

  std::string _text;
  Ref<Font> _font;
  float _size = 36;
  float _minSize = 0;  // above 0, the text shrinks this far to fit
  Alignment _alignment = Alignment::TopLeft;
  bool _wraps = true;
  float _lineSpacing = 1;
  bool _hasMarkup = true;
  bool _hasKerning = true;
  bool _isRightToLeft = false;
  bool _isShapedHere = false;

  std::unique_ptr<TextLayout> _layout;  // none since the last change

  FIELDS(Graphic, _text, _font, _size, _minSize, _alignment, _wraps, _lineSpacing, _hasMarkup, _hasKerning,
         _isRightToLeft, _isShapedHere)
};

}  // namespace Engine
