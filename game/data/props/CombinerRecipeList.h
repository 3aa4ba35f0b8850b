#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Engine {
class SceneObject;
}

namespace Corvane::World {

class PropCatalogEntry;

/// Two props that can be combined, in either order. Only their entries are compared, never their templates.
class CombinationPair : public Record {
 public:
  Ref<PropCatalogEntry> GetProp1CatalogEntry() const { return _prop1CatalogEntry; }
  Ref<PropCatalogEntry> GetProp2CatalogEntry() const { return _prop2CatalogEntry; }

 private:
  Ref<SceneObject> _prop1Prefab;
  Ref<PropCatalogEntry> _prop1CatalogEntry;
  Ref<SceneObject> _prop2Prefab;
  Ref<PropCatalogEntry> _prop2CatalogEntry;

  FIELDS(Record, _prop1Prefab, _prop1CatalogEntry, _prop2Prefab, _prop2CatalogEntry)
};

/// A prop, and the pairs that make it.
class CombinerRecipe : public Record {
 public:
  List<Shared<CombinationPair>> _combinationPairs;

  Ref<SceneObject> GetResultingProp() const { return _resultingProp; }

 private:
  Ref<SceneObject> _resultingProp;  // a template

  FIELDS(Record, _combinationPairs, _resultingProp)
};

/// Which props combine into which; the first recipe that has a pair counts.
class CombinerRecipeList : public Asset {
 public:
  ReadOnlyList<Shared<CombinerRecipe>> GetRecipes() const { return _recipes; }

 private:
  List<Shared<CombinerRecipe>> _recipes;

  FIELDS(Asset, _recipes)
};

}  // namespace Corvane::World
