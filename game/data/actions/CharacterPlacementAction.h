#pragma once

#include "engine/assets/Asset.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/data/props/ParentVisualType.h"

namespace Corvane::World {

ENUM(CharacterActionPlacementType, InLeftHand, InRightHand, InParent, InArms);

/// An action with a prop in a hand or both arms, or in a place of some kind.
class CharacterPlacementAction : public CharacterActionBase {
 public:
  CharacterActionPlacementType GetPlacementType() const { return _placementType; }
  ReadOnlyList<ParentVisualType> GetVisualTypes() const { return _visualTypes; }

 protected:
  CharacterPlacementAction() = default;

 private:
  CharacterActionPlacementType _placementType = CharacterActionPlacementType::InLeftHand;
  List<ParentVisualType> _visualTypes;  // the places, for InParent

  FIELDS(CharacterActionBase, _placementType, _visualTypes)
};

/// Goes on until it is stopped.
class LoopingCharacterPlacementAction : public CharacterPlacementAction {
 public:
  bool HasExitTime() const { return _hasExitTime; }

 private:
  bool _hasExitTime = false;  // it runs once and ends by itself after all

  FIELDS(CharacterPlacementAction, _hasExitTime)
};

/// Lets go of the prop in the hand.
class PropReleaseCharacterAction : public CharacterPlacementAction {
 public:
  float GetReleaseTime() const { return _releaseTime; }

 private:
  float _releaseTime = 0;  // seconds after the start

  FIELDS(CharacterPlacementAction, _releaseTime)
};

/// Hops from square to square.
class HopscotchCharacterAction : public CharacterPlacementAction {
 public:
  float GetHopscotchStateMoveTimeBegin() const { return _hopscotchStateMoveTimeBegin; }
  void SetHopscotchStateMoveTimeBegin(float value) { _hopscotchStateMoveTimeBegin = value; }
  float GetHopscotchStateMoveTimeEnd() const { return _hopscotchStateMoveTimeEnd; }
  void SetHopscotchStateMoveTimeEnd(float value) { _hopscotchStateMoveTimeEnd = value; }

 private:
  // The part of the animation, from 0 to 1, in which the character moves.
  float _hopscotchStateMoveTimeBegin = 0;
  float _hopscotchStateMoveTimeEnd = 0;

  FIELDS(CharacterPlacementAction, _hopscotchStateMoveTimeBegin, _hopscotchStateMoveTimeEnd)
};

/// What a character can do on or with a prop, in the order in which it is offered.
class PropCharacterActionsConfig : public Asset {
 public:
  ReadOnlyList<Ref<CharacterPlacementAction>> GetActionOptions() const { return _actionOptions; }

 private:
  List<Ref<CharacterPlacementAction>> _actionOptions;

  FIELDS(Asset, _actionOptions)
};

}  // namespace Corvane::World
