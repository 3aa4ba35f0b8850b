#include "game/Gameplay/landing/Sight.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/queries/Queries.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/Gameplay/touch/TouchArea.h"

namespace Corvane::World {
namespace {

Rect ToRect(const Bounds& area) { return Rect::FromMinMax(area.GetMin(), area.GetMax()); }

/// What stands in the place by itself and holds the prop, or is it. None for one from elsewhere, such as the tray.
Ref<PropComponent> FindBase(Ref<PropComponent> prop, Ref<PropComponent> place) {
  while (prop && prop->GetParentProp() != place) prop = prop->GetParentProp();
  return prop;
}

bool IsCarried(Ref<PropComponent> prop) {
  return prop->GetMovableComponent() && prop->GetMovableComponent()->IsDragActive();
}

/// All beyond the place's ends, and what the screen's buttons cover there, where nobody can scroll further.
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
  parts.push_back(Rect::FromMinMax({low.x - far, high.y}, high + far));
  for (const Rect& button : session.FindButtons()) {
    const Vector2 min = button.GetMin() * size, max = button.GetMax() * size;
    const bool isRight = button.GetCenter().x > 0.5f;
    parts.push_back(isRight ? Rect::FromMinMax({high.x - size.x + min.x, low.y + min.y}, {high.x, low.y + max.y})
                            : Rect::FromMinMax({low.x, low.y + min.y}, {low.x + max.x, low.y + max.y}));
  }
  return parts;
}

Rect FindAreaOf(const std::vector<Vector2>& points) {
  Vector2 min = points.front(), max = min;
  for (const Vector2& point : points) {
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  return Rect::FromMinMax(min, max);
}

}  // namespace

bool Foreground::Hider::Covers(Vector2 point) const {
  if (!Area.Contains(point)) return false;
  return Touched ? Touched->Contains(point - WayToRest) : Picture->IsOpaqueAt(point - WayToRest);
}

PropView Foreground::LookAt(const std::vector<Vector2>& points, int order) const {
  PropView view;
  view.All = static_cast<int>(points.size());
  if (points.empty()) return view;
  const Rect area = FindAreaOf(points);
  std::vector<const Hider*> hiders;
  for (const Hider& hider : _hiders) {
    if (hider.Order > order && hider.Area.Overlaps(area)) hiders.push_back(&hider);
  }
  for (const Vector2& point : points) {
    bool isFree = std::ranges::none_of(_outOfReach, [&](const Rect& part) { return part.Contains(point); });
    bool isHeld = isFree;
    for (const Hider* hider : hiders) {
      if (!isHeld) break;
      if ((!isFree && hider->IsHolder) || !hider->Covers(point)) continue;
      isFree = false;
      isHeld &= hider->IsHolder;
    }
    if (isFree) view.Free.push_back(point);
    view.Held += isHeld;
  }
  return view;
}

Sight::Sight(Shared<GameplaySession> session, HiderPredicate canHide)
    : _session(session), _canHide(std::move(canHide)), _outOfReach(FindPartsOutOfReach(*session)) {
  if (session->GetMap()) session->GetMap()->UpdateSortingOrder();
  for (const Ref<Drawable>& drawable : Drawable::GetAll()) {
    if (const auto picture = drawable.As<SpriteRenderer>())
      _pictures.emplace_back(picture, ToRect(picture->GetBounds()));
  }
}

Foreground Sight::FindForeground(Ref<PropComponent> prop, Ref<PropParent> surface, Rect area) const {
  constexpr float highestFall = 10;
  const Rect column(area.X, area.Y, area.Width, area.Height + highestFall);
  Foreground foreground;
  foreground._outOfReach = _outOfReach;
  const auto add = [&](Foreground::Hider hider, Ref<Component> part, Rect now) {
    const auto judged = Judge(part, prop, surface);
    if (!judged) return;
    hider.WayToRest = judged->WayToRest;
    hider.IsHolder = judged->IsHolder;
    hider.Area = Rect::FromMinMax(now.GetMin() + hider.WayToRest, now.GetMax() + hider.WayToRest);
    if (hider.Area.Overlaps(area)) foreground._hiders.push_back(std::move(hider));
  };
  if (const Ref<PlayerTouchManager> fingers = _session->GetTouchManager()) {
    for (const Ref<Collider>& collider :
         Queries::OverlapBox(column.GetCenter(), column.GetSize(), 0, {~(1 << RaycastSystemLayer)})) {
      const Ref<ITouchHandler> handler = fingers->FindHandler(collider, area.GetCenter().x);
      if (!handler || handler->GetIgnoreSortingOrder()) continue;
      const int order = GetSortingRenderer(handler, collider)->GetSortingOrder();
      add({.Touched = collider, .Order = order}, collider, ToRect(collider->GetBounds()));
    }
  }
  for (const auto& [picture, now] : _pictures) {
    // One that is drawn with another texture, as a dark corner is, tells nothing by its own.
    if (!column.Overlaps(now) || picture->GetPropertyBlock().Has(BaseProperties::MainTexture)) continue;
    add({.Picture = picture, .Order = picture->GetSortingOrder()}, picture, now);
  }
  return foreground;
}

/// How that part hides the prop, without its place; none when it doesn't count.
std::optional<Foreground::Hider> Sight::Judge(Ref<Component> part, Ref<PropComponent> prop,
                                              Ref<PropParent> surface) const {
  const Ref<PropComponent> place = _session->GetGroundSurface()->GetProp();
  const Ref<PropComponent> owner = part->GetComponentInParent<PropComponent>();
  if (!owner || owner == prop || _session->GetPropLifeTimeUtils()->IsVanishing(owner) ||
      prop->HasChildRecursive(owner) || (_canHide && !_canHide(part)))
    return std::nullopt;
  Foreground::Hider hider;
  if (owner == place) return hider;

  const Ref<PropComponent> base = FindBase(owner, place);
  if (!base || base == prop || IsCarried(base)) return std::nullopt;
  // Whoever a finger moves takes along what is in the hand.
  const Ref<PropComponent> holder = surface->GetProp();
  hider.IsHolder = owner == holder || owner->HasChildRecursive(holder) || holder->IsMovableByUser();
  hider.WayToRest = FindWayToRest(base);
  return hider;
}

PropView Sight::LookAt(Ref<PropComponent> resting, const std::vector<Vector2>& points) const {
  if (points.empty()) return {};
  return FindForeground(resting, resting->GetParentSurface(), FindAreaOf(points))
      .LookAt(points, resting->GetOrderableComponent()->GetBaseSortingOrder());
}

bool Sight::IsLost(Ref<PropComponent> resting, float share) const {
  if (!resting->IsMovableByUser()) return false;
  const auto isHidden = [&](const std::vector<Vector2>& points) {
    const PropView view = LookAt(resting, points);
    return view.All > 0 && view.Free.size() <= share * view.All;
  };
  // Nearly always its middle is free already.
  const Ref<Collider> collider = FindTouchCollider(resting);
  return collider && isHidden({Vector2(collider->GetBounds().Center) + FindWayToRest(resting)}) &&
         isHidden(Handles(resting).FindAtRest());
}

}  // namespace Corvane::World
