#pragma once

#include "game/Gameplay/props/PropTag.h"

// Tags that answer what rests on their prop, or what that rests on. Where content names no machine, it is the one on
// the tag's own object.

namespace Corvane::World {

class StateComponent;
class StateMachineComponent;

/// One state from the first landing on a surface, another when the last prop has left it.
class OnChildLandedTransformerComponent : public PropTag {
 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  void HandleChildArrived(Ref<PropComponent> child);
  void HandleChildRemoved(Ref<PropComponent> child);
  void EnterUnlessCurrent(Ref<StateComponent> state) const;

  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _onState;
  Ref<StateComponent> _offState;
  Ref<PropParent> _surface;
  Shared<PropInteractionCondition> _condition;

  FIELDS(PropTag, _stateMachineComponent, _onState, _offState, _surface, _condition)
};

/// Makes calls when the player has put its prop down, with the prop that takes it. Other moves don't count.
class OnParentChangedComponent : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  void HandleMoveEnded(Ref<PropComponent> prop, Ref<PropParent> oldSurface, Ref<PropParent> newSurface);

  Shared<PropInteractionCondition> _condition;
  AuthoredEvent<Ref<PropComponent>> _onParentChanged;

  FIELDS(PropTag, _condition, _onParentChanged)
};

/// One state while its prop rests on a certain other, as a pan on the stove, and another elsewhere. It asks again when
/// its own load changes.
class OnParentedTransformerComponent : public PropTag {
 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  void HandleParentChanged(Ref<PropParent> surface);
  void HandleChildrenChanged();

  Ref<StateMachineComponent> _stateMachineComponent;
  Shared<PropInteractionCondition> _condition;
  AuthoredEvent<> _onStateChangeAction;
  Ref<StateComponent> _onParentedState;
  Ref<StateComponent> _onUnparentedState;

  FIELDS(PropTag, _stateMachineComponent, _condition, _onStateChangeAction, _onParentedState, _onUnparentedState)
};

}  // namespace Corvane::World
