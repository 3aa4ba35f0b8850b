// The pass of one frame: sweeps that load and exit, for as long as handlers ask for more; then entering; then focus.

#include "game/states/StateMachineManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/device/Machine.h"
#include "engine/graphics/ShaderCollection.h"
#include "engine/scene/Template.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::SceneStateMachine {

void StateMachineManager::Update() {
  if (_layerStates.IsEmpty()) return;

  const Shared<LayerState> modal = FindModalLayer();
  // Read before anything changes, so a modal state that closes in this pass still holds the other
  // layers back until the next frame.
  const bool isBlocking = modal && modal->ShowsState();
  // Reset here and not in Sweep, because the budget covers all layers and all repeated sweeps of
  // the frame.
  _shaderPrewarmTime = 0;
  for (const Shared<IAutoOpenGroup> group : _autoOpenGroups) group->TryToAutoOpenPendingStates();

  const Shared<LayerState> focusBefore = FindFront();
  bool hasChanged = false;
  do {
    // Cleared before the sweep, so that a QueueStateChange made by a handler during it sets the
    // flag again and gets another sweep in this frame. A request made later, from OnEnter for
    // instance, waits for the next frame.
    _updateStateChanges = false;
    hasChanged |= Sweep(isBlocking ? modal : nullptr);
  } while (_updateStateChanges);

  // A modal state that has loaded in this very pass is entered alone. What the other layers have
  // pending stays with them until the modal layer has closed.
  hasChanged |= EnterPendingStates(isBlocking || (modal && modal->_pendingEnter) ? modal : nullptr);
  // Focus comes last because controllers are chosen while entering; before that a new state has
  // none to tell.
  if (hasChanged) InvokeFocusCallbacks(focusBefore, _highestActiveLayerState);
}

Shared<LayerState> StateMachineManager::FindModalLayer() const {
  return _modalLayerIndex >= 0 ? GetLayerState(_modalLayerIndex) : nullptr;
}

// Searches from the top down. When no layer shows a state, the bottom one is the front, so the
// result is usable whenever there are layers, which Update checks first.
Shared<LayerState> StateMachineManager::FindFront() const {
  for (const Shared<LayerState> layer : _layerStates.Backwards()) {
    if (layer->ShowsState()) return layer;
  }
  return _layerStates.First();
}

bool StateMachineManager::Sweep(const Shared<LayerState>& onlyLayer) {
  const Shared<LayerState> frontBefore = FindFront();
  const Shared<State> stateBefore = frontBefore->GetCurrentState();

  bool hasLoaded = false;
  Shared<StateData> frontData;
  for (const Shared<LayerState> layer : _layerStates) {
    if (onlyLayer && layer != onlyLayer) continue;
    // Copied before the update, since ExitDestroy clears the loading change once it completes.
    const auto change = layer->_loadingStateChange ? layer->_loadingStateChange : layer->_queuedStateChange;
    hasLoaded |= UpdateLayer(layer);
    // Layers run bottom to top, so the highest one showing a state has the last word. If layer 0
    // has just changed but layer 2 lies above it unchanged, the payload ends up null.
    if (layer->ShowsState()) frontData = change ? change->Data : nullptr;
  }

  const Shared<LayerState> front = _highestActiveLayerState = FindFront();
  // States are compared, not layers: reloading the state that is already in front raises nothing
  // here, though Update still reports focus.
  if (front->GetCurrentState() != stateBefore) {
    OnWaterfallStateChange.RaiseThrough(Barrier, frontBefore, front, stateBefore, front->GetCurrentState(), frontData);
  }
  return hasLoaded;
}

// A change that is loading keeps the queued one waiting. One that needs no waiting starts and
// completes in this single call; the result tells whether a change has completed.
bool StateMachineManager::UpdateLayer(const Shared<LayerState>& layer) {
  if (!layer->_loadingStateChange && layer->_queuedStateChange) {
    const Shared<State> state = layer->_layer->GetStates().GetOrDefault(layer->_queuedStateChange->Id);
    if (state) StartLoading(layer, state);
  }
  return layer->_loadingStateChange && ContinueLoading(layer);
}

void StateMachineManager::StartLoading(const Shared<LayerState>& layer, const Shared<State>& state) {
  // Emptying the queue before the event lets a handler queue the change that is to follow this
  // one.
  layer->_loadingStateChange = std::exchange(layer->_queuedStateChange, std::nullopt);
  // Holds the start time for now; ContinueLoading turns it into a duration, so 100.0 here and
  // 101.5 there leave 1.5.
  layer->_lastLoadingTime = Clock::GetRealTime();
  OnStateStartsLoading.RaiseThrough(Barrier, layer, state);
  // Without Async nothing is fetched ahead, and CreateEnter loads the templates when it needs
  // them.
  if (!HasFlag(layer->_loadingStateChange->Flags, SceneStateLoadFlags::Async)) return;

  for (const AssetReference& reference : state->GetShaderVariantCollectionsToPrewarm()) {
    layer->_prewarmingShaderVariantCollections.Add(_assetLoader->Load<ShaderCollection>(reference));
  }
  for (const IAssetReference& reference : state->GetTemplatesToLoad()) {
    layer->_asyncLoadingScenes.Add(_assetLoader->LoadAsync<Template>(reference));
  }
  if (!layer->_asyncLoadingScenes.IsEmpty()) OnAsyncSceneLoadStarted.RaiseThrough(Barrier);
}

