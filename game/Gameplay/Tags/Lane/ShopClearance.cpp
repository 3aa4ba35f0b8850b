/*
 * Compares two states of a shop by counting. Stock counts each prop and garment of the authored
 * shop under a text key, then Clear walks the saved shop and takes one from the count for each
 * thing that it meets. What finds no count left was brought in, and ends up in Props or, for worn
 * clothes, in Mannequins. The constructor does all the work, so both lists are complete once it
 * returns.
 */
#include "game/Gameplay/Tags/Lane/ShopClearance.h"

#include "engine/core/Format.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalog.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {
namespace {

/// What a mannequin wears, each with the name that it has in the stock.
template <class Visit>
void ForEachGarment(const Shared<SavedProp>& mannequin, Visit visit) {
  const auto worn = mannequin->CharacterCustomization;
  if (!worn || !worn->CharacterRecipe) return;

  const auto options = CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog();
  for (const auto& [groupId, slot] : worn->CharacterRecipe->GroupIdToSlot) {
    if (!slot->Equipped) continue;
    const Ref<CharacterOption> option = options->FindEntry(slot->OptionDefinitionId);
    const auto garment = option.As<CharacterSkinPartOption>();
    // Clothes that can't drop as a folded prop are passed over both in stocking and in clearing,
    // so they are never reported. The word "worn" keeps a garment on a mannequin apart from a prop
    // with the same id and colour.
    if (garment && garment->CanDropAsFoldedProp())
      visit(garment, Format("{0} worn in {1}", slot->OptionDefinitionId, slot->ColorVariationIndex));
  }
}

}  // namespace

ShopClearance::ShopClearance(const Shared<SavedProp>& authoredShop, const Shared<SavedProp>& savedShop,
                             Shared<AssetLoader> assetLoader)
    : _assetLoader(std::move(assetLoader)) {
  // The stock must be complete before clearing starts, or the shop's own things would count as
  // brought.
  Stock(authoredShop);
  Clear(savedShop);
}

void ShopClearance::Stock(const Shared<SavedProp>& shop) {
  for (auto prop : SavedPropTree::GetStoredProps(shop)) {
    ++_stock[Describe(prop)];
    ForEachGarment(prop, [&](auto, const std::string& garment) { ++_stock[garment]; });
  }
}

void ShopClearance::Clear(const Shared<SavedProp>& prop) {
  for (auto holder : SavedPropTree::GetChildren(prop)) {
    // Characters are skipped together with all that they hold.
    if (holder->CharacterId) continue;
    if (!TakeFromStock(Describe(holder->GetSavedProp()))) {
      Props.Add(holder);
      // A brought prop is listed whole. Its contents aren't visited, so they use up no stock.
      continue;
    }
    Undress(holder);
    Clear(holder->GetSavedProp());
  }
}

void ShopClearance::Undress(const Shared<SavedPropHolder>& mannequin) {
  DressedMannequin dressed{.Holder = mannequin};
  ForEachGarment(mannequin->GetSavedProp(), [&](const auto& option, const std::string& garment) {
    // With one red shirt in stock and two mannequins wearing it, the first one visited keeps its
    // shirt and the second one's group is listed.
    if (!TakeFromStock(garment)) dressed.BroughtClothes.Add(option->GetGroup());
  });
  if (!dressed.BroughtClothes.IsEmpty()) Mannequins.Add(dressed);
}

bool ShopClearance::TakeFromStock(const std::string& thing) {
  // An unknown thing gets a new entry of zero here, and so counts as brought.
  int& count = _stock[thing];
  if (count == 0) return false;
  --count;
  return true;
}

/// A prop that was never saved has the colour of its template.
std::string ShopClearance::Describe(const Shared<SavedProp>& prop) const {
  const Text id = prop->PropCatalogEntryId;
  // Only the first saved colour goes into the key.
  if (!prop->PropColors.IsNullOrEmpty())
    return Format("{0} in {1}", id, prop->PropColors.Values().First()->ColorVariation);

  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(id);
  if (!entry) return std::string(id.OrEmpty());
  // The colour comes from the prefab, so that an authored prop without saved colours can match its
  // saved twin.
  const auto color = _assetLoader->Load<SceneObject>(entry->GetPrefabReference())->GetComponent<PropColorComponent>();
  return color ? Format("{0} in {1}", id, color->GetColorVariation().ToString()) : id.ToString();
}

}  // namespace Corvane::World
