#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Lets the camera go after a prop that slides or rides, until a finger touches anything. Every map has one.
class CameraPropFollowerComponent : public PropTag {
 public:
  /// Not in a locked map.
  void SetPropToFollow(Ref<PropComponent> prop, float xOffset);
  void TryStopFollowingProp(Ref<PropComponent> prop);
  void StopCameraFollow();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  float _cameraFollowSensitivity = 1;  // the part of the way that is made in a second

  Ref<PropComponent> _propToFollow;
  float _followOffsetX = 0;

  FIELDS(PropTag, _cameraFollowSensitivity)
};

}  // namespace Corvane::World
