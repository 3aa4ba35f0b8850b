#pragma once

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#define JOIN_EXPANDED(a, b) a##b
/// Makes one name of two, after expanding them: JOIN(step, __COUNTER__).
#define JOIN(a, b) JOIN_EXPANDED(a, b)

namespace Engine {

/// A symbol as it is written in the sources.
std::string Demangle(const char* symbol);

/// The name of a class without its namespaces and outer classes.
std::string ShortNameOf(const std::type_info& type);

/// The arguments of a macro out of their text: split at the commas outside brackets, and trimmed.
std::vector<std::string_view> SplitArguments(std::string_view text);

/// Without white space at either end.
std::string_view Trim(std::string_view text);

/// A to Z become a to z; all else stays.
std::string ToLowerAscii(std::string_view text);

}  // namespace Engine
