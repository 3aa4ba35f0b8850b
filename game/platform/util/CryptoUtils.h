#pragma once

#include <string>

#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Digests of text or bytes, in lower-case hexadecimal. Absent input throws ArgumentNullError.
class CryptoUtils {
 public:
  static std::string Sha1(const Text& bytes);
  static std::string ComputeSha256(const Text& bytes);
};

}  // namespace Corvane::Enterprise
