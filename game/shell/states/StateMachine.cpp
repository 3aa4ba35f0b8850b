/*
 * Builds each layer's table of states and lists what the states need loaded. The table is filled
 * from the contexts by InitializeRuntime, while IterateAllStates walks the contexts themselves.
 */
#include "game/shell/states/StateMachine.h"

namespace Corvane::SceneStateMachine {

List<IAssetReference> State::GetTemplatesToLoad() const {
  // The const holds for the handle only; the list behind it can still be filled. Templates come
  // before downloadable ones.
  const List<IAssetReference> all;
  for (const AssetReference& reference : _templatesToLoad) all.Add(reference);
  for (const DlcReference& reference : _dlcToLoad) all.Add(reference);
  return all;
}

void Layer::InitializeRuntime(int layerIndex) {
  _layerIndex = layerIndex;
  // Cleared first, so that a second call leaves no states of the first.
  _states.Clear();

  const auto defaultState = MakeShared<State>();
  defaultState->_isDefault = true;
  defaultState->_name = "default";
  // The default state takes key 0, and the states of all contexts share the same table, so their
  // ids must differ from 0 and from each other.
  _states.Set(0, defaultState);

  for (const Ref<Context> context : _contexts) {
    for (const Shared<State> state : context->GetStates()) _states.Set(state->GetId(), state);
  }
}

// Needs no InitializeRuntime before it, and doesn't report the default state, which is in no
// context.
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
