#include "game/data/builder/BuilderPropGroup.h"

#include "game/data/props/PropCatalogEntry.h"
#include "game/shell/util/CollectionExtensions.h"

namespace Corvane::World {

bool BuilderPropGroup::PropMatchesRequiredLabels(Ref<PropCatalogEntry> prop) const {
  const List<PropLabel> labels = prop->GetLabels().GetLabels(LabelsListType::BuilderSorting);
  return CollectionExtensions::Contains(labels, _requiredLabels) &&
         CollectionExtensions::Contains(_requiredLabels, labels);
}

REGISTER(BuilderPropGroup)
REGISTER(BuilderPropGroupCatalog)
REGISTER(BuilderPropGroupSubcategory)

}  // namespace Corvane::World
