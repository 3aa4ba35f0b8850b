#pragma once

#include <utility>

#include "engine/core/Event.h"
#include "game/states/LayerState.h"

namespace Corvane::Enterprise {
class AssetLoader;
class AssetManager;
class DownloadTracker;
}  // namespace Corvane::Enterprise

namespace Corvane::SceneStateMachine {

/// Is asked every frame, before the layers change.
class IAutoOpenGroup {
 public:
  virtual ~IAutoOpenGroup() = default;
  virtual void TryToAutoOpenPendingStates() = 0;
};

/// Set by whoever holds a change that the manager doesn't know yet.
struct IsAnyStateQueuedData {
  bool _isAnyStateQueued = false;

  void Reset() { _isAnyStateQueued = false; }
};

/// Changes the states of the layers, once a frame. The highest layer that shows a state is the front.
class StateMachineManager : public Component {
 public:
  using LayerEvent = Event<Shared<LayerState>, Shared<State>>;

  /// Seconds a frame, for all layers together.
  static constexpr float ShaderPrewarmBudget = 0.334f;

  // In the order of one change. Exit and enter are raised only for a state that has its controller.
  Event<uint32_t> OnQueuedState;
  LayerEvent OnStateStartsLoading;
  Event<> OnAsyncSceneLoadStarted;
  LayerEvent OnBeforeStateExit;
  LayerEvent OnAfterStateExit;
  /// Not on a return to the default state.
  Event<> OnPreSceneDestroy;
  /// With the seconds that it took.
  Event<Shared<LayerState>, Shared<State>, double> OnAfterStateLoadingComplete;
  /// The front is another: its layer before and now, its state before and now, and the payload. A new state has no
  /// controller yet.
  Event<Shared<LayerState>, Shared<LayerState>, Shared<State>, Shared<State>, Shared<StateData>> OnWaterfallStateChange;
  LayerEvent OnBeforeStateEnter;
  LayerEvent OnAfterStateEnter;

  Event<Shared<IsAnyStateQueuedData>> OnIsAnyStateQueuedDelegate;
  Event<Shared<LayerState>, Shared<IsAnyStateQueuedData>> OnIsAnyStateQueuedOnLayerDelegate;

  static Ref<StateMachineManager> InternalInstance() { return _internalInstance; }

  void Initialize(Ref<StateMachine> stateMachine, Shared<Enterprise::AssetManager> assetManager, bool cacheStateData);
  void Destroy() { _internalInstance = nullptr; }

  /// Dropped when the layer has a queued change already, unless that would only close what it shows. Screens ask
  /// through their own QueueStateChange.
  void QueueStateChange(uint32_t stateId, Shared<StateData> stateData = nullptr,
                        SceneStateLoadFlags loadFlags = SceneStateLoadFlags::Default);
  void AddAutoOpenGroup(Shared<IAutoOpenGroup> autoOpenGroup) { _autoOpenGroups.Add(std::move(autoOpenGroup)); }

  void RegisterStateController(Ref<StateComponent> component) { _availableStates.Add(component); }
  void UnRegisterStateController(Ref<StateComponent> component) { _availableStates.Remove(component); }
  void OnPause();
  void OnResume();

  int GetLayerCount() const { return _layerStates.Count(); }
  Shared<LayerState> GetLayerState(int index) const { return _layerStates[index]; }
  /// Bottom to top.
  ReadOnlyList<Shared<LayerState>> GetLayerStates() const { return _layerStates; }
  Shared<LayerState> GetHighestActiveLayerState() const { return _highestActiveLayerState; }
  /// Throws KeyNotFoundError for a state that its layer doesn't have.
  std::pair<Shared<LayerState>, Shared<State>> GetLayerAndState(uint32_t stateId) const;
  Shared<State> GetCurrentState(int layerIndex) const { return GetLayerState(layerIndex)->GetCurrentState(); }
  Shared<State> GetPreviousState(int layerIndex) const { return GetLayerState(layerIndex)->GetPreviousState(); }
  bool IsLayerActive(int layerIndex) const;
  bool IsStateActive(uint32_t stateId) const;
  bool IsStatePreviousActiveState(uint32_t stateId) const;
  bool IsLoading() const;

  // What waits in a screen's own queue is not seen by these.
  bool IsStateQueued(uint32_t stateId) const;
  bool IsAnyStateCurrentlyQueued() const;
  /// Also asks the handlers of OnIsAnyStateQueuedDelegate, as the next does its own.
  bool IsAnyStateQueued() const;
  bool IsAnyStateQueuedOnLayer(int layerIndex) const;

  List<IAssetReference> GetTemplatesOf(uint32_t stateId) const;

  // For states whose templates are downloaded.
  bool IsStateReady(uint32_t stateId) const;
  int64_t GetTotalDownloadBytesForState(uint32_t stateId) const;
  /// None when nothing is missing.
  Shared<Enterprise::DownloadTracker> PrepareState(uint32_t stateId);
  void AddReferencesToState(uint32_t stateId);

 protected:
  void Update() override;
  void Destroyed() override;

 private:
  Shared<LayerState> GetLayerOf(uint32_t stateId) const;
  Shared<LayerState> FindFront() const;
  Shared<LayerState> FindModalLayer() const;

  bool Sweep(const Shared<LayerState>& onlyLayer);
  bool UpdateLayer(const Shared<LayerState>& layer);
  void StartLoading(const Shared<LayerState>& layer, const Shared<State>& state);
  bool ContinueLoading(const Shared<LayerState>& layer);
  bool PrewarmShaders(LayerState& layer);
  void ExitDestroy(const Shared<LayerState>& layer, const Shared<State>& next);
  void DropPendingEnter(LayerState& layer);
  void ExitFromCurrentState(const Shared<LayerState>& layer, const Shared<State>& next);

  bool EnterPendingStates(const Shared<LayerState>& onlyLayer);
  void CreateEnter(const Shared<LayerState>& layer);
  void EnterToNextState(const Shared<LayerState>& layer, const Shared<StateData>& data);
  Ref<StateComponent> ChooseController(const State& state) const;
  static void InvokeFocusCallbacks(const Shared<LayerState>& before, const Shared<LayerState>& after);
  static void LogHeapSize();

  static inline Ref<StateMachineManager> _internalInstance;

  List<Shared<LayerState>> _layerStates;
  List<Shared<IAutoOpenGroup>> _autoOpenGroups;
  List<Ref<StateComponent>> _availableStates;
  Shared<LayerState> _highestActiveLayerState;
  bool _updateStateChanges = false;  // a request came since the sweep began
  Shared<IsAnyStateQueuedData> _isAnyStateQueuedDataCache = MakeShared<IsAnyStateQueuedData>();
  Shared<Enterprise::AssetManager> _assetManager;
  Shared<Enterprise::AssetLoader> _assetLoader;
  double _shaderPrewarmTime = 0;  // in this frame
  bool _cacheStateData = false;
  int _modalLayerIndex = -1;

  FIELDS(Component)
};

}  // namespace Corvane::SceneStateMachine
