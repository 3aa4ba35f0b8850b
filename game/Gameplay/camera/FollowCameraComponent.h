#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Goes along with the camera in part, and so seems far away.
class FollowCameraComponent : public PropTag {
 public:
  void SyncWithCamera();
  void SetFollowActive(bool isActive) { _followingActive = isActive; }

 protected:
  void Created() override { _startingPositionX = GetTransform()->GetPosition().x; }
  void LateUpdate() override;

 private:
  float _followFactor = 1;  // 1 is glued to the camera, 0 stands still

  float _startingPositionX = 0;
  bool _followingActive = true;

  FIELDS(PropTag, _followFactor)
};

}  // namespace Corvane::World
