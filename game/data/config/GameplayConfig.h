#pragma once

#include "engine/assets/Asset.h"
#include "engine/math/Curve.h"
#include "game/util/VfxPrefabIdentifier.h"

namespace Corvane::World {

class AudioEventData;
class BuilderResources;
class CombinerRecipeList;

/// How a prop is lifted, carried and put down.
class MovableConfig : public Record {
 public:
  Ref<AudioEventData> GetDragStartAudioEventData() const { return _dragStartAudioEventData; }
  Ref<AudioEventData> GetDragEndAudioEventData() const { return _dragEndAudioEventData; }
  Ref<AudioEventData> GetLandEndAudioEventData() const { return _landEndAudioEventData; }
  Ref<AudioEventData> GetCharacterDressEquipAudioEventData() const { return _characterDressEquipAudioEventData; }
  const Curve& GetDragOffsetLerpCurve() const { return _dragOffsetLerpCurve; }
  float GetDragScaleMaxArea() const { return _dragScaleMaxArea; }
  const Curve& GetDragScaleLerpCurve() const { return _dragScaleLerpCurve; }
  const Curve& GetDropPositionCurve() const { return _dropPositionCurve; }
  const Curve& GetPutDownPositionCurve() const { return _putDownPositionCurve; }
  float GetHeadgearHoldTimeBeforeDrag() const { return _headgearHoldTimeBeforeDrag; }

 private:
  Ref<AudioEventData> _dragStartAudioEventData;
  Ref<AudioEventData> _dragEndAudioEventData;
  Ref<AudioEventData> _landEndAudioEventData;
  Ref<AudioEventData> _characterDressEquipAudioEventData;
  Curve _dragOffsetLerpCurve;   // how it rises to the finger
  float _dragScaleMaxArea = 0;  // square units; the nearer a prop's area comes to it, the less the prop grows
  Curve _dragScaleLerpCurve;
  Curve _dropPositionCurve;  // the bounce
  Curve _putDownPositionCurve;
  float _headgearHoldTimeBeforeDrag = 0;  // seconds

  FIELDS(Record, _dragStartAudioEventData, _dragEndAudioEventData, _landEndAudioEventData,
         _characterDressEquipAudioEventData, _dragOffsetLerpCurve, _dragScaleMaxArea, _dragScaleLerpCurve,
         _dropPositionCurve, _putDownPositionCurve, _headgearHoldTimeBeforeDrag)
};

/// How the world's camera comes to rest, travels and zooms.
class CameraConfig : public Record {
 public:
  const Curve& GetDecelerationCurve() const { return _decelerationCurve; }
  const Curve& GetPositionAnimationCurve() const { return _positionAnimationCurve; }
  const Curve& GetOrthographicSizeAnimationCurve() const { return _orthographicSizeAnimationCurve; }

 private:
  Curve _decelerationCurve;
  Curve _positionAnimationCurve;
  Curve _orthographicSizeAnimationCurve;

  FIELDS(Record, _decelerationCurve, _positionAnimationCurve, _orthographicSizeAnimationCurve)
};

/// How a prop drops into something that destroys it.
class OnDropDestroyerConfig : public Record {
 public:
  float _dropTweenHeight = 0;  // units

 private:
  Curve _dropOffsetLerpCurve;
  Curve _dropScaleLerpCurve;
  float _dropTweenDuration = 0;  // seconds

  FIELDS(Record, _dropOffsetLerpCurve, _dropScaleLerpCurve, _dropTweenHeight, _dropTweenDuration)
};

/// How a prop snaps or falls to a point.
class PropTweensConfig : public Record {
 private:
  List<Curve> _snapPointCurvesSnap;
  float _snapPointTweenDuration = 0;  // seconds
  List<Curve> _snapPointCurvesFall;
  float _bounceDurationFactor = 0;

  FIELDS(Record, _snapPointCurvesSnap, _snapPointTweenDuration, _snapPointCurvesFall, _bounceDurationFactor)
};

/// How many spawned props may lie about before the oldest vanish.
class PropSpawnerPoolConfig : public Record {
 public:
  int GetMaxSpawnedProps() const { return _maxSpawnedProps; }
  const VfxPrefabIdentifier& GetDespawnVfx() const { return _despawnVfx; }

 private:
  int _maxSpawnedProps = 0;
  VfxPrefabIdentifier _despawnVfx;

  FIELDS(Record, _maxSpawnedProps, _despawnVfx)
};

/// The sounds that play on when a screen leaves and all others are stopped.
class AudioConfig : public Record {
 public:
  ReadOnlyList<Ref<AudioEventData>> GetExcludedFromOnTransitionOutStartedStopAudioEvents() const {
    return _excludedFromOnTransitionOutStartedStopAudioEvents;
  }

 private:
  List<Ref<AudioEventData>> _excludedFromOnTransitionOutStartedStopAudioEvents;

  FIELDS(Record, _excludedFromOnTransitionOutStartedStopAudioEvents)
};

/// The tuning of play inside a location.
class GameplayConfig : public Asset {
 public:
  const MovableConfig& GetMovableConfig() const { return _movableConfig; }
  const CameraConfig& GetCameraConfig() const { return _cameraConfig; }
  const OnDropDestroyerConfig& GetOnDropDestroyerConfig() const { return _onDropDestroyerConfig; }
  const PropSpawnerPoolConfig& GetPropSpawnerPoolConfig() const { return _propSpawnerPoolConfig; }
  const PropSpawnerPoolConfig& GetBuilderPropSpawnerPoolConfig() const { return _builderPropSpawnerPoolConfig; }
  const PropTweensConfig& GetPropTweensConfig() const { return _propTweensConfig; }
  const AudioConfig& GetAudioConfig() const { return _audioConfig; }
  Ref<CombinerRecipeList> GetCombinerRecipeList() const { return _combinerRecipeList; }
  Ref<BuilderResources> GetBuilderResources() const { return _builderResources; }
  const VfxPrefabIdentifier& GetBuilderSpawnVfx() const { return _builderSpawnVfx; }

 private:
  MovableConfig _movableConfig;
  CameraConfig _cameraConfig;
  OnDropDestroyerConfig _onDropDestroyerConfig;  // the game doesn't read it
  PropSpawnerPoolConfig _propSpawnerPoolConfig;
  PropSpawnerPoolConfig _builderPropSpawnerPoolConfig;
  PropTweensConfig _propTweensConfig;  // the game doesn't read it
  AudioConfig _audioConfig;
  Ref<CombinerRecipeList> _combinerRecipeList;
  Ref<BuilderResources> _builderResources;
  VfxPrefabIdentifier _builderSpawnVfx;

  FIELDS(Asset, _movableConfig, _cameraConfig, _onDropDestroyerConfig, _propSpawnerPoolConfig,
         _builderPropSpawnerPoolConfig, _propTweensConfig, _audioConfig, _combinerRecipeList, _builderResources,
         _builderSpawnVfx)
};

}  // namespace Corvane::World
