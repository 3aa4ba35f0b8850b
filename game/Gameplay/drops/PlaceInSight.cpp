#include "game/Gameplay/drops/PlaceInSight.h"

#include <algorithm>

#include "engine/queries/Queries.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/Gameplay/touch/TouchArea.h"

namespace Corvane::World {
namespace {

/// What of a prop can be grasped, from its foot, at the size that it has when it rests.
Bounds MeasureTouchArea(Ref<PropComponent> prop, Ref<Collider> collider) {
  const Vector3 position = prop->GetTransform()->GetPosition();
  const float growth = prop->GetTransform()->GetLocalScale().y / prop->GetMovableComponent()->GetDefaultScale().y;
  const Bounds area = collider->GetBounds();
  return Bounds((area.Center - position) / growth - prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition(),
                area.GetSize() / growth);
}

/// At a place's right end the screen's buttons stand before the ground: what they would cover lies beside them.
float KeepBesideButtons(const MapComponent& map, Vector3 place, const Bounds& area) {
  constexpr float buttonTop = 1.54f, trayButtonLeft = 1.54f, builderButtonLeft = 3.04f;  // from the corner
  const Ref<CameraDragComponent> view = map.GetCameraDragComponent();
  if (!view) return place.x;
  const Bounds room = view->GetBounds();
  const float left = room.GetMax().x - (map.IsBuilderAllowed() ? builderButtonLeft : trayButtonLeft);
  const float top = room.GetMin().y + buttonTop;
  const Vector3 middle = place + area.Center;
  const bool isCovered = middle.x - area.Extents.x * 0.6f > left && middle.y + area.Extents.y * 0.6f < top;
  return isCovered ? left - area.GetMax().x : place.x;
}

/// The height of the nearest thing on the ground that covers this point of a prop, if one does.
std::optional<float> FindCover(Ref<PropComponent> prop, Vector2 point, float propY, const PropPredicate& canHide) {
  const Ref<PropParent> ground = prop->GetGameplaySession()->GetGroundSurface();
  std::optional<float> nearest;
  for (Ref<Collider> collider : Queries::OverlapPoint(point, {~(1 << RaycastSystemLayer)})) {
    Ref<PropComponent> cover = collider->GetComponentInParent<PropComponent>();
    if (!cover || (canHide && !canHide(cover))) continue;
    while (cover && cover != prop && cover->GetParentSurface() != ground) cover = cover->GetParentProp();
    if (!cover || cover == prop) continue;
    const float y = cover->GetPositionY();
    if (y < propY && y > nearest.value_or(-INFINITY)) nearest = y;
  }
  return nearest;
}

/// The height of the nearest thing before the prop when no part of it can be seen.
std::optional<float> FindWhatHides(Ref<PropComponent> prop, Vector3 place, const Bounds& area,
                                   const PropPredicate& canHide) {
  constexpr float parts[] = {0, 0.6f, -0.6f};
  float nearest = -INFINITY;
  for (const float up : parts) {
    for (const float right : parts) {
      const Vector2 point = place + area.Center + area.Extents * Vector3(right, up, 0);
      const std::optional<float> cover = FindCover(prop, point, place.y, canHide);
      if (!cover) return std::nullopt;
      nearest = std::max(nearest, *cover);
    }
  }
  return nearest;
}

}  // namespace

Vector3 FindPlaceInSight(Ref<PropComponent> prop, Vector3 place, const PropPredicate& canHide) {
  constexpr float justBefore = 0.07f;
  const Ref<Collider> touched = FindTouchCollider(prop);
  if (!touched || !prop->IsMovableByUser()) return place;

  const Bounds area = MeasureTouchArea(prop, touched);
  const Shared<GameplaySession> session = prop->GetGameplaySession();
  const float frontEdge = session->GetGroundSurface()->RequireComponent<Collider>()->GetBounds().GetMin().y;
  for (;;) {
    if (const Ref<MapComponent> map = session->GetMap()) place.x = KeepBesideButtons(*map, place, area);
    const std::optional<float> cover = FindWhatHides(prop, place, area, canHide);
    if (!cover || place.y <= frontEdge) return place;
    place.y = std::max(*cover - justBefore, frontEdge);
  }
}

void BringHiddenPropsForward(Ref<PropParent> ground) {
  const auto isFixed = [](Ref<PropComponent> prop) { return !prop->IsMovableByUser(); };
  for (const Ref<PropComponent> prop : ground->GetChildren().Clone()) {
    if (!prop->IsMovableByUser()) continue;
    const Vector3 foot = prop->GetTransform()->GetPosition() +
                         prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition();
    const Vector3 move = FindPlaceInSight(prop, foot, isFixed) - foot;
    if (move != Vector3()) prop->GetTransform()->SetPosition(prop->GetTransform()->GetPosition() + move);
  }
}

}  // namespace Corvane::World
