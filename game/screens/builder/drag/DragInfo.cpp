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
      _draggableWorldElement(draggableWorldElement) {}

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
  _draggableWorldElement->GetOwner()->SetActive(true);
  const Ref<MovableComponent> movable = _draggableWorldElement->GetMovableComponent();
  movable->TryEndDrag(false);
  const Ref<PropParent> surface = movable->GetParentBeforeLastDragStarted();
  if (!surface || surface->GetProp()->IsDespawning()) return;  // it has come down where it was

  movable->StopAllMovement();
  movable->ApplyDefaultScale();
  movable->PutBack(/*animated=*/false);
}

}  // namespace Corvane::World
