#pragma once

#include <optional>

#include "engine/assets/AssetReference.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class BuildingComponent;
class CameraDragComponent;
class CameraSplineFollower;
class FollowCameraComponent;
class MapAmbienceComponent;
class TimelineDirector;

/// The root of the world map's prop: its buildings, its marks, and where the camera begins.
class WorldMapComponent : public PropTag {
 public:
  /// In the order of the template; after the first tour, from left to right.
  ReadOnlyList<Ref<BuildingComponent>> GetBuildings() const { return _buildings; }
  /// The first that names this location, also a plot; or none.
  Ref<BuildingComponent> GetBuildingForMap(const Text& mapId) const;
  Ref<BuildingComponent> GetHomeBuilding() const { return _homeBuilding; }
  Ref<BuildingComponent> GetCharacterCreatorBuilding() const { return _characterCreatorBuilding; }

  Ref<CameraDragComponent> GetCameraDragComponent() const { return _cameraDragComponent; }
  Ref<CameraSplineFollower> GetSunMoonCameraFollower() const { return _sunMoonCameraFollower; }
  Ref<MapAmbienceComponent> GetMapAmbienceComponent() const { return _mapAmbienceComponent; }
  /// Where the camera zooms in to, and comes out of.
  Ref<Transform> GetAnimationTransitionLocator() const { return _animationTransitionLocator; }
  /// Where the first tour stops, and where the camera settles after it.
  Ref<Transform> GetTutorialStopBuilding() const { return _tutorialStopBuilding; }
  Ref<Transform> GetTutorialSettleBuilding() const { return _tutorialSettleBuilding; }

  /// Where it was saved, or else with its right edge on the starting mark.
  void CameraStartPositionSetup(std::optional<float> savedX);
  /// After a jump of the camera.
  void SyncFollowersWithCamera();
  /// Points at the home.
  void PlayFtueAnimation();
  /// Zib says hello in one of its ways, and is gone again.
  void PlayWelcomeCharacterAnimation(Shared<AssetLoader> assetLoader);
  /// What keeps Zib in the picture; none while it is away.
  Ref<FollowCameraComponent> GetZibFollowCameraComponent() const { return _zibFollowCameraComponent; }

 protected:
  void OnInit(Shared<SavedProp> saved) override;

 private:
  void StopParallaxForZoom(Ref<BuildingComponent> building);

  List<Ref<BuildingComponent>> _buildings;  // left empty: all that there are below it
  Ref<BuildingComponent> _homeBuilding;
  Ref<BuildingComponent> _characterCreatorBuilding;
  Ref<CameraDragComponent> _cameraDragComponent;
  Ref<CameraSplineFollower> _sunMoonCameraFollower;
  Ref<MapAmbienceComponent> _mapAmbienceComponent;
  Ref<Transform> _startingCameraRightEdge;
  Ref<Transform> _animationTransitionLocator;
  Ref<Transform> _tutorialStopBuilding;
  Ref<Transform> _tutorialSettleBuilding;
  Ref<TimelineDirector> _ftueLoopTimeline;
  AssetReference _welcomeCharacterAssetReference;  // its animator has the states Action1 to Action3

  Ref<FollowCameraComponent> _zibFollowCameraComponent;

  FIELDS(PropTag, _buildings, _homeBuilding, _characterCreatorBuilding, _cameraDragComponent, _sunMoonCameraFollower,
         _mapAmbienceComponent, _startingCameraRightEdge, _animationTransitionLocator, _tutorialStopBuilding,
         _tutorialSettleBuilding, _ftueLoopTimeline, _welcomeCharacterAssetReference)
};

}  // namespace Corvane::World
