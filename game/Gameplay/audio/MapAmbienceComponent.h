#pragma once

#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "game/media/audio/HeldSound.h"

namespace Engine {
class Camera;
}

namespace Corvane::World {

/// The sounds of a place: one from inside, as loud as the camera's position says, and one from outside, by day or by
/// night, for the rest. Each may be left out.
class MapAmbienceComponent : public Component {
 public:
  /// Until then the volumes of a location are left alone.
  void Initialize(Ref<Camera> worldCamera, float mapWidth);
  /// It plays at once, also while this is disabled. One that plays already goes on.
  void SetInsideAudioEventData(Ref<AudioEventData> audioEventData);
  float GetInsideVolume() const;

 protected:
  void Enabled() override;
  void Disabled() override;
  void Destroyed() override { Disabled(); }
  void Update() override;

 private:
  bool _isWorldMap = false;
  float _worldMapAmbienceVolume = 1;
  Ref<AudioEventData> _insideAudioEventData;
  Ref<AudioEventData> _dayOutsideAudioEventData;  // also by night, unless that has its own
  Ref<AudioEventData> _nightOutsideAudioEventData;
  Curve _insideVolume = Curve::Constant(0, 1, 1);  // over the camera's x in widths of the map, with x = 0 at 0.5

  HeldSound _inside;
  HeldSound _dayOutside;
  HeldSound _nightOutside;
  Ref<Camera> _camera;
  float _mapWidth = 0;

  FIELDS(Component, _isWorldMap, _worldMapAmbienceVolume, _insideAudioEventData, _dayOutsideAudioEventData,
         _nightOutsideAudioEventData, _insideVolume)
};

}  // namespace Corvane::World
