#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "game/states/SceneStateMachine.h"

namespace Corvane::World {

/// Follows the front: brings a screen back when the dialog above it has closed, and keeps input off while the front
/// screen takes none, as in a transition. The phone's own dialogs always take fingers. It must hear of a change of the
/// front before any screen does.
class StateTransitionObserver : public SharedObject {
 public:
  /// A screen begins its way out: to this state, which will get this.
  Event<uint32_t, Shared<StateData>> OnWayOutStarted;

  StateTransitionObserver();

  /// The front before the present one, not counting the phone's own dialogs. None during the first screen.
  Shared<SceneStateMachine::State> GetPreviousState() const { return _previousState; }
  /// For a screen that gives way to itself, which is no change of the front.
  void SetPreviousState(Shared<SceneStateMachine::State> state) { _previousState = std::move(state); }
  bool IsAnyStateInTransition() const;

  /// Reaches the input manager only as a change, so that it doesn't undo what a prop has set there.
  void SetInputEnabled(bool newInputEnabled);
  void TryEnableOrDisableInputSystem();

 private:
  void OnWaterfallStateChange(Shared<LayerState> previousLayerState, Shared<LayerState> currentLayerState,
                              Shared<SceneStateMachine::State> previousState,
                              Shared<SceneStateMachine::State> currentState, Shared<StateData> stateData);

  std::optional<bool> _inputEnabled;
  Shared<SceneStateMachine::State> _previousState;
  Shared<SceneStateMachine::State> _currentState;
  Shared<LayerState> _currentLayerState;
};

}  // namespace Corvane::World
