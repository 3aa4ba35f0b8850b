// What scripts can ask about the screens: `screen WorldMapState` and `ready`.

#include "engine/run/ScriptCommand.h"
#include "game/managers/ManagerSystem.h"
#include "game/presentation/InputManager.h"
#include "game/presentation/PresentationSystem.h"
#include "game/startup/StartupState.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {
namespace {

// The name must match to the letter. The finding tells the state that is in front either way, so a
// failed script shows where the game was instead.
ScriptFinding AskFrontScreen(ScriptWords& words) {
  const std::string wanted = words.Take("a state's name");
  const Ref<StateMachineManager> machine = StateMachineManager::InternalInstance();
  if (!machine) return {false, "no screen"};

  const std::string name = machine->GetHighestActiveLayerState()->GetCurrentStateName();
  return {name == wanted, "the screen " + name};
}

// The checks go from the coarse to the fine, and the first that fails gives the reason. Nothing is
// waited for here: VisitScript asks once a frame until this holds, and reports the last reason
// when it gives up.
ScriptFinding AskScreenIsReady(ScriptWords&) {
  if (!ManagerSystem::Instance()) return {true, "a scene without screens"};

  const Ref<StateMachineManager> machine = ManagerSystem::Instance()->GetStateMachineManager();
  const Shared<LayerState> front = machine->GetHighestActiveLayerState();
  const Ref<BaseState> screen = BaseState::Of(front);
  // Taken before the screen is checked, as the refusal for a state without a screen needs it too.
  const std::string name = front->GetCurrentStateName();
  if (!screen) return {false, "no screen for the state " + name};
  if (StartupState::IsHandingOver()) return {false, name + " behind the loading screen"};
  if (screen->IsInTransition() || machine->IsAnyStateQueued()) return {false, name + " in a transition"};
  if (!PresentationSystem::Instance()->GetInputManager()->GetInputEnabled()) return {false, name + " with input off"};
  return {true, name + " ready"};
}

const ScriptCondition screenConditions[] = {{"screen", &AskFrontScreen}, {"ready", &AskScreenIsReady}};

}  // namespace
}  // namespace Corvane::World
