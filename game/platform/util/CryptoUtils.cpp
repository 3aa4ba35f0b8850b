/*
 * Refuses absent input before reading it, then hashes the bytes; an empty text is valid and has a
 * digest of its own.
 */
#include "game/platform/util/CryptoUtils.h"

#include "engine/device/Digest.h"

namespace Corvane::Enterprise {

std::string CryptoUtils::Sha1(const Text& bytes) {
  if (!bytes) ThrowArgumentNull("bytes");
  return ToHex(Engine::Sha1(*bytes));
}

std::string CryptoUtils::ComputeSha256(const Text& bytes) {
  if (!bytes) ThrowArgumentNull("bytes");
  return ToHex(Sha256(*bytes));
}

}  // namespace Corvane::Enterprise
