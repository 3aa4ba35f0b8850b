#pragma once

#include "engine/math/Rect.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class AudioEventData;
class BackgroundScrollBehaviour;
class CameraDragComponent;
class MapAmbienceComponent;
class ScrollingSpriteComponent;
class StateComponent;
class StateMachineComponent;
class TimelineDirector;

/// A train that stands at a station or is on its way, as the state of its machine says. The state's timeline moves it
/// from the one to the other, and tells how far it is by calling OnTrainHidden and OnTrainStopped; until then nothing
/// answers a finger.
class TrainProp : public PropTag {
 public:
  /// Leaves the station, or comes to the next one. Not during a change.
  void OnTrainButtonPressed();
  /// Nobody sees the carriage: at a station, whoever stands in it gets off.
  void OnTrainHidden();
  /// The change is over, on the way too.
  void OnTrainStopped();
  /// 1 is the usual speed of a ride.
  void SetMaterialScrollSpeed(float value);

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;

 private:
  void Ride();
  bool IsAtStation() const;
  /// Camera, sounds and ground are those of a station, or of a ride.
  void ApplyMode();
  void SetCameraClamped(bool clamped, bool resetPosition) const;
  void PlaceCharactersOnDoorArea();
  void GetCharactersRecursive(Ref<PropComponent> prop, List<Ref<PropComponent>> characters) const;

  Ref<StateMachineComponent> _trainStateMachineComponent;
  Ref<StateComponent> _trainOnStationState;
  List<Ref<TimelineDirector>> _timelineDirectors;  // each has a track "CameraTransform"
  Ref<CameraDragComponent> _cameraDragComponent;
  Ref<MapAmbienceComponent> _mapAmbienceComponent;
  float _stationMinX = 0;  // in the world
  float _stationMaxX = 0;
  Ref<Transform> _trainDoorPosition;
  Ref<Transform> _cameraTargetTransform;  // where the timelines take the camera
  List<Ref<ScrollingSpriteComponent>> _railScrollingSprites;
  Ref<ScrollingSpriteComponent> _skyScrollingSprite;
  Ref<ScrollingSpriteComponent> _cloudScrollingSprite;
  Ref<ScrollingSpriteComponent> _environmentScrollingSprite;
  float _railScrollMultiplier = 1.5f;  // pictures a second at the usual speed, like the next
  float _railMaxScrollSpeed = 0;
  float _environmentSpeedMultiplier = 0.9f;
  float _cloudSpeedMultiplier = 0.8f;
  float _skySpeedMultiplier = 0.15f;
  Ref<BackgroundScrollBehaviour> _backgroundScrollBehaviour;
  Ref<AudioEventData> _trainStationAudioEventData;
  Ref<AudioEventData> _trainMovingAudioEventData;
  Ref<PropParent> _insideSurface;  // takes what is dropped anywhere during a ride
  Ref<PropParent> _doorSurface;    // the platform
  Rect _moveFromArea;              // in the world: whoever stands here gets off
  Rect _moveToArea;                // and stands here then

  bool _inTransition = false;

  FIELDS(PropTag, _trainStateMachineComponent, _trainOnStationState, _timelineDirectors, _cameraDragComponent,
         _mapAmbienceComponent, _stationMinX, _stationMaxX, _trainDoorPosition, _cameraTargetTransform,
         _railScrollingSprites, _skyScrollingSprite, _cloudScrollingSprite, _environmentScrollingSprite,
         _railScrollMultiplier, _railMaxScrollSpeed, _environmentSpeedMultiplier, _cloudSpeedMultiplier,
         _skySpeedMultiplier, _backgroundScrollBehaviour, _trainStationAudioEventData, _trainMovingAudioEventData,
         _insideSurface, _doorSurface, _moveFromArea, _moveToArea)
};

}  // namespace Corvane::World
