/*
 * Compares a saved prop tree with the authored one by counting. Everything in the authored tree
 * goes into a stock under a name made of kind and colour, and the walk through the saved tree
 * takes each thing out again; what finds none left was brought. With 2 chairs in the stock and 3
 * saved, the third one met ends up in Props. The constructor does all this, and its order matters.
 */
#include "game/managers/saving/BroughtProps.h"

#include "engine/core/Format.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalog.h"
#include "game/managers/saving/IPresentationMigrationUtils.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {
namespace {

/// What a mannequin or a character wears, each with the name that it has in the stock.
template <class Visit>
void ForEachGarment(const Shared<SavedProp>& wearer, Visit visit) {
  const auto worn = wearer->CharacterCustomization;
  if (!worn || !worn->CharacterRecipe) return;

  const auto options = CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog();
  for (const auto& [groupId, slot] : worn->CharacterRecipe->GroupIdToSlot) {
    if (!slot->Equipped) continue;
    const Ref<CharacterOption> option = options->FindEntry(slot->OptionDefinitionId);
    const auto garment = option.As<CharacterSkinPartOption>();
    if (garment && garment->CanDropAsFoldedProp())
      visit(*slot, Format("{0} worn in {1}", slot->OptionDefinitionId, slot->ColorVariationIndex));
  }
}

/// There is no second one.
bool IsPainted(const SavedProp& prop) {
  return prop.UserGeneratedTexture || !prop.UserGeneratedWardrobeSkinParts.IsNullOrEmpty();
}

}  // namespace

BroughtProps::BroughtProps(const Shared<SavedProp>& authored, const Shared<SavedProp>& saved,
                           Shared<AssetLoader> assetLoader, Shared<IPresentationMigrationUtils> templates,
                           Test isWanted)
    : _assetLoader(std::move(assetLoader)), _templates(std::move(templates)), _isWanted(std::move(isWanted)) {
  // Both trees must be noted before anything is named. Otherwise a chair could enter the stock
  // under its bare id and be sought later with a colour added.
  NoteColored(authored);
  NoteColored(saved);
  Stock(authored);
  Search(saved);
}

void BroughtProps::NoteColored(const Shared<SavedProp>& root) {
  for (auto prop : SavedPropTree::GetStoredProps(root)) {
    if (!prop->PropColors.IsNullOrEmpty()) _coloredIds.insert(prop->PropCatalogEntryId);
  }
}

void BroughtProps::Stock(const Shared<SavedProp>& root) {
  for (auto prop : SavedPropTree::GetStoredProps(root)) {
    ++_stock[Describe(prop)];
    ForEachGarment(prop, [&](const auto&, const std::string& garment) { ++_stock[garment]; });
  }
}

// Looks at what the prop wears, then at its children. The root itself is never compared.
void BroughtProps::Search(const Shared<SavedProp>& prop) {
  ForEachGarment(prop, [&](const auto& slot, const std::string& garment) {
    // A painted garment is taken without touching the stock, which leaves the count for a plain
    // one of the same name.
    if (!slot.UserGeneratedSkinParts.IsNullOrEmpty() || !TakeFromStock(garment))
      Clothes.Add(MakeShared<SavedPropHolder>(SavedPropHolder{SaveGameManager::MakeThing(slot)}));
  });
  for (auto holder : SavedPropTree::GetChildren(prop)) {
    const Shared<SavedProp> child = holder->PersistentSavedProp;
    // Characters are passed over together with all that hangs on them.
    if (holder->CharacterId || !child) continue;
    if (IsPainted(*child) || (!TakeFromStock(Describe(child)) && (!_isWanted || _isWanted(child)))) {
      // Not searched any further, since the holder brings its children along and they would be
      // listed twice.
      Props.Add(holder);
    } else {
      // This prop stays where it is, but something brought may stand on it.
      Search(child);
    }
  }
}

bool BroughtProps::TakeFromStock(const std::string& thing) {
  // An unknown name gets a new entry of 0 and so counts as used up.
  int& count = _stock[thing];
  if (count == 0) return false;
  --count;
  return true;
}

std::string BroughtProps::Describe(const Shared<SavedProp>& prop) const {
  const Text id = prop->PropCatalogEntryId;
  // While no prop of this id has a saved colour in either tree, the id alone tells enough.
  if (!_coloredIds.contains(id)) return std::string(id.OrEmpty());
  if (!prop->PropColors.IsNullOrEmpty())
    return Format("{0} in {1}", id, prop->PropColors.Values().First()->ColorVariation);

  // One that was never saved has the colour of its template.
  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(id);
  if (!entry) return id.ToString();
  const auto propTemplate = _assetLoader->Load<SceneObject>(entry->GetPrefabReference());
  return Format("{0} in {1}", id, _templates->GetColorVariation(propTemplate));
}

}  // namespace Corvane::World
