/*
 * Takes requests for changes of state and answers questions about the layers. A request is only
 * filed in its layer's queue; the frame's pass, in Update, carries it out. Initialize has to come
 * first, as it fills the list of layers that requests and queries index. The queries tell apart
 * what is queued, what is loading and what is current, and a change moves through these in that
 * order.
 */
#include "game/states/StateMachineManager.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/assets/AssetManager.h"

namespace Corvane::SceneStateMachine {

void StateMachineManager::Initialize(Ref<StateMachine> stateMachine, Shared<Enterprise::AssetManager> assetManager,
                                     bool cacheStateData) {
  // StateComponent finds the manager through this, so it must be set before the first controller
  // is created.
  _internalInstance = this;
  for (const Shared<Layer> layer : stateMachine->GetLayers()) {
    // The count before adding is the layer's own position: 0, 1, 2 and so on. It has to agree with
    // the top byte of the state ids.
    layer->InitializeRuntime(_layerStates.Count());
    _layerStates.Add(MakeShared<LayerState>(layer));
  }
  _highestActiveLayerState = _layerStates.First();
  _assetManager = assetManager;
  _assetLoader = MakeShared<Enterprise::AssetLoader>(assetManager);
  _cacheStateData = cacheStateData;
  _modalLayerIndex = stateMachine->GetModalOverlayLayerIndex();
}

void StateMachineManager::Destroyed() {
  // A manager initialized later has taken the place over, and the end of this one must not clear
  // it.
  if (_internalInstance == this) Destroy();
}

void StateMachineManager::QueueStateChange(uint32_t stateId, Shared<StateData> stateData,
                                           SceneStateLoadFlags loadFlags) {
  const Shared<LayerState> layer = GetLayerOf(stateId);
  const uint32_t id = State::StateConstantToId(stateId);
  if (const std::optional<LayerState::Change> queued = layer->_queuedStateChange) {
    // A queued close gives way to an opening: with id 0 waiting, a request for state 5 replaces
    // it. With 5 waiting, a request for 7 is dropped unless it carries OverrideQueuedStateChange.
    const bool followsClosing = queued->Id == 0 && id != 0;
    if (!followsClosing && !HasFlag(loadFlags, SceneStateLoadFlags::OverrideQueuedStateChange)) return;
    // Atomic outranks both exceptions, so such a change stays queued until its loading starts.
    if (HasFlag(queued->Flags, SceneStateLoadFlags::Atomic)) return;
  }

  if (!layer->_layer->GetStates().ContainsKey(id)) {
    Log::Error(Format("Layer {0} has no state {1}: it takes no further change.", layer->GetName(), id));
  }
  // Raised before the change is filed, so the queue queries still give their old answer to the
  // handlers.
  OnQueuedState.Raise(stateId);
  layer->_queuedStateChange = {id, std::move(stateData), loadFlags};
  // Makes a pass that is still sweeping go round once more. Outside a pass it has no effect, since
  // Update sweeps at least once anyway.
  _updateStateChanges = true;
}

void StateMachineManager::OnPause() {
  for (const Shared<LayerState> layer : _layerStates) {
    const Ref<StateComponent> controller = layer->GetCurrentSceneComponent();
    // Layers whose state has no controller, or has not been entered yet, are passed over.
    if (controller) Barrier([&] { controller->OnPause(); });
  }
}

void StateMachineManager::OnResume() {
  for (const Shared<LayerState> layer : _layerStates) {
    const Ref<StateComponent> controller = layer->GetCurrentSceneComponent();
    if (controller) Barrier([&] { controller->OnResume(); });
  }
}

// The top 8 bits are the layer and the low 24 the state: 0x02000005 is state 5 of layer 2.
Shared<LayerState> StateMachineManager::GetLayerOf(uint32_t stateId) const {
  return GetLayerState(Layer::StateConstantToLayerIndex(stateId));
}

std::pair<Shared<LayerState>, Shared<State>> StateMachineManager::GetLayerAndState(uint32_t stateId) const {
  const Shared<LayerState> layer = GetLayerOf(stateId);
  return {layer, layer->_layer->GetStates()[State::StateConstantToId(stateId)]};
}

bool StateMachineManager::IsLayerActive(int layerIndex) const {
  // The bound is checked first, so an index past the top layer answers false and does not reach
  // into the list.
  return layerIndex < GetLayerCount() && GetLayerState(layerIndex)->ShowsState();
}

// True as soon as the old state has exited, which is before the controller of the new one is
// entered.
bool StateMachineManager::IsStateActive(uint32_t stateId) const {
  const auto [layer, state] = GetLayerAndState(stateId);
  return layer->GetCurrentState() == state;
}

bool StateMachineManager::IsStatePreviousActiveState(uint32_t stateId) const {
  const auto [layer, state] = GetLayerAndState(stateId);
  return layer->GetPreviousState() == state;
}

// A change that still waits in the queue does not count. One without Async starts and completes
// within one sweep, so it is seen here only by handlers that run during it.
bool StateMachineManager::IsLoading() const {
  for (const Shared<LayerState> layer : _layerStates) {
    if (layer->_loadingStateChange) return true;
  }
  return false;
}

bool StateMachineManager::IsStateQueued(uint32_t stateId) const {
  const std::optional<LayerState::Change> queued = GetLayerOf(stateId)->_queuedStateChange;
  return queued && queued->Id == State::StateConstantToId(stateId);
}

bool StateMachineManager::IsAnyStateCurrentlyQueued() const {
  for (const Shared<LayerState> layer : _layerStates) {
    if (layer->_queuedStateChange) return true;
  }
  return false;
}

bool StateMachineManager::IsAnyStateQueued() const {
  if (IsAnyStateCurrentlyQueued()) return true;
  // Both queries reuse this one object, so it is reset before handlers are asked; otherwise an
  // earlier yes would stick. Handlers are asked only when the manager's own queues are empty.
  _isAnyStateQueuedDataCache->Reset();
  OnIsAnyStateQueuedDelegate.Raise(_isAnyStateQueuedDataCache);
  return _isAnyStateQueuedDataCache->_isAnyStateQueued;
}

bool StateMachineManager::IsAnyStateQueuedOnLayer(int layerIndex) const {
  const Shared<LayerState> layer = GetLayerState(layerIndex);
  if (layer->_queuedStateChange) return true;
  _isAnyStateQueuedDataCache->Reset();
  OnIsAnyStateQueuedOnLayerDelegate.Raise(layer, _isAnyStateQueuedDataCache);
  return _isAnyStateQueuedDataCache->_isAnyStateQueued;
}

List<IAssetReference> StateMachineManager::GetTemplatesOf(uint32_t stateId) const {
  return GetLayerAndState(stateId).second->GetTemplatesToLoad();
}

// One template that is not ready is enough for false; a state without templates is ready.
bool StateMachineManager::IsStateReady(uint32_t stateId) const {
  for (const IAssetReference& reference : GetTemplatesOf(stateId)) {
    if (!_assetManager->IsDlcReady(reference)) return false;
  }
  return true;
}

int64_t StateMachineManager::GetTotalDownloadBytesForState(uint32_t stateId) const {
  int64_t bytes = 0;
  for (const IAssetReference& reference : GetTemplatesOf(stateId)) {
    // Shipped templates add nothing, so a state made only of those gives 0.
    if (reference.IsDlcReference()) bytes += _assetManager->GetMissingDlcAndDependenciesSize(reference);
  }
  return bytes;
}

Shared<Enterprise::DownloadTracker> StateMachineManager::PrepareState(uint32_t stateId) {
  Shared<Enterprise::DownloadTracker> tracker;
  for (const IAssetReference& reference : GetTemplatesOf(stateId)) {
    // The same tracker goes into each call, so that one object can stand for the downloads of the
    // whole state.
    if (reference.IsDlcReference()) _assetManager->DownloadDlcAndDependencies(reference, tracker);
  }
  return tracker;
}

// These holds are not noted in a pending enter, so DropPendingEnter does not account for them.
void StateMachineManager::AddReferencesToState(uint32_t stateId) {
  for (const IAssetReference& reference : GetTemplatesOf(stateId)) _assetLoader->AddReference(reference);
}

REGISTER(StateMachineManager)

}  // namespace Corvane::SceneStateMachine
