/*
 * Each request enters the drawing state and restarts a clock; LateUpdate uses the request up and
 * goes idle once the clock has run out.
 */
#include "game/Gameplay/Tags/FashionDesigner/ItemDrawerSoundStateController.h"

#include "engine/core/Clock.h"

namespace Corvane::World {

void ItemDrawerSoundStateController::Initialize(Ref<PropComponent> prop) { _stateMachineComponent->JoinProp(prop); }

void ItemDrawerSoundStateController::SetDrawEnabled(bool isEnabled) {
  _shouldPlay = isEnabled;
  if (!isEnabled) return;
  _stateMachineComponent->EnterStateSafe(_drawState, /*preventReenteringCurrentState=*/true);
  _drawTime = 0;
}

void ItemDrawerSoundStateController::LateUpdate() {
  // With 0.125 and frames of 0.05 seconds, three frames fill the time and the fourth goes idle.
  if (_drawTime < _minDrawTime) {
    _drawTime += Clock::GetUnscaledDeltaTime();
  } else if (!_shouldPlay) {
    _stateMachineComponent->EnterStateSafe(_idleState, /*preventReenteringCurrentState=*/true);
  }
  _shouldPlay = false;
}

REGISTER(ItemDrawerSoundStateController)

}  // namespace Corvane::World
