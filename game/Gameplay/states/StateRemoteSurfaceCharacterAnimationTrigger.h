#pragma once

#include <vector>

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class StateComponent;
class StateMachineComponent;

ENUM(AnimationParameterType, Bool, Int, Float, Trigger);

/// What a parameter of a character's animator is set to during one pair of a machine, and after it.
class StatePairIndexToAnimationParameter : public Record {
 public:
  int GetStatePairIndex() const { return _statePairIndex; }
  /// Both ignore a prop that is no character.
  void Play(Ref<PropComponent> prop) const { Apply(prop, true); }
  void Stop(Ref<PropComponent> prop) const { Apply(prop, false); }

 private:
  void Apply(Ref<PropComponent> prop, bool isEntering) const;

  int _statePairIndex = 0;
  std::string _animationParameterName;
  AnimationParameterType _animationParameterType = AnimationParameterType::Bool;
  bool _boolParameterEnterValue = false;
  int _intParameterEnterValue = 0;
  float _floatParameterEnterValue = 0;
  bool _boolParameterExitValue = false;
  int _intParameterExitValue = 0;
  float _floatParameterExitValue = 0;

  FIELDS(Record, _statePairIndex, _animationParameterName, _animationParameterType, _boolParameterEnterValue,
         _intParameterEnterValue, _floatParameterEnterValue, _boolParameterExitValue, _intParameterExitValue,
         _floatParameterExitValue)
};

/// Lets the state of its prop move the characters on surfaces of other props: a radio makes those on the dance floor
/// dance. It finds the surfaces by their tag ids, those of its own prop alone if it has any, once the map is there.
class StateRemoteSurfaceCharacterAnimationTrigger : public PropTag {
 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnDespawn() override { CleanupCollectedPropParents(); }

 private:
  void CollectPropParents();
  List<Ref<PropParent>> FindPropParents() const;
  void CleanupCollectedPropParents();
  void TryPlayAnimationsOnRemoteSurfaceChildren();
  /// False, and the last one stays, when the present pair has none.
  bool TrySetLastStatePairIndexToAnimationParameter();

  Ref<StateMachineComponent> _controlStateMachine;
  List<std::string> _targetPropParentTagIds;
  List<Shared<StatePairIndexToAnimationParameter>> _statePairToAnimationParameters;

  List<Ref<PropParent>> _collectedPropParents;
  std::vector<Connection> _surfaceEvents;
  Shared<StatePairIndexToAnimationParameter> _lastParameter;

  FIELDS(PropTag, _controlStateMachine, _targetPropParentTagIds, _statePairToAnimationParameters)
};

}  // namespace Corvane::World
