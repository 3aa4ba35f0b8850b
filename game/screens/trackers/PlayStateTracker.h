#pragma once

#include <vector>

#include "game/screens/trackers/ScreenTrackers.h"

namespace Corvane::World {

class GameplaySession;
class PropComponent;
class TouchEventData;

/// Base of the trackers of screens with props. A tap is told when the finger goes down, and again at its click only
/// when another object was touched in between.
class PlayStateTracker : public IScreenStateTracker {
 public:
  Ref<BaseState> GetState() const override { return _state; }
  void Enable() override;
  void Disable() override { _subscriptions.clear(); }

  /// Throws ArgumentError when what was touched belongs to no prop.
  void PostObjectTapEvent(Shared<TouchEventData> touch);

 protected:
  PlayStateTracker(Ref<BaseState> state, Shared<GameplaySession> session);

  virtual void PostTap(Ref<PropComponent> prop, Vector2 worldPosition) = 0;
  void UntilDisabled(Connection connection) { _subscriptions.push_back(std::move(connection)); }

  Shared<GameplaySession> _gameplaySession;

 private:
  /// Never throws: the error would travel into the handling of the finger.
  void OnTouched(Shared<TouchEventData> touch);

  Ref<BaseState> _state;
  Ref<SceneObject> _lastPointerDownObject;
  std::vector<Connection> _subscriptions;
};

}  // namespace Corvane::World
