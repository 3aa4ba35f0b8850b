#include "game/Gameplay/props/CanBeHadAgain.h"

#include "game/Gameplay/characters/wardrobe/EquipWardrobeItemComponent.h"
#include "game/Gameplay/destroyers/TrashcanComponent.h"
#include "game/Gameplay/packaging/PackingComponent.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/SavedProp.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/InventoryManager.h"

namespace Corvane::World {

static bool DoesBuilderOffer(Ref<PropCatalogEntry> entry) {
  return entry && CatalogIndex::Instance()->GetBuilder().GetPropGroupCatalog()->Offers(entry) &&
         ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(entry).IsAvailable;
}

bool CanBeHadAgain(Ref<PropComponent> prop) {
  if (IsWrappedUp(prop)) return false;
  return prop->GetSpawnSource() != PropSpawnSource::None || DoesBuilderOffer(prop->GetPropCatalogEntry());
}

bool CanBeHadAgain(const SavedProp& prop) {
  return prop.SpawnSource != static_cast<int>(PropSpawnSource::None) ||
         DoesBuilderOffer(CatalogIndex::Instance()->GetPropCatalog()->FindEntry(prop.PropCatalogEntryId));
}

bool IsWrappedUp(Ref<PropComponent> prop) {
  const Ref<PropComponent> parent = prop->GetParentProp();
  return parent && (parent->HasTag<PackingComponent>() || IsWrappedUp(parent));
}

void BringOutWhatItKeeps(Ref<PropComponent> prop) {
  if (const auto bin = prop->GetTag<TrashcanComponent>()) bin->Uncover();
  if (const auto wearer = prop->GetTag<EquipWardrobeItemComponent>()) wearer->TakeOffGarments();
}

}  // namespace Corvane::World
