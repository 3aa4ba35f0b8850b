#pragma once

#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CharacterOption;
class CharacterPropComponent;

/// The character is pleased. Foam and drops go with the old hair; mud and the like stay.
void GiveHairStyle(Ref<CharacterPropComponent> character, Ref<CharacterOption> option);

}  // namespace Corvane::World
