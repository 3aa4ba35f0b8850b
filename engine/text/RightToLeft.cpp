#include "engine/text/RightToLeft.h"

#include <fribidi.h>

#include <algorithm>
#include <new>
#include <numeric>
#include <vector>

#include "engine/core/Utf8.h"
#include "engine/text/Markup.h"

namespace Engine {
namespace {

/// Chooses the letter forms in place, and gives the places of the characters from right to left.
std::vector<FriBidiStrIndex> ShapeParagraph(std::vector<FriBidiChar>& characters) {
  const FriBidiStrIndex count = characters.size();
  std::vector<FriBidiCharType> types(count);
  std::vector<FriBidiBracketType> brackets(count);
  std::vector<FriBidiLevel> levels(count);
  FriBidiParType direction = FRIBIDI_PAR_RTL;
  fribidi_get_bidi_types(characters.data(), count, types.data());
  fribidi_get_bracket_types(characters.data(), count, types.data(), brackets.data());
  if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction, levels.data())) {
    throw std::bad_alloc();
  }

  std::vector<FriBidiArabicProp> joins(count);
  fribidi_get_joining_types(characters.data(), count, joins.data());
  fribidi_join_arabic(types.data(), count, levels.data(), joins.data());
  fribidi_shape(FRIBIDI_FLAG_SHAPE_MIRRORING | FRIBIDI_FLAGS_ARABIC, levels.data(), count, joins.data(),
                characters.data());

  std::vector<FriBidiStrIndex> order(count);
  std::iota(order.begin(), order.end(), 0);
  if (!fribidi_reorder_line(0, types.data(), count, 0, direction, levels.data(), nullptr, order.data())) {
    throw std::bad_alloc();
  }
  std::ranges::reverse(order);
  return order;
}

/// Takes the tags out of a text, lets the characters be reordered, and puts the tags back around them.
class RightToLeftShaper {
 public:
  std::string Shape(std::string_view text) {
    for (size_t offset = 0; offset < text.size();) {
      if (const std::optional<MarkupTag> tag = ReadMarkupTag(text.substr(offset))) {
        offset += tag->Whole.size();
        TakeTag(*tag);
      } else {
        TakeCharacter(ReadUtf8(text, offset));
      }
    }
    EndParagraph("");
    WriteTags({});
    return std::move(_result);
  }

 private:
  using OpenTags = std::vector<MarkupTag>;  // the outermost first

  void TakeTag(const MarkupTag& tag) {
    if (tag.What == MarkupTag::Kind::Break) return EndParagraph(tag.Whole);

    OpenTags open = _tagStates.back();
    if (!tag.IsClosing) {
      open.push_back(tag);
    } else if (const auto last = std::ranges::find(open.rbegin(), open.rend(), tag.What, &MarkupTag::What);
               last != open.rend()) {
      open.erase(std::prev(last.base()));
    }
    _tagStates.push_back(std::move(open));
  }

  void TakeCharacter(char32_t character) {
    if (character == '\n') return EndParagraph("\n");

    _characters.push_back(character);
    _tagStateOfCharacter.push_back(_tagStates.size() - 1);
  }

  void EndParagraph(std::string_view lineBreak) {
    if (!_characters.empty()) {
      for (const FriBidiStrIndex place : ShapeParagraph(_characters)) {
        // Marks of direction have done their work, and a filler is left behind where two letters became one.
        const FriBidiCharType type = fribidi_get_bidi_type(_characters[place]);
        if (FRIBIDI_IS_EXPLICIT_OR_BN(type) || FRIBIDI_IS_ISOLATE(type)) continue;

        WriteTags(_tagStates[_tagStateOfCharacter[place]]);
        AppendUtf8(_result, _characters[place]);
      }
    }
    _characters.clear();
    _tagStateOfCharacter.clear();

    if (lineBreak.empty()) return;
    WriteTags(_tagStates.back());
    _result += lineBreak;
  }

  /// Closes and opens tags until just the wanted ones are open.
  void WriteTags(const OpenTags& wanted) {
    const auto isSame = [](const MarkupTag& a, const MarkupTag& b) { return a.Whole.data() == b.Whole.data(); };
    const size_t kept = std::ranges::mismatch(_written, wanted, isSame).in1 - _written.begin();

    for (size_t i = _written.size(); i > kept; --i) _result.append("</").append(_written[i - 1].Name).append(">");
    for (size_t i = kept; i < wanted.size(); ++i) _result += wanted[i].Whole;
    _written = wanted;
  }

  std::vector<OpenTags> _tagStates{1};   // what is open at the start, and after each tag
  std::vector<FriBidiChar> _characters;  // of the paragraph being read
  std::vector<size_t> _tagStateOfCharacter;
  OpenTags _written;
  std::string _result;
};

}  // namespace

std::string ShapeRightToLeft(std::string_view text) { return RightToLeftShaper().Shape(text); }

bool BeginsRightToLeft(std::u32string_view characters) {
  for (const char32_t character : characters) {
    const FriBidiCharType type = fribidi_get_bidi_type(character);
    if (FRIBIDI_IS_LETTER(type)) return FRIBIDI_IS_RTL(type);
  }
  return false;
}

}  // namespace Engine
