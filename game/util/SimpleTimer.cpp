/*
 * Counts down a delay, then raises progress on each tick until the duration is reached, where a
 * lap is completed and the timer stops or goes round again. Handlers and timed actions run inside
 * Update, so they can change the timer while it is working.
 */
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

void SimpleTimer::Start(float duration, float delay, bool loop) {
  _loop = loop;
  _duration = duration;
  _oneOverDuration = 1 / duration;
  _delay = delay;
  _timer = 0;
  _wasOnStartInvoked = false;
  for (const Shared<TimedEvent>& event : _timedEvents) event->WasInvoked = false;
  _isPlaying = true;
}

void SimpleTimer::AddTimedEvent(float normalizedTime, std::function<void()> action) {
  _timedEvents.Add(MakeShared<TimedEvent>(std::move(action), normalizedTime));
}

void SimpleTimer::Update(float deltaTime) {
  if (!_isPlaying) return;
  if (_delay > 0) {
    // The tick that uses up the delay ends here too, and what it overshoots isn't carried into the
    // run.
    _delay -= deltaTime;
    return;
  }

  if (!_wasOnStartInvoked && OnStart.HasHandlers()) {
    // Marked only when there are handlers, so one added in the middle of a run is still called on
    // the next tick.
    _wasOnStartInvoked = true;
    OnStart.Raise();
  }

  if (_timer >= _duration) {
    CompleteLap();
  } else {
    const float progress = GetProgress();
    OnUpdate.Raise(progress);
    OfferTimedEvents(progress);
  }
  _timer += deltaTime;
}

// The handlers may start the timer again, with other settings.
void SimpleTimer::CompleteLap() {
  const bool loops = _loop;
  // Cleared before the handlers run; afterwards it would stop a run that one of them had just
  // started.
  if (!loops) _isPlaying = false;

  OnUpdate.Raise(1);
  OfferTimedEvents(GetProgress());
  OnComplete.Raise();
  // Keeps the overshoot, so laps don't drift: at 1.05 of a 1 second lap, the next begins from
  // 0.05.
  if (loops) _timer -= _duration;
}

void SimpleTimer::OfferTimedEvents(float progress) {
  // Each is held while it runs, for it may add others.
  for (Shared<TimedEvent> event : _timedEvents) {
    const bool isDue = !event->WasInvoked && progress >= event->Time;
    if (!isDue) continue;
    // Marked before the action, so that an action calling Start leaves the event open for the new
    // run.
    event->WasInvoked = true;
    if (event->Action) event->Action();
  }
}

}  // namespace Corvane::World
