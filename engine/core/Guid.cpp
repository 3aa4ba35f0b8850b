/*
 * Reads, derives and writes identities of 128 bits, kept as two halves of 64. Parse reduces the
 * grouped form to 32 bare digits before it reads the halves, and ToString adds the dashes to what
 * ToDigits gives.
 */
#include "engine/core/Guid.h"

#include <fmt/core.h>

#include <charconv>

namespace Engine {
namespace {

constexpr size_t GuidDashPlaces[] = {8, 13, 18, 23};

bool ReadGuidHalf(const char* digits, uint64_t& half) {
  // Reading stops at the first letter that is no digit, so only sixteen good ones reach the end.
  return std::from_chars(digits, digits + 16, half, 16).ptr == digits + 16;
}

}  // namespace

std::optional<Guid> Guid::Parse(std::string_view text) {
  const bool isEnclosed =
      (text.starts_with('{') && text.ends_with('}')) || (text.starts_with('(') && text.ends_with(')'));
  if (isEnclosed && text.size() == 38) text = text.substr(1, 36);

  std::string digits(text);
  if (text.size() == 36) {
    for (size_t place : GuidDashPlaces) {
      if (text[place] != '-') return std::nullopt;
    }
    std::erase(digits, '-');
  }

  Guid guid;
  // The size is tested first, since both reads rely on 32 digits being there.
  if (digits.size() != 32 || !ReadGuidHalf(&digits[0], guid.High) || !ReadGuidHalf(&digits[16], guid.Low)) {
    return std::nullopt;
  }
  return guid;
}

Guid Guid::FromName(std::string_view name) {
  // FNV-1a of 128 bits. The rounds after the name spread its last letters over all digits.
  __extension__ using Wide = unsigned __int128;
  constexpr Wide prime = (Wide(1) << 88) + 0x13B;
  Wide hash = Wide(0x6C62272E07BB0142) << 64 | 0x62B821756295C58D;
  for (unsigned char letter : name) hash = (hash ^ letter) * prime;
  // Multiplying carries changes only towards the higher bits, so the shift brings them back down.
  for (int round = 0; round < 8; ++round) hash = (hash ^ hash >> 67) * prime;
  return {static_cast<uint64_t>(hash >> 64), static_cast<uint64_t>(hash)};
}

std::string Guid::ToString() const {
  std::string text = ToDigits();
  // The places count the dashes already inserted, so they must stay in ascending order.
  for (size_t place : GuidDashPlaces) text.insert(place, 1, '-');
  return text;
}

std::string Guid::ToDigits() const { return fmt::format("{:016x}{:016x}", High, Low); }

}  // namespace Engine
