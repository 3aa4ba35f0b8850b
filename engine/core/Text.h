#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Errors.h"
#include "engine/core/Names.h"

namespace Engine {

/// UTF-8 text that may be absent, which is not the same as empty. Starts absent. Where text is always there, use
/// std::string and std::string_view.
class Text {
 public:
  Text() = default;
  Text(std::nullptr_t) {}
  Text(const char* text) {
    if (text) _value = text;
  }
  Text(std::string text) : _value(std::move(text)) {}
  Text(std::string_view text) : _value(text) {}

  bool IsNull() const { return !_value; }
  bool IsNullOrEmpty() const { return !_value || _value->empty(); }
  bool IsNullOrWhiteSpace() const { return !_value || Trim(*_value).empty(); }
  explicit operator bool() const { return _value.has_value(); }

  /// Throws NullReferenceError when absent.
  const std::string& operator*() const& {
    if (!_value) ThrowNullReference();
    return *_value;
  }
  std::string operator*() const&& { return **this; }
  const std::string* operator->() const { return &**this; }

  std::string_view OrEmpty() const& { return _value ? std::string_view(*_value) : std::string_view(); }
  /// A view of a temporary would dangle: use ToString.
  std::string_view OrEmpty() const&& = delete;
  std::string ToString() const { return std::string(OrEmpty()); }

  friend bool operator==(const Text&, const Text&) = default;

 private:
  std::optional<std::string> _value;
};

}  // namespace Engine

template <>
struct std::hash<Engine::Text> {
  size_t operator()(const Engine::Text& text) const { return std::hash<std::string_view>()(text.OrEmpty()); }
};
