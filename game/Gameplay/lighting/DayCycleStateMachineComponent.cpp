#include "game/Gameplay/lighting/DayCycleStateMachineComponent.h"

#include "engine/core/Frame.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/analytics/events/SceneEvents.h"

namespace Corvane::World {

float DayCycleStateMachineComponent::GetCurrentTimeOfDay() {
  return s_instance ? s_instance->GetGameplaySession()->GetLightingManager()->GetCurrentLightingInterpolation() : 0;
}

void DayCycleStateMachineComponent::UpdateTimeOfDay(float timeOfDay) {
  if (s_instance) s_instance->GetGameplaySession()->GetLightingManager()->SetCurrentLightingInterpolation(timeOfDay);
}

void DayCycleStateMachineComponent::Reset() {
  s_currentCycle = DayCycle::Day;
  s_instance = nullptr;
}

void DayCycleStateMachineComponent::OnInit(Shared<SavedProp> savedProp) {
  StateMachineComponent::OnInit(savedProp);
  s_instance = this;
}

void DayCycleStateMachineComponent::OnDespawn() {
  // The next place may have begun already.
  if (s_instance == this) s_instance = nullptr;
}

StatePair DayCycleStateMachineComponent::GetInitialState(Shared<SavedProp> savedProp) {
  const StatePair now = GetAllStates()[static_cast<int>(s_currentCycle)];
  _hasTimePassed = !(StateMachineComponent::GetInitialState(savedProp) == now);
  return now;
}

void DayCycleStateBehaviour::Created() {
  _entered = _stateComponent->OnEntered.Add(this, &DayCycleStateBehaviour::HandleStateEntered);
}

void DayCycleStateBehaviour::HandleStateEntered(Ref<StateComponent> stateComponent) {
  const StatePair pair = _stateMachine->GetAllStates()[_stateMachine->GetStateIndex(stateComponent)];
  if (stateComponent == pair.GetState()) {
    TimeModeChange::Create(_dayCycle == DayCycle::Day ? "Day" : "Night", GetGameplaySession()->GetMapID()).Post();
  } else if (_stateMachine->HasTimePassed()) {
    _onFoundChanged.Raise();
  }
  DayCycleStateMachineComponent::SetCurrentCycle(_dayCycle);
}

ON_RESET(Game, &DayCycleStateMachineComponent::Reset)
REGISTER(DayCycleStateMachineComponent)
REGISTER(DayCycleStateBehaviour)

}  // namespace Corvane::World
