#include "game/Gameplay/packaging/PackingComponent.h"

#include "engine/math/Random.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/landing/Handles.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/packaging/PackagedComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/timeline/TimelineBookmark.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void PackingComponent::Created() {
  if (!_packagingTimeline) return;

  const Shared<ITimelineDirector> player = _packagingTimeline->GetPlayer();
  UntilDespawn(player->Completed.Add(this, [this](Shared<ITimelineDirector>) { FinalizePacking(); }));
  UntilDespawn(player->BookmarkReached.Add(this, [this](Ref<TimelineBookmark> bookmark) {
    if (bookmark->GetName() == SafeToPickupBookmark) GetProp()->GetMovableComponent()->SetEnabled(true);
  }));
}

void PackingComponent::OnPropLoaded() {
  FinalizePacking();
  if (GetProp()->GetSpawnSource() == PropSpawnSource::None) return;

  // Older versions counted a gift and its wrapping among what spawners make.
  GetProp()->SetSpawnSource(PropSpawnSource::None);
  for (const Ref<PropComponent>& gift : _packagedItemContainer->GetChildren()) {
    gift->SetSpawnSource(PropSpawnSource::None);
  }
}

void PackingComponent::OnSave(Shared<SavedProp>) {
  if (!_isPackaging) return;

  if (_packagingTimeline) _packagingTimeline->Stop();
  FinalizePacking();
}

void PackingComponent::Package(Ref<PropComponent> prop, bool playAnimation, std::function<void()> onComplete) {
  Package(List<Ref<PropComponent>>{prop}, playAnimation, std::move(onComplete));
}

void PackingComponent::Package(const List<Ref<PropComponent>>& props, bool playAnimation,
                               std::function<void()> onComplete) {
  if (_isPackaging) return;
  _onComplete = std::move(onComplete);
  _isPackaging = true;

  GetProp()->GetMovableComponent()->SetEnabled(false);
  _packagedItemContainer->GetOwner()->SetActive(true);
  for (const Ref<PropComponent>& prop : props.Backwards()) {
    prop->GetMovableComponent()->SetEnabled(false);
    prop->GetMovableComponent()->StopAllMovement();
    _packagedItemContainer->ForceAddChild(prop, prop->GetTransform()->GetPosition(), /*animate=*/false);
  }
  _packagingTimeline&& playAnimation ? _packagingTimeline->PlayFromStart() : FinalizePacking();
}

// Beside earlier packages. Where they leave no room, the one in the middle goes.
Vector3 PackingComponent::MakeRoomOn(Ref<PropParent> surface, const List<Ref<PropComponent>>& props) const {
  const float width = GetProp()->GetPropCatalogEntry()->GetBoundsSize().x;
  const Vector3 middle = surface->GetTransform()->GetPosition();
  List<Ref<PropComponent>> others = surface->GetChildren().Clone();
  for (const Ref<PropComponent>& prop : props) others.Remove(prop);
  const Ref<SnapPoint> line = surface.As<SnapPoint>();
  const auto isFree = [&](Vector3 place) {
    return std::ranges::none_of(others.Items(), [&](const Ref<PropComponent>& other) {
      return std::abs(FindFoot(other).x - place.x) < width - 0.01f;
    });
  };
  for (const float aside : {0.0f, width, -width, 2 * width, -2 * width}) {
    const Vector3 place = middle + Vector3(aside, 0, 0);
    if (line->GetFallPosition(place) == place && isFree(place)) return place;
  }

  const auto isElsewhere = [&](Ref<PropComponent> below) { return below != surface->GetProp(); };
  for (const Ref<PropComponent>& other : others) {
    if (std::abs(other->GetTransform()->GetPosition().x - middle.x) < width / 2) FallStraightDown(other, isElsewhere);
  }
  return middle;
}

void PackingComponent::PackageOn(Ref<PropParent> surface, const List<Ref<PropComponent>>& props, bool playAnimation) {
  const Ref<SceneObject> package = GetProp()->GetOwner();
  const auto opening = GetProp()->GetTag<PackagedContainerComponent>();
  const Vector3 place = MakeRoomOn(surface, props);
  package->SetActive(false);
  surface->ForceAddChildWithoutFalling(GetProp());
  package->GetTransform()->SetPosition(place);
  opening->SetEnabled(false);
  package->SetActive(true);
  Package(props, playAnimation, [opening] { opening->SetEnabled(true); });
}

void PackingComponent::FinalizePacking() {
  _packagedItemContainer->GetTransform()->SetLocalScale(Vector3(1));
  _packagedItemContainer->GetOwner()->SetActive(false);
  for (const Ref<PropComponent>& prop : _packagedItemContainer->GetChildren()) {
    prop->GetTransform()->SetLocalPosition(
        _offsetToSurfaceAttachPoint ? -prop->GetAttachPoint()->GetTransform()->GetLocalPosition() : Vector3(0));
  }

  GetProp()->GetMovableComponent()->SetEnabled(true);
  _isPackaging = false;
  if (const auto onComplete = std::exchange(_onComplete, nullptr)) onComplete();
}

void ItemPackagerComponent::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(PackingContainer->OnChildLanded.Add(this, &ItemPackagerComponent::HandleChildLanded));
}

void ItemPackagerComponent::OnPropLoaded() {
  for (const Ref<PropComponent>& prop : PackingContainer->GetChildren().Clone()) {
    if (!prop->HasTag<PackingComponent>()) PackageProp(prop, /*animated=*/false);
  }
}

Ref<PropCatalogEntry> ItemPackagerComponent::ChoosePackageFor(Ref<PropComponent> prop) const {
  List<Ref<PropCatalogEntry>> candidates;
  for (const Ref<PropCatalogEntry>& entry : _packagedItemContainerEntries) {
    if (entry != prop->GetPropCatalogEntry()) candidates.Add(entry);
  }
  if (candidates.IsEmpty()) candidates = _packagedItemContainerEntries;
  return candidates[Random::Below(candidates.Count())];
}

void ItemPackagerComponent::PackageProp(Ref<PropComponent> prop, bool animated) {
  const Ref<PropComponent> package = GetPropLifeTimeUtils()->Spawn(ChoosePackageFor(prop), /*animated=*/true);
  const auto packing = package->GetTag<PackingComponent>();
  const auto packaged = package->GetTag<PackagedContainerComponent>();
  if (!packing || !packaged) {
    GetPropLifeTimeUtils()->Despawn(package);
    throw MissingComponentError(packing ? "package item missing PackagedContainerComponent"
                                        : "package item missing PackingComponent");
  }

  packing->PackageOn(PackingContainer, {prop}, animated);
}

/// Keeps packages in packages from going on for ever.
class PackagingLimitCondition : public PropInteractionCondition {
  bool CanInvoke(Ref<PropComponent>, Ref<PropComponent> otherProp) const override {
    return otherProp->GetComponentsInChildren<PackingComponent>(Inactive::Include).Count() < _packagingLimit;
  }

  int _packagingLimit = 20;

  FIELDS(PropInteractionCondition, _packagingLimit)
};

REGISTER(PackagingLimitCondition)
REGISTER(PackingComponent)
REGISTER(ItemPackagerComponent)

}  // namespace Corvane::World
