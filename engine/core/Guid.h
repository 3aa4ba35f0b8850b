#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

/// An identity of 128 bits. Its digits are those of `High`, then those of `Low`; all zero is the empty one.
struct Guid {
  uint64_t High = 0;
  uint64_t Low = 0;

  /// Reads 32 hexadecimal digits, plain or grouped 8-4-4-4-12, the grouped ones also in braces or parentheses.
  static std::optional<Guid> Parse(std::string_view text);
  static Guid ParseOrEmpty(std::string_view text) { return Parse(text).value_or(Guid()); }
  /// The same for the same name on every machine and in every version: saved files rely on it.
  static Guid FromName(std::string_view name);

  /// Grouped 8-4-4-4-12, in lower case.
  std::string ToString() const;
  /// The 32 digits alone.
  std::string ToDigits() const;
  bool IsEmpty() const { return High == 0 && Low == 0; }

  auto operator<=>(const Guid&) const = default;
};

}  // namespace Engine

template <>
struct std::hash<Engine::Guid> {
  size_t operator()(const Engine::Guid& guid) const noexcept { return guid.High * 0x9E3779B97F4A7C15 ^ guid.Low; }
};
