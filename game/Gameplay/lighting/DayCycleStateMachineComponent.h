#pragma once

#include "game/Gameplay/states/StateMachineComponent.h"

namespace Corvane::World {

/// Also the place of its pair in the machine.
ENUM(DayCycle, Day, Night);

/// Switches a place between day and night; the timelines of its states move the light. A place has at most one.
class DayCycleStateMachineComponent : public StateMachineComponent {
 public:
  /// That of the present place; one without a machine has no night. It holds from place to place, and isn't saved: the
  /// game always starts by day.
  static DayCycle GetCurrentCycle() { return s_instance ? s_currentCycle : DayCycle::Day; }
  static void SetCurrentCycle(DayCycle cycle) { s_currentCycle = cycle; }

  /// The lighting interpolation of the present place: 0 is night, 1 is day. Without a machine it stays 0.
  static float GetCurrentTimeOfDay();
  static void UpdateTimeOfDay(float timeOfDay);

  static void Reset();

  /// Since the place was last left, which counts as by day before the first visit.
  bool HasTimePassed() const { return _hasTimePassed; }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;
  StatePair GetInitialState(Shared<SavedProp> savedProp) override;

 private:
  static inline DayCycle s_currentCycle = DayCycle::Day;
  static inline Ref<DayCycleStateMachineComponent> s_instance;

  bool _hasTimePassed = false;

  FIELDS(StateMachineComponent)
};

/// On each state of that machine: notes the cycle, and reports when the player has changed it.
class DayCycleStateBehaviour : public PropTag {
 protected:
  void Created() override;

 private:
  void HandleStateEntered(Ref<StateComponent> stateComponent);

  Ref<StateComponent> _stateComponent;
  DayCycle _dayCycle = DayCycle::Day;
  Ref<DayCycleStateMachineComponent> _stateMachine;
  AuthoredEvent<> _onFoundChanged;  // the place was left at another time of day

  Connection _entered;

  FIELDS(PropTag, _stateComponent, _dayCycle, _stateMachine, _onFoundChanged)
};

}  // namespace Corvane::World
