#include "game/devmenu/framework/DeveloperMenuUiElementSettings.h"

namespace Corvane::DeveloperMenu {

REGISTER(DeveloperMenuUiElementSettings)

}  // namespace Corvane::DeveloperMenu
