#pragma once

#include "game/Gameplay/characters/actions/IActionExecutionHandle.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"

namespace Corvane::World {

/// Plays an animation until the next action replaces it.
class LoopingActionExecutionHandle : public IActionExecutionHandle {
 public:
  LoopingActionExecutionHandle(Ref<CharacterAnimatorController> animatorController, int actionAnimationIndex)
      : _animatorController(animatorController), _actionAnimationIndex(actionAnimationIndex) {}

  void Execute() override {
    _animatorController->SetActionIndex(_actionAnimationIndex);
    _animatorController->SetRestartTrigger(false);
  }

 private:
  Ref<CharacterAnimatorController> _animatorController;
  int _actionAnimationIndex;
};

}  // namespace Corvane::World
