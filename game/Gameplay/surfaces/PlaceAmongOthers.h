#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// Whether somebody may be set down at that place.
using PlaceTest = std::function<bool(Vector3 place)>;

/// Where the game itself sets somebody or something down on the ground, or on a floor like it: in sight, and as near to
/// the wanted place as leaves all who are there in sight too. Where it is too crowded, as many as can be.
Vector3 FindPlaceAmongOthers(Ref<PropComponent> newcomer, Ref<PropParent> floor, Vector3 wanted,
                             const PlaceTest& mayBe = nullptr);

}  // namespace Corvane::World
