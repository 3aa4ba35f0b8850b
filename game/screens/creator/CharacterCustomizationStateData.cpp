/*
 * Builds the creator's input through a chain of constructors. The shortest makes a fresh id and
 * passes it to the one for new characters, which passes an empty recipe to the one that only
 * stores what it is given. The marks of a new character are set in the middle one, so a recipe
 * handed in from outside stays unchanged and IsNewCharacter keeps its default of false.
 */
#include "game/screens/creator/CharacterCustomizationStateData.h"

#include "engine/math/Random.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/managers/ManagerSystem.h"
#include "game/platform/timing/AppTiming.h"

namespace Corvane::World {

CharacterCustomizationStateData::CharacterCustomizationStateData(Ref<World::CharacterSelectorState> selector)
    : CharacterCustomizationStateData(selector, Random::NewGuid().ToString(), true) {}

CharacterCustomizationStateData::CharacterCustomizationStateData(Ref<World::CharacterSelectorState> selector, Text id,
                                                                 bool createdByUser)
    : CharacterCustomizationStateData(selector, std::move(id), MakeShared<CharacterRecipe>()) {
  // The delegated constructor has run by now, so Recipe already holds the new object.
  Recipe->CreatedAt = ManagerSystem::Instance()->GetAppTiming()->GetFirstStartRunningDuration();
  Recipe->GroupsEditedByUser = IdSet();
  Recipe->CreatedByUser = createdByUser;
  IsNewCharacter = true;
}

CharacterCustomizationStateData::CharacterCustomizationStateData(Ref<World::CharacterSelectorState> selector, Text id,
                                                                 Shared<CharacterRecipe> recipe)
    : Id(std::move(id)), CharacterSelectorState(selector), Recipe(std::move(recipe)) {}

}  // namespace Corvane::World
