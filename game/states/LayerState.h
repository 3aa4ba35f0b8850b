#pragma once

#include <optional>

#include "engine/core/Task.h"
#include "game/states/StateComponent.h"
#include "game/states/StateMachine.h"

namespace Engine {
class ShaderCollection;
class Template;
}  // namespace Engine

namespace Corvane::SceneStateMachine {

/// How a change is carried out. The game always asks for `Default`.
/// Async: templates load in the background, and shaders are warmed. Atomic: nothing replaces the queued change.
/// ReloadExistingScenes: no instance of the old state is kept. AddReferencesToNextState: bundles that both states need
/// stay open.
FLAGS_ENUM(SceneStateLoadFlags, None = 0, Async = 1, Atomic = 2, ReloadExistingScenes = 4,
           OverrideQueuedStateChange = 8, AddReferencesToNextState = 16,
           Default = ReloadExistingScenes | AddReferencesToNextState);

/// What one layer shows, and the change that it is going through. Only the manager writes it.
class LayerState {
 public:
  explicit LayerState(Shared<Layer> layer)
      : _layer(layer), _previousState(GetDefaultState()), _currentState(GetDefaultState()) {}

  std::string GetName() const { return _layer->GetName(); }
  int GetLayerIndex() const { return _layer->GetLayerIndex(); }
  Shared<State> GetDefaultState() const { return _layer->GetStates()[0]; }
  Shared<State> GetPreviousState() const { return _previousState; }
  /// The new one from the moment that the old one has exited.
  Shared<State> GetCurrentState() const { return _currentState; }
  std::string GetCurrentStateName() const { return _currentState->GetName(); }
  /// None for the default state, and between exit and enter.
  Ref<StateComponent> GetCurrentSceneComponent() const { return _currentSceneComponent; }
  /// What the latest controller was entered with, and the one before it.
  Shared<StateData> GetStateData() const { return _usedStateData; }
  Shared<StateData> GetPreviousUsedStateData() const { return _previousUsedStateData; }
  /// In seconds. During a load, the real time at which it began.
  double GetLastLoadingTime() const { return _lastLoadingTime; }

  bool IsStateOnLayer(uint32_t stateConstant) const {
    return static_cast<int>(Layer::StateConstantToLayerIndex(stateConstant)) == GetLayerIndex();
  }
  bool IsCurrentState(uint32_t stateConstant) const { return Is(_currentState, stateConstant); }
  bool IsPreviousState(uint32_t stateConstant) const { return Is(_previousState, stateConstant); }

 private:
  friend class StateMachineManager;

  struct Change {
    uint32_t Id = 0;
    Shared<StateData> Data;
    SceneStateLoadFlags Flags = SceneStateLoadFlags::Default;
  };

  struct PendingEnter {
    List<IAssetReference> Templates;
    Shared<StateData> Data;
    bool AreTemplatesHeld = false;
  };

  bool Is(const Shared<State>& state, uint32_t stateConstant) const {
    return IsStateOnLayer(stateConstant) && state->GetId() == State::StateConstantToId(stateConstant);
  }
  bool ShowsState() const { return _currentState != GetDefaultState(); }

  Shared<Layer> _layer;
  Shared<State> _previousState;
  Shared<State> _currentState;
  Ref<StateComponent> _currentSceneComponent;
  OrderedMap<IAssetReference, Ref<SceneObject>> _loadedSceneInstances;
  Shared<StateData> _previousUsedStateData;
  Shared<StateData> _usedStateData;

  // A change passes through these three. Another may be queued behind it meanwhile.
  std::optional<Change> _queuedStateChange;
  std::optional<Change> _loadingStateChange;
  std::optional<PendingEnter> _pendingEnter;

  List<Ref<ShaderCollection>> _prewarmingShaderVariantCollections;
  List<Task<Ref<Template>>> _asyncLoadingScenes;
  double _lastLoadingTime = 0;
};

}  // namespace Corvane::SceneStateMachine
