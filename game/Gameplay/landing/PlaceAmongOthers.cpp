#include "game/Gameplay/landing/PlaceAmongOthers.h"

#include <algorithm>

#include "engine/queries/Collider.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/PlaceInSight.h"
#include "game/Gameplay/landing/Sight.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/pets/PetPropComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/rendering/PropSorter.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/TouchArea.h"

namespace Corvane::World {
namespace {

Vector2 FindFoot(Ref<PropComponent> prop) {
  return prop->GetTransform()->GetPosition() + prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition();
}

/// How far it is still on its way to where it will rest.
Vector2 FindWayToGo(Ref<PropComponent> prop) {
  const Ref<GravityComponent> gravity = prop->GetGravityComponent();
  const auto pending = gravity ? gravity->GetPendingLandPosition() : std::nullopt;
  if (!pending) return {};
  return prop->GetParentSurface()->GetTransform()->TransformPoint(*pending) - prop->GetTransform()->GetPosition();
}

/// Whoever is on a floor or on what stands there, as somebody new would find them.
class Company {
 public:
  Company(Ref<PropComponent> newcomer, Ref<PropParent> floor)
      : _newcomer(newcomer), _floor(floor), _sight(newcomer->GetGameplaySession(), [newcomer](Ref<Component> part) {
          const Ref<PropComponent> owner = part->GetComponentInParent<PropComponent>();
          return owner != newcomer && !newcomer->HasChildRecursive(owner);
        }) {
    AddNewcomersAreas(newcomer);
    for (const Ref<PropComponent>& base : floor->GetProp()->GetChildren()) AddOthers(base, base);
  }

  /// How much of them it would hide there: nothing as long as each is still in view. Somebody counts like three things.
  int CountHidden(Vector3 place) {
    const float height = place.y + _newcomer->GetOrderableComponent()->GetPositionYOffset();
    int hidden = 0;
    for (Other& other : _others) {
      if (!IsNear(other, place) || !PropSorter::IsBehindNewcomer(other.Base, _floor, height)) continue;
      hidden += CountHiddenQuarters(other, place) * (IsSomebody(other.Prop) ? 3 : 1);
    }
    return hidden;
  }

 private:
  struct Other {
    Ref<PropComponent> Prop;
    Ref<PropComponent> Base;  // what stands on the floor with it
    Rect Area;
    std::vector<Vector2> Points;  // where it can be seen and taken; found when it matters
    int Free = -1;
  };

  void AddNewcomersAreas(Ref<PropComponent> part) {
    for (const Ref<Collider>& collider : FindTouchColliders(part)) {
      const Bounds area = collider->GetBounds();
      _newcomersAreas.push_back(Rect::FromCenter(Vector2(area.Center) - FindFoot(_newcomer), area.GetSize()));
    }
    for (const Ref<PropComponent>& held : part->GetChildren()) AddNewcomersAreas(held);
  }

  /// Without what people hold, which can be had with them, and what fingers do.
  void AddOthers(Ref<PropComponent> prop, Ref<PropComponent> base) {
    if (prop == _newcomer || (prop->GetMovableComponent() && prop->GetMovableComponent()->IsDragActive())) return;
    const Ref<Collider> collider = prop->IsMovableByUser() ? FindTouchCollider(prop) : nullptr;
    if (collider) {
      const Bounds area = collider->GetBounds();
      _others.push_back({prop, base, Rect::FromCenter(Vector2(area.Center) + FindWayToGo(prop), area.GetSize())});
    }
    if (prop->GetCharacterPropComponent()) return;
    for (const Ref<PropComponent>& held : prop->GetChildren()) AddOthers(held, base);
  }

  bool IsNear(const Other& other, Vector3 place) const {
    return std::ranges::any_of(_newcomersAreas, [&](Rect area) {
      return Rect::FromMinMax(area.GetMin() + Vector2(place), area.GetMax() + Vector2(place)).Overlaps(other.Area);
    });
  }

  /// Of what it takes to be in view.
  int CountHiddenQuarters(Other& other, Vector3 place) {
    const float enough = other.Prop->GetCharacterPropComponent() ? 0.55f : 0.45f;  // hair takes no fingers
    if (other.Free < 0) {
      other.Points = Handles(other.Prop).Points;
      const Vector2 foot = FindFoot(other.Prop) + FindWayToGo(other.Prop);
      for (Vector2& point : other.Points) point += foot;
      other.Free = _sight.LookAt(other.Prop, other.Points).Free;
    }
    std::vector<Vector2> left = other.Points;
    std::erase_if(left, [&](Vector2 point) {
      const Vector2 way = point - Vector2(place);
      return std::ranges::any_of(_newcomersAreas, [&](const Rect& area) { return area.Contains(way); });
    });
    const int free = left.empty() ? 0 : _sight.LookAt(other.Prop, left).Free;
    const float wanted = enough * other.Points.size(), lost = std::min<float>(other.Free, wanted) - free;
    return lost > 0 ? static_cast<int>(std::ceil(4 * lost / wanted)) : 0;
  }

