#pragma once

#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// What brings somebody or something to its place.
enum class Mover {
  Fall,    // its own weight, once nothing holds it
  Finger,  // or a game that knows the place as well
  Game,    // a door, a ride, new furniture: no finger has shown a place, and it may be far aside
};

/// Whether somebody may rest at that place.
using PlaceTest = std::function<bool(Vector3 place)>;

/// Where a prop comes to rest that is let go, or put, above that point of a surface: there; on the ground moved aside
/// until a child can scroll to all of it. Only if it would be hidden there, or would hide others, it is the nearest
/// place that hides nothing, else the one that hides least. The prop's attach point becomes the one by which it rests
/// there.
FallTarget FindRestingPlace(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 wanted, Mover by = Mover::Fall,
                            const PlaceTest& mayBe = nullptr);

/// Puts it there.
void SetDown(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 wanted, bool animate, Mover by = Mover::Finger,
             const PlaceTest& mayBe = nullptr);

/// Lets what was held or worn fall, at its own size.
void FallStraightDown(Ref<PropComponent> prop, const PropPredicate& mayLandOn = nullptr, Mover by = Mover::Fall);

}  // namespace Corvane::World
