#pragma once

#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// Whether somebody may be set down at that place.
using PlaceTest = std::function<bool(Vector3 place)>;

/// Where somebody or something new comes to rest on the ground, a floor like it, or a board: in sight, and as near to
/// the wanted place as leaves all who are there in sight too. Where it is too crowded, as many as can be. Any other
/// surface has places of its own.
Vector3 FindPlaceAmongOthers(Ref<PropComponent> newcomer, Ref<PropParent> surface, Vector3 wanted,
                             const PlaceTest& mayBe = nullptr);

/// The same, or on the ground below where that surface is too crowded.
FallTarget FindRoomAmongOthers(Ref<PropComponent> newcomer, Ref<PropParent> surface, Vector3 wanted);

}  // namespace Corvane::World
