/*
 * Removes props on a call, on a tap, on release from a drag, or on loading. The first two share
 * DestroyEffect::Vanish, and release plays the component's own effect if it has one. Loading
 * despawns the children that pass a condition, with no effect, and can first rescue what lies on
 * them.
 */
#include "game/Gameplay/destroyers/DestroyerComponent.h"

#include "game/Gameplay/children/DropOffHandler.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/destroyers/DestroyEffect.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void DestroyerComponent::Destroy() {
  // The exchange sets the flag and gives its old value: the first call gets false and starts the
  // effect, a second gets true and does nothing. The prop outlives the first call, so a second can
  // come.
  if (!std::exchange(_isDestroying, true)) DestroyEffect::Vanish(*this, _despawnVfx);
}

void TappableDestroyerComponent::HandleTap(Shared<TouchEventData>) {
  if (!std::exchange(_isDestroying, true)) DestroyEffect::Vanish(*this, _despawnVfx);
}

void DestroyOnReleaseComponent::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(GetProp()->OnParentChanged.Add(this, &DestroyOnReleaseComponent::HandleParentChanged));
}

void DestroyOnReleaseComponent::HandleParentChanged(Ref<PropParent> surface) {
  // Moving to the drag parent is the pick-up; any other change of parent counts as release.
  if (surface == GetGameplaySession()->GetMap()->GetDragParent()) return;
  if (!_destroyVfx) return GetPropLifeTimeUtils()->Despawn(GetProp());

  _destroyVfx->PlayFromStart();
  GetPropLifeTimeUtils()->DespawnWhenVfxCompleted(GetProp(), _destroyVfx);
}

void DestroyChildrenOnLoadComponent::OnPropLoaded() {
  const Ref<DropOffHandler> dropOff = DropOffHandler::OfMap(*GetGameplaySession());
  const Ref<PropComponent> prop = GetProp();
  // Copies are walked here and below, since dropping off and despawning can change the lists.
  for (Ref<PropComponent> child : prop->GetChildren().Clone()) {
    if (!Passes(_condition, prop, child)) continue;
    for (Ref<PropComponent> load : child->GetChildren().Clone()) {
      // What isn't dropped off is still on the child when that is despawned.
      if (!_dropOffSubChildren || !Passes(_dropOffCondition, prop, load)) continue;
      // The nearest point is sought from this prop's position, not from where the load lies.
      dropOff->DropOffOnNearestSnapPoint(load, prop->GetTransform()->GetPosition(), _respectMaxChildCount, true);
    }
    GetPropLifeTimeUtils()->Despawn(child);
  }
}

REGISTER(DestroyerComponent, &DestroyerComponent::Destroy)
REGISTER(TappableDestroyerComponent)
REGISTER(DestroyOnReleaseComponent)
REGISTER(DestroyChildrenOnLoadComponent)

}  // namespace Corvane::World
