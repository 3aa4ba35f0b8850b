// `creator new` and `creator ID` in a script open the creator over the map or a place, without the selector.

#include "engine/assets/AssetReference.h"
#include "engine/run/ScriptCommand.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/saved/SavedProp.h"
#include "game/managers/Current.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationStateData.h"
#include "game/shell/presentation/BaseState.h"
#include "game/shell/states/StateMachineManager.h"

namespace Corvane::World {
namespace {

const ScriptCommand creatorCommand("creator", [](ScriptWords& words) {
  const std::string id = words.Take("\"new\" or a character");
  auto data = MakeShared<CharacterCustomizationStateData>(nullptr);
  // The word "new" is taken before any lookup and keeps the data without an id or a recipe. Any
  // other word has to be the id of a saved character, and an unknown one ends in a script error
  // before a state change is queued.
  if (id != "new") {
    const Shared<SavedProp> saved = Current::UserData()->Characters.GetOrDefault(id);
    if (!saved) throw ScriptError("knows no character " + id);
    data = MakeShared<CharacterCustomizationStateData>(nullptr, id, saved->CharacterCustomization->CharacterRecipe);
  }
  // Only queued here, so the creator isn't open yet when the command returns.
  BaseState::Of(BaseState::GetSceneStateMachineManager()->GetLayerState(0))
      ->QueueStateChange(SceneSM::Dialog2::CharacterCustomizationState, data);
});

}  // namespace

}  // namespace Corvane::World
