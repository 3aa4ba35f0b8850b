/*
 * Keeps the menu's opacity in the engine's preferences and offers a page with a slider for it.
 */
#include "game/devmenu/framework/DeveloperMenuSettingsPage.h"

#include "engine/device/EnginePreferences.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/devmenu/framework/DeveloperMenuUiComponent.h"

namespace Corvane::DeveloperMenu {
namespace {

constexpr const char* OpacityKey = "developerMenuPrefs-opacity";

// Goes through the menu's instance, so the menu and its UI must exist before SetOpacity or Build
// runs. GetOpacity does without them.
Ref<DeveloperMenuSettingsUiComponent> GetMenuSettingsUi() {
  return DeveloperMenuComponent::Instance()->GetUi()->GetSettingsUi();
}

}  // namespace

float DeveloperMenuSettingsPage::GetOpacity() { return EnginePreferences::GetFloat(OpacityKey, DefaultOpacityValue); }

float DeveloperMenuSettingsPage::SetOpacity(float opacity) {
  const Ref<DeveloperMenuSettingsUiComponent> ui = GetMenuSettingsUi();
  // With a range of 0.1 to 1, a wish for 0.05 is stored as 0.1 and one for 1.5 as 1.
  const float stored = std::clamp(opacity, ui->GetMinOpacity(), ui->GetMaxOpacity());
  EnginePreferences::SetFloat(OpacityKey, stored);
  return stored;
}

void DeveloperMenuSettingsPage::Build() {
  const Ref<DeveloperMenuSettingsUiComponent> ui = GetMenuSettingsUi();
  AddFloatSlider("Opacity", GetOpacity(), ui->GetMinOpacity(), ui->GetMaxOpacity(), 2, SliderCallbackMode::OnChange,
                 [](float opacity) { DeveloperMenuComponent::Instance()->SetOpacity(opacity); });
  AddToggle("Click Through", false, nullptr);
}

}  // namespace Corvane::DeveloperMenu
