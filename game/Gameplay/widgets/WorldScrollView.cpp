/*
 * Scrolls content by moving it up behind a mask while a finger drags. Initialize must come before
 * the first touch, as it sets the range and the prop through which the map's camera drag is
 * blocked. A touch starts the block, drags move the content within the range, and lifting that
 * finger or disabling the view ends it.
 */
#include "game/Gameplay/widgets/WorldScrollView.h"

#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/masking/MaskController.h"
#include "game/Gameplay/masking/MaskedBehaviour.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/widgets/PointerEventReceiver.h"

namespace Corvane::World {

void WorldScrollView::Initialize(float contentHeight, Ref<PropComponent> prop) {
  _prop = prop;
  const float viewportHeight = _viewportTop->GetLocalPosition().y - _viewportBottom->GetLocalPosition().y;
  // With marks at 2 and -3 the viewport is 5 high, so content of 8 can move up by 3. Content of 4
  // would give -1, which becomes 0 and leaves nothing to scroll.
  _maxYPosition = std::max(0.0f, contentHeight - viewportHeight);
  if (!_maskController->GetProp()) _maskController->JoinProp(prop);
  // Inactive ones are included so that rows shown later are masked too.
  _maskedBehaviour->AddRenderers(_content->GetComponentsInChildren<Renderer>(Inactive::Include));
  _maskedBehaviour->UpdateMaskedState();
}

void WorldScrollView::Enabled() {
  PointerEventSet& events = _pointerEventReceiver->Events;
  _pointerEvents = {events.OnPointerDown.Add(this, &WorldScrollView::HandlePointerDown),
                    events.OnDrag.Add(this, &WorldScrollView::HandleDrag),
                    events.OnPointerUp.Add(this, &WorldScrollView::HandlePointerUp)};
}

void WorldScrollView::Disabled() {
  _pointerEvents = {};
  StopScrolling();
}

void WorldScrollView::HandlePointerDown(Ref<PointerEventReceiver>, Shared<TouchEventData> touch) {
  _touch = touch;
  _dragStartContentLocalPositionY = _content->GetLocalPosition().y;
  StartScrolling();
}

void WorldScrollView::HandleDrag(Ref<PointerEventReceiver>, Shared<TouchEventData> touch) {
  if (!_isScrolling || touch != _touch) return;

  const float way = touch->GetCurrentWorldPosition().y - touch->GetInitialWorldPosition().y;
  // Measured from where the drag began, not from the last step: with a start of 1 and a maximum of
  // 3, a way of 4 gives 3, and the content leaves the end only once the way is below 2.
  _yPosition = ClampYPosition(_dragStartContentLocalPositionY + way);
  Vector3 position = _content->GetLocalPosition();
  position.y = _yPosition;
  _content->SetLocalPosition(position);
  OnValueChanged.Raise();
}

void WorldScrollView::HandlePointerUp(Ref<PointerEventReceiver>, Shared<TouchEventData> touch) {
  // An earlier finger that lifts must not end the scrolling of the latest one.
  if (touch == _touch) StopScrolling();
}

void WorldScrollView::StartScrolling() {
  _isScrolling = true;
  _prop->GetGameplaySession()->GetMap()->GetCameraDragComponent()->AddScrollBlockRequester(this);
}

void WorldScrollView::StopScrolling() {
  _touch = nullptr;
  // The exchange makes a second call do nothing, so the block is removed only if scrolling had
  // begun. Disabling can also come before Initialize, when there is no prop.
  if (!std::exchange(_isScrolling, false) || !_prop) return;
  _prop->GetGameplaySession()->GetMap()->GetCameraDragComponent()->RemoveScrollBlockRequester(this);
}

float WorldScrollView::ClampYPosition(float y) const { return Clamp(y, 0.0f, _maxYPosition); }

REGISTER(WorldScrollView)

}  // namespace Corvane::World
