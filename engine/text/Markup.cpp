/*
 * Recognises a few markup tags at the start of a text, and strips them from whole texts.
 * ReadMarkupTag looks only at the front of its input and returns views into it, so a caller steps
 * through a text by moving past Whole, as WithoutMarkup does. Whatever it refuses counts as
 * ordinary characters.
 */
#include "engine/text/Markup.h"

namespace Engine {
namespace {

std::optional<MarkupTag::Kind> FindMarkupKind(std::string_view name) {
  if (name == "br") return MarkupTag::Kind::Break;
  if (name == "size") return MarkupTag::Kind::Size;
  if (name == "color") return MarkupTag::Kind::Color;
  if (name == "link") return MarkupTag::Kind::Link;
  return std::nullopt;
}

std::string_view WithoutQuotes(std::string_view value) {
  const bool isQuoted = value.size() >= 2 && value.front() == '"' && value.back() == '"';
  return isQuoted ? value.substr(1, value.size() - 2) : value;
}

}  // namespace

std::optional<MarkupTag> ReadMarkupTag(std::string_view text) {
  if (!text.starts_with('<')) return std::nullopt;
  // A second '<' before the '>' makes the first one plain text: in "<<br>" the tag is found one
  // character later.
  const size_t end = text.find_first_of("<>", 1);
  if (end == text.npos || text[end] != '>') return std::nullopt;

  MarkupTag tag{.IsClosing = text[1] == '/', .Whole = text.substr(0, end + 1)};
  const size_t begin = tag.IsClosing ? 2 : 1;
  const std::string_view inside = text.substr(begin, end - begin);
  const size_t equals = inside.find('=');
  tag.Name = inside.substr(0, equals);
  if (equals != inside.npos) tag.Value = WithoutQuotes(inside.substr(equals + 1));

  const std::optional<MarkupTag::Kind> kind = FindMarkupKind(tag.Name);
  if (!kind) return std::nullopt;
  tag.What = *kind;

  const bool needsValue = !tag.IsClosing && tag.What != MarkupTag::Kind::Break;
  // Refuses an opening size, color or link without a value, and a closing tag or br with one, such
  // as "<br=1>".
  if (needsValue == tag.Value.empty()) return std::nullopt;
  return tag;
}

std::string WithoutMarkup(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    const std::optional<MarkupTag> tag = ReadMarkupTag(text);
    if (!tag) plain += text.front();
    if (tag && tag->What == MarkupTag::Kind::Break) plain += '\n';
    text.remove_prefix(tag ? tag->Whole.size() : 1);
  }
  return plain;
}

}  // namespace Engine
