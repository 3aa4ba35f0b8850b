#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class DinoAnimatorController;

/// Makes a prop a dinosaur. Its eating tag feeds it; content tells it of drags and pokes.
class DinoPropComponent : public PropTag {
 public:
  Ref<DinoAnimatorController> GetDinoAnimatorController() const { return _dinoAnimatorComponent; }

  void OnFeed() { _onFeed.Raise(); }
  void OnDragStart();
  void OnDragEnd();
  void TriggerAlternatePoke(int index);

 private:
  Ref<DinoAnimatorController> _dinoAnimatorComponent;
  AuthoredEvent<> _onFeed;

  FIELDS(PropTag, _dinoAnimatorComponent, _onFeed)
};

}  // namespace Corvane::World
