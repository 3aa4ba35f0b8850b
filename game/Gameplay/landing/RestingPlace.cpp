#include "game/Gameplay/landing/RestingPlace.h"

#include <algorithm>

#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "engine/timeline/RestPose.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/Sight.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/pets/PetPropComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/rendering/PropSorter.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SnapContainer.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/TouchArea.h"

namespace Corvane::World {
namespace {

/// Whether it is the ground, or like it, such as the floor of a train, or the rows on which all lands that has floated.
bool IsFloor(Ref<PropParent> surface) {
  const Ref<PropParent> ground = surface->GetGameplaySession()->GetGroundSurface();
  const bool isArea = (surface.As<Surface>() || surface.As<RandomSnapContainer>()) && surface->GetComponent<Collider>();
  return surface == ground || (isArea && surface->GetProp() == ground->GetProp());
}

// So far aside of the place that was shown. Whoever sits or lies down there may yet slide a little farther.
constexpr float NearReach = 1.4f, FarReach = 8;

/// A person or a pet counts like ten things.
float GetWeight(Ref<PropComponent> prop) { return IsSomebody(prop) ? 10 : 1; }

/// The ends of what a child can reach, from left to right: of the place, or of its open part. What is far behind the
/// line of a locked part belongs there.
Vector2 FindEnds(Ref<PropComponent> prop) {
  constexpr float armLength = 1.5f;
  const Ref<MapComponent> map = prop->GetGameplaySession()->GetMap();
  if (!map || !map->GetCameraDragComponent()) return {-Engine::Infinity, Engine::Infinity};

  const Bounds view = map->GetCameraDragComponent()->GetBounds();
  const float left = view.GetMin().x, right = view.GetMax().x, x = prop->GetTransform()->GetPosition().x;
  if (std::abs(x - map->KeepOutOfLockedPart(x)) > armLength) return {left, right};
  return {map->KeepOutOfLockedPart(left), map->KeepOutOfLockedPart(right)};
}

/// Looks for a place for one prop, as if it had not been there yet.
class RestingPlaceSearch {
 public:
  struct Place {
    FallTarget Target;
    float Hidden = std::numeric_limits<float>::max();  // of the prop and of others; 0 as long as enough of each shows
    bool IsTaken = false;                              // the prop would be out of sight, or hide too much of others
  };

  RestingPlaceSearch(Ref<PropComponent> prop, Mover by, const PlaceTest& mayBe)
      : _prop(prop), _mover(by), _mayBe(mayBe), _sight(prop->GetGameplaySession(), [prop](Ref<Component> part) {
          const Ref<PropComponent> owner = part->GetComponentInParent<PropComponent>();
          return owner != prop && !prop->HasChildRecursive(owner);
        }) {}

  Place FindOn(Ref<PropParent> surface, Vector3 wanted) {
    const Place near = FindWithin(NearReach, surface, wanted);
    const bool isFine = _mover != Mover::Game || Judge(near.Target, /*moves=*/false).Hidden == 0;
    return isFine ? near : FindWithin(FarReach, surface, wanted);
  }

 private:
  Place FindWithin(float reach, Ref<PropParent> surface, Vector3 wanted) {
    _reach = reach;
    _surface = surface;
    _handles.emplace(_prop);
    _body.clear();
    _carried.clear();
    _left = _right = 0;
    {
      const RestPose::Visit visit(_prop->GetVfxRootGameObject()->GetTransform());  // a bottle may still be pouring
      AddToBody(_prop);
    }
    _others.clear();
    _rows.clear();
    _shownX = std::clamp(wanted.x, _ends.x, _ends.y);
    if (IsFloor(surface)) {
      const Vector2 withinEnds(KeepWithinEnds(wanted.x), wanted.y);
      wanted = Vector3(surface->RequireComponent<Collider>()->ClosestPoint(withinEnds), 0);
    }
    constexpr float widest = 8, highest = 20;
    const Rect around = Rect::FromCenter(wanted, {2 * _reach + widest, highest});
    for (const Ref<PropComponent>& base :
         IsFloor(surface) ? surface->GetProp()->GetChildren() : surface->GetChildren()) {
      if (std::abs(base->GetTransform()->GetPosition().x - wanted.x) < _reach + widest) AddOthers(base, base);
    }
    _foreground = _sight.FindForeground(_prop, surface, around);

    Place best = Judge(surface->GetPropParentWithFallPosition(_prop, wanted), /*moves=*/false);
    if (best.Hidden == 0) return best;
    best = Judge(best.Target, /*moves=*/true);
    for (const Vector3& point : ListPointsAround(wanted)) {
      const FallTarget target = surface->GetPropParentWithFallPosition(_prop, point);
      if (target.Surface == best.Target.Surface && target.Position == best.Target.Position) continue;
      const Place place = Judge(target, /*moves=*/true, best.Hidden);
      if (place.Hidden < best.Hidden) best = place;
      if (best.Hidden == 0) break;
    }
    return best;
  }

