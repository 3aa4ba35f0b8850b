#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class HopscotchActionExecutionHandle;
class IAsyncActionExecutionHandle;

/// One row of squares.
struct HopscotchLevel : Record {
  List<Ref<PropParent>> _containers;

  FIELDS(Record, _containers)
};

/// Carries hopping characters from their square to any square of the next row.
class HopscotchComponent : public PropTag {
 public:
  /// False on the last row, and on what is no square.
  bool CanHopFrom(Ref<PropParent> square) const { return FindEndLevel(square) >= 0; }
  /// Throws where the character can't hop.
  void SetHopscotchActionExecution(Shared<HopscotchActionExecutionHandle> handle);

 protected:
  void LateUpdate() override;

 private:
  struct HopscotchJump {
    Shared<HopscotchActionExecutionHandle> ActionExecutionHandle;
    Ref<PropParent> OriginContainer;
    Vector3 OriginPosition;
    Ref<PropParent> DestinationContainer;
    Vector3 DestinationPosition;
  };

  /// -1 for none.
  int FindEndLevel(Ref<PropParent> square) const;
  HopscotchJump TakeJump(Shared<IAsyncActionExecutionHandle> handle);
  void Land(Shared<IAsyncActionExecutionHandle> handle);
  void Drop(Shared<IAsyncActionExecutionHandle> handle);

  List<HopscotchLevel> _levels;  // from the start on

  std::vector<HopscotchJump> _activeExecutions;

  FIELDS(PropTag, _levels)
};

}  // namespace Corvane::World
