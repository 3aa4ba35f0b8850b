/*
 * Steps the game frame by frame until its base layer has a screen other than that of the startup,
 * and otherwise gives up with a ScriptError.
 */
#include "game/scripts/ScriptStart.h"

#include "engine/run/Script.h"
#include "game/managers/ManagerSystem.h"
#include "game/presentation/BaseState.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {
namespace {

bool HasFirstScreen() {
  if (!ManagerSystem::Instance()) return false;
  const Shared<LayerState> base =
      ManagerSystem::Instance()->GetStateMachineManager()->GetLayerState(SceneSM::Layer::Base);
  return BaseState::Of(base) && !base->IsCurrentState(SceneSM::Base::StartupState);
}

}  // namespace

void WaitUntilStarted() {
  constexpr int longestWait = 30 * 60;
  for (int frames = 0; !HasFirstScreen(); ++frames) {
    // Asked before the step, so 1800 frames have run when this throws.
    if (frames == longestWait) throw ScriptError("found the game still without a screen");
    Script::Step();
  }
}

}  // namespace Corvane::World
