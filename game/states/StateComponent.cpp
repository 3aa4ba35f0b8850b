/*
 * Keeps the manager's list of controllers in step with their lifetimes: a controller is registered
 * before its awake hook runs and removed after its destroy hook.
 */
#include "game/states/StateComponent.h"

#include "game/states/StateMachineManager.h"

namespace Corvane::SceneStateMachine {

void StateComponent::Created() {
  StateMachineManager::InternalInstance()->RegisterStateController(this);
  OnAwakeCallback();
}

void StateComponent::Destroyed() {
  OnDestroyCallback();
  if (const auto manager = StateMachineManager::InternalInstance()) manager->UnRegisterStateController(this);
}

REGISTER(StateComponent)

}  // namespace Corvane::SceneStateMachine
