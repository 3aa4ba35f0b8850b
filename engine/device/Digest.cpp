#include "engine/device/Digest.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

namespace Engine {
namespace {

// The pool's threads outlast the handlers that run at exit, so the library must not end in one of those.
[[maybe_unused]] const bool isCryptoKeptToTheEnd = OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);

std::string DigestWith(const EVP_MD* method, std::string_view bytes) {
  std::string digest(EVP_MD_get_size(method), '\0');
  EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr, method, nullptr);
  return digest;
}

}  // namespace

std::string Sha1(std::string_view bytes) { return DigestWith(EVP_sha1(), bytes); }

std::string Sha256(std::string_view bytes) { return DigestWith(EVP_sha256(), bytes); }

std::string ToHex(std::string_view bytes) {
  constexpr std::string_view digits = "0123456789abcdef";
  std::string text;
  for (const unsigned char byte : bytes) {
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text;
}

}  // namespace Engine
