/*
 * Answers GetOption with the authored option itself; a subclass may offer one of its own instead.
 */
#include "game/Gameplay/characters/wardrobe/WardrobePropComponent.h"

#include "game/data/customization/CharacterSkinPartOption.h"

namespace Corvane::World {

Ref<ICharacterSkinPartOption> WardrobePropComponent::GetOption() const { return _wardrobeOption; }

REGISTER(WardrobePropComponent)

}  // namespace Corvane::World
