#pragma once

#include <string>

#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::LocalizationV2 {

/// Holds the texts of the selected language.
class LocalizationManager {
 public:
  virtual ~LocalizationManager() = default;

  /// None until localization is initialized.
  static Shared<LocalizationManager> Instance() { return _instance; }
  static void SetInstance(Shared<LocalizationManager> instance) { _instance = std::move(instance); }

  virtual std::string GetText(const Text& key) const = 0;

 private:
  static inline Shared<LocalizationManager> _instance;
};

}  // namespace Corvane::LocalizationV2
