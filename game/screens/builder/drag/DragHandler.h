#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "engine/math/Vector.h"
#include "game/screens/builder/drag/DragInfo.h"

namespace Corvane::World {

class BuilderPainterComponent;
class BuilderPaintableSurfaceComponent;
class DragHandlerConfig;
class GameplaySession;
struct BuilderUiDragInfo;

/// Carries one thing at a time across the panel's edge: a cell's copy over the panel, the prop itself in the place. Let
/// go in the place it stays. Over the panel it is gone if it came from there, and else back where it was lifted.
class DragHandler : public SharedObject {
 public:
  MEMBER_ENUM(DragResult, RemoveFromScene, AddToScene);

  Event<Ref<BuilderPainterComponent>, Ref<BuilderPaintableSurfaceComponent>> OnPainterPreviewTransitionStarted;
  /// Before the prop drops, or is despawned.
  Event<Ref<PropComponent>, DragResult> OnWorldElementDragEnded;
  Event<Ref<CatalogEntry>> OnInstantiatingDraggableUiElement;

  DragHandler(Ref<DragHandlerConfig> dragHandlerConfig, Weak<GameplaySession> gameplaySession)
      : _dragHandlerConfig(dragHandlerConfig), _gameplaySession(std::move(gameplaySession)) {}

  /// Ends the drag before it.
  void StartDrag(const DragInfo& dragInfo);
  void HandleDrag(Vector3 uiWorldPosition, Vector3 worldPosition, Vector2 screenPosition, Vector2 screenPositionDelta);
  void EndDrag();
  /// The game ends it, and not the player.
  void CancelDrag();

  /// Throws InvalidOperationError without one.
  const DragInfo& GetCurrentDragInfo() const;
  bool DidCurrentDragStartFromUi() const;
  bool IsDragging(Ref<PropComponent> prop) const;
  /// Of the copy, while it is shown.
  std::optional<Vector3> GetDraggableUiElementPosition() const;

 private:
  void SwitchFromUiToWorld(Vector3 worldPosition);
  void SwitchFromWorldToUi();
  Ref<BuilderOptionElement> InstantiateUiElement(const DragInfo& dragInfo, bool animate);
  Ref<PropComponent> InstantiateWorldElement(const DragInfo& dragInfo, Vector3 worldPosition);
  void SetInitialPosition(Ref<PropComponent> prop, Vector3 worldPosition) const;
  void UpdatePosition(Vector3 uiWorldPosition, Vector3 worldPosition, Vector2 screenPosition,
                      Vector2 screenPositionDelta);
  BuilderUiDragInfo& GetCameraDragInfo() const;
  float GetDraggableElementScale(Ref<BuilderOptionElement> element, Vector2 screenPosition) const;

  Ref<DragHandlerConfig> _dragHandlerConfig;
  Weak<GameplaySession> _gameplaySession;
  std::optional<DragInfo> _currentDragInfo;
  Connection _previewTransitionStarted;
};

}  // namespace Corvane::World
