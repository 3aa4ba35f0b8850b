#include "game/Gameplay/landing/Sight.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/queries/Queries.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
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

/// What stands in the place by itself and holds the prop, or is it. None for one from elsewhere, such as the tray.
Ref<PropComponent> FindBase(Ref<PropComponent> prop, Ref<PropComponent> place) {
  while (prop && prop->GetParentProp() != place) prop = prop->GetParentProp();
  return prop;
}

bool IsCarried(Ref<PropComponent> prop) {
  return prop->GetMovableComponent() && prop->GetMovableComponent()->IsDragActive();
}

/// At the place's ends, where nobody can scroll further, buttons stand before it, and beyond is nothing.
std::vector<Rect> FindPartsOutOfReach(const GameplaySession& session) {
  std::vector<Rect> parts;
  const Ref<CameraDragComponent> view = session.GetMap() ? session.GetMap()->GetCameraDragComponent() : nullptr;
  if (!view || !session.GetWorldCamera()) return parts;

  const Bounds room = view->GetBounds();
  const Vector2 low = room.GetMin(), high = room.GetMax(), size = session.GetWorldCamera()->GetViewSize();
  constexpr float far = 100;
  parts.push_back(Rect::FromMinMax(low - far, {low.x, high.y + far}));
  parts.push_back(Rect::FromMinMax({high.x, low.y - far}, high + far));
  parts.push_back(Rect::FromMinMax(low - far, {high.x + far, low.y}));
  for (const Rect& button : session.FindButtons()) {
    const Vector2 min = button.GetMin() * size, max = button.GetMax() * size;
    const bool isRight = button.GetCenter().x > 0.5f;
    parts.push_back(isRight ? Rect::FromMinMax({high.x - size.x + min.x, low.y + min.y}, {high.x, low.y + max.y})
                            : Rect::FromMinMax({low.x, low.y + min.y}, {low.x + max.x, low.y + max.y}));
  }
  return parts;
}

}  // namespace

// More than the quarter that is to be left: animals and people sway, and who will be drawn in front is only foretold.
static constexpr float EnoughInSight = 0.45f;
static constexpr float EnoughInHolder = 0.1f;

bool PropView::IsFree() const { return Free >= EnoughInSight * All; }

bool PropView::IsEnough() const { return IsFree() || (Free >= EnoughInHolder * All && Held >= EnoughInSight * All); }

Sight::Sight(Shared<GameplaySession> session, HiderPredicate canHide)
    : _session(session), _canHide(std::move(canHide)) {
  for (const Ref<Drawable>& drawable : Drawable::GetAll()) {
    const Ref<SpriteRenderer> picture = drawable.As<SpriteRenderer>();
    if (!picture) continue;
    const Bounds area = picture->GetBounds();
    _pictures.push_back({picture, area.GetMin(), area.GetMax()});
  }
  _outOfReach = FindPartsOutOfReach(*session);
}

bool Sight::Hider::Covers(Vector2 point) const { return Area ? Area->Contains(point) : Picture->IsOpaqueAt(point); }

PropView Sight::LookAt(const Handles& handles, Ref<PropParent> surface, Vector3 place) const {
  const float height = place.y + handles.Prop->GetOrderableComponent()->GetPositionYOffset();
  const int order = surface->GetProp()->GetOrderableComponent()->FindOrderOfNewcomer(surface, height);
  std::vector<Vector2> points = handles.FindOn(surface);
  for (Vector2& point : points) point += Vector2(place);
  return LookAt(handles.Prop, points, surface, order);
}

PropView Sight::LookAt(Ref<PropComponent> resting, const std::vector<Vector2>& points) const {
  return LookAt(resting, points, resting->GetParentSurface(), resting->GetOrderableComponent()->GetBaseSortingOrder());
}

