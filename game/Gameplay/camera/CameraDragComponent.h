#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Curve.h"
#include "game/Gameplay/camera/DragComponent.h"

namespace Engine {
class BoxCollider;
}

namespace Corvane::World {

class WorldCameraAnimator;

/// With `AspectRatioLerp`, wider screens show a taller and shifted slice of the place.
ENUM(BoundsCalculationMode, Simple, AspectRatioLerp);

/// An item that is being pulled out of the builder's panel, in pixels.
struct BuilderUiDragInfo {
  bool IsDragActive = false;
  float ScreenPositionX = 0;
  float ScreenPositionXDelta = 0;
};

/// Scrolls the world's camera over a place: under a finger on the background, and by itself while a prop is carried to
/// the edge of the screen. The place's height fills the view.
class CameraDragComponent : public DragComponent {
 public:
  // The builder writes these. All are in pixels.
  float ScrollWidthInScreenSpace = 0;  // the screen's, until its size changes again
  float BuilderPanelLeftEdgeInScreenSpace = 0;
  bool ScrollIfPointerIsOffscreen = true;
  BuilderUiDragInfo ActiveBuilderUiDragInfo;

  /// Also gives the session its camera animator.
  void Initialize(Shared<GameplaySession> gameplaySession, Ref<Camera> worldCamera) override;
  float ScrollTo(float x) override;

  /// What the camera may show.
  Bounds GetBounds() const;
  /// The camera's height at that x, before anything is added.
  float GetBaselinePositionY(float x) const;
  Vector3 ClampVector3XPosition(Vector3 position, bool keepOutOfLockedPart) const;
  /// Into the view, less the margins at which props are dropped.
  Vector3 ClampToCameraFrustum(Vector3 position) const;
  Vector3 ClampToCameraFrustumWithOffset(Vector3 position, float side, float top, float bottom) const;

  /// While anyone asks for it, the camera neither scrolls nor coasts. One that is destroyed asks no more.
  void AddScrollBlockRequester(Ref<Component> requester);
  void RemoveScrollBlockRequester(Ref<Component> requester) { _scrollBlockRequesters.Remove(requester); }

  /// One frame of scrolling for something that is carried at that x of the screen, and last moved by that delta.
  void DragScroll(float activeDragXDelta, float activeDragScreenPositionX);
  /// Units a second: from 0 inside a band at the edge to the full speed at the edge, while the finger heads there.
  float GetCameraSpeed(float activeDragXDelta, float activeDragScreenPositionX) const;

 protected:
  void Update() override;
  float GetScrollSpeed() const override;
  Ref<Transform> GetTargetTransform() const override;
  bool CanBeginDrag(const Shared<TouchEventData>& touch) const override;
  void OnScreenSizeChanged() override;

 private:
  // In the builder, whose panel is on the right, that band is so much narrower and faster, and answers after a wait.
  static constexpr float BuilderRightBandFactor = 2.5f;
  static constexpr float BuilderScrollRightDelay = 0.2f;

  void MeasureScreen();
  bool IsScrollBlocked() const;
  void ScrollAtEdges();
  float TryDelayCameraScrollingInBuilderMode(float speed);

  Ref<BoxCollider> _baseCameraMovementArea;
  BoundsCalculationMode _boundsCalculationMode = BoundsCalculationMode::Simple;
  float _yOffsetFromBoundsCenter = 0;  // at the target aspect, like the next
  float _heightVariance = 0;
  float _baseAspectRatio = 4.0f / 3;
  float _targetAspectRatio = 7.0f / 3;
  bool _enableVerticalMovement = false;
  Curve _verticalMovementCurve;  // from x to what is added to the height

  Shared<WorldCameraAnimator> _animator;
  List<Ref<Component>> _scrollBlockRequesters;
  bool _areBoundsSmallerThanViewport = false;
  float _cameraDefaultPositionY = 0;
  std::optional<float> _builderModeScrollRightDelayTimer;

  FIELDS(DragComponent, _baseCameraMovementArea, _boundsCalculationMode, _yOffsetFromBoundsCenter, _heightVariance,
         _baseAspectRatio, _targetAspectRatio, _enableVerticalMovement, _verticalMovementCurve)
};

}  // namespace Corvane::World