  Ref<PropComponent> _newcomer;
  Ref<PropParent> _floor;
  Sight _sight;
  std::vector<Rect> _newcomersAreas;  // where it takes fingers, with all that it carries; from its foot
  std::vector<Other> _others;
};

struct FoundPlace {
  Vector3 Position;
  int Hidden = std::numeric_limits<int>::max();  // how much of the others

  void Offer(Vector3 position, int hidden) {
    if (hidden < Hidden) *this = {position, hidden};
  }
};

FoundPlace SearchFloor(Ref<PropComponent> newcomer, Ref<PropParent> floor, Vector3 wanted, const PlaceTest& mayBe) {
  constexpr float step = 0.4f, farthest = 8;
  const Ref<Collider> area = floor->RequireComponent<Collider>();
  const Ref<MapComponent> map = newcomer->GetGameplaySession()->GetMap();
  const Vector3 middle(area->ClosestPoint(wanted), wanted.z);
  Company company(newcomer, floor);
  FoundPlace best = {middle};
  for (float aside = 0; aside <= farthest; aside += step) {
    for (const float x : {middle.x + aside, middle.x - aside}) {
      const Vector3 beside(x, middle.y, middle.z);
      if (aside > 0 && (!area->Contains(beside) || map->IsPositionXInLockedPart(x))) continue;
      const Vector3 place = FindPlaceInSight(newcomer, floor, beside).Position;
      if (!mayBe || mayBe(place)) best.Offer(place, company.CountHidden(place));
      if (best.Hidden == 0) return best;
    }
  }
  return best;
}

FoundPlace SearchBoard(Ref<PropComponent> newcomer, Ref<SnapLine> board, Vector3 wanted) {
  constexpr float step = 0.2f;
  Company company(newcomer, board);
  FoundPlace best = {wanted, company.CountHidden(wanted)};
  for (float aside = step; aside <= board->GetLineLength() && best.Hidden > 0; aside += step) {
    for (const float way : {aside, -aside}) {
      const Vector3 place = board->GetFallPosition(wanted + Vector3(way, 0, 0));
      if (IsInSight(newcomer, board, place)) best.Offer(place, company.CountHidden(place));
    }
  }
  return best;
}

FoundPlace SearchSurface(Ref<PropParent> surface, Ref<PropComponent> newcomer, Vector3 wanted,
                         const PlaceTest& mayBe = nullptr) {
  const Shared<GameplaySession> session = newcomer->GetGameplaySession();
  if (!session->GetGroundSurface()) return {wanted, 0};
  session->GetMap()->UpdateSortingOrder();
  if (IsFloor(surface)) return SearchFloor(newcomer, surface, wanted, mayBe);
  const auto board = surface.As<SnapLine>();
  return board ? SearchBoard(newcomer, board, wanted) : FoundPlace{wanted, 0};
}

}  // namespace

Vector3 FindPlaceAmongOthers(Ref<PropComponent> newcomer, Ref<PropParent> surface, Vector3 wanted,
                             const PlaceTest& mayBe) {
  return SearchSurface(surface, newcomer, wanted, mayBe).Position;
}

FallTarget FindRoomAmongOthers(Ref<PropComponent> newcomer, Ref<PropParent> surface, Vector3 wanted) {
  const FoundPlace place = SearchSurface(surface, newcomer, wanted);
  const Ref<PropParent> ground = newcomer->GetGameplaySession()->GetGroundSurface();
  if (place.Hidden == 0 || surface == ground) return {surface, place.Position};

  const Ref<SurfaceAttachPointComponent> usual = newcomer->GetCurrentAttachPoint();
  newcomer->SetCurrentAttachPoint(newcomer->GetAttachPoint());
  const FoundPlace below = SearchSurface(ground, newcomer, wanted);
  if (below.Hidden < place.Hidden) return {ground, below.Position};
  newcomer->SetCurrentAttachPoint(usual);
  return {surface, place.Position};
}

}  // namespace Corvane::World