PropView Sight::LookAt(Ref<PropComponent> prop, const std::vector<Vector2>& points, Ref<PropParent> surface,
                       int order) const {
  PropView view;
  view.All = static_cast<int>(points.size());
  const std::vector<Hider> hiders = FindHiders(prop, points, surface, order);
  for (const Vector2& point : points) {
    bool isFree = std::ranges::none_of(_outOfReach, [&](const Rect& part) { return part.Contains(point); });
    bool isHeld = isFree;
    for (const Hider& hider : hiders) {
      if (!hider.Covers(point)) continue;
      isFree = false;
      isHeld &= hider.IsHolder;
      view.HiderY = std::max(view.HiderY, hider.Y);
    }
    view.Free += isFree;
    view.Held += isHeld;
  }
  return view;
}

std::vector<Sight::Hider> Sight::FindHiders(Ref<PropComponent> prop, const std::vector<Vector2>& points,
                                            Ref<PropParent> surface, int order) const {
  std::vector<Hider> hiders;
  if (points.empty()) return hiders;
  Bounds area(Vector3(points.front(), 0), {});
  for (const Vector2& point : points) area.Encapsulate(Vector3(point, 0));
  const Vector2 min = area.GetMin(), max = area.GetMax();

  const auto add = [&](Hider hider, Ref<Component> part) {
    if (Judge(part, prop, surface, hider)) hiders.push_back(std::move(hider));
  };
  if (const Ref<PlayerTouchManager> fingers = _session->GetTouchManager()) {
    for (const Ref<Collider>& collider :
         Queries::OverlapBox(area.Center, area.GetSize(), 0, {~(1 << RaycastSystemLayer)})) {
      const Ref<ITouchHandler> handler = fingers->FindHandler(collider, area.Center.x);
      const bool isBefore = handler && !handler->GetIgnoreSortingOrder() &&
                            GetSortingRenderer(handler, collider)->GetSortingOrder() > order;
      if (isBefore) add({.Area = collider}, collider);
    }
  }
  for (const auto& [picture, from, to] : _pictures) {
    const bool isNear = from.x < max.x && min.x < to.x && from.y < max.y && min.y < to.y;
    if (!isNear || picture->GetSortingOrder() <= order) continue;
    // That of a dark corner is only there to be replaced.
    if (!picture->GetPropertyBlock().Has(BaseProperties::MainTexture)) add({.Picture = picture}, picture);
  }
  return hiders;
}

/// False when it doesn't count.
bool Sight::Judge(Ref<Component> part, Ref<PropComponent> prop, Ref<PropParent> surface, Hider& hider) const {
  const Ref<PropComponent> place = _session->GetGroundSurface()->GetProp();
  const Ref<PropComponent> owner = part->GetComponentInParent<PropComponent>();
  if (!owner || owner == prop || prop->HasChildRecursive(owner) || (_canHide && !_canHide(part))) return false;
  if (owner == place) return true;

  const Ref<PropComponent> base = FindBase(owner, place);
  if (!base || base == prop || IsCarried(base)) return false;
  // Whoever a finger moves takes along what is in the hand.
  const Ref<PropComponent> holder = surface->GetProp();
  hider.IsHolder = owner == holder || owner->HasChildRecursive(holder) || holder->IsMovableByUser();
  if (!hider.IsHolder) hider.Y = base->GetPositionY();
  return true;
}

bool Sight::IsLost(Ref<PropComponent> prop, float share) const {
  if (!prop->IsMovableByUser()) return false;
  const int order = prop->GetOrderableComponent()->GetBaseSortingOrder();
  const auto isHidden = [&](const std::vector<Vector2>& points) {
    const PropView view = LookAt(prop, points, prop->GetParentSurface(), order);
    return view.All > 0 && view.Free <= share * view.All;
  };
  // Nearly always its middle is free already.
  const Ref<Collider> collider = FindTouchCollider(prop);
  if (!collider || !isHidden({Vector2(collider->GetBounds().Center)})) return false;

  std::vector<Vector2> points = Handles(prop).Points;
  const Vector3 position = prop->GetTransform()->GetPosition();
  const Vector2 foot = position + prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition();
  for (Vector2& point : points) point += foot;
  return isHidden(points);
}

bool IsInSight(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 place) {
  return Sight(prop->GetGameplaySession()).LookAt(Handles(prop), surface, place).IsEnough();
}

}  // namespace Corvane::World