  struct Other {
    Ref<PropComponent> Prop;
    Ref<PropComponent> Base;  // what stands on the surface with it
    Rect Area;
    std::optional<std::vector<Vector2>> Free;  // where it can be seen and taken now; found when it matters
    int All = 0;                               // with those that are hidden
  };

  struct Row {
    Ref<PropParent> Surface;
    float Height;
    int Order;
  };

  /// With all that it carries. Whoever hangs from a finger spreads the arms, and lowers them on landing.
  void AddToBody(Ref<PropComponent> part, Vector2 lowered = {}) {
    for (const Ref<Collider>& collider : FindTouchColliders(part)) {
      const Vector2 min = collider->GetBounds().GetMin(), max = collider->GetBounds().GetMax();
      _body.push_back(Rect::FromMinMax(_handles->FromFoot(min) + lowered, _handles->FromFoot(max) + lowered));
      if (part != _prop && !IsSomebody(part)) continue;
      _left = std::min(_left, _body.back().X);
      _right = std::max(_right, _body.back().GetXMax());
    }
    if (part != _prop && IsSomebody(part)) {
      std::vector<Vector2>& points = _carried.emplace_back(part, Handles(part).FindAtRest()).second;
      for (Vector2& point : points) point = _handles->FromFoot(point) + lowered;
    }
    const bool isSpread = _mover == Mover::Finger && part == _prop && part->GetCharacterPropComponent();
    for (const Ref<PropComponent>& held : part->GetChildren()) {
      const Vector2 hand = _handles->FromFoot(held->GetTransform()->GetPosition());
      AddToBody(held, isSpread ? hand * Vector2(-0.16f, -0.38f) : lowered);
    }
  }

  /// Without what a finger carries or is about to go, and the things that people hold, which can be had with them.
  /// People and pets may cover other things, unless the game itself puts them down.
  void AddOthers(Ref<PropComponent> prop, Ref<PropComponent> base) {
    if (prop == _prop || prop->GetGameplaySession()->GetPropLifeTimeUtils()->IsVanishing(prop) ||
        (prop->GetMovableComponent() && prop->GetMovableComponent()->IsDragActive()))
      return;
    const bool isHeld = prop != base && prop->GetParentProp()->GetCharacterPropComponent();
    const bool sparesThings = !isHeld && (_mover == Mover::Game || !IsSomebody(_prop));
    const bool counts = prop->IsMovableByUser() && (IsSomebody(prop) || sparesThings);
    if (const Ref<Collider> collider = counts ? FindTouchCollider(prop) : nullptr) {
      const Bounds area = collider->GetBounds();
      _others.push_back({prop, base, Rect::FromCenter(Vector2(area.Center) + FindWayToRest(prop), area.GetSize())});
    }
    for (const Ref<PropComponent>& held : prop->GetChildren()) AddOthers(held, base);
  }

  /// With all of him, and most of what he may be given to hold.
  float KeepWithinEnds(float x) const {
    const float armLength = _prop->GetCharacterPropComponent() ? 0.5f : 0;
    return std::max(_ends.x - _left + armLength, std::min(_ends.y - _right - armLength, x));
  }

  /// The nearest first.
  std::vector<Vector3> ListPointsAround(Vector3 middle) const {
    constexpr float step = 0.25f, rowStep = 0.22f;
    const Ref<Collider> area = _surface->GetComponent<Collider>();
    const Bounds rows = area ? area->GetBounds() : Bounds(middle, {});
    std::vector<Vector3> points;
    const auto addRow = [&](float y) {
      for (float x = middle.x - step * std::floor((middle.x - _shownX + _reach) / step); x <= _shownX + _reach;
           x += step) {
        const Vector3 point(x, y, middle.z);
        const bool isThere = !area || area->Contains(point);
        const bool isWithinEnds = IsFloor(_surface) ? KeepWithinEnds(x) == x : x >= _ends.x && x <= _ends.y;
        if (isThere && isWithinEnds && (!_mayBe || _mayBe(point))) points.push_back(point);
      }
    };
    for (float y = middle.y; y <= rows.GetMax().y; y += rowStep) addRow(y);
    for (float y = middle.y - rowStep; y > rows.GetMin().y; y -= rowStep) addRow(y);
    if (IsFloor(_surface)) addRow(rows.GetMin().y);
    std::ranges::stable_sort(points, {}, [&](Vector3 point) { return distance(point, middle); });
    return points;
  }

