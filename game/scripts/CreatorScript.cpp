// For scripts: `creator ID` opens the creator over the map or a place, without the selector; the id may also be `new`,
// or `last` for the newest character. `expect wears OPTION [COLOUR]` asks what the one in the creator has on.

#include "engine/assets/AssetReference.h"
#include "engine/run/ScriptCommand.h"
#include "engine/scene/Scene.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/saved/SavedProp.h"
#include "game/managers/Current.h"
#include "game/presentation/BaseState.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationStateData.h"
#include "game/screens/creator/CharacterPreview.h"
#include "game/scripts/ScriptStart.h"

namespace Corvane::World {
namespace {

// Opens the creator from a script and checks what is worn in it. The command turns its word into
// state data, with an id and recipe for a saved character and neither for a new one, and queues
// the creator on the base screen. The condition then reads the unsaved recipe of the first preview
// in the scene, so the creator must be open by then.
const ScriptCommand creatorCommand("creator", [](ScriptWords& words) {
  WaitUntilStarted();
  const auto characters = Current::UserData()->Characters;
  std::string id = words.Take("a character");
  // Replaced by a real id here, so that it passes the same lookup as an id from the script.
  if (id == "last") id = characters.Keys().Last();

  auto data = MakeShared<CharacterCustomizationStateData>(nullptr);
  if (id != "new") {
    const Shared<SavedProp> saved = characters.GetOrDefault(id);
    if (!saved) throw ScriptError("knows no character " + id);
    data = MakeShared<CharacterCustomizationStateData>(nullptr, id, saved->CharacterCustomization->CharacterRecipe);
  }
  BaseState::GetBaseScreen()->QueueStateChange(SceneSM::Dialog2::CharacterCustomizationState, data);
});

const ScriptCondition creatorWearsCondition("wears", [](ScriptWords& words) {
  const Ref<CharacterOption> option = CharacterRecipe::GetOptionDefinition(words.Take("an option"));
  const std::string color = words.IsAtEnd() ? "" : words.Take("a colour");
  const List<Ref<CharacterPreview>> previews = Scene::FindComponents<CharacterPreview>();
  if (previews.IsEmpty()) throw ScriptError("needs the creator");

  Shared<CharacterCustomizationSlot> slot;
  // The slot is found by the option's group, and is read only once TryGetSlot has filled it. A
  // slot that isn't equipped counts as empty.
  if (!previews[0]->GetUnsavedCharacterRecipe()->TryGetSlot(option->GetGroup(), slot) || !slot->Equipped) {
    return ScriptFinding{false, "nothing of that group"};
  }
  if (slot->OptionDefinitionId != option->GetId()) return ScriptFinding{false, *slot->OptionDefinitionId};
  if (color.empty()) return ScriptFinding{true, "it"};

  // The index fits this option's variations only because the slot was found to hold this very
  // option. The script names the colour as displayed, not by index as `expect dressed` does: if
  // variation 2 is Blue, asking for Red fails with "it in Blue".
  const Text worn = option->GetColorVariationSet()->GetVariations()[slot->ColorVariationIndex]->GetDisplayName();
  return ScriptFinding{worn == color, "it in " + *worn};
});

}  // namespace

}  // namespace Corvane::World
