#include "game/screens/builder/drag/DragInfo.h"

#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/screens/builder/BuilderOptionElement.h"

namespace Corvane::World {

DragInfo::DragInfo(Ref<SceneObject> worldPrefab, Ref<BuilderOptionElement> uiPrefab, Ref<CatalogEntry> optionDefinition)
    : _worldPrefab(worldPrefab),
      _uiPrefab(uiPrefab),
      _optionDefinition(optionDefinition),
      _dragState(World::DragState::Ui),
      _initialDragState(World::DragState::Ui) {
  if (!optionDefinition) ThrowArgumentNull("optionDefinition");
}

DragInfo::DragInfo(Ref<PropComponent> draggableWorldElement, Ref<BuilderOptionElement> uiPrefab)
    : _uiPrefab(uiPrefab),
      _optionDefinition(draggableWorldElement->GetPropCatalogEntry()),
      _dragState(World::DragState::World),
      _initialDragState(World::DragState::World),
      _draggableWorldElement(draggableWorldElement),
      _surface(draggableWorldElement->GetMovableComponent()->GetParentBeforeLastDragStarted()),
      _attachPoint(draggableWorldElement->GetCurrentAttachPoint()) {
  const Vector3 position = draggableWorldElement->GetTransform()->GetPosition();
  if (_surface) _localPosition = _surface->GetTransform()->InverseTransformPoint(position);
}

DragInfo::DragInfo(const DragInfo& dragInfo, World::DragState dragState) : DragInfo(dragInfo) {
  _dragState = dragState;
}

DragInfo::DragInfo(const DragInfo& dragInfo, Ref<BuilderOptionElement> draggableUiElement)
    : DragInfo(dragInfo, World::DragState::Ui) {
  _draggableUiElement = draggableUiElement;
}

DragInfo::DragInfo(const DragInfo& dragInfo, Ref<PropComponent> draggableWorldElement)
    : DragInfo(dragInfo, World::DragState::World) {
  _draggableWorldElement = draggableWorldElement;
}

void DragInfo::PutBack() const {
  const Ref<PropComponent> prop = _draggableWorldElement;
  prop->GetOwner()->SetActive(true);
  prop->GetMovableComponent()->TryEndDrag(false);
  if (!_surface || _surface->GetProp()->IsDespawning()) return;  // it has come down where it was

  prop->GetMovableComponent()->StopAllMovement();
  prop->GetMovableComponent()->ApplyDefaultScale();
  prop->SetCurrentAttachPoint(_attachPoint);
  _surface->ForceAddChild(prop, _surface->GetTransform()->TransformPoint(_localPosition), /*animate=*/false);
}

}  // namespace Corvane::World
