#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CombinationPair;
class CombinerRecipe;
class CombinerRecipeList;
class PropComponent;

/// Knows which two props make a third.
class CombinerManager : public SharedObject {
 public:
  /// Both are none when nothing matches.
  struct Result {
    Shared<CombinerRecipe> Recipe;
    Shared<CombinationPair> Pair;
  };

  Ref<CombinerRecipeList> GetRecipeList() const;

  /// The first match, whichever way round the props are given.
  Result GetCombineItemsResult(Ref<PropComponent> prop1, Ref<PropComponent> prop2) const;
  /// Both must be free to move, too.
  bool AreItemsCombinable(Ref<PropComponent> prop1, Ref<PropComponent> prop2) const;
};

}  // namespace Corvane::World
