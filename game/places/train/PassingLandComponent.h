#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// What stands in the land beside a track. Its children run past, and come by again and again. At a station it is gone.
class PassingLandComponent : public Component {
 public:
  /// 1 is the usual speed of a ride.
  void SetSpeed(float speed);

 protected:
  void Update() override;

 private:
  float _pace = 0;    // units a second at the usual speed
  float _length = 0;  // who has left at x = 0 comes back so many units to the right

  float _speed = 0;

  FIELDS(Component, _pace, _length)
};

}  // namespace Corvane::World
