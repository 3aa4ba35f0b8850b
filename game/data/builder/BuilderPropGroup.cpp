/*
 * Decides whether the builder offers a prop, by comparing its sorting labels with those that the
 * groups require.
 */
#include "game/data/builder/BuilderPropGroup.h"

#include "game/data/props/PropCatalogEntry.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

bool BuilderPropGroup::PropMatchesRequiredLabels(Ref<PropCatalogEntry> prop) const {
  const List<PropLabel> labels = prop->GetLabels().GetLabels(LabelsListType::BuilderSorting);
  // Checked both ways, so the labels must be the same set: a group that requires A and B refuses a
  // prop with A, B and C.
  return CollectionExtensions::Contains(labels, _requiredLabels) &&
         CollectionExtensions::Contains(_requiredLabels, labels);
}

bool BuilderPropGroupCatalog::Offers(Ref<PropCatalogEntry> prop) const {
  for (Ref<BuilderPropGroup> group : GetEntries()) {
    // Empty entries are skipped, and the first group that matches is enough.
    if (group && group->PropMatchesRequiredLabels(prop)) return true;
  }
  return false;
}

REGISTER(BuilderPropGroup)
REGISTER(BuilderPropGroupCatalog)
REGISTER(BuilderPropGroupSubcategory)

}  // namespace Corvane::World
