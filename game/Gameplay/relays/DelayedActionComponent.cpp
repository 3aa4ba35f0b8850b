/*
 * Keeps one due time and at most one prop. A start sets the time, Update compares it with the
 * clock in each frame, and StopTicking clears both, after the calls as well as on despawn.
 */
#include "game/Gameplay/relays/DelayedActionComponent.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/conditions/InteractionCondition.h"

namespace Corvane::World {

void DelayedActionComponent::StartTicking() {
  // Leaves _data as it is, so a prop given by an earlier start that still waits is passed on at
  // the new time.
  if (CanStartTicking()) CommitTickStart();
}

void DelayedActionComponent::StartTicking(Ref<PropComponent> data) {
  if (!CanStartTicking()) return;
  _data = data;
  CommitTickStart();
}

bool DelayedActionComponent::CanStartTicking() const { return Passes(_tickStartCondition, GetProp()); }

// Overwrites the due time: with a delay of 2, starts at 10 and 11 lead to one call at 13.
void DelayedActionComponent::CommitTickStart() { _actionInvocationTime = Clock::GetTime() + _delayDuration; }

void DelayedActionComponent::StopTicking() {
  _data = nullptr;
  _actionInvocationTime.reset();
}

void DelayedActionComponent::Update() {
  if (!_actionInvocationTime || Clock::GetTime() < *_actionInvocationTime) return;

  // A call that fails must not be made again in every frame.
  Barrier([&] {
    _action.Raise();
    // Inside the same barrier as the first call, so if that one throws, this one is not made.
    if (_data) _actionWithData.Raise(_data);
  });
  StopTicking();
}

REGISTER(DelayedActionComponent, static_cast<void (DelayedActionComponent::*)()>(&DelayedActionComponent::StartTicking),
         static_cast<void (DelayedActionComponent::*)(Ref<PropComponent>)>(&DelayedActionComponent::StartTicking),
         &DelayedActionComponent::CommitTickStart, &DelayedActionComponent::StopTicking)

}  // namespace Corvane::World
