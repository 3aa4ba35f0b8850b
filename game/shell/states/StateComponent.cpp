/*
 * Keeps a state component known to the StateMachineManager from its creation to its destruction.
 * The two callbacks run inside that span, so both find the component still registered.
 */
#include "game/shell/states/StateComponent.h"

#include "game/shell/states/StateMachineManager.h"

namespace Corvane::SceneStateMachine {

void StateComponent::Created() {
  // The manager isn't checked here, so it must exist before the component does.
  StateMachineManager::InternalInstance()->RegisterStateController(this);
  OnAwakeCallback();
}

void StateComponent::Destroyed() {
  OnDestroyCallback();
  // The manager may be gone already, for instance when everything is torn down.
  if (const auto manager = StateMachineManager::InternalInstance()) manager->UnRegisterStateController(this);
}

REGISTER(StateComponent)

}  // namespace Corvane::SceneStateMachine
