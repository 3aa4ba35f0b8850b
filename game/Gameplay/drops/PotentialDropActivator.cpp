#include "game/Gameplay/drops/PotentialDropActivator.h"

#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

PotentialDropActivator::PotentialDropActivator(List<Ref<RaycastSource>> raycastSources, Ref<SceneObject> handlerObject,
                                               Ref<PropComponent> prop, RaycastTargetFilter raycastTargetFilter)
    : _raycastSources(raycastSources),
      _handlerObject(handlerObject),
      _prop(prop),
      _raycastTargetFilter(raycastTargetFilter ? raycastTargetFilter : &DefaultFilter) {
  if (!prop) ThrowArgumentNull("prop");
  if (!raycastSources) ThrowArgumentNull("raycastSources");
  _dragEnded = prop->GetMovableComponent()->OnDragEnded.Add(this, &PotentialDropActivator::EndPotentialDrop);
}

RaycastFilterResult PotentialDropActivator::DefaultFilter(Ref<PropComponent>, Ref<RaycastTarget> target) {
  return target->GetSurface() ? RaycastFilterResult::IgnoreTarget : RaycastFilterResult::None;
}

std::optional<RaycastSystemResult> PotentialDropActivator::FindPotentialDrop() const {
  if (_prop->IsDespawning()) return std::nullopt;
  return _prop->GetGameplaySession()->GetRaycastSystem()->Raycast(_raycastSources, _raycastTargetFilter);
}

Ref<PropParent> PotentialDropActivator::FindReceiver() const {
  const std::optional<RaycastSystemResult> drop = FindPotentialDrop();
  return drop ? drop->RaycastTarget->GetReceiver() : nullptr;
}

void PotentialDropActivator::TryBeginOrEndPotentialDrop() {
  const std::optional<RaycastSystemResult> drop = FindPotentialDrop();
  if (drop && _potentialDrop && drop->RaycastTarget == _potentialDrop->RaycastTarget) return;

  // A handler of the end may take the prop out of the finger's hold. What pours without being carried, as a tap, has
  // none.
  const Ref<MovableComponent> movable = _prop->GetMovableComponent();
  const bool wasCarried = movable->IsDragActive();
  EndPotentialDrop();
  if (!drop || !drop->RaycastTarget || (wasCarried && !movable->IsDragActive())) return;

  _potentialDrop = drop;
  _potentialDropStartPropPosition = _prop->GetTransform()->GetPosition();
  const Ref<PropComponent> targetProp = drop->RaycastTarget->GetProp();
  if (TellHandlers(&IPotentialDropHandler::HandlePotentialDropStarted, *drop)) {
    const Shared<GameEventBus> bus = _prop->GetGameplaySession()->GetGameEventBus();
    bus->OnPotentialDropStarted.Raise(_prop, targetProp, _potentialDropStartPropPosition);
  }
}

void PotentialDropActivator::EndPotentialDrop() {
  const std::optional<RaycastSystemResult> drop = std::exchange(_potentialDrop, std::nullopt);
  if (!drop || !_prop) return;

  const Ref<PropComponent> targetProp = drop->RaycastTarget ? drop->RaycastTarget->GetProp() : nullptr;
  if (TellHandlers(&IPotentialDropHandler::HandlePotentialDropEnded, *drop)) {
    const Shared<GameEventBus> bus = _prop->GetGameplaySession()->GetGameEventBus();
    bus->OnPotentialDropEnded.Raise(_prop, targetProp, _potentialDropStartPropPosition);
  }
}

bool PotentialDropActivator::TellHandlers(Hook hook, const RaycastSystemResult& drop) const {
  const Ref<RaycastTarget> target = drop.RaycastTarget;
  List<Ref<IPotentialDropHandler>> handlers =
      _prop->GetTags().GetTagsByInterface<IPotentialDropHandler>(_handlerObject);
  if (target) {
    handlers.AddRange(target->GetProp()->GetTags().GetTagsByInterface<IPotentialDropHandler>(target->GetOwner()));
  }

  for (Ref<IPotentialDropHandler> handler : handlers) ((*handler).*hook)(drop.RaycastSource, target);
  return !handlers.IsEmpty();
}

void PotentialDropActivatorComponent::OnInit(Shared<SavedProp>) {
  if (_raycastSources.IsEmpty()) _raycastSources = GetComponents<RaycastSource>();
  _potentialDropActivator = MakeShared<PotentialDropActivator>(_raycastSources, GetOwner(), GetProp());
}

void PotentialDropActivatorComponent::Disabled() {
  if (_potentialDropActivator) _potentialDropActivator->EndPotentialDrop();
}

void PotentialDropActivatorComponent::FixedUpdate() {
  if (!_potentialDropActivator || !GetProp()->GetMovableComponent()->IsDragActive()) return;
  if (_disabledWhenBuilderModeActive && GetGameplaySession()->IsBuilderModeActive()) return;
  _potentialDropActivator->TryBeginOrEndPotentialDrop();
}

REGISTER(PotentialDropActivatorComponent)

}  // namespace Corvane::World
