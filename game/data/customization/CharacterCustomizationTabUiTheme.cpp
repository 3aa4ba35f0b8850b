/*
 * Registers the theme, whose getters all stand in the header.
 */
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"

namespace Corvane::World {

REGISTER(CharacterCustomizationTabUiTheme)

}  // namespace Corvane::World
