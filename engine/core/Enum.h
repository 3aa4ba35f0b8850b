#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/List.h"

/// An enumeration that knows its names: ENUM(WrapMode, None, Hold = 2, Loop);
/// A value is a number, `1 << n`, an earlier name, or several of these joined by `|`.
#define ENUM(Name, ...) DECLARE_ENUM(inline, Name, false, __VA_ARGS__)
/// ENUM inside a class.
#define MEMBER_ENUM(Name, ...) DECLARE_ENUM(friend, Name, false, __VA_ARGS__)
/// An enumeration of bits, which has `|`, `&`, `~` and HasFlag, and is written "A, B".
#define FLAGS_ENUM(Name, ...)                                                                 \
  DECLARE_ENUM(inline, Name, true, __VA_ARGS__);                                              \
  [[maybe_unused]] constexpr Name operator|(Name a, Name b) { return Name(int(a) | int(b)); } \
  [[maybe_unused]] constexpr Name operator&(Name a, Name b) { return Name(int(a) & int(b)); } \
  [[maybe_unused]] constexpr Name operator~(Name a) { return Name(~int(a)); }                 \
  [[maybe_unused]] constexpr Name& operator|=(Name& a, Name b) { return a = a | b; }          \
  [[maybe_unused]] constexpr Name& operator&=(Name& a, Name b) { return a = a & b; }          \
  static_assert(true)

#define DECLARE_ENUM(linkage, Name, isFlags, ...)                          \
  enum class Name : int { __VA_ARGS__ };                                   \
  [[maybe_unused]] linkage const ::Engine::EnumNames& GetEnumNames(Name) { \
    static const ::Engine::EnumNames names(#Name, #__VA_ARGS__, isFlags);  \
    return names;                                                          \
  }                                                                        \
  static_assert(true)

namespace Engine {

/// The names and numbers of one enumeration.
class EnumNames {
 public:
  struct Entry {
    std::string_view Name;
    int Value;
  };

  EnumNames(std::string_view typeName, std::string_view declaration, bool isFlags);

  std::string_view GetTypeName() const { return _typeName; }
  const std::vector<Entry>& GetEntries() const { return _entries; }

  /// The name; the number where there is none.
  std::string ToString(int value) const;
  /// Of a name or a number; of flags also "A, B".
  std::optional<int> Parse(std::string_view text) const;

 private:
  std::optional<int> ParseOne(std::string_view text) const;
  std::optional<int> ParseJoined(std::string_view text, char separator) const;

  std::string_view _typeName;
  std::vector<Entry> _entries;
  bool _isFlags;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) {
  GetEnumNames(value);
};

template <NamedEnum E>
std::string ToString(E value) {
  return GetEnumNames(value).ToString(static_cast<int>(value));
}

template <NamedEnum E>
std::optional<E> ParseEnum(std::string_view text) {
  std::optional<int> value = GetEnumNames(E()).Parse(text);
  if (!value) return std::nullopt;
  return static_cast<E>(*value);
}

/// In the order of declaration.
template <NamedEnum E>
List<E> GetEnumValues() {
  List<E> values;
  for (const EnumNames::Entry& entry : GetEnumNames(E()).GetEntries()) values.Add(static_cast<E>(entry.Value));
  return values;
}

/// Whether all bits of `flag` are set.
template <NamedEnum E>
constexpr bool HasFlag(E value, E flag) {
  return (value & flag) == flag;
}

}  // namespace Engine
