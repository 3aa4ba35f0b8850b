#pragma once

#include <vector>

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// From where a prop is now to where it will rest: nothing unless it still falls.
Vector2 FindWayToRest(Ref<PropComponent> prop);
/// Where it touches its surface now.
Vector2 FindFoot(Ref<PropComponent> prop);

/// The points at which a child sees a prop and can take hold of it: spread evenly over all that is drawn of it and
/// takes fingers. They count from the attach point by which it rests, at the size that it has then.
struct Handles {
  /// Of what a finger can move.
  explicit Handles(Ref<PropComponent> prop);

  /// From a point of the world, as the prop is now.
  Vector2 FromFoot(Vector2 point) const { return (point - _position) / _growth - _foot; }
  /// Where such a point will be on that surface, where somebody may sit, swim or lie.
  Vector2 Settle(Vector2 point, Ref<PropParent> surface) const;
  /// Where its points will be on that surface, from its foot.
  std::vector<Vector2> FindOn(Ref<PropParent> surface) const;
  /// In the world, for one that rests.
  std::vector<Vector2> FindAtRest() const;

  Ref<PropComponent> Prop;
  std::vector<Vector2> Points;

 private:
  Vector2 _position;
  Vector2 _foot;  // from that position, at its own size
  float _growth;  // its present size, in its own
  float _height = 0;
  float _lying = 0;  // with the head to the left -1, to the right 1
};

}  // namespace Corvane::World
