#pragma once

#include "game/util/Namespaces.h"

// The state machine's classes by name only, for headers. The game says those with telling names unqualified.

namespace Corvane::SceneStateMachine {
class LayerState;
class State;
class StateComponent;
class StateData;
class StateMachine;
class StateMachineManager;
enum class SceneStateLoadFlags : int;
}  // namespace Corvane::SceneStateMachine

namespace Corvane::World {
using SceneStateMachine::LayerState;
using SceneStateMachine::SceneStateLoadFlags;
using SceneStateMachine::StateData;
using SceneStateMachine::StateMachineManager;
}  // namespace Corvane::World
