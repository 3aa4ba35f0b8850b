#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Engine {
class Camera;
}

namespace Corvane::World {

class GameplaySession;

/// Scrolls one transform sideways under a finger, between two limits, and lets it coast when the finger lifts. Of
/// several fingers the latest steers. Positions are that transform's local x.
class DragComponent : public Component, public ITouchHandler {
 public:
  Event<> OnScroll;
  /// The last finger has lifted, and has moved the content.
  Event<> OnScrollEnded;
  Event<> OnDragEnded;

  /// The session may be none.
  virtual void Initialize(Shared<GameplaySession> gameplaySession, Ref<Camera> worldCamera);

  float GetScrollPositionX() const { return _targetTransform->GetLocalPosition().x; }
  /// Answers where the limits have let it go.
  virtual float ScrollTo(float x);
  void ScrollToLeft() { ScrollTo(_inverseScrollDirection ? GetMaxX() : GetMinX()); }
  void ScrollToRight() { ScrollTo(_inverseScrollDirection ? GetMinX() : GetMaxX()); }
  void ClampCurrentScrollPosition() { ScrollTo(GetScrollPositionX()); }
  float ClampPositionX(float x, bool keepOutOfLockedPart) const;

  // Unless they are set, the limits keep the content's edges out of view. Narrow content swaps them.
  float GetMinX() const { return _clampMinX.value_or(GetDefaultMinX()); }
  float GetMaxX() const { return _clampMaxX.value_or(GetDefaultMaxX()); }
  float GetDefaultMinX() const { return _contentOffset + (GetFrustumWorldSize().x - _contentWidth) / 2; }
  float GetDefaultMaxX() const { return _contentOffset + (_contentWidth - GetFrustumWorldSize().x) / 2; }
  void SetClampMinX(std::optional<float> min) { SetClampMinMaxX(min, _clampMaxX, true); }
  void SetClampMaxX(std::optional<float> max) { SetClampMinMaxX(_clampMinX, max, true); }
  void SetClampMinMaxX(std::optional<float> min, std::optional<float> max, bool clampCurrentPosition);
  float GetContentWidth() const { return _contentWidth; }
  void SetContentWidth(float width);
  /// The world x of its middle.
  float GetContentOffset() const { return _contentOffset; }
  void SetContentOffset(float offset);

  Ref<Camera> GetWorldCamera() const { return _worldCamera; }
  Vector2 GetFrustumWorldSize() const;
  Vector2 GetSafeAreaSize() const;
  float GetSafeAreaHorizontalCenterOffset() const;

  bool IsDragActive() const { return !_activeTouches.IsEmpty(); }
  bool IsDragEnabled() const { return _isDragEnabled; }
  void SetIsDragEnabled(bool isEnabled) { _isDragEnabled = isEnabled; }
  float GetDragStartPositionX() const { return _dragStartPositionX; }
  bool GetInverseScrollDirection() const { return _inverseScrollDirection; }

  bool GetIgnoreSortingOrder() const override { return true; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;
  void OnPointerUp(Shared<TouchEventData> touch) override;

 protected:
  void Enabled() override;
  void Disabled() override;
  void Update() override;

  /// The part of the way to the finger that is made in a second.
  virtual float GetScrollSpeed() const { return 40; }
  virtual Ref<Transform> GetTargetTransform() const;
  virtual bool CanBeginDrag(const Shared<TouchEventData>&) const { return _isDragEnabled; }
  virtual void OnScreenSizeChanged() { ClampCurrentScrollPosition(); }

  bool IsInitialized() const { return _targetTransform != nullptr; }
  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession.Lock(); }

 private:
  void StopWhereItIs();
  void Fling();
  void FollowFinger();
  void Coast();

  Ref<Transform> _modifyTransform;
  bool _inverseScrollDirection = false;  // false moves a camera against the finger, true moves content with it

  Weak<GameplaySession> _gameplaySession;
  Ref<Camera> _worldCamera;
  Ref<Transform> _targetTransform;
  bool _isDragEnabled = true;
  float _contentWidth = 0;
  float _contentOffset = 0;
  std::optional<float> _clampMinX;
  std::optional<float> _clampMaxX;

  List<Shared<TouchEventData>> _activeTouches;  // the oldest first
  float _targetLocalPositionX = 0;
  float _initialWorldPositionX = 0;  // the point that the finger has taken hold of
  float _initialDeltaX = 0;          // from that point to the transform
  float _dragStartPositionX = 0;
  float _dragEndPositionX = 0;
  float _speed = 0;  // units in the last frame with a finger
  float _decelerationDuration = 0;
  float _decelerationTimer = 0;
  Connection _propMoveStarted;
  Connection _screenSizeChanged;

  FIELDS(Component, _modifyTransform, _inverseScrollDirection)
};

}  // namespace Corvane::World
