/*
 * Turns a text into a flat list of measured letters. The reader goes through it once: a markup tag
 * changes one of three stacks, for scale, tint and link, and any other character becomes a letter
 * with the values on top of them. Each letter then looks for its glyph in the typefaces in order
 * and takes its advance, kerning and height from what it finds. Kerning looks back at the letter
 * added last, so letters must be added in reading order.
 */
#include "engine/text/Letters.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/Utf8.h"
#include "engine/text/Markup.h"

namespace Engine {
namespace {

/// Controls, the soft hyphen, joiners, marks of direction and variation selectors.
bool IsUnprinted(char32_t character) {
  const auto isIn = [&](char32_t first, char32_t last) { return character >= first && character <= last; };
  return character < ' ' || isIn(0x7F, 0x9F) || character == 0xAD || character == 0x61C || isIn(0x200B, 0x200F) ||
         isIn(0x202A, 0x202E) || isIn(0x2060, 0x2069) || isIn(0xFE00, 0xFE0F) || character == 0xFEFF;
}

/// "150%" of the style's size, or a size of its own: "48".
std::optional<float> ParseMarkupScale(std::string_view value, float styleSize) {
  float number = 0;
  const auto [rest, error] = std::from_chars(value.begin(), value.end(), number);
  const std::string_view unit(rest, value.end());
  // Anything left over besides a lone percent sign makes the value unreadable, as in "48px".
  if (error != std::errc() || !(unit.empty() || unit == "%")) return std::nullopt;

  // At a style size of 32 both "48" and "150%" give 1.5.
  const float scale = number / (unit.empty() ? styleSize : 100);
  // The parser also accepts "inf" and "nan", and a style size of 0 would divide to infinity.
  if (!std::isfinite(scale) || scale <= 0) return std::nullopt;
  return scale;
}

/// What the tags of one kind have set; a closing tag goes back to the value before.
template <class T>
class MarkupStack {
 public:
  explicit MarkupStack(T plain) : _values{plain} {}

  const T& Get() const { return _values.back(); }
  /// A value that could not be read changes nothing, but has its closing tag like any other.
  void Open(std::optional<T> value) { _values.push_back(value.value_or(Get())); }
  void Close() {
    // The plain value at the bottom stays, so a closing tag too many does nothing and Get has a
    // value to return.
    if (_values.size() > 1) _values.pop_back();
  }

 private:
  std::vector<T> _values;
};

class LetterReader {
 public:
  LetterReader(const Typefaces& typefaces, const TextStyle& style) : _typefaces(typefaces), _style(style) {}

  Letters Read(std::string_view text) {
    for (size_t offset = 0; offset < text.size();) {
      const std::optional<MarkupTag> tag = _style.HasMarkup ? ReadMarkupTag(text.substr(offset)) : std::nullopt;
      if (tag) {
        offset += tag->Whole.size();
        Obey(*tag);
      } else {
        Add(ReadUtf8(text, offset));
      }
    }
    // Goes through Add like the rest, so it has the scale that is in force at the end of the text.
    Add('\n');
    return std::move(_letters);
  }

 private:
  // In em, for a text without any typeface.
  static constexpr float PlainAscent = 0.9f;
  static constexpr float PlainDescent = 0.25f;
  static constexpr float PlainSpace = 0.3f;

  static constexpr int SpacesInTab = 4;

  void Obey(const MarkupTag& tag) {
    switch (tag.What) {
      case MarkupTag::Kind::Break:
        return Add('\n');
      case MarkupTag::Kind::Size:
        return tag.IsClosing ? _scale.Close() : _scale.Open(ParseMarkupScale(tag.Value, _style.Size));
      case MarkupTag::Kind::Color:
        return tag.IsClosing ? _tint.Close() : OpenTint(Color::Parse(tag.Value));
      case MarkupTag::Kind::Link:
        return tag.IsClosing ? _link.Close() : OpenLink(tag.Value);
    }
  }

  // The stack's own values are optional here, so an empty color would pass for a readable one and
  // put back the plain tint. The current tint is handed over instead.
  void OpenTint(std::optional<Color> color) { _tint.Open(color ? color : _tint.Get()); }

  void OpenLink(std::string_view id) {
    // Taken before the id is appended, so the size is the index that the id is about to get.
    _link.Open(_letters.LinkIds.size());
    _letters.LinkIds.emplace_back(id);
  }

  void Add(char32_t character) {
    Letter letter{.Character = character, .Scale = _scale.Get(), .Tint = _tint.Get(), .Link = _link.Get()};
    // Gives the height where no glyph does: for spaces, unprinted characters and the box.
    const Typeface* owner = _typefaces.empty() ? nullptr : _typefaces.front().get();
    // A no-break space is measured with the ordinary space's glyph. With the plain space, a tab at
    // scale 2 is 0.3 * 4 * 2 = 2.4 em wide.
    if (character == ' ' || character == '\t' || character == 0xA0) {
      const Glyph* space = FindGlyph(' ');
      letter.Advance = (space ? space->Advance : PlainSpace) * (character == '\t' ? SpacesInTab : 1) * letter.Scale;
    } else if (!IsUnprinted(character)) {
      Glyph* glyph = FindGlyph(character);
      // A glyph from a fallback brings that typeface's ascent and descent, so it can make its line
      // higher.
      if (glyph) owner = glyph->Owner;
      letter.Shape = glyph ? glyph : &Glyph::GetBox();
      letter.Advance = letter.Shape->Advance * letter.Scale;
      // Needs the shape set above, and the letter not yet in the list, whose last entry is taken
      // for the one before.
      letter.Kerning = MeasureKerning(letter);
    }
    letter.Ascent = (owner ? owner->GetAscent() : PlainAscent) * letter.Scale;
    letter.Descent = (owner ? owner->GetDescent() : PlainDescent) * letter.Scale;
    _letters.All.push_back(letter);
  }

  Glyph* FindGlyph(char32_t character) const {
    for (const auto& typeface : _typefaces) {
      if (Glyph* glyph = typeface->FindGlyph(character)) return glyph;
    }
    return nullptr;
  }

  float MeasureKerning(const Letter& letter) const {
    if (!_style.HasKerning || _letters.All.empty()) return 0;
    const Letter& before = _letters.All.back();
    Typeface* owner = letter.Shape->Owner;
    // Pairs are known only within one typeface. A space or an unprinted character has no shape and
    // so ends the pair.
    if (!owner || !before.Shape || before.Shape->Owner != owner) return 0;

    // From right to left the later letter stands on the left, so the pair is asked for the other
    // way round.
    const float kerning = _style.IsRightToLeft ? owner->GetKerning(letter.Character, before.Character)
                                               : owner->GetKerning(before.Character, letter.Character);
    // Between letters of different size the smaller one decides: scales of 1 and 1.5 use 1.
    return kerning * std::min(letter.Scale, before.Scale);
  }

  const Typefaces& _typefaces;
  const TextStyle& _style;
  MarkupStack<float> _scale{1};
  MarkupStack<std::optional<Color>> _tint{std::nullopt};
  MarkupStack<int> _link{-1};
  Letters _letters;
};

}  // namespace

Letters Letters::Read(std::string_view text, const Typefaces& typefaces, const TextStyle& style) {
  return LetterReader(typefaces, style).Read(text);
}

}  // namespace Engine
