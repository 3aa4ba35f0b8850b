#include "game/Gameplay/drops/PlaceInSight.h"

#include <algorithm>

#include "engine/graphics/Renderer.h"
#include "engine/queries/Queries.h"
#include "game/Gameplay/Tags/States/StateMachineComponent.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/Gameplay/touch/TouchArea.h"

namespace Corvane::World {
namespace {

constexpr float JustBefore = 0.07f;

/// What of a prop can be grasped, from its foot, at the size that it has when it rests.
Bounds MeasureTouchArea(Ref<PropComponent> prop, Ref<Collider> collider) {
  const Vector3 position = prop->GetTransform()->GetPosition();
  const float growth = prop->GetTransform()->GetLocalScale().y / prop->GetMovableComponent()->GetDefaultScale().y;
  const Bounds area = collider->GetBounds();
  return Bounds((area.Center - position) / growth - prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition(),
                area.GetSize() / growth);
}

/// Where it touches what it rests on.
Vector3 FindFoot(Ref<PropComponent> prop) {
  return prop->GetTransform()->GetPosition() + prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition();
}

/// At a place's right end the screen's buttons stand before the ground: what they would cover lies beside them.
float KeepBesideButtons(const MapComponent& map, Vector3 place, const Bounds& area) {
  constexpr float buttonTop = 1.7f, trayButtonLeft = 1.6f, builderButtonLeft = 3.1f;  // from the corner
  const Ref<CameraDragComponent> view = map.GetCameraDragComponent();
  if (!view) return place.x;
  const Bounds room = view->GetBounds();
  const float left = room.GetMax().x - (map.IsBuilderAllowed() ? builderButtonLeft : trayButtonLeft);
  const float top = room.GetMin().y + buttonTop;
  const Vector3 middle = place + area.Center;
  const bool isCovered = middle.x - area.Extents.x * 0.8f > left && middle.y + area.Extents.y * 0.8f < top;
  return isCovered ? left - area.GetMax().x : place.x;
}

/// What stands in the place by itself and holds the prop, or is it. None for one from elsewhere.
Ref<PropComponent> FindBase(Ref<PropComponent> prop, Ref<PropComponent> place) {
  while (prop && prop->GetParentProp() != place) prop = prop->GetParentProp();
  return prop;
}

/// The height of the nearest thing on the ground that covers this point of a prop, if one does.
std::optional<float> FindCover(Ref<PropComponent> prop, Vector2 point, float propY, const PropPredicate& canHide) {
  const Ref<PropComponent> map = prop->GetGameplaySession()->GetGroundSurface()->GetProp();
  std::optional<float> nearest;
  for (Ref<Collider> collider : Queries::OverlapPoint(point, {~(1 << RaycastSystemLayer)})) {
    const Ref<PropComponent> cover = collider->GetComponentInParent<PropComponent>();
    if (!cover || cover == prop || prop->HasChildRecursive(cover) || (canHide && !canHide(cover))) continue;
    const Ref<PropComponent> base = FindBase(cover, map);
    if (!base || base == prop) continue;
    const float y = base->GetPositionY();
    if (y < propY && y > nearest.value_or(-INFINITY)) nearest = y;
  }
  return nearest;
}

/// Points all over a prop that rests at that place.
std::vector<Vector2> GetSamples(Vector3 place, const Bounds& area) {
  constexpr float parts[] = {0, 0.4f, -0.4f, 0.8f, -0.8f};
  std::vector<Vector2> samples;
  for (const float up : parts) {
    for (const float right : parts) samples.push_back(place + area.Center + area.Extents * Vector3(right, up, 0));
  }
  return samples;
}

/// The height of the nearest thing before the prop when no part of it can be seen.
std::optional<float> FindWhatHides(Ref<PropComponent> prop, Vector3 place, const Bounds& area,
                                   const PropPredicate& canHide) {
  float nearest = -INFINITY;
  for (const Vector2& point : GetSamples(place, area)) {
    const std::optional<float> cover = FindCover(prop, point, place.y, canHide);
    if (!cover) return std::nullopt;
    nearest = std::max(nearest, *cover);
  }
  return nearest;
}

/// Whether the front of a piece of furniture keeps the fingers from what rests behind it at that point.
bool IsBehindFront(Vector2 point, Ref<PropParent> surface) {
  const Ref<PropComponent> furniture = surface->GetProp();
  const ReadOnlyList<Ref<Renderer>>& front = furniture->GetOrderableComponent()->GetFrontFaceRenderers();
  if (front.IsEmpty()) return false;

  const bool isInside = surface->GetRenderFollowTarget() == RenderFollowTarget::BackFace;
  const int inFront = front.First()->GetSortingOrder() + (isInside ? 0 : 1);
  for (Ref<Collider> collider : Queries::OverlapPoint(point, {~(1 << RaycastSystemLayer)})) {
    const Ref<ITouchHandler> handler = collider->GetComponentInParent<ITouchHandler>();
    if (!handler || handler->GetIgnoreSortingOrder()) continue;
    if (collider->GetComponentInParent<PropComponent>() != furniture) continue;
    if (GetSortingRenderer(handler, collider)->GetSortingOrder() >= inFront) return true;
  }
  return false;
}

bool IsFixed(Ref<PropComponent> prop) { return !prop->IsMovableByUser(); }

/// By other furniture that stands before the prop's, and by the front of its own.
bool IsHiddenOn(Ref<PropParent> surface, Ref<PropComponent> prop, Vector3 place, bool countsFront) {
  const Ref<Collider> touched = FindTouchCollider(prop);
  if (!touched || !prop->IsMovableByUser() || surface->GetProp()->GetCharacterPropComponent()) return false;
  const Ref<PropComponent> base =
      FindBase(surface->GetProp(), prop->GetGameplaySession()->GetGroundSurface()->GetProp());
  const float height = (base ? base : surface->GetProp())->GetPositionY();
  return std::ranges::all_of(GetSamples(place, MeasureTouchArea(prop, touched)), [&](Vector2 point) {
    return (countsFront && IsBehindFront(point, surface)) || FindCover(prop, point, height, IsFixed);
  });
}

}  // namespace

bool IsOutOfSight(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 place) {
  return IsHiddenOn(surface, prop, place, /*countsFront=*/true);
}

Vector3 FindPlaceInSight(Ref<PropComponent> prop, Vector3 place, const PropPredicate& canHide) {
  const Ref<Collider> touched = FindTouchCollider(prop);
  if (!touched || !prop->IsMovableByUser()) return place;

  const Bounds area = MeasureTouchArea(prop, touched);
  const Shared<GameplaySession> session = prop->GetGameplaySession();
  for (;;) {
    if (const Ref<MapComponent> map = session->GetMap()) place.x = KeepBesideButtons(*map, place, area);
    const std::optional<float> cover = FindWhatHides(prop, place, area, canHide);
    if (!cover) return place;
    place.y = *cover - JustBefore;
  }
}

Vector3 FindPlaceBefore(Ref<PropComponent> prop, Ref<PropComponent> furniture) {
  const Ref<PropParent> ground = prop->GetGameplaySession()->GetGroundSurface();
  const Ref<PropComponent> base = FindBase(furniture, ground->GetProp());
  const Vector2 foot(prop->GetTransform()->GetPosition().x, (base ? base : furniture)->GetPositionY() - JustBefore);
  return FindPlaceInSight(prop, Vector3(ground->RequireComponent<Collider>()->ClosestPoint(foot), 0));
}

void BringHiddenPropsForward(Ref<PropComponent> map) {
  const Ref<PropParent> ground = map->GetGameplaySession()->GetGroundSurface();
  for (const Ref<PropComponent> prop : map->GetChildren().Clone()) {
    if (prop->GetParentSurface() == ground) {
      const Vector3 foot = FindFoot(prop);
      const Vector3 move = FindPlaceInSight(prop, foot, IsFixed) - foot;
      prop->GetTransform()->SetPosition(prop->GetTransform()->GetPosition() + move);
    }
    const bool isOpened = prop->GetComponent<StateMachineComponent>() != nullptr;  // as a cave, for what is in it
    for (const Ref<PropComponent> held : prop->GetChildren().Clone()) {
      if (held->GetOwner()->IsActiveInHierarchy() &&
          IsHiddenOn(held->GetParentSurface(), held, FindFoot(held), /*countsFront=*/!isOpened))
        held->GetGravityComponent()->FallToSurfaceFromPoint(false);
    }
  }
  map->GetGameplaySession()->RequestSortingOrderUpdate();
}

}  // namespace Corvane::World
