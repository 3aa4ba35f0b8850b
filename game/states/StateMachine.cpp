/*
 * Prepares the authored layers for the manager, which searches their states by id, and finds
 * layers and contexts by name. InitializeRuntime has to run before a layer's table of states is
 * used. IterateAllStates walks the contexts instead of that table, so it works without it and
 * leaves out the default state.
 */
#include "game/states/StateMachine.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"

namespace Corvane::SceneStateMachine {

List<IAssetReference> State::GetTemplatesToLoad() const {
  List<IAssetReference> all;
  for (const AssetReference& reference : _templatesToLoad) all.Add(reference);
  for (const DlcReference& reference : _dlcToLoad) all.Add(reference);
  return all;
}

void Layer::InitializeRuntime(int layerIndex) {
  _layerIndex = layerIndex;
  _states.Clear();

  const auto defaultState = MakeShared<State>();
  defaultState->_isDefault = true;
  defaultState->_name = "default";
  // Id 0 stands for showing nothing, so the constant 0x02000000 closes layer 2. This goes in
  // first; an authored state with id 0 would replace it.
  _states.Set(0, defaultState);

  for (const Ref<Context> context : _contexts) {
    for (const Shared<State> state : context->GetStates()) _states.Set(state->GetId(), state);
  }
}

Shared<Layer> StateMachine::GetLayerByName(std::string_view layerName) const {
  for (const Shared<Layer> layer : _layers) {
    if (layer->GetName() == layerName) return layer;
  }
  Log::Error(Format("Layer name {0} does not exist in SceneSM", layerName));
  return nullptr;
}

Ref<Context> StateMachine::GetContextByName(Shared<Layer> layer, std::string_view contextName) const {
  // Callers leave the suffix out: "Menu" finds the context whose path ends in "/MenuContext".
  // Without a slash, rfind gives npos, npos + 1 wraps to 0, and the whole name is compared.
  const std::string name = std::string(contextName) + "Context";
  for (const Ref<Context> context : layer->GetContexts()) {
    const std::string& path = context->GetName();
    if (path.substr(path.rfind('/') + 1) == name) return context;
  }
  Log::Error(Format("Context {0} does not exist in SceneSM layer {1}", name, layer->GetName()));
  return nullptr;
}

void StateMachine::IterateAllStates(const IterateAllStatesDelegate& callback) const {
  if (!callback) return;
  for (const Shared<Layer> layer : _layers) {
    for (const Ref<Context> context : layer->GetContexts()) {
      for (const Shared<State> state : context->GetStates()) {
        callback(layer->GetName(), state->GetName(), state->GetTemplatesToLoad(),
                 state->GetShaderVariantCollectionsToPrewarm());
      }
    }
  }
}

REGISTER(State)
REGISTER(Context)
REGISTER(Layer)
REGISTER(StateMachine)

}  // namespace Corvane::SceneStateMachine
