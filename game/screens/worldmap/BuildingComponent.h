#pragma once

#include <optional>

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/ITouchHandler.h"
#include "game/presentation/widgets/PressAnimation.h"

namespace Engine {
class Label;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class PropCatalogEntry;
class TimelineDirector;
class TimelineDirectorHelper;
struct GiftBuildingData;

/// What the world map knows of a building's location.
struct BuildingStatus {
  bool IsAvailable = false;
  bool IsRented = false;
  bool ShowNotificationBadge = false;
  bool ShowNewBadge = false;
  bool IsLockedByGradualRelease = false;
  bool IsLockedByProgression = false;
  bool ShowNewGiftBadge = false;
};

/// One building of the world map. It shows whether its place is open, locked, wrapped or still to come, gives way under
/// a finger, and tells the session of a tap.
class BuildingComponent : public PropTag, public ITouchHandler {
 public:
  MEMBER_ENUM(BuildingType, Scene, CharacterCustomization, IapShop, ComingSoon);

  // Seconds.
  static constexpr float ButtonHoldTapTimeout = 2;
  static constexpr float UnwrapDuration = 3;
  /// So many units of either side may be out of view in a building that counts as seen.
  static constexpr float SceneVisibilityCheckOffset = 0.7f;

  BuildingType GetBuildingType() const { return _buildingType; }
  Ref<PropCatalogEntry> GetMap() const { return _gameplayStateCatalogEntry; }
  /// None for a plot, and for what leads to no location.
  Text GetMapId() const;
  /// What events call it.
  Text GetSceneName() const;

  Ref<Transform> GetZoomInLocator() const { return _zoomInLocator; }
  Ref<Transform> GetZoomOutLocator() const { return _zoomOutLocator ? _zoomOutLocator : _zoomInLocator; }
  std::optional<float> GetZoomInDurationOverride() const;
  Vector3 GetLeftPoint() const;
  Vector3 GetRightPoint() const;

  /// One that still waits for its reveal looks locked. A free one is wrapped until its first tap.
  void SetBuildingLocked(const BuildingStatus& status);
  /// Also when it is rented, or locked only in part.
  bool IsAvailable() const { return _status.IsAvailable; }
  bool IsLockedByGradualRelease() const { return _status.IsLockedByGradualRelease; }
  bool IsLockedByProgression() const { return _status.IsLockedByProgression; }
  bool IsFreeScene() const { return _isFreeScene; }

  bool GetShowGiftBuilding() const { return _showGiftBuilding; }
  /// For good. Does nothing to one that isn't wrapped.
  void UnwrapBuilding();
  bool IsBeingUnwrapped() const;
  Ref<TimelineDirector> GetGiftUnwrapTimeline() const { return _giftUnwrapTimeline; }

  /// Its own move of the camera, if it has one.
  void PlayAdditionalTimeline();
  void PlaySpawnTimeline();
  void PlayBecomeAvailableTimeline();
  void PlayNewlyBoughtTimeline();
  /// Hides it until its spawn timeline plays.
  void DisableVfxRoot() { _vfxRoot->SetActive(false); }
  void SendNewContentReleaseEvent() const;

  bool GetIgnoreSortingOrder() const override { return true; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;
  void OnPointerUp(Shared<TouchEventData> touch) override;

 protected:
  void Created() override;
  void Update() override;

 private:
  void UpdateBuildingComponents();
  void Release();
  void AnswerTap();
  void TrySetComingSoonTimer();
  void ReportWhenSeen();

  BuildingType _buildingType = BuildingType::Scene;
  Ref<PropCatalogEntry> _gameplayStateCatalogEntry;
  Ref<Transform> _animationRootTransform;
  Ref<SceneObject> _vfxRoot;  // holds the building, its wrapping and its badges
  Ref<SceneObject> _buildingRoot;
  Ref<SceneObject> _giftRoot;
  Ref<SpriteRenderer> _buildingSpriteRenderer;
  Ref<SceneObject> _disabledBuildingSprite;  // until its date of release
  Ref<SceneObject> _emptyPlotSprite;         // until the player has come so far
  Ref<SceneObject> _additionalSpritesHolder;
  Ref<SceneObject> _lights;
  Ref<SceneObject> _lockSprite;
  Ref<SceneObject> _notificationBadgeSprite;
  Ref<SceneObject> _newBadge;
  Ref<SceneObject> _freeBadgeOnBuilding;
  Ref<SceneObject> _giftBadge;  // may be none
  Ref<Label> _comingSoonTimer;
  Ref<Transform> _zoomInLocator;
  Ref<Transform> _zoomOutLocator;  // may be none
  bool _overrideZoomInDuration = false;
  float _zoomInDurationOverride = 0;
  Ref<TimelineDirector> _selectedTimeline;
  Ref<TimelineDirector> _selectedComingSoonTimeline;
  Ref<TimelineDirector> _spawnTimeline;
  Ref<TimelineDirector> _giftUnwrapTimeline;  // exchanges the wrapping for the building
  Ref<TimelineDirector> _newlyBoughtTimeline;
  Ref<TimelineDirectorHelper> _additionalTimelineHelper;  // may be none

  BuildingStatus _status;
  bool _isFreeScene = false;
  bool _showGiftBuilding = false;
  Shared<GiftBuildingData> _giftBuildingData;
  double _timeStartedHolding = 0;
  PressAnimation _pressAnimation;
  bool _isPointerOverButton = false;
  bool _isVisible = false;

  FIELDS(PropTag, _buildingType, _gameplayStateCatalogEntry, _animationRootTransform, _vfxRoot, _buildingRoot,
         _giftRoot, _buildingSpriteRenderer, _disabledBuildingSprite, _emptyPlotSprite, _additionalSpritesHolder,
         _lights, _lockSprite, _notificationBadgeSprite, _newBadge, _freeBadgeOnBuilding, _giftBadge, _comingSoonTimer,
         _zoomInLocator, _zoomOutLocator, _overrideZoomInDuration, _zoomInDurationOverride, _selectedTimeline,
         _selectedComingSoonTimeline, _spawnTimeline, _giftUnwrapTimeline, _newlyBoughtTimeline,
         _additionalTimelineHelper)
};

}  // namespace Corvane::World
