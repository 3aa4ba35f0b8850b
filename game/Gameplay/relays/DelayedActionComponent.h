#pragma once

#include <optional>

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Passes a call on after a while. Another start meanwhile begins the wait anew; nothing is queued.
class DelayedActionComponent : public PropTag {
 public:
  /// These two only when it can start.
  void StartTicking();
  void StartTicking(Ref<PropComponent> data);
  bool CanStartTicking() const;
  /// Without asking.
  void CommitTickStart();
  void StopTicking();

 protected:
  void OnDespawn() override { StopTicking(); }
  void Update() override;

 private:
  float _delayDuration = 0;  // seconds
  Shared<PropInteractionCondition> _tickStartCondition;
  AuthoredEvent<> _action;
  AuthoredEvent<Ref<PropComponent>> _actionWithData;  // after the other, if it was given a prop that is still there

  std::optional<double> _actionInvocationTime;  // while it ticks
  Ref<PropComponent> _data;

  FIELDS(PropTag, _delayDuration, _tickStartCondition, _action, _actionWithData)
};

}  // namespace Corvane::World
