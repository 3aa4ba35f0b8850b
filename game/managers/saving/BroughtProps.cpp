#include "game/managers/saving/BroughtProps.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalog.h"
#include "game/managers/saving/IPresentationMigrationUtils.h"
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
      visit(garment, *slot, Format("{0} worn in {1}", slot->OptionDefinitionId, slot->ColorVariationIndex));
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
    ForEachGarment(prop, [&](auto, const auto&, const std::string& garment) { ++_stock[garment]; });
  }
}

void BroughtProps::Search(const Shared<SavedProp>& prop) {
  ForEachGarment(prop, [&](const auto& option, const auto& slot, const std::string& garment) {
    if (!slot.UserGeneratedSkinParts.IsNullOrEmpty() || !TakeFromStock(garment))
      Clothes.Add(MakeShared<SavedPropHolder>(SavedPropHolder{Fold(option, slot)}));
  });
  for (auto holder : SavedPropTree::GetChildren(prop)) {
    const Shared<SavedProp> child = holder->PersistentSavedProp;
    if (holder->CharacterId || !child) continue;
    if (IsPainted(*child) || (!TakeFromStock(Describe(child)) && (!_isWanted || _isWanted(child)))) {
      Props.Add(holder);
    } else {
      Search(child);
    }
  }
}

bool BroughtProps::TakeFromStock(const std::string& thing) {
  int& count = _stock[thing];
  if (count == 0) return false;
  --count;
  return true;
}

std::string BroughtProps::Describe(const Shared<SavedProp>& prop) const {
  const Text id = prop->PropCatalogEntryId;
  if (!_coloredIds.contains(id)) return std::string(id.OrEmpty());
  const auto colors = prop->PropColors.IsNullOrEmpty() ? GetUsualColors(id) : prop->PropColors;
  for (const auto& [tagId, color] : colors) return Format("{0} in {1}", id, color->ColorVariation);
  return id.ToString();
}

Shared<SavedProp> BroughtProps::Fold(Ref<CharacterSkinPartOption> garment,
                                     const CharacterCustomizationSlot& slot) const {
  const auto folded = MakeShared<SavedProp>();
  folded->PropCatalogEntryId = garment->GetFoldedProp()->GetId();
  folded->UserGeneratedWardrobeSkinParts = slot.UserGeneratedSkinParts;

  const Ref<ColorVariationSet> set = garment->GetColorVariationSet();
  if (!set || set->GetVariations().IsEmpty()) return folded;
  const int index = std::clamp(slot.ColorVariationIndex, 0, set->GetVariations().Count() - 1);
  folded->PropColors = GetUsualColors(folded->PropCatalogEntryId);
  for (const auto& [tagId, color] : folded->PropColors)
    color->ColorVariation = set->GetVariations()[index]->GetGuid().ToString();
  return folded;
}

OrderedMap<std::string, Shared<SavedPropColorTag>> BroughtProps::GetUsualColors(const Text& propId) const {
  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(propId);
  if (!entry || !entry->GetPrefabReference().RuntimeKeyIsValid()) return {};
  return _templates->GetPropColors(_assetLoader->Load<SceneObject>(entry->GetPrefabReference()));
}

}  // namespace Corvane::World
