#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Waits out a delay, then reports progress over a duration, once or in laps. It moves only when its owner ticks it.
class SimpleTimer {
 public:
  /// Once a run, after the delay.
  Event<> OnStart;
  /// The progress from 0 to 1 before the tick's time is added: the first tick reports 0.
  Event<float> OnUpdate;
  /// At the end of every lap.
  Event<> OnComplete;

  SimpleTimer() = default;
  // A copy would lose the handlers: a list holds its timers by Shared.
  SimpleTimer(const SimpleTimer&) = delete;
  SimpleTimer& operator=(const SimpleTimer&) = delete;

  /// Begins a fresh run; times are in seconds.
  void Start(float duration, bool loop) { Start(duration, 0, loop); }
  void Start(float duration, float delay, bool loop);
  void Stop() { _isPlaying = false; }
  bool IsPlaying() const { return _isPlaying; }

  /// The action runs once a run, not once a lap, when the progress reaches that point.
  void AddTimedEvent(float normalizedTime, std::function<void()> action);
  void ClearTimedEvents() { _timedEvents = {}; }

  void Update(float deltaTime);

 private:
  struct TimedEvent {
    std::function<void()> Action;
    float Time = 0;
    bool WasInvoked = false;
  };

  float GetProgress() const { return _timer * _oneOverDuration; }
  void OfferTimedEvents(float progress);
  void CompleteLap();

  float _delay = 0;
  float _timer = 0;  // seconds of this lap
  float _duration = 0;
  float _oneOverDuration = 0;
  bool _isPlaying = false;
  bool _loop = false;
  bool _wasOnStartInvoked = false;
  List<Shared<TimedEvent>> _timedEvents;
};

}  // namespace Corvane::World
