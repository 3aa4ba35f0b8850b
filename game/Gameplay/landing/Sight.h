#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/math/Rect.h"
#include "game/Gameplay/landing/Handles.h"

namespace Engine {
class Collider;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

/// Whether enough of a prop would be seen, and take a finger that is put on it, if it rested at that place of the
/// surface by its present attach point: a quarter of it, and less where it lies in something that is made to hold it.
/// True of what no finger moves.
bool IsInSight(Ref<PropComponent> prop, Ref<PropParent> surface, Vector3 place);

/// How much of a prop is free, in points spread all over it.
struct PropView {
  int All = 0;
  int Free = 0;                 // seen, and a finger that is put there gets it
  int Held = 0;                 // or only behind what it rests on
  std::optional<float> HiderY;  // the height on the ground of the rearmost thing that hides some of it

  bool IsFree() const;
  /// Or it lies in something that is made to hold it.
  bool IsEnough() const;
};

/// Whether a renderer or a collider may count as what hides a prop.
using HiderPredicate = std::function<bool(Ref<Component> part)>;

/// What is before the props of a place: for whoever asks about many of them, or many places for one. It looks at the
/// pictures once, when it is made.
class Sight {
 public:
  /// What a finger carries never counts.
  explicit Sight(Shared<GameplaySession> session, HiderPredicate canHide = nullptr);

  /// If that prop rested there.
  PropView LookAt(const Handles& handles, Ref<PropParent> surface, Vector3 place) const;
  /// At those points of one that rests where it is.
  PropView LookAt(Ref<PropComponent> resting, const std::vector<Vector2>& points) const;
  /// Whether no more than that share of it can be seen and taken where it rests.
  bool IsLost(Ref<PropComponent> prop, float share) const;

 private:
  struct Picture {
    Ref<SpriteRenderer> Renderer;
    Vector2 Min, Max;
  };

  /// Something that takes fingers, or a picture.
  struct Hider {
    Ref<Collider> Area;
    Ref<SpriteRenderer> Picture;
    bool IsHolder = false;   // the prop rests on it
    std::optional<float> Y;  // its height on the ground, if it has one of its own

    bool Covers(Vector2 point) const;
  };

  PropView LookAt(Ref<PropComponent> prop, const std::vector<Vector2>& points, Ref<PropParent> surface,
                  int order) const;
  /// All that may be before those points of a prop that has such an order on that surface.
  std::vector<Hider> FindHiders(Ref<PropComponent> prop, const std::vector<Vector2>& points, Ref<PropParent> surface,
                                int order) const;
  bool Judge(Ref<Component> part, Ref<PropComponent> prop, Ref<PropParent> surface, Hider& hider) const;

  Shared<GameplaySession> _session;
  HiderPredicate _canHide;
  std::vector<Picture> _pictures;
  std::vector<Rect> _outOfReach;
};

}  // namespace Corvane::World
