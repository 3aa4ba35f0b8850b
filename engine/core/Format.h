#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/core/Enum.h"

namespace Engine {

/// One value for Format: a number, a bool ("True", "False"), text, an ENUM, or anything that has ToString().
class FormatArgument {
 public:
  FormatArgument(bool value) : _text(value ? "True" : "False") {}
  FormatArgument(char letter) : _text(1, letter) {}
  FormatArgument(const char* text) : _text(text ? text : "") {}
  FormatArgument(std::string_view text) : _text(text) {}
  FormatArgument(std::string text) : _text(std::move(text)) {}
  FormatArgument(float value);
  FormatArgument(double value);
  template <std::integral T>
  FormatArgument(T value) : _text(std::to_string(value)), _number(value) {}
  template <NamedEnum E>
  FormatArgument(E value) : _text(Engine::ToString(value)) {}
  template <class T>
  requires requires(const T& value) { value.ToString(); }
  FormatArgument(const T& value) : _text(value.ToString()) {}

  std::string Write(std::string_view style) const;

 private:
  std::string _text;
  std::optional<long double> _number;  // holds every 64-bit integer exactly
};

/// Format with arguments that are known only at run time.
std::string FormatList(std::string_view pattern, const FormatArgument* arguments, size_t count);

/// Fills "{0} of {1:F2}", the same in every language. Styles of numbers: F2 (decimals), N0 (decimals, and commas
/// between thousands), D3 (least digits), X2 and x2 (hexadecimal), and pictures such as 00 and 0.0#. "{{" and "}}"
/// are braces. A faulty pattern throws ArgumentError.
template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments) {
  std::initializer_list<FormatArgument> list = {FormatArgument(arguments)...};
  return FormatList(pattern, list.begin(), list.size());
}

}  // namespace Engine
