#pragma once

#include <functional>
#include <optional>

#include "engine/core/DateTime.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/FingerClaim.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

class AudioEventData;
class MovableConfig;
class RaycastSource;
class SurfaceAttachPointComponent;
class TransformTweenerComponent;
class TweenBase;

/// Who moves a prop: the player in play, or whoever furnishes, in the builder or the level editor.
FLAGS_ENUM(UserType, User = 1, GameDesigner = 2);
FLAGS_ENUM(MovableAxisConstraint, None = 0, X = 1, Y = 2);
/// A small prop rises to above the finger; any other stays where it was grasped.
ENUM(DragOffsetCategory, Small, None);

/// Lets a finger lift its prop, by moving or by holding still, and carry it about. On release the prop's
/// GravityComponent takes over. It is enabled whenever the prop may be moved, and the last finger on it steers.
class MovableComponent : public PropTag, public ITouchHandler {
 public:
  /// It hangs on the map's drag parent by now.
  Event<> OnDragBegan;
  /// It is let go, and has no new surface yet.
  Event<> OnDragEnded;
  /// It has its new surface, and begins to fall.
  Event<> OnPropMoveEnded;

  /// The sounds and curves of all props: lifted, put down, landing.
  static const MovableConfig& GetConfig();

  UserType GetMovableBy() const { return _movableBy; }
  bool IsMovableByUser() const { return HasFlag(_movableBy, UserType::User); }
  /// Whether it may be moved in the present mode.
  bool IsMovableProp() const;
  DragOffsetCategory GetDragOffsetCategory() const { return _dragOffsetCategory; }
  bool GetUseCameraDragXOffset() const { return _useCameraDragXOffset; }

  // The drag

  bool IsDragActive() const { return _isDragActive; }
  bool IsCarriedBy(int pointerId) const { return _isDragActive && pointerId == GetPointerId(); }
  /// Of the last finger that went down on it, also once that has lifted.
  Shared<TouchEventData> GetTouch() const { return _touch; }
  /// Only while the last finger that went down on it may still drag.
  void TryBeginDrag(Vector2 touchPosition, bool animatePickup);
  /// Drops it. False when it wasn't being carried.
  bool TryEndDrag(bool animated);
  Ref<PropParent> GetParentBeforeLastDragStarted() const { return _before.Surface; }
  /// Lays it down there again, just as it lay.
  void PutBack(bool animated);
  /// Whether it may come to rest on that prop: in the builder, furniture stands on the map only.
  bool CanAttachToProp(Ref<PropComponent> potentialParent) const;
  /// The builder's panel takes what can be had again, and what allows it here. All else stops beside it.
  void LetOntoPanel() { _isLetOntoPanel = true; }

  /// For scrolling at the screen's edge, in pixels: the finger, how far beyond it the prop counts, and its last move.
  std::optional<Vector2> GetActiveDragScreenPosition() const { return _activeDragScreenPosition; }
  std::optional<float> GetActiveDragScreenOffset() const { return _activeDragScreenOffset; }
  float GetActiveDragXDelta() const { return _activeDragXDelta; }
  /// From the finger to the prop.
  Vector3 GetInterpolatedDragOffset() const { return _interpolatedDragOffset; }
  void SetInterpolatedDragOffset(Vector3 offset) { _interpolatedDragOffset = offset; }
  /// What a thrown prop floats off with: an eighth of its speed in the last frame of the drag.
  Vector3 GetLastAverageVelocity() const { return _lastVelocity / 8.0f; }

  // For the order of drawing

  /// Where carried furniture would land, in the builder.
  Ref<PropParent> GetPotentialPropParent() const { return _potentialPropParent; }
  Vector3 GetPotentialFallPosition() const { return _potentialFallPosition; }
  bool ShouldSortOnDrag() const;
  /// In UTC, and never the same for two props.
  DateTime GetLastPositionChange() const { return _lastPositionChange; }
  void UpdateLastPositionChangeTime();

  // Size and motion

  /// Its local scale when it was spawned.
  Vector3 GetDefaultScale() const { return _defaultScale; }
  void SetDefaultScale(Vector3 scale) { _defaultScale = scale; }
  void ApplyDefaultScale() { GetTransform()->SetLocalScale(_defaultScale); }
  Shared<TweenBase> StartScaleToDefaultScaleTween(std::function<void()> onComplete = nullptr);
  /// Completes it.
  void StopScaleToTargetScaleTween();
  /// Ends its fall and all its tweens where they are.
  void StopAllMovement();

