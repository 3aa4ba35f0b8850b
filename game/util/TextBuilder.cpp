/*
 * Builds a text in a fixed buffer and hands it to a label. SetStringToFormat lays down the
 * pattern, and each SetParam writes its value into a second, smaller buffer before injecting it
 * into the main one, so the pattern comes first and Flush last. Text enters either buffer through
 * Replace, which checks the room before it moves a byte.
 */
#include "game/util/TextBuilder.h"

#include <algorithm>
#include <charconv>
#include <cstring>

#include "engine/core/Frame.h"
#include "engine/ui/Label.h"

namespace Corvane::World {

void CharBuffer::AppendNumber(int64_t value, std::string_view numberGroupSeparator) {
  // Just enough for the longest value, "-9223372036854775808"; to_chars adds no terminator.
  char written[20];
  std::string_view rest(written, std::to_chars(std::begin(written), std::end(written), value).ptr);
  // The sign must not count as a digit: -123456 has 7 characters, (7 - 2) / 3 = 1 separator, and
  // -123 gets none.
  const size_t separators = (rest.size() - (value < 0 ? 2 : 1)) / 3;
  // Checked for the whole number at once, so that a throw leaves no half-written number behind.
  RequireRoom(_count + rest.size() + separators * numberGroupSeparator.size());

  AppendString(rest.substr(0, rest.size() - separators * 3));
  for (size_t group = separators; group > 0; --group) {
    AppendString(numberGroupSeparator);
    AppendString(rest.substr(rest.size() - group * 3, 3));
  }
}

void CharBuffer::InjectParameter(int parameterId, const CharBuffer& parameterValue) {
  // Has no terminator, which is why the search is given its length.
  const char placeholder[] = {'{', static_cast<char>('0' + parameterId), '}'};
  const std::string_view value = parameterValue.GetCharacters();
  size_t at = 0;
  while ((at = GetCharacters().find(placeholder, at, sizeof placeholder)) != std::string_view::npos) {
    Replace(at, sizeof placeholder, value);
    if (!value.empty()) ++at;
  }
}

void CharBuffer::RequireRoom(size_t count) const {
  if (count > _buffer.size()) throw OutOfRangeError("The text is longer than its buffer.");
}

void CharBuffer::Replace(size_t start, size_t length, std::string_view text) {
  RequireRoom(_count - length + text.size());
  char* const place = _buffer.data() + start;
  // The tail moves before the text is written, or a longer text would overwrite it. With "12" for
  // the "{0}" of "{0}:{1}", the 4 bytes ":{1}" move from 3 to 2 and the count goes from 7 to 6.
  std::memmove(place + text.size(), place + length, _count - start - length);
  std::ranges::copy(text, place);
  _count = _count - length + text.size();
}

TextBuilder& TextBuilder::SetStringToFormat(std::string_view sourceString) {
  _mainCharBuffer.Clear();
  _mainCharBuffer.AppendString(sourceString);
  return *this;
}

TextBuilder& TextBuilder::SetParam(int parameterIndex, int64_t value, Separator numberGroupSeparatorOverride) {
  _parameterCharBuffer.Clear();
  _parameterCharBuffer.AppendNumber(value, numberGroupSeparatorOverride.value_or(DefaultSeparator));
  _mainCharBuffer.InjectParameter(parameterIndex, _parameterCharBuffer);
  return *this;
}

TextBuilder& TextBuilder::SetParam(int parameterIndex, std::string_view value) {
  _parameterCharBuffer.Clear();
  _parameterCharBuffer.AppendString(value);
  _mainCharBuffer.InjectParameter(parameterIndex, _parameterCharBuffer);
  return *this;
}

void TextBuilder::Flush(Ref<Label> textComponent) const {
  textComponent->SetCharacters(_mainCharBuffer.GetCharacters());
}

// Overwrites the main buffer, so a pattern that is still being filled in is lost.
void TextBuilder::FormatAndFlushNumberToRichText(Ref<Label> textComponent, int64_t number,
                                                 Separator numberGroupSeparatorOverride) {
  _mainCharBuffer.Clear();
  _mainCharBuffer.AppendNumber(number, numberGroupSeparatorOverride.value_or(DefaultSeparator));
  Flush(textComponent);
}

ON_RESET(Game, [] { TextBuilder::SetInstance(nullptr); })

}  // namespace Corvane::World
