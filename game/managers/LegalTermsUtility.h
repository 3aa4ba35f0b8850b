#pragma once

#include <string>

#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Addresses within the terms of use.
class LegalTermsUtility {
 public:
  /// In English where they are not translated.
  static std::string GetEulaUrl(const Text& language);
  /// In the phone's language, as the next.
  static std::string GetEulaUrl();
  static std::string GetThirdPartyContentUrl();
};

}  // namespace Corvane::World
