#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

/// Base of the tags that act when the hovers over one target add up to enough, as in scrubbing. The sum fades slowly in
/// the pauses.
class CumulativeHoverTag : public PropTag, public IPotentialDropHandler {
 public:
  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override { _isHovering = false; }

 protected:
  /// For each step of the clock that the tag goes by.
  void UpdateCumulativeTimer();
  virtual void Act(Ref<RaycastTarget> target) = 0;

 private:
  /// What the sum drops to when it has acted, so that it takes a new hover to act again.
  static constexpr float Spent = -10000;

  float _interactionDurationThreshold = 0;  // seconds
  float _timerDecayRate = 0.1f;             // seconds lost in each second of a pause

  Ref<RaycastTarget> _lastInteractingTarget;
  bool _isHovering = false;
  float _cumulativeTimer = 0;

  FIELDS(PropTag, _interactionDurationThreshold, _timerDecayRate)
};

/// Makes the calls that content sets.
class InteractionDurationComponent : public CumulativeHoverTag {
 protected:
  void FixedUpdate() override { UpdateCumulativeTimer(); }
  void Act(Ref<RaycastTarget> target) override { _action.Raise(target->GetProp()); }

 private:
  AuthoredEvent<Ref<PropComponent>> _action;  // with the target's prop

  FIELDS(CumulativeHoverTag, _action)
};

/// Base of the tags that act when one hover has lasted long enough. The next begins the wait anew.
class SteadyHoverTag : public PropTag, public IPotentialDropHandler {
 public:
  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;

 protected:
  SteadyHoverTag() = default;

  void Created() override { _interactionDurationTimer.OnComplete.Add(this, &SteadyHoverTag::TryAct).Keep(); }
  void Update() override;
  virtual void Act(Ref<RaycastTarget> target) = 0;

 private:
  /// Nobody tells the end of a hover whose target has gone.
  void TryAct() {
    if (_interactingTarget) Act(_interactingTarget);
  }

  float _interactionDurationThreshold = 0;  // seconds

  Ref<RaycastTarget> _interactingTarget;
  SimpleTimer _interactionDurationTimer;

  FIELDS(PropTag, _interactionDurationThreshold)
};

/// Makes calls at certain times of an unbroken hover. Each carried prop has a clock of its own.
class TimedPotentialDropHandler : public PropTag, public IPotentialDropHandler {
 public:
  class TimedEvent : public Record {
   public:
    float Time = 0;  // seconds
    AuthoredEvent<Ref<RaycastSource>> Event;

    FIELDS(Record, Time, Event)
  };

  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;

 protected:
  void OnDespawn() override { _timers.Clear(); }
  void LateUpdate() override;

 private:
  struct ActiveTimer {
    Ref<RaycastSource> Source;
    SimpleTimer Timer;
  };

  /// Of several that are as late, the first.
  Shared<TimedEvent> FindLastEvent() const;

  List<Shared<TimedEvent>> _timedEvents;

  List<Shared<ActiveTimer>> _timers;

  FIELDS(PropTag, _timedEvents)
};

}  // namespace Corvane::World