// Answers false while shaders or templates are still outstanding. Until then the old state stays
// current with its controller running, and a later sweep asks again.
bool StateMachineManager::ContinueLoading(const Shared<LayerState>& layer) {
  if (!PrewarmShaders(*layer)) return false;
  for (const Task<Ref<Template>>& loading : layer->_asyncLoadingScenes) {
    if (!loading.IsDone()) return false;
  }
  layer->_asyncLoadingScenes.Clear();

  // The lookup finds its state because UpdateLayer starts no change whose id the layer lacks.
  ExitDestroy(layer, layer->_layer->GetStates()[layer->_loadingStateChange->Id]);
  layer->_lastLoadingTime = Clock::GetRealTime() - layer->_lastLoadingTime;
  OnAfterStateLoadingComplete.RaiseThrough(Barrier, layer, layer->GetCurrentState(), layer->GetLastLoadingTime());
  return true;
}

/// Whether the change may go on in this frame.
bool StateMachineManager::PrewarmShaders(LayerState& layer) {
  List<Ref<ShaderCollection>> warming = layer._prewarmingShaderVariantCollections;
  if (warming.IsEmpty()) return true;

  constexpr int VariantsPerStep = 2;
  // Time is checked between steps, so the last one may overrun: at 0.30 s a step of 0.05 s still
  // runs and ends at 0.35. The answer is then false even if the list has just become empty, and
  // the next call passes at the check above. Once the budget is spent, other layers with shaders
  // left wait as well.
  while (!warming.IsEmpty() && _shaderPrewarmTime < ShaderPrewarmBudget) {
    const double start = Clock::GetRealTime();
    if (!warming.First() || warming.First()->WarmUp(VariantsPerStep)) warming.RemoveAt(0);
    _shaderPrewarmTime += Clock::GetRealTime() - start;
  }
  return _shaderPrewarmTime < ShaderPrewarmBudget;
}

// Swaps the states and sorts the templates. With A and B loaded and a next state that needs B and
// C, A leaves, B's instance is kept and C comes. Under ReloadExistingScenes A and B both leave,
// and B and C come.
void StateMachineManager::ExitDestroy(const Shared<LayerState>& layer, const Shared<State>& next) {
  // Goes first: it makes `next` the current state, which the ShowsState check below relies on. The
  // loading change is still set meanwhile, so IsLoading is true for the exit handlers.
  ExitFromCurrentState(layer, next);
  const LayerState::Change change = *std::exchange(layer->_loadingStateChange, std::nullopt);
  // Has to precede the new pending enter, which would otherwise overwrite the old one before its
  // holds are given back.
  DropPendingEnter(*layer);

  const auto instances = layer->_loadedSceneInstances;
  List<IAssetReference> leaving = instances.Keys();
  // On a return to the default state nothing comes, so every loaded instance leaves and no enter
  // is left pending.
  if (layer->ShowsState()) {
    const bool reloads = HasFlag(change.Flags, SceneStateLoadFlags::ReloadExistingScenes);
    const bool holds = HasFlag(change.Flags, SceneStateLoadFlags::AddReferencesToNextState);
    List<IAssetReference> coming;
    for (const IAssetReference& reference : next->GetTemplatesToLoad()) {
      if (!reloads && leaving.Remove(reference)) continue;
      coming.Add(reference);
      if (holds) _assetLoader->AddReference(reference);
    }
    // The last value tells DropPendingEnter whether there are holds to give back if this change is
    // overtaken.
    layer->_pendingEnter = {coming, change.Data, holds || HasFlag(change.Flags, SceneStateLoadFlags::Async)};
    OnPreSceneDestroy.RaiseThrough(Barrier);
  }

  for (const IAssetReference& reference : leaving) {
    const Ref<SceneObject> instance = instances[reference];
    instances.Remove(reference);
    DestroyNow(instance);
    // Unloaded after its instance has been destroyed, so the asset is not given up while that
    // instance still uses it.
    _assetLoader->Unload(reference);
  }
}

/// For a change that was overtaken before it was entered.
void StateMachineManager::DropPendingEnter(LayerState& layer) {
  const std::optional<LayerState::PendingEnter> dropped = std::exchange(layer._pendingEnter, std::nullopt);
  // Without Async or AddReferencesToNextState no template was held ahead, so clearing the entry is
  // enough.
  if (!dropped || !dropped->AreTemplatesHeld) return;

  // A loader gives a hold back only with the asset.
  for (const IAssetReference& reference : dropped->Templates) {
    _assetLoader->Load<Template>(reference);
    _assetLoader->Unload(reference);
  }
}

