/*
 * Maps a builder section to the kind of cell that shows its options, and works out how large a row
 * of such cells must be to span the list. The type lookup and the prefab lookup test the same
 * three kinds of section, so the layout is measured for the same kind of cell that the list shows.
 * A new kind needs a branch in both: without one in the type lookup, the row layout throws for it.
 */
#include "game/screens/builder/BuilderUtils.h"

#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/builder/BuilderResources.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/screens/builder/BuilderListView.h"
#include "game/screens/builder/BuilderOptionElement.h"
#include "game/screens/builder/BuilderUiResources.h"

namespace Corvane::World {

const Type* BuilderUtils::GetOptionElementTypeForSubcategory(Ref<BuilderSubcategory> subcategoryDefinition) {
  if (subcategoryDefinition.As<BuilderPropGroupSubcategory>()) return &TypeOf<BuilderPropOptionElement>();
  if (subcategoryDefinition.As<BuilderPatternSubcategory>()) return &TypeOf<BuilderPatternOptionElement>();
  if (subcategoryDefinition.As<BuilderColorSubcategory>()) return &TypeOf<BuilderColorOptionElement>();
  return nullptr;
}

Ref<BuilderOptionElement> BuilderUtils::GetOptionElementPrefabForSubcategory(
    Ref<BuilderUiResources> uiResources, Ref<BuilderSubcategory> subcategoryDefinition) {
  if (subcategoryDefinition.As<BuilderPropGroupSubcategory>()) return uiResources->GetPropOptionElement();
  if (subcategoryDefinition.As<BuilderPatternSubcategory>()) return uiResources->GetPatternOptionElement();
  if (subcategoryDefinition.As<BuilderColorSubcategory>()) return uiResources->GetColorOptionElement();
  return nullptr;
}

LayoutData BuilderUtils::GetOptionRowLayout(Ref<BuilderSubcategory> subcategoryDefinition,
                                            Ref<BuilderUiResources> uiResources, Ref<BuilderListView> builderListView) {
  const int columns = subcategoryDefinition->GetColumnCount();
  const Type* cell = GetOptionElementTypeForSubcategory(subcategoryDefinition);
  if (!cell) throw NotSupportedError();

  bool isExact = false;
  // The call reports through isExact whether its layout can be used as it stands. Otherwise it
  // only lends its proportions, which are scaled below.
  const LayoutData layout = uiResources->GetReferenceOptionRowLayoutSet()->GetReferenceLayout(*cell, columns, isExact);
  if (isExact) return layout;

  // There is one gap fewer than there are cells: 4 columns of 100 with a spacing of 10 take 430.
  const float width = columns * layout.GetItemWidth() + (columns - 1) * layout.GetItemSpacing();
  // One factor for every size keeps the proportions. With 645 available for those 430 it is 1.5,
  // so cells become 150 wide and gaps 15, which again makes 645. A reference without width gives
  // sizes of zero instead of a division by zero.
  const float factor = width > 0 ? builderListView->GetAvailableOptionsRowWidth() / width : 0;
  return {columns, layout.GetItemWidth() * factor, layout.GetItemHeight() * factor, layout.GetItemSpacing() * factor,
          layout.GetPadderHeight() * factor};
}

bool BuilderUtils::IsPainterPropEntry(Ref<PropCatalogEntry> propCatalogEntry) {
  const Ref<BuilderResources> resources = ApplicationConfig::Instance()->GetGameplayConfig()->GetBuilderResources();
  return propCatalogEntry == resources->GetPainterPropEntry();
}

}  // namespace Corvane::World
