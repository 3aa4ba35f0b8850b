#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Engine {
class SceneObject;
}

namespace Corvane::World {

class BuilderOptionElement;
class CatalogEntry;
class PropComponent;

/// Over the panel a copy of the cell is shown, in the place the prop.
ENUM(DragState, Ui, World);
ENUM(DraggableOptionSwitch, None, FromUiToWorld, FromWorldToUi);

/// One drag between panel and place. Each step of it makes a new one.
class DragInfo {
 public:
  /// Out of the panel.
  DragInfo(Ref<SceneObject> worldPrefab, Ref<BuilderOptionElement> uiPrefab, Ref<CatalogEntry> optionDefinition);
  /// Of a prop that stands in the place.
  DragInfo(Ref<PropComponent> draggableWorldElement, Ref<BuilderOptionElement> uiPrefab);

  DragInfo(const DragInfo& dragInfo, World::DragState dragState);
  DragInfo(const DragInfo& dragInfo, Ref<BuilderOptionElement> draggableUiElement);
  DragInfo(const DragInfo& dragInfo, Ref<PropComponent> draggableWorldElement);

  /// What the prop is made of. None for one that stands in the place.
  Ref<SceneObject> GetWorldPrefab() const { return _worldPrefab; }
  Ref<BuilderOptionElement> GetUiPrefab() const { return _uiPrefab; }
  /// A prop, a colour or a pattern.
  Ref<CatalogEntry> GetOptionDefinition() const { return _optionDefinition; }
  World::DragState GetDragState() const { return _dragState; }
  World::DragState GetInitialDragState() const { return _initialDragState; }
  // Each is made once, when it is first needed; until then there is none.
  Ref<BuilderOptionElement> GetDraggableUiElement() const { return _draggableUiElement; }
  Ref<PropComponent> GetDraggableWorldElement() const { return _draggableWorldElement; }
  /// Lays a prop that stood in the place down where it was lifted.
  void PutBack() const;

 private:
  Ref<SceneObject> _worldPrefab;
  Ref<BuilderOptionElement> _uiPrefab;
  Ref<CatalogEntry> _optionDefinition;
  World::DragState _dragState;
  World::DragState _initialDragState;
  Ref<BuilderOptionElement> _draggableUiElement;
  Ref<PropComponent> _draggableWorldElement;
};

}  // namespace Corvane::World
