/*
 * Gives views the colour settings held by the menu's instance, which therefore has to exist before
 * one draws.
 */
#include "game/devmenu/framework/DeveloperMenuUiElementSettings.h"

#include "game/devmenu/framework/DeveloperMenuComponent.h"

namespace Corvane::DeveloperMenu {

Ref<DeveloperMenuUiElementSettings> GetMenuColors() {
  return DeveloperMenuComponent::Instance()->GetDeveloperMenuUiElementSettings();
}

REGISTER(DeveloperMenuUiElementSettings)

}  // namespace Corvane::DeveloperMenu
