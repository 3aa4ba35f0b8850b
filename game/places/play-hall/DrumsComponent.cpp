/*
 * Watches one surface of the kit and swaps what a character holds for spawned sticks when they are
 * added to it, then takes the sticks back when they are removed. Both handlers read the hands
 * afresh and pass each one on as a small bundle of follower, surface and held prop. What has to
 * survive between them is the pair of rotation locks, stored for a single drummer at a time.
 */
#include "game/places/play-hall/DrumsComponent.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/characters/actions/CharacterHandHoldComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/util/SynchronizeTransformComponent.h"
#include "game/util/TransformExtensions.h"

namespace Corvane::World {

void DrumsComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(_drummerParent->OnChildAdded.Add(this, &DrumsComponent::OnChildAdded));
  UntilDespawn(_drummerParent->OnChildRemoved.Add(this, &DrumsComponent::OnChildRemoved));
}

// Characters without the actions component are passed over, since GetHands dereferences it
// unchecked.
bool DrumsComponent::IsDrummer(Ref<PropComponent> prop) {
  const Ref<CharacterPropComponent> character = prop->GetCharacterPropComponent();
  return character && character->GetCharacterActionsAndEmojisComponent();
}

bool DrumsComponent::IsDrumstick(Ref<PropComponent> prop) const {
  return prop && prop->GetPropCatalogEntry() == _drumStickPropCatalogEntry;
}

std::pair<DrumsComponent::Hand, DrumsComponent::Hand> DrumsComponent::GetHands(Ref<PropComponent> drummer) {
  const Ref<CharacterPropComponent> character = drummer->GetCharacterPropComponent();
  const auto handOf = [](Ref<PropParent> surface) {
    return Hand{surface->GetComponentInParent<SynchronizeTransformComponent>(), surface};
  };
  Hand left = handOf(character->GetCharacterActionsAndEmojisComponent()->GetLeftHandSurface());
  Hand right = handOf(character->GetCharacterActionsAndEmojisComponent()->GetRightHandSurface());
  // Fills in the held props, which stay null for an empty hand.
  character->GetPropsHeldByCharacter(left.Held, right.Held);
  return {left, right};
}

void DrumsComponent::SetHoldAnimationsEnabled(Ref<PropComponent> drummer, bool isEnabled) {
  for (const Ref<CharacterHandHoldComponent>& hand : drummer->FindTags<CharacterHandHoldComponent>()) {
    hand->SetAnimationEnabledState(isEnabled);
  }
}

void DrumsComponent::OnChildAdded(Ref<PropComponent> prop) {
  if (!IsDrummer(prop)) return;
  const auto [left, right] = GetHands(prop);
  SetHoldAnimationsEnabled(prop, false);
  // The locks must be read before GiveDrumstick, which sets them to false; read later, the removal
  // would restore the wrong value.
  _lockLeftHandChildRotationOriginalValue = left.Surface->GetLockChildRotation();
  _lockRightHandChildRotationOriginalValue = right.Surface->GetLockChildRotation();
  // Whoever sits at a mirrored kit is mirrored too, and so are the sticks.
  const Ref<PropComponent> leftStick = GiveDrumstick(left), rightStick = GiveDrumstick(right);
  // A hand that kept its own prop returned null, so nothing is turned for it.
  if (const auto turned = GetProp()->IsMirrored() ? rightStick : leftStick) turned->MirrorProp(/*force=*/true);
  _drumsticksVisuals->SetActive(false);
}

Ref<PropComponent> DrumsComponent::GiveDrumstick(const Hand& hand) {
  if (IsDrumstick(hand.Held)) return nullptr;
  if (hand.Held && !GetGameplaySession()->IsMapInitialized()) return nullptr;  // as it was saved
  if (const Ref<PropComponent> held = hand.Held) {
    // The old prop goes to the ground surface at its present position first, which frees the hand,
    // and then falls from there. The filter refuses the drummer's own prop as a landing place, or
    // it could drop straight back onto them.
    GetGameplaySession()->GetGroundSurface()->ForceAddChild(held, held->GetTransform()->GetPosition(),
                                                            /*animate=*/false);
    held->GetGravityComponent()->FallToSurfaceFromPoint(
        true, [&](Ref<PropComponent> target) { return target != hand.Surface->GetProp(); });
  }

  const Ref<PropComponent> stick = GetPropLifeTimeUtils()->Spawn(_drumStickPropCatalogEntry, /*animated=*/true);
  stick->SetSaveEnabled(false);
  hand.Follower->SetOverridePositionOffset(Vector3());
  hand.Surface->SetLockChildRotation(false);
  hand.Surface->ForceAddChild(stick, hand.Surface->GetTransform()->GetPosition(), /*animate=*/false);
  // Local rotation is relative to the parent, so it is reset after the stick has joined the hand.
  TransformExtensions::ResetLocalRotation(stick->GetTransform(), stick->IsMirrored());
  return stick;
}

void DrumsComponent::OnChildRemoved(Ref<PropComponent> prop) {
  if (!IsDrummer(prop)) return;
  const auto [left, right] = GetHands(prop);
  SetHoldAnimationsEnabled(prop, true);
  TakeDrumstick(left, _lockLeftHandChildRotationOriginalValue);
  TakeDrumstick(right, _lockRightHandChildRotationOriginalValue);
  _drumsticksVisuals->SetActive(true);
}

// Also runs for a hand that was given nothing: its lock is then set to the value it already had. A
// stick is known by its catalogue entry, so one that was in the hand beforehand is despawned as
// well.
void DrumsComponent::TakeDrumstick(const Hand& hand, bool lockChildRotation) {
  hand.Surface->SetLockChildRotation(lockChildRotation);
  hand.Follower->SetOverridePositionOffset(std::nullopt);
  if (IsDrumstick(hand.Held)) GetPropLifeTimeUtils()->Despawn(hand.Held);
}

REGISTER(DrumsComponent)

}  // namespace Corvane::World
