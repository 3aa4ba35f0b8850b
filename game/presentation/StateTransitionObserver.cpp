/*
 * Remembers the front layer and the last two front states, and derives from them the input switch
 * and the name handed to a screen that comes to the front. Changes of the front arrive by event,
 * while the input check is called from outside, since transitions begin and end between such
 * changes.
 */
#include "game/presentation/StateTransitionObserver.h"

#include "game/presentation/BaseState.h"
#include "game/presentation/InputManager.h"
#include "game/presentation/PresentationSystem.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

StateTransitionObserver::StateTransitionObserver() {
  // The remembered value is still empty, so this counts as a change and reaches the input manager.
  SetInputEnabled(false);
  BaseState::GetSceneStateMachineManager()
      ->OnWaterfallStateChange.Add(this, &StateTransitionObserver::OnWaterfallStateChange)
      .Keep();
}

bool StateTransitionObserver::IsAnyStateInTransition() const {
  for (const Shared<LayerState> layer : BaseState::GetSceneStateMachineManager()->GetLayerStates()) {
    const Ref<BaseState> screen = BaseState::Of(layer);
    if (screen && screen->IsInTransition()) return true;
  }
  return false;
}

void StateTransitionObserver::SetInputEnabled(bool newInputEnabled) {
  if (_inputEnabled != newInputEnabled)
    PresentationSystem::Instance()->GetInputManager()->SetInputEnabled(newInputEnabled);
  _inputEnabled = newInputEnabled;
}

void StateTransitionObserver::TryEnableOrDisableInputSystem() {
  // A screen may open another beneath one of the phone's dialogs, and stays in its transition until that has closed.
  if (BaseState::GetSceneStateMachineManager()->IsLayerActive(SceneSM::Layer::NativeDialog))
    return SetInputEnabled(true);

  const Ref<BaseState> screen = _currentLayerState ? BaseState::Of(_currentLayerState) : nullptr;
  // Without a screen, input stays as it was.
  if (screen) SetInputEnabled(screen->TakesInput());
}

void StateTransitionObserver::OnWaterfallStateChange(Shared<LayerState>, Shared<LayerState> currentLayerState,
                                                     Shared<SceneStateMachine::State> previousState,
                                                     Shared<SceneStateMachine::State> currentState, Shared<StateData>) {
  // While one of the phone's dialogs is up, the remembered layer and states still refer to the
  // screen beneath.
  if (currentLayerState->IsStateOnLayer(SceneSM::NativeDialog::DefaultState)) {
    SetInputEnabled(true);
  } else {
    // Going from A to B to C, the last step moves B into _previousState and C into _currentState.
    _previousState = std::exchange(_currentState, currentState);
    _currentLayerState = currentLayerState;
  }

  const Ref<BaseState> screen = BaseState::Of(currentLayerState);
  // The parameter only tells whether anything came before; the name is that of the remembered
  // state, so a dialog of the phone is not named here.
  if (screen) screen->BringToFront(previousState && _previousState ? _previousState->GetName() : "");
}

}  // namespace Corvane::World
