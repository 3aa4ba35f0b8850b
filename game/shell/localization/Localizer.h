#pragma once

#include <string>

#include "engine/core/Text.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::LocalizationV2 {

/// Gives the game its texts in the selected language. Throws InvalidOperationError until it is initialized.
class Localizer {
 public:
  static std::string GetText(const Text& key);
};

}  // namespace Corvane::LocalizationV2
