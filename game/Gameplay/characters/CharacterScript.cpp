// For scripts: `expect pose ID STATE` holds when a layer of that character's or animal's animator is in the state,
// and `animate ID PARAMETER VALUE` sets one of its parameters; 1 sets a trigger.

#include "engine/run/ScriptCommand.h"
#include "engine/scene/Scene.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/pets/GenericAnimalAnimatorComponent.h"
#include "game/Gameplay/pets/PetPropComponent.h"

namespace Corvane::World {
namespace {

// Looks the word up among the characters first and the animals after, so a character wins where
// both have the same id. A word that fits neither ends in a ScriptError, not in an empty result.
Ref<Animator> TakeCharacterAnimator(ScriptWords& words) {
  const std::string id = words.Take("a character's id");
  for (Ref<CharacterPropComponent> character : Scene::FindComponents<CharacterPropComponent>()) {
    if (character->GetCharacterId() == id) return character->GetCharacterAnimatorController()->GetAnimator();
  }
  for (Ref<PetPropComponent> pet : Scene::FindComponents<PetPropComponent>()) {
    if (pet->GetProp()->GetId() == id) return pet->GetAnimalAnimatorComponent()->GetAnimator();
  }
  throw ScriptError("found no character or animal " + id);
}

const ScriptCondition characterPoseCondition("pose", [](ScriptWords& words) {
  const Ref<Animator> animator = TakeCharacterAnimator(words);
  const std::string wanted = words.Take("a state");

  ScriptFinding finding{false, "the states"};
  int layerIndex = 0;
  for (const AnimatorLayer& layer : animator->GetController()->GetGraph()->GetLayers()) {
    // The index counts in step with the graph's list of layers, so each layer is compared with the
    // state the animator is in on that same layer.
    const int present = animator->GetCurrentState(layerIndex++).Number;
    for (const AnimatorState& state : layer.States) {
      if (state.Number != present) continue;
      // One matching layer is enough, and a later one that differs doesn't undo it. With Idle on
      // one layer and Wave on the next, Found reads "the states Idle Wave".
      finding.Holds |= state.Name == wanted;
      finding.Found += " " + state.Name;
    }
  }
  return finding;
});

const ScriptCommand characterAnimateCommand("animate", [](ScriptWords& words) {
  const Ref<Animator> animator = TakeCharacterAnimator(words);
  const std::string name = words.Take("a parameter");
  // Below zero means that the graph has no such parameter. This comes before the value is read, so
  // a wrong name is reported first.
  if (animator->GetController()->GetGraph()->FindParameter(AnimatorHash(name)) < 0) {
    throw ScriptError("found no parameter " + name);
  }
  animator->SetFloat(AnimatorHash(name), words.TakeNumber("a value"));
});

}  // namespace
}  // namespace Corvane::World
