/*
 * Measures the slots of the lane, draws the sun's splines between them, and decides whether a
 * bundle shows its common front or its shops' own fronts. That decision runs through
 * IsBundleShowingSeparately, on which the visible container, the width, the start offset and the
 * splines all depend, so they change over together. Once it has turned true it stays so, and
 * OnSave writes it to the record that OnInit reads. When a bundle has come apart, the props left
 * in its place are set out before the front, either on loading or when the slot is enabled later.
 */
#include "game/places/boutique-lane/ContextualShopSpaceComponent.h"

#include "engine/core/Log.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/saved/SavedProp.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedWorldCleaner.h"

namespace Corvane::World {

float ContextualShopSpaceComponent::GetWidth() const {
  // Names the class on purpose, to get round the override: GetMaxWidth of a building ends up here
  // and has to measure between the outer edges, whatever half is showing.
  const EdgeXPoints edges = ContextualShopSpaceComponent::GetEdgeXPoints();
  return edges.End - edges.Start;
}

ContextualShopSpaceComponent::EdgeXPoints ContextualShopSpaceComponent::GetEdgeXPoints() const {
  return {_leftEdgeLocator->GetPosition().x, _rightEdgeLocator->GetPosition().x};
}

BezierKnot ContextualShopSpaceComponent::SplineSetup(Ref<SplineContainer> container,
                                                     const std::optional<BezierKnot>& lastKnot, float height,
                                                     List<CameraSplineFollower::LookUpPoint> lookUpPoints) const {
  const EdgeXPoints edges = GetEdgeXPoints();
  BezierKnot start, end;
  start.Position = {edges.Start, height, 0};
  end.Position = {edges.End, height, 0};
  // Without a knot to come from there is no spline to draw; the right edge still serves as the
  // start for the next slot.
  if (!lastKnot) return end;

  // The spline covers the gap from the last knot to this slot's left edge, not the slot itself:
  // after a knot at 8, a slot from 10 to 15 adds a spline from 8 to 10 and hands on 15.
  container->Splines.Add({*lastKnot, start});
  for (const BezierKnot& knot : {*lastKnot, start}) {
    CameraSplineFollower::LookUpPoint point;
    point.X = container->GetTransform()->TransformPoint(knot.Position).x;
    // Both ends of a spline carry its index, which is the last one because the spline has just
    // been added.
    point.SplineIndex = container->Splines.Count() - 1;
    lookUpPoints.Add(point);
  }
  return end;
}

void ContextualShopBuildingComponent::OnInit(Shared<SavedProp> savedProp) {
  // Has to be read before ShowBundleOrShops, which would otherwise decide without the record.
  _showBundleSeparately = savedProp && savedProp->ShowContextualShopBundleSeparately;
  ShowBundleOrShops();
  // Small shows the left half alone, Medium the right half alone and Big both. GetStartLocator and
  // GetEdgeXPoints choose their edges by the same rule, so the three have to be changed together.
  _leftPart->SetActive(_buildingSize != BuildingSize::Medium);
  _rightPart->SetActive(_buildingSize != BuildingSize::Small);
  _shadowSmall->SetActive(_buildingSize == BuildingSize::Small);
  _shadowMedium->SetActive(_buildingSize == BuildingSize::Medium);
  _shadowBig->SetActive(_buildingSize == BuildingSize::Big);
}

void ContextualShopBuildingComponent::OnSave(Shared<SavedProp> savedProp) {
  if (_showBundleSeparately) savedProp->ShowContextualShopBundleSeparately = true;
  // Only set once BringOutWhatWasInside has run. Writing it here stores the emptied shop along
  // with the lane that now holds the props, so that they are neither lost nor doubled.
  if (_remains) Current::UserData()->SavedGamePerMap.Set(*_shopSceneCatalogEntry->GetId(), _remains);
}

void ContextualShopBuildingComponent::OnPropLoaded() { BringOutWhatWasInside(); }

void ContextualShopBuildingComponent::Enabled() {
  // There may be no prop yet, in which case OnInit shows the right front later.
  if (!GetProp()) return;
  ShowBundleOrShops();
  // While the map is still being set up, OnPropLoaded does this instead; later on, as after a
  // purchase, this is the way to it.
  if (GetGameplaySession()->IsMapInitialized()) BringOutWhatWasInside();
}

void ContextualShopBuildingComponent::BringOutWhatWasInside() {
  // A set _remains means that the props are already out, so a further call does nothing.
  if (_remains || !IsBundleShowingSeparately()) return;

  const Text shopId = _shopSceneCatalogEntry->GetId();
  const Shared<AssetLoader>& loader = GetGameplaySession()->GetAssetLoader();
  // The characters leave first, so that the record looked up and cleared below is the one without
  // them.
  ManagerSystem::Instance()->GetSaveGameManager()->SendCharactersToTray(shopId, loader);
  const Shared<SavedGame> shop = Current::UserData()->FindSavedGame(shopId);
  if (!shop || !shop->AppVersion) return;  // nobody has been there since it was cleared, if at all

  const auto [brought, remains] = ManagerSystem::Instance()->GetRefundManager()->ClearPlace(shopId);
  _remains = remains;
  // One gap more than there are props keeps them off both edges: with a width of 12 and three
  // props the gap is 4 * 3 / 4 = 3, and they land 3, 6 and 9 from the left edge.
  const float gap = GetBundleWidth() / (brought.Count() + 1);
  Vector3 place = _leftEdgeBundleLocator->GetPosition();
  place.y = _buildingRenderersContainer->GetTransform()->GetPosition().y - 1;  // before the doors
  for (const auto& holder : brought) {
    // The step to the next place is taken outside the barrier, so each holder has its own spot
    // however the loading of the one before went.
    place.x += gap;
    Barrier([&] {
      const Ref<PropComponent> prop = GetPropLifeTimeUtils()->LoadProp(holder);
      prop->GetTransform()->SetPosition(place);
      prop->GetGravityComponent()->FallToSurfaceFromPoint(false);
    });
  }
}

void ContextualShopBuildingComponent::ShowBundleOrShops() {
  const bool isSeparate = IsBundleShowingSeparately();
  _bundleBuildingsContainer->SetActive(isSeparate);
  _buildingRenderersContainer->SetActive(!isSeparate);
}

bool ContextualShopBuildingComponent::IsBundleShowingSeparately() const {
  if (!_isBundle) return false;

  // Although const, this stores the answer. Once true it is not worked out again, so a later
  // change in the packs can't bring the common front back.
  _showBundleSeparately = _showBundleSeparately || HasBundleFallenApart();
  return _showBundleSeparately;
}

bool ContextualShopBuildingComponent::HasBundleFallenApart() const {
  // Whoever owns the bundle's own pack has it whole, even if single shops count as owned too, so
  // this check has to precede the loop.
  if (IsPackOwned()) return false;
  for (const Ref<ContextualShopBuildingComponent> shop : _bundleShops) {
    if (shop->IsPackOwned()) return true;
  }

  // Nothing is concluded while the packs aren't available, because a wrong true would be kept for
  // good.
  const Shared<GamePurchaseManager> purchases = ManagerSystem::Instance()->GetGamePurchaseManager();
  return purchases->GetIapPacksAvailable() &&
         !purchases->CanShowBundleMainIap(_shopSceneCatalogEntry->GetUnlockingIapPack());
}

bool ContextualShopBuildingComponent::IsPackOwned() const {
  return IapPacks::IsOwnedOrBought(_shopSceneCatalogEntry->GetUnlockingIapPack());
}

float ContextualShopBuildingComponent::GetBundleWidth() const {
  return _rightEdgeBundleLocator->GetPosition().x - _leftEdgeBundleLocator->GetPosition().x;
}

Ref<Transform> ContextualShopBuildingComponent::GetStartLocator() const {
  return _buildingSize == BuildingSize::Medium ? _leftInnerEdgeLocator : _leftEdgeLocator;
}

ContextualShopSpaceComponent::EdgeXPoints ContextualShopBuildingComponent::GetEdgeXPoints() const {
  const Ref<Transform> end = _buildingSize == BuildingSize::Small ? _rightInnerEdgeLocator : _rightEdgeLocator;
  return {GetStartLocator()->GetPosition().x, end->GetPosition().x};
}

float ContextualShopBuildingComponent::GetWidth() const {
  if (IsBundleShowingSeparately()) return GetBundleWidth();

  const EdgeXPoints edges = GetEdgeXPoints();
  return edges.End - edges.Start;
}

float ContextualShopBuildingComponent::GetStartPositionXOffset() const {
  // Reads the local position, so unlike the base version the result doesn't change with where the
  // slot stands.
  return (IsBundleShowingSeparately() ? _leftEdgeBundleLocator : GetStartLocator())->GetLocalPosition().x;
}

float ContextualShopBuildingComponent::GetMaxWidth() const {
  // For a bundle this is the width of the separate fronts, even while the common front is still
  // showing.
  return _isBundle ? GetBundleWidth() : ContextualShopSpaceComponent::GetMaxWidth();
}

BezierKnot ContextualShopBuildingComponent::SplineSetup(Ref<SplineContainer> container,
                                                        const std::optional<BezierKnot>& lastKnot, float height,
                                                        List<CameraSplineFollower::LookUpPoint> lookUpPoints) const {
  // The check for an empty list also guarantees that the loop below runs at least once and leaves
  // a knot to return, even when lastKnot is empty.
  if (!IsBundleShowingSeparately() || _bundleShops.IsEmpty())
    return ContextualShopSpaceComponent::SplineSetup(container, lastKnot, height, lookUpPoints);

  std::optional<BezierKnot> knot = lastKnot;
  // Each shop's right edge becomes the next one's starting knot, so the sun's way runs through the
  // bundle as through shops standing on their own.
  for (const Ref<ContextualShopBuildingComponent> shop : _bundleShops)
    knot = shop->SplineSetup(container, knot, height, lookUpPoints);
  return *knot;
}

REGISTER(ContextualShopSpaceComponent)
REGISTER(ContextualShopBuildingComponent)

}  // namespace Corvane::World
