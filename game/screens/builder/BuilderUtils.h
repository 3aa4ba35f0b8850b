#pragma once

#include "game/screens/builder/BuilderReferenceOptionRowLayoutSet.h"

namespace Corvane::World {

class BuilderListView;
class BuilderOptionElement;
class BuilderSubcategory;
class BuilderUiResources;
class PropCatalogEntry;

/// Which cells show what a section offers.
namespace BuilderUtils {

/// Null for a section of another kind, or none.
const Type* GetOptionElementTypeForSubcategory(Ref<BuilderSubcategory> subcategoryDefinition);
/// None for a section of another kind, or none.
Ref<BuilderOptionElement> GetOptionElementPrefabForSubcategory(Ref<BuilderUiResources> uiResources,
                                                               Ref<BuilderSubcategory> subcategoryDefinition);
/// Fills the list's width with as many cells as the section has columns.
LayoutData GetOptionRowLayout(Ref<BuilderSubcategory> subcategoryDefinition, Ref<BuilderUiResources> uiResources,
                              Ref<BuilderListView> builderListView);

/// Whether it is the prop that carries a colour or a pattern to a wall.
bool IsPainterPropEntry(Ref<PropCatalogEntry> propCatalogEntry);

}  // namespace BuilderUtils

}  // namespace Corvane::World
