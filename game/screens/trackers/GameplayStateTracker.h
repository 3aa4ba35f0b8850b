#pragma once

#include "engine/core/OrderedMap.h"
#include "game/screens/trackers/PlayStateTracker.h"

namespace Corvane::World {

class GameplayState;
struct ObjectStructureData;

/// Notes where the camera is once a second, and once a minute tells where it was for the last hour, and where the
/// characters are that have come since the location was entered.
class HeartbeatTracker : public SharedObject {
 public:
  explicit HeartbeatTracker(Shared<GameplaySession> gameplaySession);

  void OnUpdate();

 private:
  static constexpr int KeptCenterPositions = 3600;

  void TryAddCenterPosition();
  void TrySendHeartbeatEvent();

  Shared<GameplaySession> _gameplaySession;
  double _nextHeartbeatEventTime;  // on the unscaled clock
  double _nextAddCenterPosition;
  List<int64_t> _centerPositionPerSecond;
  List<Ref<PropComponent>> _characterProps;
};

/// Tells of every tap, hover and drop in a location. What it hears of the session never fails for want of a prop.
class GameplayStateTracker : public PlayStateTracker {
 public:
  explicit GameplayStateTracker(Ref<GameplayState> gameplayState);

  void Enable() override;
  void OnUpdate() override { _heartbeatTracker->OnUpdate(); }

  /// Throws ArgumentNullError without either prop.
  void PostObjectDropEvent(Ref<PropComponent> prop, Ref<PropComponent> targetProp, const Text& interaction);

 protected:
  void PostTap(Ref<PropComponent> prop, Vector2 worldPosition) override;

 private:
  void OnPropMoveStarted(Ref<PropComponent> prop);
  void OnDropped(Ref<PropComponent> prop, Ref<PropComponent> targetProp, const Text& interaction);
  void OnPotentialDropEnded(Ref<PropComponent> movedProp, Ref<PropComponent> targetProp, Vector3 startPosition);

  static Text GetInteraction(Ref<PropComponent> prop);
  static List<Text> GetObjectLabels(Ref<PropComponent> prop);
  static Shared<ObjectStructureData> GetObjectStructure(Ref<PropComponent> prop, Ref<PropComponent> targetProp);
  static List<Text> GetPropChildrenIds(Ref<PropComponent> prop);
  static void GetChildrenIdsRecursive(Ref<PropComponent> prop, List<Text>& ids);

  struct PropMove {
    int64_t StartTime = 0;  // milliseconds of running time since the first start
    Vector3 StartPosition;
  };
  /// Its last one. Of a prop that no finger has moved, one that begins now.
  PropMove GetMove(Ref<PropComponent> prop) const;

  Shared<HeartbeatTracker> _heartbeatTracker;
  OrderedMap<Ref<PropComponent>, PropMove> _moves;
};

}  // namespace Corvane::World
