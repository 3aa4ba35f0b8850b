#pragma once

#include <optional>

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// The place on the surface, beside the wanted one if need be, that is `apart` from where the others rest. None when
/// there is no room.
std::optional<Vector3> FindFreePlace(Ref<PropParent> surface, Vector3 wanted, const List<Ref<PropComponent>>& others,
                                     float apart);

/// Puts the prop there. Without room it falls past whatever has the surface, and the answer is false.
bool PutBeside(const List<Ref<PropComponent>>& others, Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 wanted,
               float apart, bool animate);

/// Lets it fall beside the things that lie where it would come down, or past whatever has no room left.
void FallBeside(Ref<PropComponent> prop, const PropPredicate& mayLandOn = nullptr);

/// Lets it fall to whatever is below or before the holder.
void FallPast(Ref<PropComponent> holder, Ref<PropComponent> prop);

}  // namespace Corvane::World
