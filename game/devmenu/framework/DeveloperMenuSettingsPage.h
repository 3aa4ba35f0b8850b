#pragma once

#include "game/devmenu/framework/DeveloperMenuPage.h"

namespace Corvane::DeveloperMenu {

/// The menu's own settings.
class DeveloperMenuSettingsPage : public DeveloperMenuPage {
 public:
  using DeveloperMenuPage::DeveloperMenuPage;

  /// While none is stored.
  static constexpr float DefaultOpacityValue = 0.8f;

  static float GetOpacity();
  /// Answers what it has stored: the nearest that the view allows.
  static float SetOpacity(float opacity);

 protected:
  void Build() override;
};

}  // namespace Corvane::DeveloperMenu
