/*
 * Gathers the entries of eight catalogs, whose classes differ, into one flat list of their common
 * base. The list follows the order of the catalogs and, within each, the authored order;
 * duplicates are kept.
 */
#include "game/data/catalog/InventoryItems.h"

#include "game/data/actions/CharacterActionBase.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterSlotsCatalog.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/unlocks/AdGatedFeatureCatalog.h"

namespace Corvane::World {

List<Ref<CatalogEntry>> CollectInventoryItems(const CatalogIndex& catalogs) {
  List<Ref<CatalogEntry>> items;
  // Generic, because each catalog has its own type; the fold below runs addAll on them from left
  // to right.
  const auto collect = [&](const auto&... catalog) {
    const auto addAll = [&](const auto& each) {
      // A catalog that isn't set adds nothing, and unset entries are dropped below, so callers get
      // no null items.
      if (!each) return;
      for (const Ref<CatalogEntry> entry : each->GetEntries()) {
        if (entry) items.Add(entry);
      }
    };
    (addAll(catalog), ...);
  };
  // A further catalog whose entries the inventory files by id has to be added here.
  collect(catalogs.GetPropCatalog(), catalogs.GetCharacterCustomization().GetOptionCatalog(),
          catalogs.GetCharacterSlotsCatalog(), catalogs.GetBuilder().GetColorOptionCatalog(),
          catalogs.GetBuilder().GetPatternOptionCatalog(), catalogs.GetCharacterEmojiCatalog(),
          catalogs.GetCharacterActionCatalog(), catalogs.GetAdGatedFeatureCatalog());
  return items;
}

}  // namespace Corvane::World
