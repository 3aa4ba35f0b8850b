#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Zooms out on a narrow screen until a certain width is in view, and keeps the view's lower edge where it belongs.
class ForceMinCameraWidthComponent : public PropTag {
 public:
  void AdjustWorldCameraOrthographicSize();
  void MoveUpToBottomYPos();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  float _minCameraWidth = 20;  // units
  float _bottomYPos = 0;

  FIELDS(PropTag, _minCameraWidth, _bottomYPos)
};

}  // namespace Corvane::World
