/*
 * Turns the start and end of a hover into events, a delayed trigger or a change of state. The
 * action component passes both calls on at once. The stay event remembers the target and the start
 * time, and its Update compares them with the clock. The transformer enters a start state at once,
 * but may leave the end state to a timer that its Update advances.
 */
#include "game/Gameplay/drops/PotentialDropTags.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"

namespace Corvane::World {

void PotentialDropActionComponent::HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) {
  _onPotentialDropStarted.Raise(source, target);
  OnPotentialDropStarted.Raise(source, target);
}

void PotentialDropActionComponent::HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) {
  _onPotentialDropEnded.Raise(source, target);
  OnPotentialDropEnded.Raise(source, target);
}

void PotentialDropStayEvent::HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget> target) {
  _targetPropComponent = target->GetProp();
  _potentialDropStartTime = Clock::GetTime();
}

void PotentialDropStayEvent::Update() {
  // A null target means that no hover is being timed. With a stay time of 1, a hover begun at 10.0
  // triggers in the first update at 11.0 or later.
  if (!_targetPropComponent || Clock::GetTime() - _potentialDropStartTime < _stayTriggerTime) return;
  // Cleared before the events are raised, so the next update finds no target and one hover
  // triggers once. A hover that a listener starts is not wiped either.
  ResetStayState();
  OnTrigger.Raise();
  _onTrigger.Raise();
}

void PotentialDropTransformer::OnInit(Shared<SavedProp>) {
  UntilDespawn(_potentialDropEndedTimer.OnComplete.Add(this, &PotentialDropTransformer::EnterEndedState));
}

// The condition takes this prop first and the carried one, which owns the source, second.
bool PotentialDropTransformer::Heeds(Ref<RaycastSource> source) const {
  if (!_enabledInBuilderMode && GetGameplaySession()->IsBuilderModeActive()) return false;
  return Passes(_condition, GetProp(), source->GetProp());
}

void PotentialDropTransformer::HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget>) {
  if (!Heeds(source)) return;
  // Without this, the timer left from an earlier hover could put the machine into an end state
  // during the new one.
  _potentialDropEndedTimer.Stop();
  _stateMachineComponent->EnterFirstEnterableStateSafe(_potentialDropStartedStates, _preventReenteringCurrentState);
}

void PotentialDropTransformer::HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget>) {
  // Asked afresh at the end: what counts is the condition and the builder mode of this moment, not
  // those at the start.
  if (!Heeds(source)) return;
  // Without a delay the state changes within this call and does not wait for an update.
  if (_potentialDropEndedDelay <= 0) return EnterEndedState();
  _potentialDropEndedTimer.Start(_potentialDropEndedDelay, false);
}

void PotentialDropTransformer::Update() { _potentialDropEndedTimer.Update(Clock::GetDeltaTime()); }

void PotentialDropTransformer::EnterEndedState() {
  _stateMachineComponent->EnterFirstEnterableStateSafe(_potentialDropEndedStates, _preventReenteringCurrentState);
}

REGISTER(PotentialDropActionComponent)
REGISTER(PotentialDropStayEvent, &PotentialDropStayEvent::ResetStayState)
REGISTER(PotentialDropTransformer)

}  // namespace Corvane::World