  bool GetSeekParentHandlerIfDisabled() const override { return _seekParentTouchHandlerIfDisabled; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override { OnDrag(touch, true); }
  void OnDrag(Shared<TouchEventData> touch, bool animatePickup);
  void OnPointerUp(Shared<TouchEventData> touch) override;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;
  void Disabled() override;
  void Update() override;
  void FixedUpdate() override;

 private:
  static constexpr float RoundingOfPositions = 1e-4f;

  /// How it lay, and where it was grasped.
  struct Place {
    Ref<PropParent> Surface;
    Vector3 Position;  // on the surface
    Ref<SurfaceAttachPointComponent> AttachPoint;
    DateTime LastPositionChange;
    DateTime Lifted;
    Vector3 Grip;  // on the surface's prop
  };

  int GetPointerId() const { return _touch ? _touch->GetPointerId() : -1; }
  void TrackFinger(Shared<TouchEventData> touch);
  bool CanBeginDrag(Vector2 touchWorldPosition) const;
  bool IsTrayBeingScrolled() const;
  Vector2 GetGripOnScreen() const;

  void RaiseToPointer(Vector2 touchPosition, bool animatePickup);
  float GetDragScaleFactor() const;
  Shared<TweenBase> StartScaleTween(Vector3 scale, float delay, std::function<void()> onComplete);
  bool HasAnyoneComeSinceLifted() const;
  bool WasOnlyPressed(Vector2 finger) const;
  void CheckForSurface(Vector2 finger, bool animated);

  void FollowFinger();
  float KeepBesidePanel(float x) const;
  Vector3 GetTargetPosition();
  void PreviewLanding();

  AuthoredEvent<> _onDragBegan;
  AuthoredEvent<> _onDragEnded;
  Ref<AudioEventData> _dragStartAudioEventDataOverride;
  DragOffsetCategory _dragOffsetCategory = DragOffsetCategory::Small;
  float _unscaledLocalGroundY = 0;  // of its foot, which stays put while it grows
  Vector2 _dragOffset;              // added to the finger's place
  bool _scaleOnDrag = true;
  bool _scaleDownOnDrag = false;
  UserType _movableBy = UserType::User | UserType::GameDesigner;
  bool _forceAllowSnappingOnSurfacesInBuilderMode = false;
  MovableAxisConstraint _axisConstraints = MovableAxisConstraint::None;      // these don't follow the finger
  MovableAxisConstraint _positionConstraints = MovableAxisConstraint::None;  // these stay within the ranges
  Vector2 _minMaxPositionX;
  Vector2 _minMaxPositionY;
  bool _dontChangeOrderingOnDrag = false;  // it stays on its surface while it is dragged
  bool _seekParentTouchHandlerIfDisabled = true;
  bool _useCameraDragXOffset = false;  // a wide prop scrolls the room by its end, not by the finger
  bool _dragFromAttachPoint = false;
  float _cameraDragXOffset = 0;  // units
  bool _useOffsetLerp = false;   // it slides sideways to under the finger
  float _customOffsetLerp = 0;   // by this part of the way a frame

  Ref<TransformTweenerComponent> _tweener;
  Shared<TweenBase> _scaleToTargetScaleTween;
  Vector3 _defaultScale{1, 1, 1};
  float _area = 0;
  FingerClaim _fingers{this};
  Shared<TouchEventData> _touch;
  std::optional<Vector2> _grip;  // from its position to where the finger took hold, which a tray that scrolls moves too
  float _secondsHeld = 0;
  bool _isDragActive = false;
  bool _isLetOntoPanel = false;
  std::optional<Vector2> _activeDragScreenPosition;
  std::optional<float> _activeDragScreenOffset;
  float _activeDragXDelta = 0;
  Vector3 _interpolatedDragOffset;
  Vector3 _lastVelocity;
  Place _before;  // the last drag started
  Ref<PropParent> _potentialPropParent;
  Vector3 _potentialFallPosition;
  double _lastDragPositionYUpdateTime = 0;
  DateTime _lastPositionChange;

  FIELDS(PropTag, _onDragBegan, _onDragEnded, _dragStartAudioEventDataOverride, _dragOffsetCategory,
         _unscaledLocalGroundY, _dragOffset, _scaleOnDrag, _scaleDownOnDrag, _movableBy,
         _forceAllowSnappingOnSurfacesInBuilderMode, _axisConstraints, _positionConstraints, _minMaxPositionX,
         _minMaxPositionY, _dontChangeOrderingOnDrag, _seekParentTouchHandlerIfDisabled, _useCameraDragXOffset,
         _dragFromAttachPoint, _cameraDragXOffset, _useOffsetLerp, _customOffsetLerp)
};

/// Takes a prop out of the finger's hold and puts it on a surface, when content tells it to.
class ForceAddChildHelperComponent : public PropTag {
 public:
  void ForceAddChild(Ref<PropComponent> prop);
  void ForceAddChild(Ref<RaycastSource> raycastSource);

 private:
  Ref<PropParent> _targetParent;
  bool _animate = false;
  bool _reposition = false;  // to the surface's own position
  bool _resetScale = false;

  FIELDS(PropTag, _targetParent, _animate, _reposition, _resetScale)
};

}  // namespace Corvane::World
