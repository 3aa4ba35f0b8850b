/*
 * Turns the start and the end of a pen's sound into two states of a state machine, which joins the
 * prop in Initialize and leaves it when destroyed.
 */
#include "game/places/beauty-studio/clothes/ItemDrawerSoundStateController.h"

namespace Corvane::World {

void ItemDrawerSoundStateController::Initialize(Ref<PropComponent> prop) { _stateMachineComponent->JoinProp(prop); }

void ItemDrawerSoundStateController::Play() {
  _stateMachineComponent->EnterStateSafe(_drawState, /*preventReenteringCurrentState=*/true);
}

void ItemDrawerSoundStateController::Stop() {
  _stateMachineComponent->EnterStateSafe(_idleState, /*preventReenteringCurrentState=*/true);
}

REGISTER(ItemDrawerSoundStateController)

}  // namespace Corvane::World
