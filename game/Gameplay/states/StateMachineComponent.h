#pragma once

#include <optional>

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/states/StateComponent.h"

namespace Corvane::World {

/// One position of a machine, such as "open": the state that leads there, and perhaps one that only shows the result.
/// That default state is what a new or restored prop starts in.
class StatePair : public Record {
 public:
  Ref<StateComponent> GetState() const { return _state; }
  Ref<StateComponent> GetState(bool normal) const { return normal ? _state : _defaultState; }
  Ref<StateComponent> GetDefaultState() const { return _defaultState; }
  Ref<StateComponent> GetDefaultOrNormal() const { return _defaultState ? _defaultState : _state; }
  /// Throws ArgumentNullError for none.
  bool Contains(Ref<StateComponent> state) const;

  bool operator==(const StatePair& other) const {
    return _state == other._state && _defaultState == other._defaultState;
  }

 private:
  Ref<StateComponent> _state;
  Ref<StateComponent> _defaultState;

  FIELDS(Record, _state, _defaultState)
};

/// Switches a prop between a few states: on and off, open and shut. It starts in the first pair, if that admits it, or
/// in the saved one.
class StateMachineComponent : public PropTag {
 public:
  /// After every entry. A handler may enter another state.
  Event<Ref<StateComponent>> OnStateChanged;

  const ReadOnlyList<StatePair>& GetAllStates() const { return _allStates; }
  /// Moves the first so many to the end, round and round. For a machine that hasn't begun.
  void RotateStates(int count);
  /// None until a state was entered: of a new prop, the first one's condition may refuse.
  Ref<StateComponent> GetCurrentState() const { return _currentState; }
  const std::string& GetCurrentStateName() const { return _currentState->GetName(); }
  const StatePair& GetCurrentStatePair() const { return _currentStatePair; }
  int GetCurrentStateIndex() const { return _currentStateIndex; }
  /// True for both states of the current pair.
  bool IsCurrentState(Ref<StateComponent> state) const { return _currentStatePair.Contains(state); }
  /// The first pair of which a state has that id.
  std::optional<StatePair> GetStateByID(const Text& stateID) const;
  /// The first whose object has that name, or none.
  Ref<StateComponent> FindStateByName(const std::string& name) const;
  /// Of its pair. Throws ArgumentError for a state of another machine.
  int GetStateIndex(Ref<StateComponent> state) const;

  /// False when its condition refuses, which a forced entry doesn't ask. The current state is left and entered again.
  bool EnterState(Ref<StateComponent> state) { return EnterState(state, false); }
  bool EnterState(Ref<StateComponent> state, bool force);
  /// These two ignore none, and can spare the current state.
  void EnterStateSafe(Ref<StateComponent> state, bool preventReenteringCurrentState);
  void EnterFirstEnterableStateSafe(const List<Ref<StateComponent>>& states, bool preventReenteringCurrentState);
  void ReEnterCurrentDefaultState();

  /// Round the list, past the pairs that refuse. The current one is entered again only when it is the only one.
  void EnterNextState() { TryEnterNextState(); }
  bool TryEnterNextState();
  bool TryEnterPreviousState();
  /// What those would enter, or none.
  Ref<StateComponent> FindNextEnterableState(bool reverseOrder) const;

  /// True when the current state has a transition for the data, also when its target refuses.
  bool TryEnterFirstViableTransition(const StateTransitionData& data);
  void EnterFirstViableTransition() { TryEnterFirstViableTransition({}); }
  void EnterFirstViableTransitionByEngineObject(Ref<Object> data) { TryEnterFirstViableTransition(data); }
  void EnterFirstViableTransitionByString(const std::string& data) { TryEnterFirstViableTransition(data); }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  virtual StatePair GetInitialState(Shared<SavedProp> savedProp);

 private:
  std::optional<StatePair> FindSavedState(Shared<SavedProp> savedProp) const;

  List<StatePair> _allStates;

  Ref<StateComponent> _currentState;
  StatePair _currentStatePair;
  int _currentStateIndex = 0;

  FIELDS(PropTag, _allStates)
};

}  // namespace Corvane::World
