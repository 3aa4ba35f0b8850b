/*
 * Places the ordered slots of a street edge to edge, then derives the sun's splines, the right map
 * edge and the background collider from the width they take up. Setup does all of this from
 * scratch, once when the prop is initialized and again at each change of the purchased packs,
 * because a bundle's front may then have a different width. The order matters: LineUpShops yields
 * the width that AdjustColliders needs, and the camera drag is initialized after both.
 */
#include "game/places/boutique-lane/BoutiqueLaneComponent.h"

#include <cmath>

#include "engine/graphics/Camera.h"
#include "engine/queries/Collider.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/places/boutique-lane/ContextualShopSpaceComponent.h"

namespace Corvane::World {

List<Ref<ContextualShopSpaceComponent>> BoutiqueLaneComponent::GetOptions() const {
  List<Ref<ContextualShopSpaceComponent>> unplaced = _allShopBuildings.Clone();
  unplaced.RemoveAll([this](const auto& slot) { return _shopsOrder.Contains(slot); });
  return unplaced;
}

/// By now every building knows from the record whether its bundle has fallen apart.
void BoutiqueLaneComponent::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(ManagerSystem::Instance()->GetGamePurchaseManager()->OnPurchasedPacksChanged.Add(
      this, &BoutiqueLaneComponent::Setup));
  Setup();
}

void BoutiqueLaneComponent::Setup() {
  // Slots missing from the order stay hidden this way, while the others are switched on again in
  // LineUpShops, which lets a bundle front change over.
  for (const Ref<ContextualShopSpaceComponent> slot : _allShopBuildings) slot->GetOwner()->SetActive(false);
  AdjustColliders(LineUpShops());

  const Shared<GameplaySession>& session = GetGameplaySession();
  if (const Ref<MapComponent> map = session->GetMap())
    map->GetCameraDragComponent()->Initialize(session, session->GetWorldCamera());
}

float BoutiqueLaneComponent::LineUpShops() {
  _sunMoonSplineContainer->Splines = {};
  List<CameraSplineFollower::LookUpPoint> lookUpPoints;
  BezierKnot knot;
  knot.Position = _splineStartLocator->GetPosition();
  const float height = knot.Position.y;

  float width = 0;
  for (const Ref<ContextualShopSpaceComponent> slot : _shopsOrder) {
    slot->GetOwner()->SetActive(true);
    // GetStartPositionXOffset may read world positions, so the slot has to stand at the world's
    // origin before it is asked.
    slot->GetTransform()->SetPosition({0, 0, 0});
    // Puts the slot's left edge, not its origin, at the running width: with a left edge at -3 and
    // a width of 8, the first slot goes to x = 3, covers 0 to 8, and the next begins at 8.
    slot->GetTransform()->SetLocalPosition({width - slot->GetStartPositionXOffset(), 0, 0});
    // A plain space is passed over unless it is last, so the knot stays at the end of the building
    // before it and the next spline bridges the space.
    if (slot.As<ContextualShopBuildingComponent>() || slot == _shopsOrder.Last())
      knot = slot->SplineSetup(_sunMoonSplineContainer, knot, height, lookUpPoints);
    width += slot->GetWidth();
  }
  _cameraSplineFollower->OverrideLookUpPoints(lookUpPoints);
  return width;
}

void BoutiqueLaneComponent::AdjustColliders(float shopsWidth) {
  const float left = _mapLeftEdgeLocator->GetPosition().x;
  const float right = _shopBuildingsContainer->GetPosition().x + shopsWidth;
  const Vector3 edge = _mapRightEdgeLocator->GetPosition();
  _mapRightEdgeLocator->SetPosition({right, edge.y, edge.z});

  // Counts on a left edge at or below zero: from -10 to 50 the width is 60, and the centre below
  // comes to -10 + 30 = 20.
  const float width = right + std::abs(left);
  _background->SetSize({width, _background->GetSize().y});
  _background->SetOffset({left + width / 2, _background->GetOffset().y});
}

REGISTER(BoutiqueLaneComponent)

}  // namespace Corvane::World