void StateMachineManager::ExitFromCurrentState(const Shared<LayerState>& layer, const Shared<State>& next) {
  // A state that was overtaken before it was entered has no controller yet, so it leaves without
  // exit events or OnExit.
  if (const Ref<StateComponent> controller = layer->GetCurrentSceneComponent()) {
    OnBeforeStateExit.RaiseThrough(Barrier, layer, layer->GetCurrentState());
    Barrier([&] { controller->OnExit(); });
    controller->SetEnabled(false);
    OnAfterStateExit.RaiseThrough(Barrier, layer, layer->GetCurrentState());
    // Cleared after OnExit and both events, so that they can still reach the manager through the
    // controller.
    controller->_sceneStateMachineManager = nullptr;
  }
  // From here until CreateEnter the layer has its new state but no controller.
  layer->_previousState = std::exchange(layer->_currentState, next);
  layer->_currentSceneComponent = nullptr;
  LogHeapSize();
}

bool StateMachineManager::EnterPendingStates(const Shared<LayerState>& onlyLayer) {
  bool hasEntered = false;
  for (const Shared<LayerState> layer : _layerStates) {
    if (!layer->_pendingEnter || (onlyLayer && layer != onlyLayer)) continue;
    CreateEnter(layer);
    hasEntered = true;
  }
  return hasEntered;
}

void StateMachineManager::CreateEnter(const Shared<LayerState>& layer) {
  // Each step is struck off before it is taken, so that none that fails is taken again in the next frame.
  for (List<IAssetReference> templates = layer->_pendingEnter->Templates; !templates.IsEmpty();) {
    const IAssetReference reference = templates.First();
    templates.RemoveAt(0);
    // Filed by reference, which is how ExitDestroy later decides whether to keep or destroy the
    // instance.
    layer->_loadedSceneInstances.Set(reference, Instantiate(_assetLoader->Load<Template>(reference)));
  }
  EnterToNextState(layer, std::exchange(layer->_pendingEnter, std::nullopt)->Data);
  LogHeapSize();
}

void StateMachineManager::EnterToNextState(const Shared<LayerState>& layer, const Shared<StateData>& data) {
  const Shared<State> state = layer->GetCurrentState();
  const Ref<StateComponent> controller = layer->_currentSceneComponent = ChooseController(*state);
  // The state is still shown, but without enter events, cached data or OnEnter.
  if (!controller) return;

  // Set before the events and OnEnter, so that the controller can already ask for its manager
  // there.
  controller->_sceneStateMachineManager = this;
  if (_cacheStateData) layer->_previousUsedStateData = std::exchange(layer->_usedStateData, data);
  OnBeforeStateEnter.RaiseThrough(Barrier, layer, state);
  controller->SetEnabled(true);
  Barrier([&] { controller->OnEnter(data); });
  OnAfterStateEnter.RaiseThrough(Barrier, layer, state);
}

/// The first that registered. Those of other classes in its instance are switched off.
Ref<StateComponent> StateMachineManager::ChooseController(const State& state) const {
  // A name that no class has gives null, which matches no controller's type, so the state goes
  // without one. The match is exact: a derived class does not count.
  const Type* type = Type::Find(state.GetSceneStateControllerTypeName());
  for (const Ref<StateComponent> chosen : _availableStates) {
    if (!chosen || &chosen->GetType() != type) continue;

    const Ref<Transform> root = chosen->GetTransform()->GetRoot();
    // Walks a copy, because switching a component off may run code that creates or destroys
    // controllers and so edits the list.
    for (const Ref<StateComponent> other : _availableStates.Clone()) {
      if (other && &other->GetType() != type && other->GetTransform()->GetRoot() == root) other->SetEnabled(false);
    }
    return chosen;
  }
  return nullptr;
}

void StateMachineManager::InvokeFocusCallbacks(const Shared<LayerState>& before, const Shared<LayerState>& after) {
  const auto tell = [](const Ref<StateComponent>& controller, bool isFocused) {
    if (controller) Barrier([&] { controller->OnFocusChanged(isFocused); });
  };
  // A front that stays on its layer is not told false, even if its controller is new: the old one
  // has had OnExit. A layer that has closed has no controller left to tell.
  if (before != after) tell(before->GetCurrentSceneComponent(), false);
  tell(after->GetCurrentSceneComponent(), true);
}

void StateMachineManager::LogHeapSize() {
  const Machine::HeapSize heap = Machine::GetHeapSize();
  Log::Info(Format("Total Allocated Memory: {0} MB", heap.Allocated / 1024.0f / 1024.0f));
  Log::Info(Format("Total Reserved Memory: {0} MB", heap.Reserved / 1024.0f / 1024.0f));
}

}  // namespace Corvane::SceneStateMachine
