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

/// How much of a prop is free, in points spread all over it.
struct PropView {
  int All = 0;
  std::vector<Vector2> Free;  // seen, and a finger that is put there gets it
  /// How many would be free if what it rests on hid none. On something that a finger can move, nothing hides any.
  int Held = 0;

  /// Whether that share of it is free. Where only what it rests on hides the others, as a bathtub does, a tenth is
  /// enough.
  bool IsInSight(float share) const {
    return Free.size() >= share * All || (Held >= share * All && Free.size() >= 0.1f * All);
  }
};

/// Whether a renderer or a collider may count as what hides a prop.
using HiderPredicate = std::function<bool(Ref<Component> part)>;

/// All that may be before a prop on some surface, within an area. Whatever still falls counts where it will rest.
class Foreground {
 public:
  /// Which of these points would be free if the prop were drawn at that order.
  PropView LookAt(const std::vector<Vector2>& points, int order) const;

 private:
  friend class Sight;

  /// Something that takes fingers, or a picture.
  struct Hider {
    Ref<Collider> Touched;
    Ref<SpriteRenderer> Picture;
    int Order = 0;
    Rect Area;
    Vector2 WayToRest;
    bool IsHolder = false;  // the prop rests on it, or on something that a finger can take away

    bool Covers(Vector2 point) const;
  };

  std::vector<Hider> _hiders;
  std::vector<Rect> _outOfReach;
};

/// What is before the props of a place: for whoever asks about many of them, or many places for one. It looks at the
/// pictures once, when it is made.
class Sight {
 public:
  /// What a finger carries never counts.
  explicit Sight(Shared<GameplaySession> session, HiderPredicate canHide = nullptr);

  Foreground FindForeground(Ref<PropComponent> prop, Ref<PropParent> surface, Rect area) const;
  /// Which of these points of a resting prop are free.
  PropView LookAt(Ref<PropComponent> resting, const std::vector<Vector2>& points) const;
  /// Whether no more than that share of it can be seen and taken where it rests.
  bool IsLost(Ref<PropComponent> resting, float share) const;

 private:
  std::optional<Foreground::Hider> Judge(Ref<Component> part, Ref<PropComponent> prop, Ref<PropParent> surface) const;

  Shared<GameplaySession> _session;
  HiderPredicate _canHide;
  std::vector<std::pair<Ref<SpriteRenderer>, Rect>> _pictures;
  std::vector<Rect> _outOfReach;
};

}  // namespace Corvane::World
