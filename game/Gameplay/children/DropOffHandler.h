#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class SnapPoint;

/// On a map's prop: the places where things are set down that must leave their holder.
class DropOffHandler : public PropTag {
 public:
  /// Throws MissingComponentError when the session's map has none.
  static Ref<DropOffHandler> OfMap(const GameplaySession& session);

  /// Of two that are as near, the later one; any when all are full. None only without points.
  Ref<SnapPoint> GetNearestSnapPoint(Vector2 position, bool respectMaxChildCount) const;
  void DropOffOnNearestSnapPoint(Ref<PropComponent> prop, Vector2 nearPosition, bool respectMaxChildCount,
                                 bool animate);

 private:
  List<Ref<SnapPoint>> _dropOffSnapPoints;

  FIELDS(PropTag, _dropOffSnapPoints)
};

}  // namespace Corvane::World
