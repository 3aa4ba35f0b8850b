#include "game/places/train/TrainDriveComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"

namespace Corvane::World {

void TrainDriveComponent::SetLever(float position) {
  _leverPosition = position;
  _lever->SetLocalEulerAngles({0, 0, Lerp(_leverAngle, -_leverAngle, position)});
}

void TrainDriveComponent::Update() {
  const float speed = _ride * Lerp(1, Lerp(_leverRange.x, _leverRange.y, _leverPosition), _leverShare);
  if (std::exchange(_speed, speed) != speed) {
    _needle->SetLocalEulerAngles({0, 0, Lerp(_needleAngle, -_needleAngle, speed / _leverRange.y)});
    _onSpeedChanged.Raise(speed);
  }
  if (speed == 0) return;
  _wheelAngle = std::fmod(_wheelAngle - speed * _wheelSpeed * Clock::GetDeltaTime(), 360.0f);
  for (const Ref<Transform>& wheel : _wheels) wheel->SetLocalEulerAngles({0, 0, _wheelAngle});
}

REGISTER(TrainDriveComponent, &TrainDriveComponent::SetLever, &TrainDriveComponent::SetRide)

}  // namespace Corvane::World
