#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/data/remote/LockConfig.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CameraDragComponent;
class CameraPropFollowerComponent;
class CameraSplineFollower;
class GameplaySession;
class MapAmbienceComponent;
class MapScrollComponent;
class PropCatalogEntry;
class PropComponent;
class PropParent;
struct RentedSceneData;

/// What stays shut in a locked map. `Right` and `Left` are sides of a threshold; a `ContextualShop` blocks nothing.
ENUM(LockedPart, All, Right, Left, ContextualShop);

/// The root of a location: it names the map's fixed parts, knows what is locked, and keeps all props in their order of
/// painting. Its screen sets session, tray and scroll, and calls Init once the props are loaded.
class MapComponent : public Component {
 public:
  Ref<PropComponent> GetProp() const { return _prop; }
  Ref<CameraDragComponent> GetCameraDragComponent() const { return _cameraDragComponent; }
  Ref<CameraPropFollowerComponent> GetCameraPropFollowerComponent() const { return _cameraPropFollowerComponent; }
  /// May be none.
  Ref<CameraSplineFollower> GetSunMoonCameraFollower() const { return _sunMoonCameraFollower; }
  Ref<PropParent> GetGroundSurface() const { return _groundSurface; }
  Ref<PropParent> GetDragParent() const { return _dragParent; }

  /// None outside a location.
  Ref<PropComponent> GetCharacterTray() const { return _characterTray; }
  void SetCharacterTray(Ref<PropComponent> tray) { _characterTray = tray; }
  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession.Lock(); }
  void SetGameplaySession(const Shared<GameplaySession>& session) { _gameplaySession = session; }
  Ref<MapScrollComponent> GetMapScrollComponent() const { return _mapScrollComponent; }
  void SetMapScrollComponent(Ref<MapScrollComponent> scroll) { _mapScrollComponent = scroll; }

  void Init();
  /// All props are put in order once, late in this frame.
  void SetNeedsSortingOrderUpdate() { _needsSortingOrderUpdate = true; }
  /// Earlier, for whoever asks what is before what.
  void UpdateSortingOrder();

  bool IsBuilderAllowed() const { return _isBuilderAllowed; }
  bool IsBuilderAllowedAndUnlocked() const;
  bool CanShowCharacterTrayFTUE() const;
  bool GetScrollOnEnter() const { return _scrollOnEnter; }
  float GetScrollStartXPosition() const;
  /// Where the camera zooms to when a mini-game begins.
  Vector3 GetCameraTransitionPosition() const { return _cameraTransitionPosition; }
  void SetCameraTransitionPosition(Vector3 position) { _cameraTransitionPosition = position; }
  /// Of a shop: the location that its exit leads back to. Else none.
  Ref<PropCatalogEntry> GetContextualShopOriginScene() const { return _contextualShopOriginScene; }

  // Locks. Every answer is worked out anew from the session, the rentals and the remote configuration.

  LockedPart GetDesignatedMapLockedPart() const { return _mapLockedPart; }
  /// None while the map is open, or is being loaded.
  std::optional<LockedPart> GetLockedPart() const;
  std::optional<LockedPart> GetCurrentActualMapLockedPart() const { return GetLockedPart(); }
  bool IsPositionXInLockedPart(float x) const;
  /// Whether it is while the map is locked. A template can be asked too, and knows of no rental.
  bool IsPositionXInPartToLock(float x) const { return IsIn(GetPartToLock(), x); }
  float GetLockedPartXThreshold() const;
  /// The nearest x that isn't beyond that line.
  float KeepOutOfLockedPart(float x) const;
  /// The boundaries that further videos would move the threshold to.
  List<Ref<Transform>> GetNextAdSectionRentLockedThresholdLocators() const;
  bool IsFullyRented() const;
  float GetUiLockedOffset() const { return _uiLockedOffset; }
  bool GetOverrideBottomUiVisibilityThreshold() const { return _overrideBottomUiVisibilityThreshold; }
  float GetBottomUiVisibilityThreshold() const { return _bottomUiVisibilityThresholdOverride; }

 protected:
  void FieldsChanged() override;
  void LateUpdate() override { UpdateSortingOrder(); }

 private:
  static constexpr int MaxPlacementPasses = 100;

  void SetUpFirstVisitScroll();
  void PositionPropsWithoutContainer();
  void LetCarriedPropsFall();
  bool TryPlaceBesideHolder(Ref<PropComponent> child, Ref<PropComponent> holder);
  void SetSortingOrderOnAllProps();

  std::optional<LockedPart> GetPartToLock() const;
  bool IsIn(std::optional<LockedPart> part, float x) const;
  LockedPart GetPartialLockSide() const;
  LockConfig GetLockConfig() const;
  Text GetUnlockingPackSuffix() const;
  Shared<RentedSceneData> FindRental() const;
  static bool AreSectionsRentedOneByOne();
  int CountOpenSections() const;

  Ref<PropComponent> _prop;
  Ref<CameraDragComponent> _cameraDragComponent;  // none where nobody scrolls
  Ref<CameraSplineFollower> _sunMoonCameraFollower;
  Ref<CameraPropFollowerComponent> _cameraPropFollowerComponent;
  Ref<MapAmbienceComponent> _mapAmbienceComponent;
  Ref<PropParent> _groundSurface;
  Ref<PropParent> _dragParent;  // holds what is being carried
  bool _isBuilderAllowed = false;
  bool _disableCharacterTrayFtue = false;
  LockedPart _mapLockedPart = LockedPart::All;
  LockedPart _fallbackPartialLock = LockedPart::Right;  // the side when a map that is locked whole opens in part
  Ref<Transform> _lockedThresholdLocator;
  float _uiLockedOffset = 0;
  bool _overrideBottomUiVisibilityThreshold = false;
  float _bottomUiVisibilityThresholdOverride = 0;
  Ref<PropCatalogEntry> _contextualShopOriginScene;
  List<Ref<Transform>> _adSectionRentLockedThresholdLocators;  // from the open side on
  bool _scrollOnEnter = false;                                 // at the first visit
  float _scrollSpeed = 20;                                     // units a second
  Ref<Transform> _scrollStartLocator;
  Ref<Transform> _scrollEndLocator;

  bool _needsSortingOrderUpdate = false;
  Vector3 _cameraTransitionPosition;
  Ref<PropComponent> _characterTray;
  Weak<GameplaySession> _gameplaySession;
  Ref<MapScrollComponent> _mapScrollComponent;
  Connection _propParentChanged;

  FIELDS(Component, _prop, _cameraDragComponent, _sunMoonCameraFollower, _cameraPropFollowerComponent,
         _mapAmbienceComponent, _groundSurface, _dragParent, _isBuilderAllowed, _disableCharacterTrayFtue,
         _mapLockedPart, _fallbackPartialLock, _lockedThresholdLocator, _uiLockedOffset,
         _overrideBottomUiVisibilityThreshold, _bottomUiVisibilityThresholdOverride, _contextualShopOriginScene,
         _adSectionRentLockedThresholdLocators, _scrollOnEnter, _scrollSpeed, _scrollStartLocator, _scrollEndLocator)
};

}  // namespace Corvane::World
