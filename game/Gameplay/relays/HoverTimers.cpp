/*
 * Turns the time that a carried prop hovers over a target into calls, by three kinds of clock: a
 * sum over several hovers, one unbroken hover, and a row of moments within one. The start and end
 * handlers set the state, and the update methods move the clocks and so bring on the calls. Only a
 * steady hover with a threshold of 0 acts straight from its start.
 */
#include "game/Gameplay/relays/HoverTimers.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"

namespace Corvane::World {

void CumulativeHoverTag::HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget> target) {
  // A return to the same target goes on from what is left: with a decay of 0.1, a hover of 1.5
  // seconds and a pause of 5 leave 1. A sum below 0, through decay or Spent, begins again at 0.
  if (_cumulativeTimer < 0 || target != _lastInteractingTarget) _cumulativeTimer = 0;
  _lastInteractingTarget = target;
  _isHovering = true;
}

void CumulativeHoverTag::UpdateCumulativeTimer() {
  if (!_lastInteractingTarget) return;  // nobody tells the end of a hover whose target has gone
  _cumulativeTimer += Clock::GetDeltaTime() * (_isHovering ? 1 : -_timerDecayRate);
  if (_cumulativeTimer <= _interactionDurationThreshold) return;

  // Set before the call, so that a hover which begins during Act keeps its fresh sum.
  _cumulativeTimer = Spent;
  Act(_lastInteractingTarget);
}

void SteadyHoverTag::HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget> target) {
  _interactingTarget = target;
  if (_interactionDurationThreshold == 0) return Act(target);
  _interactionDurationTimer.Start(_interactionDurationThreshold, /*loop=*/false);
}

void SteadyHoverTag::HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) {
  _interactingTarget = nullptr;
  _interactionDurationTimer.Stop();
}

void SteadyHoverTag::Update() { _interactionDurationTimer.Update(Clock::GetDeltaTime()); }

void TimedPotentialDropHandler::HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget>) {
  const Shared<TimedEvent> last = FindLastEvent();
  if (!last) return;

  const auto active = MakeShared<ActiveTimer>();
  active->Source = source;
  for (Shared<TimedEvent> timed : _timedEvents) {
    const auto raise = [timed, source] { timed->Event.Raise(source); };
    // The last event rides on completion, the others on fractions of its time: of events at 1, 2
    // and 4 seconds, the first two are added at 0.25 and 0.5. The test is for identity, so a
    // second event at 4 seconds is still added, at 1.
    if (timed == last) {
      active->Timer.OnComplete.Add(raise).Keep();
    } else {
      active->Timer.AddTimedEvent(InverseLerp(0, last->Time, timed->Time), raise);
    }
  }
  active->Timer.Start(last->Time, /*loop=*/false);
  _timers.Add(active);
  SetEnabled(true);
}

void TimedPotentialDropHandler::HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget>) {
  for (Shared<ActiveTimer> active : _timers.Backwards()) {
    // It stays in the list until the next LateUpdate, which drops what no longer plays.
    if (active->Source == source) return active->Timer.Stop();
  }
}

void TimedPotentialDropHandler::LateUpdate() {
  for (Shared<ActiveTimer> active : _timers.Backwards()) {
    if (active->Source && active->Timer.IsPlaying()) {
      active->Timer.Update(Clock::GetDeltaTime());
    } else {
      _timers.Remove(active);
    }
  }
}

auto TimedPotentialDropHandler::FindLastEvent() const -> Shared<TimedEvent> {
  Shared<TimedEvent> last;
  for (Shared<TimedEvent> timed : _timedEvents) {
    if (!last || timed->Time > last->Time) last = timed;
  }
  return last;
}

REGISTER(CumulativeHoverTag)
REGISTER(InteractionDurationComponent)
REGISTER(SteadyHoverTag)
REGISTER(TimedPotentialDropHandler::TimedEvent)
REGISTER(TimedPotentialDropHandler)

}  // namespace Corvane::World
