#pragma once

#include <string>
#include <string_view>

namespace Engine {

/// Turns a text as it is typed into the form that a right-to-left layout takes: Arabic and Farsi letters in their
/// joined forms, the rightmost character of each paragraph first, numbers and Latin words turned round, brackets
/// mirrored. Tags stay whole, and around the same characters. The result needs no further reversing.
std::string ShapeRightToLeft(std::string_view text);

/// Whether the first letter that has a direction runs from right to left.
bool BeginsRightToLeft(std::u32string_view characters);

}  // namespace Engine
