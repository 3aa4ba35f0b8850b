#include "game/Gameplay/combining/CombinerManager.h"

#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/props/CombinerRecipeList.h"

namespace Corvane::World {

Ref<CombinerRecipeList> CombinerManager::GetRecipeList() const {
  return ApplicationConfig::Instance()->GetGameplayConfig()->GetCombinerRecipeList();
}

CombinerManager::Result CombinerManager::GetCombineItemsResult(Ref<PropComponent> prop1,
                                                               Ref<PropComponent> prop2) const {
  const std::pair given(prop1->GetPropCatalogEntry(), prop2->GetPropCatalogEntry());
  for (Shared<CombinerRecipe> recipe : GetRecipeList()->GetRecipes()) {
    for (Shared<CombinationPair> pair : recipe->_combinationPairs) {
      const Ref<PropCatalogEntry> first = pair->GetProp1CatalogEntry();
      const Ref<PropCatalogEntry> second = pair->GetProp2CatalogEntry();
      if (given == std::pair(first, second) || given == std::pair(second, first)) return {recipe, pair};
    }
  }
  return {};
}

bool CombinerManager::AreItemsCombinable(Ref<PropComponent> prop1, Ref<PropComponent> prop2) const {
  const auto isFree = [](Ref<MovableComponent> movable) { return movable && movable->IsEnabled(); };
  return isFree(prop1->GetMovableComponent()) && isFree(prop2->GetMovableComponent()) &&
         GetCombineItemsResult(prop1, prop2).Recipe;
}

}  // namespace Corvane::World
