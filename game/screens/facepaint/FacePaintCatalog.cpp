/*
 * Finds the category to open first, and registers the catalogue's types.
 */
#include "game/screens/facepaint/FacePaintCatalog.h"

#include "game/screens/facepaint/FacePaintCategoryTabView.h"

namespace Corvane::World {

Ref<FacePaintCategoryDefinition> FacePaintCatalog::GetInitialCategory() const {
  // An empty list returns the authored category even if it is null, so First isn't called on it.
  if (_initialCategory || _categories.IsEmpty()) return _initialCategory;
  return _categories.First();
}

REGISTER(FacePaintItemDefinition)
REGISTER(FacePaintCategoryDefinition)
REGISTER(FacePaintCatalog)
REGISTER(FacePaintUiResources)

}  // namespace Corvane::World
