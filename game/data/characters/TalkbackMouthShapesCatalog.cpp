/*
 * Registers the mouth shapes and their catalog, after including the skin part classes they refer
 * to.
 */
#include "game/data/characters/TalkbackMouthShapesCatalog.h"

#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/customization/CharacterSkinPartOption.h"

namespace Corvane::World {

REGISTER(TalkbackMouthShapesEntry)
REGISTER(TalkbackMouthShapesCatalog)

}  // namespace Corvane::World
