#pragma once

#include "engine/math/Vector.h"
#include "engine/scene/Transform.h"
#include "engine/types/AuthoredEvent.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// How fast a train runs: timelines let it set off and stop, and on the way a lever makes it faster or slower. Whatever
/// shows the speed follows it.
class TrainDriveComponent : public Component {
 public:
  /// From 0, the slowest, to 1. At the station the lever moves nothing.
  void SetLever(float position);
  void SetRide(float ride) { _ride = ride; }

 protected:
  void Update() override;

 private:
  // For timelines to write.
  float _ride = 0;        // 1 is under way
  float _leverShare = 1;  // 0 takes no notice of the lever, since a station passes only so fast

  Vector2 _leverRange{1, 1};             // what the lever makes of the speed, at either end
  AuthoredEvent<float> _onSpeedChanged;  // 1 with the lever in the middle
  Ref<Transform> _lever;
  float _leverAngle = 28;  // degrees to either side
  Ref<Transform> _needle;
  float _needleAngle = 60;
  List<Ref<Transform>> _wheels;
  float _wheelSpeed = 0;  // degrees a second

  float _leverPosition = 0.5f;
  float _speed = 0;
  float _wheelAngle = 0;

  FIELDS(Component, _ride, _leverShare, _leverRange, _onSpeedChanged, _lever, _leverAngle, _needle, _needleAngle,
         _wheels, _wheelSpeed)
};

}  // namespace Corvane::World
