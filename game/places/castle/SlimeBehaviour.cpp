/*
 * Merges two slime props into the result of a combiner recipe and later lets them out again. The
 * originals aren't destroyed: CombineWithSlime hangs them into the two slots of the new prop, and
 * ReleaseParts takes the same props out. Small and big slimes share the one class and are told
 * apart by whether the slots are set. ExplodeSlime only starts the burst; the release follows when
 * its timeline pauses, and the big slime is despawned at the end.
 */
#include "engine/queries/Collider.h"
#include "game/Gameplay/combining/CombinerManager.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/CombinerRecipeList.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

/// Two slimes make a bigger one, which keeps them inside and bursts back into them.
class SlimeBehaviour : public PropTag {
 public:
  void CombineWithSlime(Ref<PropComponent> otherProp) {
    if (!otherProp->HasTag<SlimeBehaviour>()) return;
    const Ref<PropComponent> prop = GetProp();
    // Ends the drag before the checks, so it happens even when no merge follows.
    prop->GetMovableComponent()->TryEndDrag(/*animated=*/false);  // else its finger would take it out again
    // Each of the two may ask for it.
    if (prop->IsDespawning() || IsInside(prop) || IsInside(otherProp)) return;
    const auto recipe = GetGameplaySession()->GetCombinerManager()->GetCombineItemsResult(prop, otherProp).Recipe;
    if (!recipe || !recipe->GetResultingProp()) return;

    const Vector3 position = prop->GetTransform()->GetPosition();
    const Ref<PropComponent> big = GetPropLifeTimeUtils()->Spawn(recipe->GetResultingProp(), /*animated=*/true);
    big->GetTransform()->SetPosition(position);
    // The big slime takes its place on the surface before the small ones move, because prop's
    // parent surface is no longer this one once it hangs in a slot.
    prop->GetParentSurface()->ForceAddChild(big, position, /*animate=*/false);

    // The resulting prop of a recipe for two slimes has to carry this behaviour with both slots
    // set.
    const auto slots = big->GetTag<SlimeBehaviour>();
    PutInto(slots->_combinationParent0, prop);
    PutInto(slots->_combinationParent1, otherProp);
  }

  /// Its burst ends on hold, which tells a whole one from one that was broken off.
  void ExplodeSlime() {
    // Both slots must be filled, since ReleaseParts takes the first child of each. Once the parts
    // are out, a further call ends here.
    if (_combinationParent0->GetChildren().IsEmpty() || _combinationParent1->GetChildren().IsEmpty()) return;
    _mainCollider->SetEnabled(false);
    const Shared<ITimelineDirector> player = _explosionDirector->GetPlayer();
    // Connected before the timeline starts, so that its pause can't be missed.
    _exploded = player->Paused.Add([this](const Shared<ITimelineDirector>&) { ReleaseParts(); });
    player->PlayFromStart();
  }

 private:
  /// A small one may rest on another, too.
  static bool IsInside(Ref<PropComponent> slime) {
    const Ref<PropComponent> parent = slime->GetParentProp();
    const auto big = parent ? parent->GetTag<SlimeBehaviour>() : nullptr;
    // Only a parent with slots counts, so a small slime lying on another small one can still be
    // merged.
    return big && big->_combinationParent0;
  }

  static void PutInto(Ref<PropParent> slot, Ref<PropComponent> slime) {
    slot->ForceAddChild(slime, slot->GetTransform()->GetPosition(), /*animate=*/false);
  }

  /// A cauldron has none.
  bool HasRoomForBoth(Ref<PropParent> surface) const {
    const Vector3 first = _combinationParent0->GetTransform()->GetPosition();
    const Vector3 second = _combinationParent1->GetTransform()->GetPosition();
    // Only a snap point can be too narrow; any other surface counts as having room. If the slots
    // are 1 apart but their fall positions only 0.5, then 0.5 is not above 0.9 and the second part
    // has to go elsewhere.
    const auto line = surface.As<SnapPoint>();
    return !line ||
           distance(line->GetFallPosition(first), line->GetFallPosition(second)) > 0.9f * distance(first, second);
  }

  void ReleaseParts() {
    _exploded = {};
    // Read once up front, as both parts are placed in relation to the surface on which the big
    // slime rests.
    const Ref<PropParent> surface = GetProp()->GetParentSurface();
    // Held up means that the surface fixes its children's position or that a finger is dragging
    // the slime.
    const bool isHeldUp = surface->GetLockChildPosition() || GetProp()->GetMovableComponent()->IsDragActive();
    for (const Ref<PropParent>& slot : {_combinationParent0, _combinationParent1}) {
      const Ref<PropComponent> part = slot->GetChildren().First();
      // Taken while the part still hangs in its slot, so it starts out from where the burst showed
      // it.
      const Vector3 place = part->GetTransform()->GetPosition();
      if (isHeldUp) {
        surface->ForceAddChild(part, place, /*animate=*/false);
        part->GetGravityComponent()->FallToSurface();  // no hand holds two
      } else if (slot == _combinationParent0 || HasRoomForBoth(surface)) {
        SetDown(part, surface, place, /*animate=*/true);
      } else {
        // The first part has taken the surface, so the second drops past it: the condition rules
        // out the surface's own prop as a landing place.
        FallStraightDown(part, [&](Ref<PropComponent> below) { return below != surface->GetProp(); });
      }
      part->GetTag<SlimeBehaviour>()->_spawnDirector->PlayFromStart();
    }
    // Comes last, when both parts have been taken from the slots and are no longer bound to the
    // big slime.
    GetPropLifeTimeUtils()->Despawn(GetProp());
  }

  Ref<Collider> _mainCollider;
  Ref<PropParent> _combinationParent0;  // none in a small slime, as the next
  Ref<PropParent> _combinationParent1;
  Ref<TimelineDirector> _spawnDirector;
  Ref<TimelineDirector> _explosionDirector;

  Connection _exploded;

  FIELDS(PropTag, _mainCollider, _combinationParent0, _combinationParent1, _spawnDirector, _explosionDirector)
};

REGISTER(SlimeBehaviour, &SlimeBehaviour::CombineWithSlime, &SlimeBehaviour::ExplodeSlime)

}  // namespace Corvane::World
