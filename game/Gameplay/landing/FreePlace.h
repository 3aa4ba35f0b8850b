#pragma once

#include <optional>

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// Where the prop's foot comes to rest in sight, and `apart` from where the others rest: at the wanted place of the
/// surface, or beside or before it. None when there is no room.
std::optional<Vector3> FindFreePlace(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 wanted,
                                     const List<Ref<PropComponent>>& others, float apart);

/// Puts what comes out of another prop there. Without room it falls past whatever has the surface, and the answer is
/// false.
bool PutInFreePlace(const List<Ref<PropComponent>>& others, Ref<PropComponent> prop, Ref<PropParent> surface,
                    Vector3 wanted, float apart, bool animate);

/// Lets what was held or worn fall, at its own size. People and pets leave in view whoever is there.
void FallStraightDown(Ref<PropComponent> prop, const PropPredicate& mayLandOn);

/// The same, but clear of the things that lie where it would come down, or past whatever has no room left.
void FallToFreePlace(Ref<PropComponent> prop, const PropPredicate& mayLandOn = nullptr);

}  // namespace Corvane::World
