// Tags that offer a machine the moves of their prop, as a ParentDragContext.

#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

/// When the prop is lifted, and when it is let go.
class DragEventTransitionTriggerComponent : public PropTag {
  void OnInit(Shared<SavedProp>) override {
    const Ref<MovableComponent> movable = GetProp()->GetMovableComponent();
    UntilDespawn(movable->OnDragBegan.Add(this, [this] { Offer(DragEventType::DragBegan); }));
    UntilDespawn(movable->OnPropMoveEnded.Add(this, [this] { Offer(DragEventType::DragEnded); }));
  }

  void Offer(DragEventType type) {
    _stateMachineComponent->TryEnterFirstViableTransition(ParentDragContext{type, GetProp()->GetParentSurface()});
  }

  Ref<StateMachineComponent> _stateMachineComponent;

  FIELDS(PropTag, _stateMachineComponent)
};

/// Whenever the prop gets another surface, by a finger or not.
class OnParentChangedTransitionTriggerComponent : public PropTag {
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(GetProp()->OnParentChanged.Add(this, &OnParentChangedTransitionTriggerComponent::Offer));
  }

  void Offer(Ref<PropParent> surface) {
    const Ref<MovableComponent> movable = GetProp()->GetMovableComponent();
    const DragEventType type = movable && movable->IsDragActive() ? DragEventType::DragBegan : DragEventType::DragEnded;
    _stateMachineComponent->TryEnterFirstViableTransition(ParentDragContext{type, surface});
  }

  Ref<StateMachineComponent> _stateMachineComponent;

  FIELDS(PropTag, _stateMachineComponent)
};

REGISTER(DragEventTransitionTriggerComponent)
REGISTER(OnParentChangedTransitionTriggerComponent)

}  // namespace Corvane::World