  /// About half of each is enough where the prop was let go. Once it moves, nearly all of a person must show, and most
  /// of a thing, or of a pet other than itself.
  float GetWantedShare(Ref<PropComponent> prop, bool moves) const {
    constexpr float half = 0.45f, most = 0.7f, nearlyAll = 0.85f;
    if (prop->GetCharacterPropComponent()) return moves ? nearlyAll : half;
    const bool isPet = prop == _prop && IsSomebody(prop);  // half of it still suffices, so that it needn't go far
    return moves && !isPet ? most : half;
  }

  /// How much less than enough would show if the prop rested there: of it, of whom it carries, and of the others behind
  /// it. What is enough depends on whether it `moves`. Gives up at `tooMuch`.
  Place Judge(const FallTarget& target, bool moves, float tooMuch = std::numeric_limits<float>::max()) {
    const Vector2 position = target.Position;
    const float height = position.y + _prop->GetOrderableComponent()->GetPositionYOffset();
    std::vector<Rect> body;
    for (const Rect& part : _body) {
      const Vector2 first = _handles->Settle(part.GetMin(), target.Surface);
      const Vector2 second = _handles->Settle(part.GetMax(), target.Surface);
      body.push_back(Rect::FromMinMax(position + glm::min(first, second), position + glm::max(first, second)));
    }
    Place place = {target, 0};
    for (Other& other : _others) {
      const auto left = CountLeft(other, target, body, height);
      if (!left) continue;
      const float wanted = std::min<float>(GetWantedShare(other.Prop, moves) * other.All, other.Free->size());
      place.Hidden += GetWeight(other.Prop) * FindMissing(*left, wanted);
      const Ref<SnapPoint> slot = target.Surface.As<SnapPoint>();  // one for a single thing is meant for it
      const bool isMeant = _mover == Mover::Finger || (slot && slot->GetMaxChildren() == 1);
      const float found = IsSomebody(other.Prop) ? 0.1f : isMeant ? 0 : 0.4f;
      place.IsTaken |= *left < std::min<float>(found * other.All, other.Free->size());
      if (place.Hidden >= tooMuch) return place;
    }

    // After a restart whoever stands exactly as far in front may be before it.
    const float pessimism = _mover == Mover::Game ? 0.015f : 0;
    const int order = FindOrder(target.Surface, height + pessimism);
    const auto look = [&](Ref<PropComponent> prop, std::vector<Vector2> points, float share) {
      for (Vector2& point : points) point += position;
      const PropView view = _foreground.LookAt(points, order);
      // Where all is full, what falls is found first, and can be taken from before the others.
      const float weight = prop == _prop && _mover == Mover::Fall ? 4 * GetWeight(prop) : GetWeight(prop);
      place.Hidden += weight * FindMissing(view.Free.size(), share * view.All);
      return view;
    };
    const PropView view = look(_prop, _handles->FindOn(target.Surface), GetWantedShare(_prop, moves));
    place.IsTaken |= !view.IsInSight(GetWantedShare(_prop, false));
    for (auto [held, points] : _carried) {
      for (Vector2& point : points) point = _handles->Settle(point, target.Surface);
      look(held, points, GetWantedShare(held, false));
    }
    return place;
  }

  /// The share of the wanted points that isn't left: 0 when all are, 1 when none is.
  static float FindMissing(float left, float wanted) { return left < wanted ? 1 - left / wanted : 0; }

  /// The sorting order that the prop gets at that height, found once for all places there.
  int FindOrder(Ref<PropParent> surface, float height) {
    for (const Row& row : _rows) {
      if (row.Surface == surface && row.Height == height) return row.Order;
    }
    const Ref<OrderableComponent> holder = surface->GetProp()->GetOrderableComponent();
    _rows.push_back({surface, height, holder->FindOrderOfNewcomer(_prop, surface, height)});
    return _rows.back().Order;
  }

