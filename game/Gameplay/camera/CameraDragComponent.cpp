/*
 * Scrolls the camera over the width of a map, by a finger on the background or by something
 * carried to the edge of the screen. Initialize takes the limits from the movement area and
 * creates the animator that ScrollTo hands positions to. In each frame Update lets the base class
 * scroll first; then ScrollAtEdges picks what is being dragged, GetCameraSpeed turns its place
 * into a speed, and DragScroll applies it. A blocked scroll stops both.
 */
#include "game/Gameplay/camera/CameraDragComponent.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/TouchEventData.h"

namespace Corvane::World {

void CameraDragComponent::Initialize(Shared<GameplaySession> gameplaySession, Ref<Camera> worldCamera) {
  // Must come first: the bounds below may need the aspect of the world camera, which the base
  // class is given here.
  DragComponent::Initialize(gameplaySession, worldCamera);
  // A street that changes its width comes here again, maybe while the animator moves the camera: that one stays.
  if (!_animator) _animator = MakeShared<WorldCameraAnimator>(worldCamera, this);
  gameplaySession->SetWorldCameraAnimator(_animator);

  const Bounds bounds = GetBounds();
  _cameraDefaultPositionY = bounds.Center.y;
  worldCamera->SetOrthographicSize(bounds.Extents.y);
  SetContentOffset(bounds.Center.x);
  SetContentWidth(2 * bounds.Extents.x);
  // Compares the content width with the view, so the width has to be set before.
  MeasureScreen();
}

void CameraDragComponent::MeasureScreen() {
  ScrollWidthInScreenSpace = Window::GetSize().x;
  // Half the height times two times the aspect is the width in view. With 5 and an aspect of 2
  // that is 20 units, so content of 18 leaves nothing to scroll.
  _areBoundsSmallerThanViewport = GetContentWidth() < 2 * GetBounds().Extents.y * GetWorldCamera()->GetAspect();
}

void CameraDragComponent::OnScreenSizeChanged() {
  MeasureScreen();
  DragComponent::OnScreenSizeChanged();
}

Bounds CameraDragComponent::GetBounds() const {
  Bounds bounds = _baseCameraMovementArea->GetBounds();
  if (_boundsCalculationMode == BoundsCalculationMode::AspectRatioLerp) {
    // Goes from 0 at the base aspect to 1 at the target aspect. Halfway, a variance of 2 adds 1 to
    // the height, which is 0.5 to the extent on each side.
    const float wideness = InverseLerp(_baseAspectRatio, _targetAspectRatio, GetWorldCamera()->GetAspect());
    bounds.Extents.y += _heightVariance * wideness / 2;
    bounds.Center.y += _yOffsetFromBoundsCenter * wideness;
  }
  return bounds;
}

Ref<Transform> CameraDragComponent::GetTargetTransform() const { return GetWorldCamera()->GetTransform(); }

float CameraDragComponent::GetScrollSpeed() const { return GameplaySettings::Current.CameraSettings.ScrollSpeed; }

float CameraDragComponent::ScrollTo(float x) {
  // What is carried stays before the line of a locked part, whichever finger scrolls. A view that is past it may only
  // go back.
  if (!GetGameplaySession()->GetActiveDrags().IsEmpty()) {
    const float from = GetScrollPositionX();
    const float allowed = ClampPositionX(x, true);
    // With a line at 12, a view at 10 that is asked for 15 stops at 12. A view already at 14 stays
    // there when asked for 15, but may go back to 13.
    x = Clamp(x, std::min(from, allowed), std::max(from, allowed));
  }
  _animator->SetPositionX(x);
  return ClampPositionX(x, false);
}

float CameraDragComponent::GetBaselinePositionY(float x) const {
  if (!_enableVerticalMovement) return _cameraDefaultPositionY;
  // The curve is read at the nearest allowed x, so a view pulled past the edge keeps the height it
  // has at the edge.
  return _cameraDefaultPositionY + _verticalMovementCurve.Evaluate(ClampPositionX(x, false));
}

Vector3 CameraDragComponent::ClampVector3XPosition(Vector3 position, bool keepOutOfLockedPart) const {
  return {ClampPositionX(position.x, keepOutOfLockedPart), position.y, position.z};
}

Vector3 CameraDragComponent::ClampToCameraFrustum(Vector3 position) const {
  const MovableSettings& settings = GameplaySettings::Current.MovableSettings;
  return ClampToCameraFrustumWithOffset(position, settings.DropOffsetFromScreenEdgeX,
                                        settings.DropOffsetFromScreenEdgeYTop,
                                        settings.DropOffsetFromScreenEdgeYBottom);
}

Vector3 CameraDragComponent::ClampToCameraFrustumWithOffset(Vector3 position, float side, float top,
                                                            float bottom) const {
  const Vector3 middle = GetWorldCamera()->GetTransform()->GetPosition();
  const Vector2 half = GetFrustumWorldSize() / 2.0f;
  // The offsets narrow the view: with the middle at 0, half a width of 10 and a side of 1, x stays
  // from -9 to 9.
  return {Clamp(position.x, middle.x - half.x + side, middle.x + half.x - side),
          Clamp(position.y, middle.y - half.y + bottom, middle.y + half.y - top), position.z};
}

void CameraDragComponent::AddScrollBlockRequester(Ref<Component> requester) {
  if (!_scrollBlockRequesters.Contains(requester)) _scrollBlockRequesters.Add(requester);
}

bool CameraDragComponent::IsScrollBlocked() const {
  // A requester whose reference has become empty drops out here, so it cannot block the scrolling
  // for ever.
  _scrollBlockRequesters.RemoveAll([](const Ref<Component>& requester) { return !requester; });
  return !_scrollBlockRequesters.IsEmpty();
}

bool CameraDragComponent::CanBeginDrag(const Shared<TouchEventData>& touch) const {
  // A finger that may yet lift a prop is kept from scrolling as well.
  return IsDragEnabled() && !_areBoundsSmallerThanViewport && !IsScrollBlocked() &&
         !GetGameplaySession()->GetPotentialDragIds().Contains(touch->GetPointerId());
}

void CameraDragComponent::Update() {
  if (!IsInitialized() || IsScrollBlocked()) return;

  DragComponent::Update();
  if (!_areBoundsSmallerThanViewport) ScrollAtEdges();
}

/// The prop that was lifted first leads.
void CameraDragComponent::ScrollAtEdges() {
  const Shared<GameplaySession> session = GetGameplaySession();
  if (!session->GetActiveDrags().IsEmpty()) {
    const Ref<MovableComponent> carried = session->GetActiveDrags().First();
    if (const std::optional<Vector2> finger = carried->GetActiveDragScreenPosition()) {
      // The offset can carry the point past the screen; the clamp limits the speed to that at the
      // very edge.
      const float x = finger->x + carried->GetActiveDragScreenOffset().value_or(0);
      DragScroll(carried->GetActiveDragXDelta(), Clamp(x, 0, ScrollWidthInScreenSpace));
    }
  } else if (session->IsBuilderModeActive() && ActiveBuilderUiDragInfo.IsDragActive) {
    DragScroll(ActiveBuilderUiDragInfo.ScreenPositionXDelta, ActiveBuilderUiDragInfo.ScreenPositionX);
  }
}

void CameraDragComponent::DragScroll(float activeDragXDelta, float activeDragScreenPositionX) {
  const float speed = TryDelayCameraScrollingInBuilderMode(GetCameraSpeed(activeDragXDelta, activeDragScreenPositionX));
  ScrollTo(GetScrollPositionX() + speed * Clock::GetDeltaTime());
}

// The speed grows with the depth in a band at the edge, and is 0 unless the drag also moves
// towards that edge. On a width of 1000 with an area size of 0.1, the left band is 100 wide: x =
// 25 is 75 deep and gives -0.75 of the area speed.
float CameraDragComponent::GetCameraSpeed(float delta, float x) const {
  const CameraSettings& settings = GameplaySettings::Current.CameraSettings;
  const float band = ScrollWidthInScreenSpace * settings.SideDragAreaSize;
  const auto speedAt = [&](float pixelsIntoBand) { return pixelsIntoBand / band * settings.SideDragAreaSpeed; };
  if (x < band) return delta < 0 ? -speedAt(band - x) : 0;
  if (delta <= 0) return 0;

  const bool isBuilding = GetGameplaySession()->IsBuilderModeActive();
  const float factor = isBuilding ? BuilderRightBandFactor : 1;
  const float right = ScrollWidthInScreenSpace - band / factor;
  // The factor changes the width of the band but not the speed at its outer edge. With a factor of
  // 2 the band is 50 wide, and 25 into it gives 2 * 25 / 100, half the speed.
  if (x > right) return factor * speedAt(x - right);

  // While building, a second band ends at the left edge of the panel. With that edge at 700 and a
  // band of 100, x = 650 gives half the speed.
  const float beforePanel = BuilderPanelLeftEdgeInScreenSpace - settings.SideDragAreaSize * Window::GetSize().x;
  const bool isAtPanel = x > beforePanel && (ScrollIfPointerIsOffscreen || x < BuilderPanelLeftEdgeInScreenSpace);
  return isBuilding && isAtPanel ? speedAt(x - beforePanel) : 0;
}

// Holds back only scrolling to the right while building. Any call with a speed of 0 or less starts
// the wait afresh.
float CameraDragComponent::TryDelayCameraScrollingInBuilderMode(float speed) {
  if (!GetGameplaySession()->IsBuilderModeActive()) return speed;

  std::optional<float>& waited = _builderModeScrollRightDelayTimer;
  if (speed <= 0) {
    waited.reset();
    return speed;
  }
  // The first call counts as 0, not as a frame. With a delay of 0.5 and frames of 0.25 seconds,
  // the third call in a row is the first to scroll.
  waited = waited ? *waited + Clock::GetDeltaTime() : 0;
  return *waited < BuilderScrollRightDelay ? 0 : speed;
}

REGISTER(CameraDragComponent)

}  // namespace Corvane::World
