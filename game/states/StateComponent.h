#pragma once

#include <any>

#include "engine/scene/Component.h"
#include "game/states/StateData.h"

namespace Corvane::SceneStateMachine {

/// A message for a controller.
struct StateEvent {
  Text _eventType;
  std::any _eventData;
};

/// The controller of a state: the component of its template that the machine enables and enters.
class StateComponent : public Component {
 public:
  /// None unless this is the current controller of a layer.
  Ref<StateMachineManager> GetSceneStateMachineManager() const { return _sceneStateMachineManager; }

  /// Whether the event was taken.
  virtual bool OnEvent(const StateEvent&) { return false; }

 protected:
  /// Stands for `Created`, as the next does for `Destroyed`.
  virtual void OnAwakeCallback() {}
  virtual void OnDestroyCallback() {}
  virtual void OnPause() {}
  virtual void OnResume() {}
  virtual void OnEnter(Shared<StateData> /*stateData*/) {}
  /// True comes again after every change on any layer, for as long as this is the front.
  virtual void OnFocusChanged(bool /*focused*/) {}
  /// Its instance is destroyed in the same pass.
  virtual void OnExit() {}

  void Created() final;
  void Destroyed() final;

 private:
  friend class StateMachineManager;

  Ref<StateMachineManager> _sceneStateMachineManager;

  FIELDS(Component)
};

}  // namespace Corvane::SceneStateMachine
