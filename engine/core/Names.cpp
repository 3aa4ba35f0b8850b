/*
 * Turns compiler symbols into readable names and cuts text into trimmed pieces without copying it,
 * so the views handed out last only as long as the caller's text.
 */
#include "engine/core/Names.h"

#include <cxxabi.h>

#include <cstdlib>

namespace Engine {

std::string Demangle(const char* symbol) {
  char* readable = abi::__cxa_demangle(symbol, nullptr, nullptr, nullptr);
  std::string name = readable ? readable : symbol;
  std::free(readable);
  return name;
}

std::string ShortNameOf(const std::type_info& type) {
  const std::string name = Demangle(type.name());
  // Searching back from the first '<' skips scopes within template arguments:
  // "Engine::List<Engine::Item>" gives "List<Engine::Item>". Without a '<' the search starts at
  // the end.
  const size_t scope = name.rfind("::", name.find('<'));
  return scope == std::string::npos ? name : name.substr(scope + 2);
}

std::vector<std::string_view> SplitArguments(std::string_view text) {
  std::vector<std::string_view> arguments;
  int depth = 0;
  size_t start = 0;
  for (size_t i = 0; i <= text.size(); ++i) {
    // A comma is assumed after the last letter so that the final argument is cut like the others:
    // "a, f(b, c)" gives "a" and "f(b, c)".
    const char letter = i < text.size() ? text[i] : ',';
    if (letter == '(') ++depth;
    if (letter == ')') --depth;
    if (letter != ',' || depth > 0) continue;

    const std::string_view argument = Trim(text.substr(start, i - start));
    if (!argument.empty()) arguments.push_back(argument);
    start = i + 1;
  }
  return arguments;
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view space = " \t\n\v\f\r";
  const size_t first = text.find_first_not_of(space);
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(space) - first + 1);
}

std::string ToLowerAscii(std::string_view text) {
  std::string lower(text);
  for (char& letter : lower) {
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  }
  return lower;
}

}  // namespace Engine
