#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// The effects with which props vanish. Their tracks "DraggedVfxRootTransform" and "DraggedVfxRoot" are bound to the
/// prop that goes, and "VfxRootTransform" to the one that makes it go.
namespace DestroyEffect {

/// A bound copy out of the library, which doesn't play yet.
Ref<TimelineDirector> Make(const VfxPrefabIdentifier& identifier, Ref<PropComponent> victim,
                           Ref<PropComponent> destroyer);
/// In front of all props, and decorated.
void Play(Ref<TimelineDirector> effect, Ref<PropComponent> victim, Ref<PropComponent> destroyer);
void BindVictim(Ref<TimelineDirector> director, Ref<PropComponent> victim);

/// The tag's prop vanishes by itself, with the effect at the tag's place.
void Vanish(const PropTag& tag, const VfxPrefabIdentifier& identifier);

}  // namespace DestroyEffect

}  // namespace Corvane::World
