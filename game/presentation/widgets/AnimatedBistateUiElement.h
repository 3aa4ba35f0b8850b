#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class TimelineDirectorHelper;

/// Shows something as active or inactive, and plays a timeline on the way to each. A switch may be turned round at any
/// time. It ends when its timeline completes, so never within the call that began it.
class AnimatedBistateUiElement : public Component {
 public:
  MEMBER_ENUM(StateType, Inactive, SwitchingToActive, SwitchingToInactive, Active);

  /// With whether it goes to active, and whether it is animated.
  Event<bool, bool> OnTransitionStarted;
  Event<> OnTransitionInterrupted;
  /// With whether it is active now.
  Event<bool> OnTransitionEnded;

  static StateType ToStateType(bool value) { return value ? StateType::Active : StateType::Inactive; }

  /// `force` plays the switch also when it is in that state or on its way there.
  void SetActiveState(bool active, bool animate, bool force = false);
  /// For owners that use it before its object was active.
  void InitializeSafe();

  bool GetIsActive() const { return _state == StateType::Active; }
  bool GetIsInactive() const { return _state == StateType::Inactive; }
  bool GetIsActiveOrSwitchingToActive() const { return GetIsActive() || _state == StateType::SwitchingToActive; }
  bool GetIsInactiveOrSwitchingToInactive() const { return !GetIsActiveOrSwitchingToActive(); }
  /// `targetActive` is false unless it is switching.
  void GetSwitchingData(bool& isSwitching, bool& targetActive) const;

  // These only write the state: nothing plays, stops or is told.
  void SetActive() { _state = StateType::Active; }
  void SetSwitchingToActive() { _state = StateType::SwitchingToActive; }
  void SetSwitchingToInactive() { _state = StateType::SwitchingToInactive; }

  // These play whatever the state is, interrupt nothing, and don't tell of the start.
  void SwitchToActiveState(bool animate);
  void SwitchToInactiveState(bool animate);

  Ref<TimelineDirectorHelper> GetActiveStateHelper(bool animate) const;
  Ref<TimelineDirectorHelper> GetInactiveStateHelper(bool animate) const;

 protected:
  void Created() override { InitializeSafe(); }

 private:
  bool IsSwitching() const { return !GetIsActive() && !GetIsInactive(); }
  void EndWith(Ref<TimelineDirectorHelper> helper, bool active);
  void StartHelper(Ref<TimelineDirectorHelper> helper, bool plays);
  void InterruptHelper();

  Ref<TimelineDirectorHelper> _animatedActiveStateHelper;
  Ref<TimelineDirectorHelper> _instantActiveStateHelper;  // without one, the animated one shows its last frame
  Ref<TimelineDirectorHelper> _animatedInactiveStateHelper;
  Ref<TimelineDirectorHelper> _instantInactiveStateHelper;
  bool _defineInitiallyActive = false;
  bool _initiallyActive = false;

  bool _initialized = false;
  StateType _state = StateType::Inactive;
  Ref<TimelineDirectorHelper> _currentStateHelper;

  FIELDS(Component, _animatedActiveStateHelper, _instantActiveStateHelper, _animatedInactiveStateHelper,
         _instantInactiveStateHelper, _defineInitiallyActive, _initiallyActive)
};

}  // namespace Corvane::World
