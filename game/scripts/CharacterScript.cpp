// For scripts: `expect pose ID STATE` holds when a layer of that character's or animal's animator is in the state,
// `expect emoji ID EMOJI` when the character shows that one, and `animate ID PARAMETER VALUE` sets one of its
// parameters; 1 sets a trigger.
// `expect dressed OBJECT OPTION [COLOUR]` asks a character's or mannequin's recipe, and `expect covered OBJECT EFFECT`
// what sticks to a prop; `cover OBJECT EFFECT` puts that on.

#include "engine/core/Format.h"
#include "engine/run/ScriptCommand.h"
#include "engine/run/ScriptPlace.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/covers/MudMachineVFX.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/pets/GenericAnimalAnimatorComponent.h"
#include "game/Gameplay/pets/PetPropComponent.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/VfxCatalog.h"

namespace Corvane::World {
namespace {

/// In the location, or none: a portrait has the same id, but rests on nothing.
Ref<CharacterPropComponent> FindScriptCharacter(const std::string& id) {
  for (Ref<CharacterPropComponent> character : Scene::FindComponents<CharacterPropComponent>()) {
    if (character->GetCharacterId() == id && character->GetProp()->GetParentSurface()) return character;
  }
  // Null is left to the caller: the search for an animator goes on to the pets, and the emoji
  // condition throws.
  return nullptr;
}

// Takes one word and never returns without a match, since it throws when there is none. Characters
// are searched first, so one of them wins over an animal with the same id. An animal too must rest
// on a surface.
Ref<Animator> TakeCharacterAnimator(ScriptWords& words) {
  const std::string id = words.Take("a character's id");
  if (const auto character = FindScriptCharacter(id)) return character->GetCharacterAnimatorController()->GetAnimator();
  for (Ref<PetPropComponent> pet : Scene::FindComponents<PetPropComponent>()) {
    const bool isIt = pet->GetProp()->GetId() == id && pet->GetProp()->GetParentSurface();
    if (isIt) return pet->GetAnimalAnimatorComponent()->GetAnimator();
  }
  throw ScriptError("found no character or animal " + id);
}

const ScriptCondition characterEmojiCondition("emoji", [](ScriptWords& words) {
  const std::string id = words.Take("a character's id");
  const Ref<CharacterPropComponent> character = FindScriptCharacter(id);
  if (!character) throw ScriptError("found no character " + id);
  // Compared by the emoji's id, and that id is also what the finding reports when another was
  // wanted.
  const Text shown = character->GetCharacterActionsAndEmojisComponent()->GetCurrentEmoji()->GetId();
  return ScriptFinding{shown == words.Take("an emoji"), shown.ToString()};
});

const ScriptCondition characterPoseCondition("pose", [](ScriptWords& words) {
  const Ref<Animator> animator = TakeCharacterAnimator(words);
  const std::string wanted = words.Take("a state");

  ScriptFinding finding{false, "the states"};
  // Counts along with the graph's layers, because the animator is asked for its state by index. It
  // must go up once for each layer, also when no state matches.
  int layerIndex = 0;
  for (const AnimatorLayer& layer : animator->GetController()->GetGraph()->GetLayers()) {
    const int present = animator->GetCurrentState(layerIndex++).Number;
    for (const AnimatorState& state : layer.States) {
      if (state.Number != present) continue;
      // One layer in the wanted state is enough, and later layers can't undo it. With layers in
      // Idle and Wave, asking for Wave holds, and the finding reads "the states Idle Wave".
      finding.Holds |= state.Name == wanted;
      finding.Found += " " + state.Name;
    }
  }
  return finding;
});

const ScriptCommand characterAnimateCommand("animate", [](ScriptWords& words) {
  const Ref<Animator> animator = TakeCharacterAnimator(words);
  const std::string name = words.Take("a parameter");
  // A negative index means that the graph has no such parameter. Checked before setting, so that a
  // misspelt name fails the script here.
  if (animator->GetController()->GetGraph()->FindParameter(AnimatorHash(name)) < 0) {
    throw ScriptError("found no parameter " + name);
  }
  // Any value goes in as a float, whatever the parameter's own type.
  animator->SetFloat(AnimatorHash(name), words.TakeNumber("a value"));
});

const ScriptCondition characterDressedCondition("dressed", [](ScriptWords& words) {
  const auto wearer = ScriptPlace::TakeObject(words)->RequireComponent<CharacterCustomizationComponent>();
  const std::string option = words.Take("an option's id");
  // Without a colour in the script this is -1, which the test below takes as any colour.
  const int color = words.IsAtEnd() ? -1 : words.TakeWholeNumber("a colour's index");

  ScriptFinding finding{false, "the options"};
  // Asks the unsaved recipe, so what counts is what the wearer has there and not what was last
  // saved.
  for (const auto& [group, slot] : wearer->GetUnsavedCharacterRecipe()->GroupIdToSlot) {
    if (!slot->Equipped) continue;
    // Option and colour must match in the same slot. If hat 2 is wanted and the slot has hat in
    // colour 3, this stays false and the finding reads "the options hat 3,".
    finding.Holds |= slot->OptionDefinitionId == option && (color < 0 || color == slot->ColorVariationIndex);
    finding.Found += Format(" {0} {1},", slot->OptionDefinitionId, slot->ColorVariationIndex);
  }
  return finding;
});

const ScriptCommand propCoverCommand("cover", [](ScriptWords& words) {
  const auto prop = ScriptPlace::TakeObject(words)->RequireComponent<PropComponent>();
  const auto effects = CatalogIndex::Instance()->GetVfx().GetCatalog();
  // Puts the effect on through a single holder, while `covered` looks through every holder that
  // the prop has.
  prop->GetTag<MudMachineVFXHolder>()->ApplyVfx(effects->GetEntry(words.Take("an effect's id")), true, true, true);
});

const ScriptCondition propCoveredCondition("covered", [](ScriptWords& words) {
  const auto prop = ScriptPlace::TakeObject(words)->RequireComponent<PropComponent>();
  const std::string wanted = words.Take("an effect's id");

  ScriptFinding finding{false, "the effects:"};
  for (const auto& holder : prop->FindTags<MudMachineVFXHolder>()) {
    // A holder may have no effect at the moment, and the next line would then read through null.
    if (!holder->GetCurrentVfx()) continue;
    const std::string id = holder->GetCurrentVfx()->GetVfxCatalogEntry()->GetId().ToString();
    // Gathers over all holders, so a prop with several effects is covered by each of them.
    finding.Holds |= id == wanted;
    finding.Found += " " + id;
  }
  return finding;
});

}  // namespace
}  // namespace Corvane::World
