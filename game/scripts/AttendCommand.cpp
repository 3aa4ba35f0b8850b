// For scripts: `attend CHAIR` begins the activity of that chair with whoever sits there. An empty one gets somebody of
// the place; when nobody is there, nothing happens.

#include "engine/run/ScriptCommand.h"
#include "engine/run/ScriptPlace.h"
#include "game/Gameplay/activities/MiniGameChair.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {
namespace {

const ScriptCommand attendCommand("attend", [](ScriptWords& words) {
  const Ref<MiniGameChair> chair = ScriptPlace::TakeObject(words)->RequireComponent<MiniGameChair>();
  const auto people = chair->GetGameplaySession()->GetLoadedCharacters();
  if (!chair->GetPatient() && !people.IsEmpty()) {
    chair->GetSeatParent()->ForceAddChildWithoutFalling(people.First()->GetProp());
  }
  chair->Begin();
});

}  // namespace
}  // namespace Corvane::World
