#pragma once

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CatalogEntry;
class CatalogIndex;

/// All that the inventory files under its id: no two of these may share one.
List<Ref<CatalogEntry>> CollectInventoryItems(const CatalogIndex& catalogs);

}  // namespace Corvane::World
