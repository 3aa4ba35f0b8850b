#pragma once

#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class PropComponent;
struct SavedProp;

/// Whether the player can have another: a spawner or the builder has made this one, or the builder offers it. Else it
/// is the only one, which a place was authored with, which was a gift, or which the player has made, and nothing may
/// take it away. What is wrapped up counts as that too, for as long as it is.
bool CanBeHadAgain(Ref<PropComponent> prop);
/// By the record alone, which doesn't tell whether it lies in a package.
bool CanBeHadAgain(const SavedProp& prop);

/// Whether it lies in a package, at any depth.
bool IsWrappedUp(Ref<PropComponent> prop);

/// For whoever takes a prop away: what a bin has swallowed is in sight again and rests on it, and what a mannequin was
/// given to wear lies folded beside it.
void BringOutWhatItKeeps(Ref<PropComponent> prop);

}  // namespace Corvane::World
