#pragma once

#include "game/data/saved/CharacterRecipe.h"

namespace Corvane::World {

/// People whom the player has made, and whose slots have ended with a pack. Only their looks are kept.
struct WaitingCharacters {
  int SlotsOfPacks = 0;  // as many as were left; with more of them, people come back
  OrderedMap<std::string, Shared<CharacterRecipe>> Recipes;  // by character id

  template <class Json>
  void Members(Json& json) {
    json("sOP", SlotsOfPacks)("r", Recipes);
  }
};

}  // namespace Corvane::World
