#include "game/Gameplay/drops/PlaceInSight.h"

#include <algorithm>

#include "engine/graphics/Renderer.h"
#include "engine/queries/Queries.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/rendering/PropSorter.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/Gameplay/touch/TouchArea.h"

namespace Corvane::World {
namespace {

constexpr float JustBefore = 0.07f;

/// Points all over what of a prop can be grasped, from its foot, at the size that it has when it rests.
std::vector<Vector2> FindHandles(Ref<PropComponent> prop) {
  if (!prop->IsMovableByUser()) return {};
  const Vector2 position = prop->GetTransform()->GetPosition();
  const Vector2 foot = prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition();
  const float growth = prop->GetTransform()->GetLocalScale().y / prop->GetMovableComponent()->GetDefaultScale().y;
  std::vector<Vector2> handles = FindTouchPoints(prop);
  for (Vector2& handle : handles) handle = (handle - position) / growth - foot;
  return handles;
}

/// Where it touches what it rests on.
Vector3 FindFoot(Ref<PropComponent> prop) {
  return prop->GetTransform()->GetPosition() + prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition();
}

/// So many must be free for a prop to be seen and grasped: more than the tip of an ear.
int CountNeeded(const std::vector<Vector2>& handles) { return (static_cast<int>(handles.size()) + 3) / 4; }

/// At a place's right end the screen's buttons stand before the ground: what they would cover lies beside them.
float KeepBesideButtons(const MapComponent& map, Vector2 place, const std::vector<Vector2>& handles) {
  constexpr float buttonTop = 1.7f, trayButtonLeft = 1.6f, builderButtonLeft = 3.1f;  // from the corner
  const Ref<CameraDragComponent> view = map.GetCameraDragComponent();
  if (!view) return place.x;
  const Bounds room = view->GetBounds();
  const float left = room.GetMax().x - (map.IsBuilderAllowed() ? builderButtonLeft : trayButtonLeft);
  const float top = room.GetMin().y + buttonTop;
  int free = 0;
  float right = 0;
  for (const Vector2& handle : handles) {
    const Vector2 point = place + handle;
    if (point.x < left || point.y > top) ++free;
    right = std::max(right, handle.x);
  }
  return free >= CountNeeded(handles) ? place.x : left - right;
}

/// What stands in the place by itself and holds the prop, or is it. None for one from elsewhere.
Ref<PropComponent> FindBase(Ref<PropComponent> prop, Ref<PropComponent> place) {
  while (prop && prop->GetParentProp() != place) prop = prop->GetParentProp();
  return prop;
}

bool IsCarried(Ref<PropComponent> prop) {
  return prop->GetMovableComponent() && prop->GetMovableComponent()->IsDragActive();
}

/// On one line, such as the front edge of the ground, what was moved last stands before the other.
bool IsInFrontOf(Ref<PropComponent> other, Ref<PropComponent> base, float baseY) {
  const float y = other->GetPositionY();
  return y < baseY || (y == baseY && PropSorter::SortByLastPositionChangeAscending(base, other) < 0);
}

/// The height of the nearest thing that covers this point of a prop, if one does. The prop is the base itself, or on
/// it. What another finger carries doesn't count, nor what hovers before all of the ground, as a balloon may.
std::optional<float> FindCover(Ref<PropComponent> prop, Vector2 point, Ref<PropComponent> ownBase, float ownY,
                               const PropPredicate& canHide) {
  const Ref<PropParent> ground = prop->GetGameplaySession()->GetGroundSurface();
  // Furniture may stand on the very edge.
  const float frontEdge = ground->RequireComponent<Collider>()->GetBounds().GetMin().y - JustBefore;
  std::optional<float> nearest;
  for (Ref<Collider> collider : Queries::OverlapPoint(point, {~(1 << RaycastSystemLayer)})) {
    const Ref<PropComponent> cover = collider->GetComponentInParent<PropComponent>();
    if (!cover || cover == prop || prop->HasChildRecursive(cover) || (canHide && !canHide(cover))) continue;
    const Ref<PropComponent> base = FindBase(cover, ground->GetProp());
    if (!base || base == prop || IsCarried(base)) continue;
    const float y = base->GetPositionY();
    if (y >= frontEdge && IsInFrontOf(base, ownBase, ownY) && y > nearest.value_or(-INFINITY)) nearest = y;
  }
  return nearest;
}

/// The height of the nearest thing before the prop when fewer of its handles are free than needed.
std::optional<float> FindWhatHides(Ref<PropComponent> prop, Vector3 place, const std::vector<Vector2>& handles,
                                   int needed, const PropPredicate& canHide) {
  int free = 0;
  float nearest = -INFINITY;
  for (const Vector2& handle : handles) {
    const std::optional<float> cover = FindCover(prop, Vector2(place) + handle, prop, place.y, canHide);
    if (!cover && ++free >= needed) return std::nullopt;
    nearest = std::max(nearest, cover.value_or(-INFINITY));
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

/// The pouf that it is on may stand behind a curtain.
bool IsBehindAnyFront(Vector2 point, Ref<PropParent> surface) {
  const Ref<PropParent> ground = surface->GetGameplaySession()->GetGroundSurface();
  while (surface && surface != ground) {
    if (IsBehindFront(point, surface)) return true;
    surface = surface->GetProp()->GetParentSurface();
  }
  return false;
}

bool IsFixed(Ref<PropComponent> prop) { return !prop->IsMovableByUser(); }

/// By other furniture that stands before the prop's, and by the front of its own.
bool IsHiddenOn(Ref<PropParent> surface, Ref<PropComponent> prop, Vector3 place, bool countsFront) {
  const Ref<PropParent> ground = prop->GetGameplaySession()->GetGroundSurface();
  // What a driver holds is behind the car's door too.
  while (surface && surface->GetProp()->GetCharacterPropComponent()) surface = surface->GetProp()->GetParentSurface();
  if (!surface || surface == ground) return false;

  Ref<PropComponent> base = FindBase(surface->GetProp(), ground->GetProp());
  if (!base) base = surface->GetProp();
  std::vector<Vector2> handles = FindHandles(prop);
  // Nothing shows below what stands: a baby's legs hang down only as long as it is in the air.
  if (prop->GetCurrentAttachPoint() == prop->GetAttachPoint())
    std::erase_if(handles, [](Vector2 handle) { return handle.y < 0; });
  // What lands settles a little, and whoever sits down there is shorter.
  const bool willSit = prop->GetCharacterPropComponent() && surface->GetVisualType() != ParentVisualType::Default;
  const float height = prop->GetParentSurface() == surface ? 1 : willSit ? 0.74f : 0.95f;
  for (Vector2& handle : handles) handle.y *= height;
  return !handles.empty() && std::ranges::all_of(handles, [&](Vector2 handle) {
    const Vector2 point = Vector2(place) + handle;
    return (countsFront && IsBehindAnyFront(point, surface)) ||
           FindCover(prop, point, base, base->GetPositionY(), IsFixed);
  });
}

}  // namespace

bool IsOutOfSight(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 place) {
  return IsHiddenOn(surface, prop, place, /*countsFront=*/true);
}

Vector3 FindPlaceInSight(Ref<PropComponent> prop, Vector3 place, const PropPredicate& canHide) {
  const std::vector<Vector2> handles = FindHandles(prop);
  if (handles.empty()) return place;

  const Shared<GameplaySession> session = prop->GetGameplaySession();
  const int needed = canHide ? 1 : CountNeeded(handles);
  for (;;) {
    if (const Ref<MapComponent> map = session->GetMap()) place.x = KeepBesideButtons(*map, place, handles);
    const std::optional<float> cover = FindWhatHides(prop, place, handles, needed, canHide);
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

/// As in a bed, whose sleeper was deleted elsewhere, and has let go of it.
static bool IsInSomebodysPlace(Ref<PropComponent> prop) {
  const auto place = prop->GetParentSurface().As<SnapPoint>();
  return place && place->GetVisualType() != ParentVisualType::Default && !prop->GetCharacterPropComponent() &&
         !place->Wants(place->GetProp(), prop);
}

static void BringForward(Ref<PropComponent> prop) {
  if (prop->GetParentSurface() == prop->GetGameplaySession()->GetGroundSurface()) {
    const Vector3 foot = FindFoot(prop);
    const Vector3 move = FindPlaceInSight(prop, foot, IsFixed) - foot;
    prop->GetTransform()->SetPosition(prop->GetTransform()->GetPosition() + move);
  }
  const bool isOpened = prop->GetComponent<StateMachineComponent>() != nullptr;  // as a cave, for what is in it
  for (const Ref<PropComponent> held : prop->GetChildren().Clone()) {
    const bool isHidden = held->GetOwner()->IsActiveInHierarchy() &&
                          IsHiddenOn(held->GetParentSurface(), held, FindFoot(held), /*countsFront=*/!isOpened);
    if (isHidden || IsInSomebodysPlace(held)) held->GetGravityComponent()->FallToSurfaceFromPoint(false);
  }
}

// One that fails must not keep the place shut.
void BringHiddenPropsForward(Ref<PropComponent> map) {
  for (const Ref<PropComponent> prop : map->GetChildren().Clone()) Barrier([&] { BringForward(prop); });
  map->GetGameplaySession()->RequestSortingOrderUpdate();
}

}  // namespace Corvane::World
