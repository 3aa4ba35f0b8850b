#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/states/StateMachineComponent.h"

namespace Corvane::World {

class InteractionCondition;

/// Folds a prop that is a surface when it is spread out, such as a picnic blanket. What lies on it falls off.
class FoldableSurfaceStateSwitcherComponent : public PropTag {
 public:
  /// Content calls it when the prop is lifted.
  void HandleDragBegan();
  /// Also switches the surface off.
  void UnparentChildren();

 private:
  Ref<SceneObject> _propParentSceneObject;
  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _defaultUnfoldedState;
  Ref<StateComponent> _unfoldedState;
  Ref<StateComponent> _foldedState;

  FIELDS(PropTag, _propParentSceneObject, _stateMachineComponent, _defaultUnfoldedState, _unfoldedState, _foldedState)
};

/// Keeps a garment folded, but for when it hangs somewhere or is held over a hanger.
class WardrobePropStateSwitcherComponent : public PropTag, public IPotentialDropHandler {
 public:
  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  static bool LooksForHanger(Ref<RaycastSource> source);
  Ref<StateComponent> FindHangedDefaultState() const;
  bool IsDragged() const;
  void HandleParentChanged(Ref<PropParent> surface);
  void Fold();

  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _hangedDragStateComponent;  // over a hanger
  Ref<StateComponent> _hangedWardrobeStateComponent;
  Ref<StateComponent> _foldedState;
  Shared<InteractionCondition> _hangInteractionCondition;  // of a surface; without one it never hangs

  Ref<StateComponent> _hangedDefaultState;
  bool _firstParentChangeHandled = false;

  FIELDS(PropTag, _stateMachineComponent, _hangedDragStateComponent, _hangedWardrobeStateComponent, _foldedState,
         _hangInteractionCondition)
};

}  // namespace Corvane::World
