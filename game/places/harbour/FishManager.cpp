/*
 * Runs a tank by keeping its list of fish in step with the children of the fish surface, and by
 * turning taps, dropped props and feeding into the threat and the food. Both last for a set time,
 * and the fish look at them when they take their steps in Update. Spawning puts a new fish on the
 * surface first, and then places it in the water.
 */
#include "game/places/harbour/FishManager.h"

#include "engine/core/Clock.h"
#include "engine/math/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/TouchEventData.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/places/harbour/SurfaceFishComponent.h"

namespace Corvane::World {

// A touch comes from an event only: content can hand it on, but not write one.
void ReadContent(Shared<TouchEventData>&, const JsonValue&, ContentReader&) { throw ContentError("No touch.", "with"); }
// The copy shares the same touch data; nothing is duplicated.
void CopyContent(Shared<TouchEventData>& to, const Shared<TouchEventData>& from, const Relinker&) { to = from; }

void FishManager::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(_propSurface->OnChildAdded.Add(
      this, [this](Ref<PropComponent> prop) { _threat.SetProp(prop, _propThreatDuration); }));
  // By now a tap or another prop may have replaced the threat, so ClearProp is told which prop
  // left.
  UntilDespawn(_propSurface->OnChildRemoved.Add(this, [this](Ref<PropComponent> prop) { _threat.ClearProp(prop); }));
  UntilDespawn(_fishSurface->OnChildAdded.Add(this, &FishManager::AddFish));
  UntilDespawn(_fishSurface->OnChildRemoved.Add(this, &FishManager::RemoveFish));
}

void FishManager::AddFish(Ref<PropComponent> fishProp) {
  const auto fish = fishProp->GetTags().GetTagByInterface<FishComponent>();
  fishProp->GetMovableComponent()->SetEnabled(false);
  // Needed before the fish's first step, as its behaviours read walls, threat and food through the
  // manager.
  fish->SetManager(this);
  _fish.Add(fish);
}

void FishManager::RemoveFish(Ref<PropComponent> fishProp) {
  _fish.Remove(fishProp->GetTags().GetTagByInterface<FishComponent>());
}

void FishManager::Update() {
  // Cleared before the fish move, so none of them reacts to something that has run out.
  _threat.ClearIfExpired();
  _food.ClearIfExpired();
  // A fish may leave during its step.
  for (Ref<FishComponent> fish : _fish.Backwards()) fish->OnUpdate(Clock::GetDeltaTime());
}

Ref<PropComponent> FishManager::Spawn(Ref<PropCatalogEntry> propCatalogEntry, Guid colorVariationGuid,
                                      PropSpawnSource spawnSource) {
  const Ref<PropComponent> prop =
      GetPropLifeTimeUtils()->Spawn(propCatalogEntry, /*animated=*/true, nullptr, spawnSource);
  _fishSurface->ForceAddChildWithoutFalling(prop);
  if (const auto color = prop->GetTag<PropColorComponent>()) color->SetColorVariation(colorVariationGuid);

  const auto fish = prop->GetTags().GetTagByInterface<FishComponent>();
  // Set after the fish has joined the surface, so this position is the one that counts.
  prop->GetTransform()->SetPosition(PickFishPosition(*fish));
  if (const auto surfaceFish = fish.As<SurfaceFishComponent>()) surfaceFish->MarkSpawnAnimationPending();
  return prop;
}

Vector3 FishManager::PickFishPosition(const FishComponent& fish) const {
  const Bounds aquarium = GetAquariumBounds();
  const Vector2 extents = fish.GetBodyExtents();
  const float right = aquarium.GetMax().x - extents.x;
  // The longer the arrival animation carries the fish, the further in it may start. With the right
  // wall at 10, half width 1 and an offset of 4, x lies between 6 and 9; an offset below 1 gives
  // exactly 9.
  const float reach = std::max(0.0f, fish.GetSpawnAnimationXOffset() - extents.x);
  return {Random::Range(right - reach, right),
          Random::Range(aquarium.GetMin().y + extents.y, aquarium.GetMax().y - extents.y), aquarium.Center.z};
}

void FishManager::DespawnAllFish() {
  // Backwards, since a despawned fish may leave the list through RemoveFish during the loop.
  for (Ref<FishComponent> fish : _fish.Backwards()) GetPropLifeTimeUtils()->Despawn(fish->GetProp());
}

void FishManager::HandleAquariumTapped(Shared<TouchEventData> eventData) {
  const Vector2 place = eventData->GetCurrentWorldPosition();
  _threat.SetPoint(place, _tapThreatDuration, _tapThreatRadius);
  // The threat is already set, so a tank without a ripple frightens its fish just the same.
  if (!_tapRipple) return;
  // The ripple keeps its own depth and takes only x and y from the touch.
  _tapRipple->GetTransform()->SetPosition(Vector3(place, _tapRipple->GetTransform()->GetPosition().z));
  _tapRipple->Emit(1);
}

void FishManager::HandleFeedButtonPressed(Vector2 feedingStationPosition) {
  const Bounds aquarium = GetAquariumBounds();
  // Only the station's x counts: one at (3, 8) by a tank centred on y 2 gives a stripe around (3,
  // 2).
  _food.SetStripe({feedingStationPosition.x, aquarium.Center.y}, _foodStimulusDuration,
                  {_foodStripeWidth, aquarium.GetSize().y});
}

void FishManagerFeedButtonPressBroadcastComponent::HandleFeedButtonPressed() {
  // Looked up at the first press and kept, so the tank needn't exist before that.
  if (!_fishManager) {
    _fishManager =
        GetGameplaySession()->GetGlobalPropTagCollection()->GetSinglePropTagById<FishManager>(_fishManagerId);
  }
  // The position is read at each press, so the food follows a feeder that was moved.
  _fishManager->HandleFeedButtonPressed(GetProp()->GetTransform()->GetPosition());
}

REGISTER(FishManager, &FishManager::HandleAquariumTapped, &FishManager::HandleFeedButtonPressed)
REGISTER(FishManagerFeedButtonPressBroadcastComponent,
         &FishManagerFeedButtonPressBroadcastComponent::HandleFeedButtonPressed)

}  // namespace Corvane::World
