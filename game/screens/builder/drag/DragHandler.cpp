/*
 * Carries one option or prop at a time between the panel and the world. The drag may have a copy
 * in the UI, a prop in the world or both, and when both exist only the one on the current side is
 * active. HandleDrag first lets the config decide whether the finger has crossed over, switches
 * sides if so, and then moves what is shown. Each switch replaces the drag info as a whole.
 * EndDrag settles what becomes of the prop from where the drag began and where it ended.
 */
#include "game/screens/builder/drag/DragHandler.h"

#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/places/own-house/BuilderPainterComponent.h"
#include "game/screens/builder/BuilderOptionElement.h"
#include "game/screens/builder/BuilderUtils.h"
#include "game/screens/builder/drag/DragHandlerConfig.h"

namespace Corvane::World {

namespace {

/// A prop that comes out of the panel has no finger that the place knows, so it is told of one.
Shared<TouchEventData> MakePanelTouch(Vector2 position, Vector2 delta, Vector3 worldPosition) {
  const auto pointer = MakeShared<PointerData>(PointerData{.PointerId = -1, .Position = position, .Delta = delta});
  return MakeShared<TouchEventData>(pointer, worldPosition, nullptr, nullptr, List<Ref<ITouchHandler>>(), -1);
}

}  // namespace

// Coming and going

void DragHandler::StartDrag(const DragInfo& dragInfo) {
  // The previous drag is settled in full first, with its events, before anything of the new one
  // exists.
  EndDrag();
  if (dragInfo.GetDragState() == DragState::Ui) {
    // Only a copy that comes straight from its cell is animated. One that stands in for a prop
    // crossing into the panel appears at once.
    _currentDragInfo = DragInfo(dragInfo, InstantiateUiElement(dragInfo, true));
  } else if (dragInfo.GetDraggableWorldElement()) {
    _currentDragInfo = dragInfo;
  } else {
    // The earlier drag has ended by now, so a refused one leaves no drag active.
    throw NotSupportedError();
  }
}

void DragHandler::HandleDrag(Vector3 uiWorldPosition, Vector3 worldPosition, Vector2 screenPosition,
                             Vector2 screenPositionDelta) {
  if (!_currentDragInfo) return;

  GetCameraDragInfo() = {true, screenPosition.x, screenPositionDelta.x};
  // Has to come before UpdatePosition, which reads the drag info anew and so already places the
  // element of the new side.
  switch (_dragHandlerConfig->GetSwitchAction(*_currentDragInfo, screenPosition)) {
    case DraggableOptionSwitch::None:
      break;
    case DraggableOptionSwitch::FromUiToWorld:
      SwitchFromUiToWorld(worldPosition);
      break;
    case DraggableOptionSwitch::FromWorldToUi:
      SwitchFromWorldToUi();
      break;
  }
  UpdatePosition(uiWorldPosition, worldPosition, screenPosition, screenPositionDelta);
}

// Whoever hears of the end may end the drag too, or begin another: by then there is none.
void DragHandler::EndDrag() {
  if (!_currentDragInfo) return;

  const DragInfo drag = *std::exchange(_currentDragInfo, std::nullopt);
  GetCameraDragInfo().IsDragActive = false;
  // Destroyed whatever the outcome. After a drop in the world the copy still exists, only hidden.
  if (drag.GetDraggableUiElement()) Destroy(drag.GetDraggableUiElement()->GetOwner());

  const Ref<PropComponent> prop = drag.GetDraggableWorldElement();
  // A drag that began in the panel and didn't leave it has no prop, so it ends here without an
  // event.
  if (!prop || prop->IsDespawning()) return;

  const bool isFromPanel = drag.GetInitialDragState() == DragState::Ui;
  if (drag.GetDragState() == DragState::Ui) {
    // A prop that was picked up in the world isn't removed by dropping it on the panel: it goes
    // back, and no event is raised.
    if (!isFromPanel) return drag.PutBack();
    // Raised before the prop is despawned, so that listeners can still ask it for what they need.
    OnWorldElementDragEnded.RaiseThrough(Barrier, prop, DragResult::RemoveFromScene);
    _gameplaySession->GetPropLifeTimeUtils()->Despawn(prop);
    return;
  }
  // A prop that was merely moved within the world raises no event here, since nothing was added.
  if (isFromPanel) OnWorldElementDragEnded.RaiseThrough(Barrier, prop, DragResult::AddToScene);
  if (prop->GetMovableComponent()) prop->GetMovableComponent()->TryEndDrag(true);
}

// A colour was only tried, while furniture stays where it hangs.
void DragHandler::CancelDrag() {
  const Ref<PropComponent> prop = _currentDragInfo ? _currentDragInfo->GetDraggableWorldElement() : nullptr;
  // Done before EndDrag, which leaves a despawning prop alone: it removes the copy in the UI and
  // raises no result. Any other prop is treated as if it had been let go here.
  if (prop && prop->GetTag<BuilderPainterComponent>()) _gameplaySession->GetPropLifeTimeUtils()->Despawn(prop);
  EndDrag();
}

// Across the edge

void DragHandler::SwitchFromUiToWorld(Vector3 worldPosition) {
  // Copied, because the member is replaced below while the old values are still in use.
  const DragInfo drag = *_currentDragInfo;
  if (const Ref<PropComponent> prop = drag.GetDraggableWorldElement()) {
    // The prop was in the world earlier in this drag and is used again. It is placed before it is
    // shown, or it would appear for a moment where it left.
    SetInitialPosition(prop, worldPosition);
    prop->GetOwner()->SetActive(true);
    _currentDragInfo = DragInfo(drag, DragState::World);
  } else {
    _currentDragInfo = DragInfo(drag, InstantiateWorldElement(drag, worldPosition));
  }
  // Hidden and not destroyed, so that SwitchFromWorldToUi can bring it back. EndDrag destroys it.
  drag.GetDraggableUiElement()->GetOwner()->SetActive(false);
}

void DragHandler::SwitchFromWorldToUi() {
  const DragInfo drag = *_currentDragInfo;
  // The prop is kept while hidden. The way back finds it again instead of spawning a second one.
  drag.GetDraggableWorldElement()->GetOwner()->SetActive(false);
  if (drag.GetDraggableUiElement()) {
    drag.GetDraggableUiElement()->GetOwner()->SetActive(true);
    _currentDragInfo = DragInfo(drag, DragState::Ui);
  } else {
    // Reached when a drag that began in the world enters the panel for the first time. Later
    // crossings use the same copy again.
    _currentDragInfo = DragInfo(drag, InstantiateUiElement(drag, false));
  }
}

Ref<BuilderOptionElement> DragHandler::InstantiateUiElement(const DragInfo& dragInfo, bool animate) {
  OnInstantiatingDraggableUiElement.Raise(dragInfo.GetOptionDefinition());
  const Ref<BuilderOptionElement> element =
      Instantiate(dragInfo.GetUiPrefab(), _dragHandlerConfig->GetDraggableElementRoot());
  element->InitializeAsDraggableElement(_gameplaySession.Lock(), dragInfo.GetOptionDefinition());
  if (animate) element->PlaySpawnAnimation();
  return element;
}

Ref<PropComponent> DragHandler::InstantiateWorldElement(const DragInfo& dragInfo, Vector3 worldPosition) {
  // A painter goes when its drag ends. It joins no pool, where it could push out the oldest piece of furniture.
  const Ref<BuilderPaintingOption> paint = dragInfo.GetOptionDefinition().As<BuilderPaintingOption>();
  const Ref<PropComponent> prop = _gameplaySession->GetPropLifeTimeUtils()->Spawn(
      dragInfo.GetWorldPrefab(), false, nullptr, paint ? PropSpawnSource::None : PropSpawnSource::Builder);
  // Placed before the movable hears of the touch, so that its drag begins from the final starting
  // point.
  SetInitialPosition(prop, worldPosition);
  prop->SetParentSurface(_gameplaySession->GetMap()->GetDragParent());
  prop->SetOutlineEnabled(true);
  if (prop->GetMovableComponent()) {
    // Only the world position is handed in, so the finger's place on the screen is worked out from
    // it. The movable has to get this touch before the first OnDrag, which UpdatePosition sends
    // within the same HandleDrag.
    const Vector2 finger = _gameplaySession->GetWorldCamera()->WorldToScreenPoint(worldPosition);
    prop->GetMovableComponent()->OnPointerDown(MakePanelTouch(finger, {}, worldPosition));
  }

  // Null for furniture, which needs nothing more. What follows is for colours and patterns.
  if (!paint) return prop;
  const Ref<BuilderPainterComponent> painter = prop->GetTag<BuilderPainterComponent>();
  painter->Initialize(paint->GetSubcategory(), paint);
  // Passes the painter's event on as the handler's own, so listeners needn't subscribe to each new
  // painter.
  _previewTransitionStarted = painter->OnPreviewTransitionStarted.Add(
      this, [this](Ref<BuilderPainterComponent> from, Ref<BuilderPaintableSurfaceComponent> surface) {
        OnPainterPreviewTransitionStarted.Raise(from, surface);
      });
  return prop;
}

// Where they are

void DragHandler::SetInitialPosition(Ref<PropComponent> prop, Vector3 worldPosition) const {
  const Ref<MovableComponent> movable = prop->GetMovableComponent();
  const bool isSmall = movable && movable->GetDragOffsetCategory() == DragOffsetCategory::Small;
  // A small object gets a fixed offset from the settings. Any other is lowered by the height of
  // its middle, so that the finger holds it there: at y = 5 with a middle height of 1.5 it stands
  // at 3.5.
  const Vector2 offset = isSmall ? GameplaySettings::Current.MovableSettings.DragOffsetSmallObjects
                                 : Vector2(0, -prop->GetOrderableComponent()->GetMiddleHeight());
  prop->GetTransform()->SetPosition({Vector2(worldPosition) + offset, 0});
}

void DragHandler::UpdatePosition(Vector3 uiWorldPosition, Vector3 worldPosition, Vector2 screenPosition,
                                 Vector2 screenPositionDelta) {
  const DragInfo drag = *_currentDragInfo;
  const Ref<PropComponent> prop = drag.GetDraggableWorldElement();
  // Depends on where the drag began and not on where it is now: a prop from the panel hears of
  // each move even while it is hidden. One picked up in the world gets none from here.
  if (drag.GetInitialDragState() == DragState::Ui && prop && prop->GetMovableComponent()) {
    prop->GetMovableComponent()->OnDrag(MakePanelTouch(screenPosition, screenPositionDelta, worldPosition), false);
  }
  // The copy, if there is one, is hidden on this side and may keep its old place, as it is set
  // anew in the same call that shows it.
  if (drag.GetDragState() == DragState::World) return;

  const Ref<Transform> copy = drag.GetDraggableUiElement()->GetTransform();
  copy->SetPosition(uiWorldPosition + _dragHandlerConfig->GetDragOffset());
  copy->SetLocalScale(Vector3(GetDraggableElementScale(drag.GetDraggableUiElement(), screenPosition)));
}

/// As large as the prop at the panel's left edge, and as its cell at the right.
float DragHandler::GetDraggableElementScale(Ref<BuilderOptionElement> element, Vector2 screenPosition) const {
  // With a target scale of 0.5, a factor of 0 gives 1, 0.5 gives 0.75, and 1 or more gives 0.5.
  // Without the clamp the copy would go on shrinking past the edge.
  return Lerp(1, element->GetTargetPropScale(), Clamp01(_dragHandlerConfig->GetScaleFactor(screenPosition)));
}

// Questions

const DragInfo& DragHandler::GetCurrentDragInfo() const {
  if (!_currentDragInfo) throw InvalidOperationError("Drag not active");
  // The reference is to the member itself: it shows the new values after a switch and mustn't be
  // used once the drag has ended.
  return *_currentDragInfo;
}

bool DragHandler::DidCurrentDragStartFromUi() const {
  return _currentDragInfo && _currentDragInfo->GetInitialDragState() == DragState::Ui;
}

bool DragHandler::IsDragging(Ref<PropComponent> prop) const {
  // The test for null matters: a drag that hasn't left the panel has no prop either, and would
  // otherwise match.
  return _currentDragInfo && prop && _currentDragInfo->GetDraggableWorldElement() == prop;
}

std::optional<Vector3> DragHandler::GetDraggableUiElementPosition() const {
  // Empty on the world side even if a hidden copy exists, since its position is out of date there.
  if (!_currentDragInfo || _currentDragInfo->GetDragState() != DragState::Ui) return std::nullopt;
  return _currentDragInfo->GetDraggableUiElement()->GetTransform()->GetPosition();
}

BuilderUiDragInfo& DragHandler::GetCameraDragInfo() const {
  // Hands out the camera component's own record, so what HandleDrag and EndDrag write is in place
  // there at once.
  return _gameplaySession->GetMap()->GetCameraDragComponent()->ActiveBuilderUiDragInfo;
}

}  // namespace Corvane::World
