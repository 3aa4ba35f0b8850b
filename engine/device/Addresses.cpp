/*
 * Percent-encodes text byte by byte, so é, two bytes in UTF-8, becomes %C3%A9.
 */
#include "engine/device/Addresses.h"

#include "engine/core/Format.h"

namespace Engine {

std::string EscapeForAddress(std::string_view text) {
  constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~@";
  std::string escaped;
  for (char letter : text) {
    // The mask keeps bytes above 7F from turning negative where char is signed.
    escaped += plain.find(letter) != plain.npos ? std::string(1, letter) : Format("%{0:X2}", letter & 0xFF);
  }
  return escaped;
}

}  // namespace Engine
