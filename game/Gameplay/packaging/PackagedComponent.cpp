#include "game/Gameplay/packaging/PackagedComponent.h"

#include "engine/math/Random.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/Handles.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/packaging/PackingComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/IInteractionTrigger.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/TouchArea.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/timeline/TimelineBookmark.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void PackagedComponent::Created() {
  if (!_triggerComponent) return;

  const auto trigger = _triggerComponent.As<IInteractionTrigger>();
  if (!trigger) throw InvalidCastError("The trigger of " + GetName() + " is no IInteractionTrigger.");
  UntilDespawn(trigger->OnTrigger.Add(this, &PackagedComponent::Unpack));
}

void PackagedComponent::Unpack() {
  if (!CanUnpack()) return;

  if (_fallDownBeforeUnpack) GetProp()->GetGravityComponent()->FallToSurfaceFromPoint(/*fallAnimationEnabled=*/true);
  OnUnpack();
  _unpacking = true;
  if (_unparentAt == UnparentTypes::AtStart || !_unpackingTimeline) UnparentContent();
  if (!_unpackingTimeline) return GetPropLifeTimeUtils()->Despawn(GetProp());

  // Before the despawn subscribes, which would take along what is still inside.
  UntilDespawn(
      _unpackingTimeline->GetPlayer()->Completed.Add(this, [this](Shared<ITimelineDirector>) { UnparentContent(); }));
  _unpackingTimeline->PlayFromStart();
  GetPropLifeTimeUtils()->DespawnWhenVfxCompleted(GetProp(), _unpackingTimeline);
}

void PackagedComponent::UnparentContent() {
  if (std::exchange(_unpacked, true)) return;

  OnUnparentContent();
  // It is about to go, and nothing needs to leave it in view.
  for (const Ref<Collider>& collider : FindTouchColliders(GetProp())) collider->SetEnabled(false);
  UnparentContentMethod();
  GetProp()->SetSaveEnabled(false);  // a save before it is gone would keep the wrapping, to be opened again
}

void PackagedComponent::DropIfInAir(Ref<PropComponent> content) const {
  const bool isCarried = GetProp()->GetParentSurface() == GetGameplaySession()->GetMap()->GetDragParent();
  const Ref<GravityComponent> gravity = GetProp()->GetGravityComponent();
  const bool isLanding = gravity && gravity->GetPendingLandPosition();
  if (isCarried || isLanding) content->GetGravityComponent()->FallToSurfaceFromPoint(true);
}

void PackagedContainerComponent::Created() {
  PackagedComponent::Created();
  if (!GetUnpackingTimeline()) return;

  UntilDespawn(GetUnpackingTimeline()->GetPlayer()->BookmarkReached.Add(this, [this](Ref<TimelineBookmark> bookmark) {
    if (bookmark->GetName() == SafeToPickupBookmark) EnableMovableComponents();
  }));
}

void PackagedContainerComponent::OnUnpack() {
  GetProp()->GetMovableComponent()->SetEnabled(false);
  SetContentMovable(false);
}

void PackagedContainerComponent::SetContentMovable(bool isMovable) {
  for (const Ref<PropComponent>& prop : GetChildrenContainer()->GetChildren()) {
    prop->GetMovableComponent()->SetEnabled(isMovable);
  }
}

// They were packed on one spot. Several come to stand side by side. What finds no room, as in a hand, falls to the
// ground, since a bin or a seat below might hide it.
void PackagedContainerComponent::UnparentContentMethod() {
  constexpr float apart = 1.2f;
  GetChildrenContainer()->GetOwner()->SetActive(true);  // what is switched off can't be seen anywhere

  const Ref<PropParent> surface = GetProp()->GetParentSurface();
  const auto isGround = [&](Ref<PropComponent> below) {
    return below == GetGameplaySession()->GetGroundSurface()->GetProp();
  };
  std::vector<Vector3> taken;
  const List<Ref<PropComponent>> content = GetChildrenContainer()->GetChildren().Clone();
  float index = static_cast<float>(1 - content.Count()) / 2;
  for (const Ref<PropComponent>& prop : content) {
    prop->GetTransform()->SetLocalScale(Vector3(1));
    const Vector3 wanted(FindFoot(prop) + Vector2(index++ * apart, 0), 0);
    const Vector3 place = surface->GetPropParentWithFallPosition(prop, wanted).Position;
    if (std::ranges::any_of(taken, [&](Vector3 other) { return distance(place, other) < apart / 2; })) {
      FallStraightDown(prop, isGround);
      continue;
    }
    taken.push_back(place);
    SetDown(prop, surface, wanted, /*animate=*/false);
    DropIfInAir(prop);
  }
}

// It rests on nothing yet: what belongs beside it must wait until it is opened.
void PackagedSpawnedComponent::OnPropLoaded() {
  _isFilled = _spawnAtStart && !_spawnUnderParent;
  if (!_isFilled) return;
  // What an earlier visit has put in is restored with it.
  if (GetChildrenContainer()->GetChildren().IsEmpty()) SpawnContent(/*animated=*/false);
  if (_disableContent) GetChildrenContainer()->GetOwner()->SetActive(false);
}

void PackagedSpawnedComponent::OnUnparentContent() {
  if (!_isFilled) SpawnContent(/*animated=*/true);
}

void PackagedSpawnedComponent::SpawnContent(bool animated) {
  if (_spawnOneRandomItemFromList) {
    TrySpawn(_contentPropEntries, animated);
  } else {
    for (const Ref<PropCatalogEntry>& entry : _contentPropEntries) TrySpawn({entry}, animated);
  }
  if (_disableContent && !_spawnUnderParent) GetChildrenContainer()->GetOwner()->SetActive(false);
}

void PackagedSpawnedComponent::TrySpawn(const List<Ref<PropCatalogEntry>>& oneOf, bool animated) {
  if (Random::Value() > _probabilityOfSpawning) return;

  const Ref<PropParent> surface = _spawnUnderParent ? GetProp()->GetParentSurface() : GetChildrenContainer();
  const Vector3 position = (_spawnUnderParent ? GetProp()->GetTransform() : surface->GetTransform())->GetPosition();
  const Ref<PropCatalogEntry> entry = oneOf[Random::Below(oneOf.Count())];
  const Ref<PropComponent> prop = GetPropLifeTimeUtils()->Spawn(entry, animated, nullptr, PropSpawnSource::PropSpawner);
  surface->ForceAddChild(prop, position, /*animate=*/false);
  if (_spawnUnderParent) DropIfInAir(prop);
  if (const auto lighting = prop->GetLightingBehaviour()) lighting->ForceUpdateLitState();
}

REGISTER(PackagedComponent, &PackagedComponent::Unpack, &PackagedComponent::UnparentContentFromSignal)
REGISTER(PackagedContainerComponent, &PackagedContainerComponent::EnableMovableComponents)
REGISTER(PackagedSpawnedComponent, &PackagedSpawnedComponent::SpawnContent)

}  // namespace Corvane::World
