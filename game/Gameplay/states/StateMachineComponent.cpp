/*
 * Keeps a prop in one state out of a list of pairs, and restores it from the save by state id.
 * Each way of changing state ends in EnterState, which keeps the current state, its pair and its
 * index in step. The searching methods ask the conditions themselves and then force the entry, so
 * that a condition isn't asked twice. A pair counts as one position: its index and IsCurrentState
 * hold for both of its states.
 */
#include "game/Gameplay/states/StateMachineComponent.h"

#include <algorithm>

#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

bool StatePair::Contains(Ref<StateComponent> state) const {
  if (!state) ThrowArgumentNull("state");
  // An empty state would otherwise match each pair that has no default state.
  return state == _state || state == _defaultState;
}

void StateMachineComponent::RotateStates(int count) {
  auto& pairs = _allStates.Items();
  // Of 12 pairs, a count of 14 moves 14 % 12 = 2 to the end. An empty list is left out, since the
  // remainder by zero is undefined. The count mustn't be negative, as it is converted to the
  // unsigned type of the size.
  if (!pairs.empty()) std::ranges::rotate(pairs, pairs.begin() + count % pairs.size());
}

// A saved state had been entered rightly, and what its condition asks for, such as children, may still be to come.
void StateMachineComponent::OnInit(Shared<SavedProp> savedProp) {
  EnterState(GetInitialState(savedProp).GetDefaultOrNormal(), /*force=*/FindSavedState(savedProp).has_value());
}

StatePair StateMachineComponent::GetInitialState(Shared<SavedProp> savedProp) {
  return FindSavedState(savedProp).value_or(_allStates.First());
}

std::optional<StatePair> StateMachineComponent::FindSavedState(Shared<SavedProp> savedProp) const {
  if (!savedProp || !savedProp->StateMachines) return std::nullopt;
  const Shared<SavedStateMachineTag> saved = savedProp->StateMachines.GetOrDefault(GetTagId());
  // An id that no pair has counts as nothing saved: the prop then starts in the first pair, and
  // its condition is asked.
  return saved ? GetStateByID(saved->StateID) : std::nullopt;
}

void StateMachineComponent::OnSave(Shared<SavedProp> savedProp) {
  if (_currentState) savedProp->StateMachines.Set(GetTagId(), MakeShared<SavedStateMachineTag>(_currentState->GetID()));
}

std::optional<StatePair> StateMachineComponent::GetStateByID(const Text& stateID) const {
  // An empty saved id matches no state, and a pair may lack its default state.
  const auto hasId = [&](Ref<StateComponent> state) { return stateID && state && state->GetID() == *stateID; };
  for (const StatePair& pair : _allStates) {
    if (hasId(pair.GetState()) || hasId(pair.GetDefaultState())) return pair;
  }
  return std::nullopt;
}

Ref<StateComponent> StateMachineComponent::FindStateByName(const std::string& name) const {
  for (const StatePair& pair : _allStates) {
    for (const auto& state : {pair.GetState(), pair.GetDefaultState()}) {
      if (state && state->GetName() == name) return state;
    }
  }
  return nullptr;
}

int StateMachineComponent::GetStateIndex(Ref<StateComponent> state) const {
  // Searched from the end, so a state that stands in several pairs belongs to the last of them.
  // GetStateByID takes the first.
  for (int i = _allStates.Count() - 1; i >= 0; --i) {
    if (_allStates[i].Contains(state)) return i;
  }
  throw ArgumentError("Unable to get state index for state: " + state->GetName());
}

bool StateMachineComponent::EnterState(Ref<StateComponent> state, bool force) {
  if (!state) ThrowArgumentNull("state");
  if (!force && !state->CanEnter()) return false;
  // Looked up before anything changes: a state of another machine throws here, while the old state
  // is still entered.
  const int index = GetStateIndex(state);

  if (_currentState) _currentState->OnExit();
  state->OnEnter();
  if (GetProp()) GetProp()->SetLastInteraction(state->GetName());
  _currentState = state;
  _currentStatePair = _allStates[index];
  _currentStateIndex = index;
  // Comes last, so that handlers find the new state, pair and index. If one of them enters a
  // further state, nothing here overwrites it afterwards.
  OnStateChanged.Raise(state);
  return true;
}

void StateMachineComponent::EnterStateSafe(Ref<StateComponent> state, bool preventReenteringCurrentState) {
  if (state && !(preventReenteringCurrentState && IsCurrentState(state))) EnterState(state);
}

void StateMachineComponent::EnterFirstEnterableStateSafe(const List<Ref<StateComponent>>& states,
                                                         bool preventReenteringCurrentState) {
  for (Ref<StateComponent> state : states) {
    if (!state || !state->CanEnter()) continue;
    // The first state that admits entry ends the search even if it is spared. With "open" current
    // and first in the list, a later "shut" isn't tried.
    if (!(preventReenteringCurrentState && IsCurrentState(state))) EnterState(state, true);
    return;
  }
}

// A pair without a default state gives none here, and nothing happens.
void StateMachineComponent::ReEnterCurrentDefaultState() { EnterStateSafe(_currentStatePair.GetDefaultState(), false); }

Ref<StateComponent> StateMachineComponent::FindNextEnterableState(bool reverseOrder) const {
  const int count = _allStates.Count();
  // Leaves out the current pair unless it is alone. Of 4 pairs with 1 current, the order is 2, 3,
  // 0, and in reverse 0, 3, 2. An empty list gives -1, so the loop never runs.
  const int candidates = count == 1 ? 1 : count - 1;
  for (int step = 1; step <= candidates; ++step) {
    const int index = (_currentStateIndex + (reverseOrder ? count - step : step)) % count;
    if (const Ref<StateComponent> state = _allStates[index].GetState(); state->CanEnter()) return state;
  }
  return nullptr;
}

bool StateMachineComponent::TryEnterNextState() {
  const Ref<StateComponent> state = FindNextEnterableState(false);
  return state && EnterState(state, true);
}

bool StateMachineComponent::TryEnterPreviousState() {
  const Ref<StateComponent> state = FindNextEnterableState(true);
  return state && EnterState(state, true);
}

bool StateMachineComponent::TryEnterFirstViableTransition(const StateTransitionData& data) {
  Ref<StateComponent> destination;
  if (!_currentState || !_currentState->TryGetTransition(data, destination)) return false;
  // Not forced, so the target's own condition still has its say. A transition without a target
  // throws here.
  EnterState(destination);
  return true;
}

REGISTER(StatePair)
REGISTER(StateMachineComponent,
         static_cast<bool (StateMachineComponent::*)(Ref<StateComponent>)>(&StateMachineComponent::EnterState),
         static_cast<bool (StateMachineComponent::*)(Ref<StateComponent>, bool)>(&StateMachineComponent::EnterState),
         &StateMachineComponent::EnterNextState, &StateMachineComponent::TryEnterPreviousState,
         &StateMachineComponent::ReEnterCurrentDefaultState, &StateMachineComponent::EnterFirstViableTransition,
         &StateMachineComponent::EnterFirstViableTransitionByEngineObject,
         &StateMachineComponent::EnterFirstViableTransitionByString)

}  // namespace Corvane::World
