#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Engine {
class BoxCollider;
class Canvas;
class SortingGroup;
class Sprite;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class TimelineDirectorHelper;
class Tooth;
class WatchAdButtonUi;

ENUM(ToolType, PowerBrush, Brush, Syringe, WaterFloss, Dynamite, ToothReplacement, MouthWash, Decoration, Worm, Dirt,
     GooglyEyes, Braces);

/// A tool in the dentist's tray, to which it returns when it is let go. Some wait behind a video. A sticker leaves a
/// copy of itself on the tooth, which can be taken to another.
class DentistTool : public PropTag, public ITouchHandler {
 public:
  Event<> OnToolPickedUp;
  /// Before it returns to the tray: what it does on release is done now.
  Event<> OnToolReleased;

  // What it is

  const Text& GetDentistToolName() const { return _dentistToolName; }
  ToolType GetToolIdentifier() const { return _toolIdentifier; }
  /// The part that touches the teeth.
  Ref<BoxCollider> GetSensor() const { return _sensor; }
  Vector2 GetToolCenterPosition() const;
  Ref<Sprite> GetRendererSprite() const;
  Ref<Sprite> GetDirtSprite() const { return _dirtSprite; }
  const ReadOnlyList<Ref<Sprite>>& GetFoodSprites() const { return _foodSprites; }
  bool GetApplyOnRelease() const { return _applyOnRelease; }
  bool GetApplyOnNearestToothOnly() const { return _applyOnNearestToothOnly; }
  /// A copy that sticks on a tooth, or is on its way to one.
  bool IsUsedAsDecoration() const { return _isUsedAsDecoration; }
  void SetIsUsedAsDecoration(bool isDecoration) { _isUsedAsDecoration = isDecoration; }
  /// What it covers in the tray, around its own place.
  Rect GetArea() const;

  // What it does now

  bool IsDragging() const { return _isDragging; }
  bool IsUsed() const { return _isUsed; }
  void SetToolUsedState(bool isBeingUsed);
  /// Since the last step.
  float GetWay() const;
  void RememberPosition() { _lastPosition = GetProp()->GetTransform()->GetPosition(); }
  /// The tooth to which it has shown last what it would do.
  Ref<Tooth> GetLastCandidate() const { return _lastCandidate; }
  void SetLastCandidate(Ref<Tooth> tooth) { _lastCandidate = tooth; }
  /// Draws it in its place among the others, or at that order while it is held.
  void UpdateOrdering(int orderInHand) const;
  void PlaySpawnAnimation();
  void Destroy(bool animated);

  // Its lock

  /// A video opens it for the rest of the visit, and for a next one that begins within the cooldown.
  void SetLockedState(bool isUnlocked, bool allowUnlockWithAd, int adCooldownSeconds);
  void SetAdButtonYPos(float y) const;
  /// While that is true, no tap asks for a video.
  void SetContainerDragCondition(std::function<bool()> isScrolling) { _isTrayScrolling = std::move(isScrolling); }

  void OnPointerDown(Shared<TouchEventData> touch) override;
  /// Sideways a finger scrolls the tray; upwards it takes the tool along, and any way one that is still on its way
  /// home.
  void OnDrag(Shared<TouchEventData> touch) override;
  void OnPointerUp(Shared<TouchEventData> touch) override;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;

 private:
  void HandleToolDragBegun();
  void HandleToolDragEnded();
  void ReturnToTray();
  Vector3 GetTrayPosition() const;
  void HandleAdRewardAwarded(bool shouldReceiveReward);
  bool IsLocked() const { return _requiresAdToUse && !_unlocked; }
  void UpdateAdLockState() const;

  Text _dentistToolName;  // for the analytics
  bool _requiresAdToUse = false;
  Ref<BoxCollider> _sensor;
  ToolType _toolIdentifier = ToolType::PowerBrush;
  Ref<SpriteRenderer> _renderer;  // beside the collider that a finger takes it by
  Ref<Sprite> _dirtSprite;
  List<Ref<Sprite>> _foodSprites;
  bool _applyOnRelease = false;
  bool _applyOnNearestToothOnly = false;
  Ref<Transform> _adLockRoot;  // this and the next three: only of one that requires an ad
  Ref<Canvas> _adButtonCanvas;
  Ref<WatchAdButtonUi> _watchAdButtonUi;
  Ref<SceneObject> _lockedSprite;
  Ref<SortingGroup> _sortingGroup;
  bool _playHideShowAnimationOnRelease = false;
  bool _tiltOnPickup = false;
  Ref<TimelineDirectorHelper> _showTimeline;
  Ref<TimelineDirectorHelper> _hideTimeline;
  Ref<TimelineDirectorHelper> _spawnTimeline;
  Ref<TimelineDirectorHelper> _destroyTimeline;
  Ref<TimelineDirectorHelper> _tiltTimeline;
  Ref<TimelineDirectorHelper> _unTiltTimeline;
  Ref<TimelineDirectorHelper> _toolAdUnlockedTimeline;
  AuthoredEvent<> _onToolActive;    // it begins to work on a tooth
  AuthoredEvent<> _onToolIdle;      // it has none any more, or is picked up
  AuthoredEvent<> _onToolDisabled;  // it is let go

  bool _isDragging = false;
  bool _isUsed = false;
  bool _isUsedAsDecoration = false;
  Vector3 _lastPosition;
  Ref<Tooth> _lastCandidate;
  Ref<PropParent> _originalParent;
  Vector3 _localPositionOnSpawn;
  bool _unlocked = false;
  double _pointerDownTime = 0;
  bool _isCaughtInTheAir = false;  // by the finger that is on it
  std::function<bool()> _isTrayScrolling;
  Connection _parentChanged;
  Connection _animationEnded;

  FIELDS(PropTag, _dentistToolName, _requiresAdToUse, _sensor, _toolIdentifier, _renderer, _dirtSprite, _foodSprites,
         _applyOnRelease, _applyOnNearestToothOnly, _adLockRoot, _adButtonCanvas, _watchAdButtonUi, _lockedSprite,
         _sortingGroup, _playHideShowAnimationOnRelease, _tiltOnPickup, _showTimeline, _hideTimeline, _spawnTimeline,
         _destroyTimeline, _tiltTimeline, _unTiltTimeline, _toolAdUnlockedTimeline, _onToolActive, _onToolIdle,
         _onToolDisabled)
};

/// Its jet reaches to the nearest thing that is stuck.
class WaterFlossTool : public DentistTool {
 public:
  Vector2 GetWaterStreamBeginPosition() const;
  /// Of several in one frame, the nearest counts.
  void SetWaterHitPosition(Vector2 point) const;

 protected:
  void LateUpdate() override;

 private:
  float _maxDistance = 1;
  Ref<Transform> _waterStream;  // points upwards, as long as it can be

  mutable float _closestHitDistance = _maxDistance;

  FIELDS(DentistTool, _maxDistance, _waterStream)
};

}  // namespace Corvane::World
