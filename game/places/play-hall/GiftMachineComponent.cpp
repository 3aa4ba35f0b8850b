/*
 * Turns the head of the player's queue of option ids into a wrapped prop on a snap point. A tap
 * clears that point and starts a timeline; a signal from the timeline then does the claiming, and
 * its stop lets the next tap through. The gifts on show follow whether the queue is empty, checked
 * at the start, after each removal and when the inventory changes.
 */
#include "game/places/play-hall/GiftMachineComponent.h"

#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/packaging/PackingComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

void GiftMachineComponent::OnInit(Shared<SavedProp>) {
  _giftProp = GetGameplaySession()->GetAssetLoader()->Load<SceneObject>(_giftPropCatalogEntry->GetPrefabReference());
  UntilDespawn(ManagerSystem::Instance()->GetInventoryManager()->OnInventoryChanged.Add(
      this, &GiftMachineComponent::UpdateGiftAvailability));
  UpdateGiftAvailability();
  UntilDespawn(_giftsDisappearTimeline->GetPlayer()->Stopped.Add(this, &GiftMachineComponent::TimelineStopped));
}

List<Text> GiftMachineComponent::GetQueue() { return Current::UserData()->ClaimedDailyGiftWardrobeQueue; }

void GiftMachineComponent::UpdateGiftAvailability() {
  const bool isAvailable = !GetQueue().IsEmpty();
  // The state starts out as nullopt, which differs from both true and false, so the first call
  // sets the container in either case. Later calls touch it on a change alone: going from two
  // gifts to one compares true with true and does nothing.
  if (std::exchange(_currentGiftAvailableState, isAvailable) != isAvailable) _giftsContainer->SetActive(isAvailable);
}

void GiftMachineComponent::TimelineStopped(Shared<ITimelineDirector>) { _isClaimingTimelinePlaying = false; }

void GiftMachineComponent::OnPointerClick() {
  if (_isClaimingTimelinePlaying) return;
  // Done before the queue is looked at, so a tap with nothing left to claim still rolls out the
  // last gift.
  if (!_targetSnapPoint->GetChildren().IsEmpty()) RollOut(_targetSnapPoint->GetChildren().First());
  if (GetQueue().IsEmpty()) return _tapTimeline->PlayFromStart();

  _giftsDisappearTimeline->PlayFromStart();
  _isClaimingTimelinePlaying = true;
}

// Beside the gifts that lie there: on one spot they would look like a single one.
void GiftMachineComponent::RollOut(Ref<PropComponent> package) {
  const Ref<GravityComponent> gravity = package->GetGravityComponent();
  // The fall has to begin first, because it determines the landing place and the surface that
  // place is local to.
  gravity->FallToSurfaceFromPoint(true);
  const std::optional<Vector3> landing = gravity->GetPendingLandPosition();
  if (!landing) return;

  constexpr float Apart = 0.9f;
  const Ref<PropParent> surface = package->GetParentSurface();
  const Vector3 below = surface->GetTransform()->TransformPoint(*landing);
  // Compares world positions: a spot is taken if another wrapper is less than 0.45 away both in x
  // and in y. Props without a PackingComponent don't count, and the package itself is left out.
  const auto isTaken = [&](float x) {
    for (const Ref<PropComponent>& other : surface->GetChildren()) {
      const Vector3 place = other->GetTransform()->GetPosition();
      if (other != package && other->GetTag<PackingComponent>() && std::abs(place.x - x) < Apart / 2 &&
          std::abs(place.y - below.y) < Apart / 2)
        return true;
    }
    return false;
  };
  if (!isTaken(below.x)) return;
  // Tries the near spots before the far ones, left before right: for a landing at x = 2 these are
  // 1.1, 2.9, 0.2 and 3.8. If all are taken, the fall already begun goes on to the original spot.
  for (const float x : {below.x - Apart, below.x + Apart, below.x - 2 * Apart, below.x + 2 * Apart}) {
    if (!isTaken(x)) return gravity->FallToFixedPosition({x, below.y, below.z}, true, /*bounceAnimationEnabled=*/true);
  }
}

void GiftMachineComponent::OnGiftClaimSignal() {
  // Checked again here, since the signal comes later than the tap and First needs an entry.
  if (GetQueue().IsEmpty()) return;
  // An option without a prop is removed all the same, or it would stay at the head and block the
  // gifts behind it.
  if (const Ref<PropCatalogEntry> entry = FindPropOfOption(GetQueue().First())) Spawn(entry);
  RemoveFirst();
}

Ref<PropCatalogEntry> GiftMachineComponent::FindPropOfOption(const Text& optionId) {
  const auto options = CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog();
  const Ref<CharacterOption> option = options->FindEntry(optionId);
  // A skin part is handed out as its folded prop, while a prop option names its prop directly.
  if (const auto skinPart = option.As<CharacterSkinPartOption>()) return skinPart->GetFoldedProp();
  const auto propOption = option.As<CharacterPropOption>();
  return propOption ? propOption->GetPropCatalogEntry() : nullptr;
}

void GiftMachineComponent::Spawn(Ref<PropCatalogEntry> entry) {
  const Shared<PropLifeTimeUtils> lifeTime = GetPropLifeTimeUtils();
  const Ref<PropComponent> item = lifeTime->Spawn(entry);
  const Ref<PropComponent> wrapper = lifeTime->Spawn(_giftProp);
  wrapper->GetTag<PackingComponent>()->Package(item, /*playAnimation=*/false, nullptr);

  const Vector3 position = GetTransform()->GetPosition();
  // The wrapper is set at the machine before it joins the snap point, so that its animated move
  // starts from there.
  wrapper->GetTransform()->SetPosition(position);
  _targetSnapPoint->ForceAddChild(wrapper, _targetSnapPoint->GetFallPosition(position), /*animate=*/true,
                                  wrapper->GetAttachPoint()->GetAttachPivotLocalPosition());
}

void GiftMachineComponent::RemoveFirst() {
  if (GetQueue().IsEmpty()) return;
  GetQueue().RemoveAt(0);
  UpdateGiftAvailability();
}

REGISTER(GiftMachineComponent, &GiftMachineComponent::OnPointerClick, &GiftMachineComponent::OnGiftClaimSignal)

}  // namespace Corvane::World
