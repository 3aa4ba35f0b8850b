/*
 * Scrolls a transform sideways under a finger and lets it coast after the last one lifts. The
 * touch handlers only set the goal, _targetLocalPositionX, and Update moves towards it through
 * ScrollTo, which keeps to the limits. While a finger is down FollowFinger runs; after that, Coast
 * runs for as long as _decelerationTimer is above 0. Initialize must come first, since it sets the
 * camera and the transform.
 */
#include "game/Gameplay/camera/DragComponent.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/Gameplay/touch/TouchEventData.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/ScreenManager.h"
#include "game/util/MiscUtils.h"

namespace Corvane::World {

void DragComponent::Initialize(Shared<GameplaySession> gameplaySession, Ref<Camera> worldCamera) {
  _gameplaySession = gameplaySession;
  _worldCamera = worldCamera;
  _targetTransform = _modifyTransform ? _modifyTransform : GetTargetTransform();
  if (!gameplaySession) return;

  // Picking up a prop takes the scroll away from the fingers. Their later OnPointerUp finds
  // nothing to remove, so there is no fling and no OnDragEnded.
  _propMoveStarted =
      gameplaySession->GetGameEventBus()->OnPropMoveStarted.Add(this, [this](const auto&) { _activeTouches.Clear(); });
}

// A derived class must override this unless _modifyTransform is set.
Ref<Transform> DragComponent::GetTargetTransform() const { throw NotImplementedError(); }

Vector2 DragComponent::GetFrustumWorldSize() const { return MiscUtils::GetWorldFrustumSize(_worldCamera); }

Vector2 DragComponent::GetSafeAreaSize() const { return MiscUtils::GetSafeAreaSize(_worldCamera); }

float DragComponent::GetSafeAreaHorizontalCenterOffset() const {
  return MiscUtils::GetSafeAreaHorizontalOffset(_worldCamera);
}

float DragComponent::ScrollTo(float x) {
  Vector3 position = _targetTransform->GetLocalPosition();
  // The locked part is not kept out here. The clamped x is returned so that FollowFinger can tell
  // how far it really got.
  position.x = ClampPositionX(x, false);
  _targetTransform->SetLocalPosition(position);
  return position.x;
}

float DragComponent::ClampPositionX(float x, bool keepOutOfLockedPart) const {
  // The limits may come in either order, and Clamp needs the lower one first.
  float low = std::min(GetMinX(), GetMaxX());
  float high = std::max(GetMinX(), GetMaxX());
  if (const Ref<MapComponent> map = keepOutOfLockedPart ? _gameplaySession->GetMap() : nullptr) {
    const std::optional<LockedPart> locked = map->GetLockedPart();
    const float halfView = GetFrustumWorldSize().x / 2;
    // The threshold bounds the view's edge, not its middle: with the left part locked up to 10 and
    // a view 8 wide, the middle stays at 14 or more.
    if (locked == LockedPart::Left) low = std::max(low, map->GetLockedPartXThreshold() + halfView);
    if (locked == LockedPart::Right) high = std::min(high, map->GetLockedPartXThreshold() - halfView);
  }
  return Clamp(x, low, high);
}

void DragComponent::SetClampMinMaxX(std::optional<float> min, std::optional<float> max, bool clampCurrentPosition) {
  _clampMinX = min;
  _clampMaxX = max;
  // Without this, a position outside the new limits stands until the next ScrollTo.
  if (clampCurrentPosition) ClampCurrentScrollPosition();
}

void DragComponent::SetContentWidth(float width) {
  _contentWidth = width;
  ClampCurrentScrollPosition();
}

void DragComponent::SetContentOffset(float offset) {
  _contentOffset = offset;
  ClampCurrentScrollPosition();
}

void DragComponent::OnPointerDown(Shared<TouchEventData> touch) {
  if (!CanBeginDrag(touch)) return;

  // A second finger keeps the first one's start, so Fling judges the whole gesture.
  if (!IsDragActive()) _dragStartPositionX = GetScrollPositionX();
  _activeTouches.Add(touch);
  StopWhereItIs();
  _speed = 0;
  _initialWorldPositionX = touch->GetInitialWorldPosition().x;
  _initialDeltaX = _targetTransform->GetPosition().x - _initialWorldPositionX;
}

void DragComponent::OnDrag(Shared<TouchEventData> touch) {
  // With several fingers down, the one added last steers.
  if (!IsDragActive() || touch != _activeTouches.Last()) return;

  const float fingerX = touch->GetCurrentWorldPosition().x;
  if (_inverseScrollDirection) {
    _targetLocalPositionX = fingerX + _initialDeltaX - GetTransform()->GetParent()->GetPosition().x;
  } else {
    // The finger is seen through the camera that it moves, so this is what is still to go.
    _targetLocalPositionX += _initialWorldPositionX - fingerX;
  }
  OnScroll.Raise();
}

void DragComponent::OnPointerUp(Shared<TouchEventData> touch) {
  if (!_activeTouches.Remove(touch)) return;
  if (!IsDragActive()) return Fling();

  // Another finger takes over. What the lifted one still had to go is dropped, so that the scroll
  // doesn't run on towards it.
  StopWhereItIs();
  // A finger that has rested meanwhile still tells the point that it had before the camera moved.
  _initialWorldPositionX = _worldCamera->ScreenToWorldPoint(_activeTouches.Last()->GetPosition()).x;
}

void DragComponent::StopWhereItIs() {
  _targetLocalPositionX = GetScrollPositionX();
  _decelerationTimer = 0;
}

void DragComponent::Fling() {
  const CameraSettings& settings = GameplaySettings::Current.CameraSettings;
  // The speed is what the last frame moved, not units a second, so StopDistance works as a factor:
  // 0.2 times 10 coasts 2 units.
  const float distance = _speed * settings.StopDistance;
  _dragEndPositionX = GetScrollPositionX();
  _targetLocalPositionX = _dragEndPositionX + distance;
  _decelerationDuration = settings.StopDuration;
  _decelerationTimer = Approximately(_dragEndPositionX, _targetLocalPositionX) ? 0 : _decelerationDuration;

  // A tap that moves nothing raises only OnDragEnded.
  if (!Approximately(_dragStartPositionX, _dragEndPositionX)) OnScrollEnded.Raise();
  OnDragEnded.Raise();
}

void DragComponent::Update() {
  if (IsDragActive()) {
    FollowFinger();
  } else if (_decelerationTimer > 0) {
    Coast();
  }
}

void DragComponent::FollowFinger() {
  const float before = GetScrollPositionX();
  // Goes a share of the remaining way: speed 10 and a frame of 0.02 s make a fifth, so 1 unit of
  // 5.
  const float after = ScrollTo(Lerp(before, _targetLocalPositionX, GetScrollSpeed() * Clock::GetDeltaTime()));
  if (Approximately(before, after)) _targetLocalPositionX = after;  // pulling past the end stores nothing up
  // Measured after clamping, so a finger that pulls against a limit leaves no speed for Fling.
  _speed = after - before;
}

void DragComponent::Coast() {
  const Curve& easing = ApplicationConfig::Instance()->GetGameplayConfig()->GetCameraConfig().GetDecelerationCurve();
  // The timer runs down, so progress runs up: with 0.5 s left of 2, the curve is read at 0.75. The
  // way is reckoned from the fixed start of the coast, so the curve alone shapes it.
  const float progress = easing.Evaluate(1 - _decelerationTimer / _decelerationDuration);
  ScrollTo(Lerp(_dragEndPositionX, _targetLocalPositionX, progress));
  _decelerationTimer -= Clock::GetDeltaTime();
}

void DragComponent::Enabled() {
  // Before Initialize there is no transform whose position could be read.
  if (IsInitialized()) StopWhereItIs();
  const Ref<ScreenManager> screens = PresentationSystem::Instance()->GetScreenManager();
  _screenSizeChanged = screens->OnScreenSizeChanged.Add(this, [this](int, int) {
    if (IsInitialized()) OnScreenSizeChanged();
  });
}

void DragComponent::Disabled() {
  _screenSizeChanged.Disconnect();
  // Touches are dropped without a fling, and the timer is cleared so that no old coast resumes on
  // enabling.
  _activeTouches.Clear();
  _decelerationTimer = 0;
}

REGISTER(DragComponent, &DragComponent::ScrollToLeft, &DragComponent::ScrollToRight)

}  // namespace Corvane::World