  /// How many points of the other would stay free; none when the newcomer doesn't come before it.
  std::optional<int> CountLeft(Other& other, const FallTarget& target, const std::vector<Rect>& body,
                               float height) const {
    const auto isNear = [&](const Rect& part) { return part.Overlaps(other.Area); };
    if (std::ranges::none_of(body, isNear) || !PropSorter::IsBehindNewcomer(other.Base, target.Surface, height))
      return std::nullopt;
    if (!other.Free) {
      const PropView view = _sight.LookAt(other.Prop, Handles(other.Prop).FindAtRest());
      other.Free = view.Free;
      other.All = view.All;
    }
    return std::ranges::count_if(*other.Free, [&](Vector2 point) {
      return std::ranges::none_of(body, [&](const Rect& part) { return part.Contains(point); });
    });
  }

  Ref<PropComponent> _prop;
  Mover _mover;
  const PlaceTest& _mayBe;
  Sight _sight;
  Vector2 _ends = FindEnds(_prop);

  // Of the present search.
  float _reach = 0;
  Ref<PropParent> _surface;
  std::optional<Handles> _handles;
  float _shownX = 0;
  std::vector<std::pair<Ref<PropComponent>, std::vector<Vector2>>> _carried;  // people and pets, with their points
  std::vector<Rect> _body;      // where it takes fingers, with all that it carries; from its foot
  float _left = 0, _right = 0;  // how far it reaches from its foot, without the things that it carries
  std::vector<Other> _others;
  std::vector<Row> _rows;
  Foreground _foreground;
};

/// What the surface stands on, with all that holds it, and how far in front that is. None for one that isn't in the
/// place, such as the tray.
FallTarget FindFloorBelow(Ref<PropParent> surface, Vector3 point) {
  const Ref<PropParent> ground = surface->GetGameplaySession()->GetGroundSurface();
  if (!ground) return {};
  while (surface && surface->GetProp() != ground->GetProp()) {
    point.y = surface->GetProp()->GetPositionY();
    surface = surface->GetProp()->GetParentSurface();
  }
  return {surface && !IsFloor(surface) ? ground : surface, point};
}

/// What somebody at an end held or wore may hang beyond it, over a board that no finger reaches.
void StepBackFromEnds(Ref<PropComponent> prop) {
  constexpr float reach = 0.5f;
  const Vector2 ends = FindEnds(prop);
  Vector3 place = prop->GetTransform()->GetPosition();
  if (place.x < ends.x) place.x = ends.x + reach;
  if (place.x > ends.y) place.x = ends.y - reach;
  prop->GetTransform()->SetPosition(place);
}

}  // namespace

FallTarget FindRestingPlace(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 wanted, Mover by,
                            const PlaceTest& mayBe) {
  constexpr float justBefore = 0.07f;
  const FallTarget floor = FindFloorBelow(surface, wanted);
  if (!floor.Surface || !prop->IsMovableByUser()) return surface->GetPropParentWithFallPosition(prop, wanted);

  RestingPlaceSearch search(prop, by, mayBe);
  const auto place = search.FindOn(surface, wanted);
  if (surface == floor.Surface || !place.IsTaken) return place.Target;

  const Ref<SurfaceAttachPointComponent> usual = prop->GetCurrentAttachPoint();
  prop->SetCurrentAttachPoint(prop->GetAttachPoint());
  const auto below = search.FindOn(floor.Surface, floor.Position - Vector3(0, justBefore, 0));
  if (below.Hidden < place.Hidden) return below.Target;
  prop->SetCurrentAttachPoint(usual);
  return place.Target;
}

void SetDown(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 wanted, bool animate, Mover by,
             const PlaceTest& mayBe) {
  const FallTarget target = FindRestingPlace(prop, surface, wanted, by, mayBe);
  const Vector3 foot = prop->GetCurrentAttachPoint()->GetAttachPivotLocalPosition();
  target.Surface->ForceAddChild(prop, target.Position, animate, foot);
}

// Its size comes before the fall, for the next surface may give it another.
void FallStraightDown(Ref<PropComponent> prop, const PropPredicate& mayLandOn, Mover by) {
  StepBackFromEnds(prop);
  if (const Ref<MovableComponent> movable = prop->GetMovableComponent()) {
    movable->StartScaleToDefaultScaleTween();
    movable->UpdateLastPositionChangeTime();  // in front of those before it, as the rule expects
  }
  prop->GetGravityComponent()->FallToSurfaceFromPoint(/*fallAnimationEnabled=*/true, mayLandOn, by);
}

}  // namespace Corvane::World
