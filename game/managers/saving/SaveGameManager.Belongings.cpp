// What characters wear and hold, when they are changed or deleted.

#include <algorithm>

#include "game/data/catalog/CatalogIndex.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"

namespace Corvane::World {

// Only garments with a folded prop and toys with a catalog entry become a thing. Any other option
// gives null, which TakeThingsOff takes as nothing to put into a hand.
Shared<SavedProp> SaveGameManager::MakeThing(const CharacterCustomizationSlot& slot) {
  const Ref<CharacterOption> option = CharacterRecipe::GetOptionDefinition(slot.OptionDefinitionId);
  const auto garment = option.As<CharacterSkinPartOption>();
  const auto toy = option.As<CharacterPropOption>();
  const Ref<PropCatalogEntry> entry = garment ? garment->GetFoldedProp() : toy ? toy->GetPropCatalogEntry() : nullptr;
  if (!entry) return nullptr;

  const auto thing = MakeShared<SavedProp>();
  thing->PropCatalogEntryId = entry->GetId();
  thing->UserGeneratedWardrobeSkinParts = slot.UserGeneratedSkinParts;
  if (const Ref<ColorVariationSet> colors = option->GetColorVariationSet()) {
    const auto color = MakeShared<SavedPropColorTag>();
    // The saved index may lie outside the set, so it is held within it: with three variations, 5
    // becomes 2 and -1 becomes 0.
    const int index = std::clamp(slot.ColorVariationIndex, 0, colors->GetVariations().Count() - 1);
    color->ColorVariation = colors->GetVariations()[index]->GetGuid().ToString();
    // The ids of tags are their paths and types.
    thing->PropColors.Set(*entry->GetId() + ":PropColorComponent", color);
  }
  return thing;
}

// The slashes on both sides make the name match one whole step of the path, so a transform named
// Hat finds "/Hat/" but not "/HatRack/". Empty surfaces are left out, and a surface is listed
// twice if two groups share a transform.
List<Shared<SavedPropParent>> SaveGameManager::GetSurfacesOfWornProps(const Shared<SavedProp>& character) {
  List<Shared<SavedPropParent>> surfaces;
  const auto& catalogs = CatalogIndex::Instance()->GetCharacterCustomization();
  for (const auto group : catalogs.GetGroupCatalog()->GetEntries()) {
    const auto props = group.As<CharacterCustomizationPropGroup>();
    if (!props) continue;
    // The ids of surfaces are their paths.
    const std::string place = "/" + *props->GetAttachTransformName() + "/";
    for (auto surface : SavedPropTree::GetOccupiedSurfaces(character)) {
      if (surface->TagId && surface->TagId->find(place) != std::string::npos) surfaces.Add(surface);
    }
  }
  return surfaces;
}

// Clears only the props in the tree. The recipe still names them, so TakeThingsOff can afterwards
// turn those with user-made parts into things.
void SaveGameManager::RemoveWornProps(const Shared<SavedProp>& character) {
  for (auto surface : GetSurfacesOfWornProps(character)) surface->Children.Clear();
}

// Reads the old recipe from the character, so it must run before that recipe is replaced. Only
// equipped slots with user-made parts count, and newRecipe may be changed on the way.
void SaveGameManager::TakeThingsOff(const Shared<SavedProp>& character, const Shared<CharacterRecipe>& newRecipe) {
  for (const auto& [groupId, slot] : character->CharacterCustomization->CharacterRecipe->GroupIdToSlot) {
    if (!slot || !slot->Equipped || !slot->UserGeneratedSkinParts) continue;
    const auto newSlot = newRecipe->GroupIdToSlot.GetOrDefault(groupId);
    if (newSlot && newSlot->Equipped && newSlot->OptionDefinitionId == slot->OptionDefinitionId) {
      // The creator may have tried something else in between.
      newSlot->UserGeneratedSkinParts = slot->UserGeneratedSkinParts;
    } else if (const Shared<SavedProp> thing = MakeThing(*slot)) {
      // The hand is chosen anew for each thing, so with two empty hands the first goes left and
      // the second right.
      GetFreerHand(character)->Children.Add(MakeShared<SavedPropHolder>(SavedPropHolder{thing}));
    }
  }
}

// With equal counts the left hand wins: 1 and 1 gives left, 2 on the left and 1 on the right gives
// right.
Shared<SavedPropParent> SaveGameManager::GetFreerHand(const Shared<SavedProp>& character) {
  const auto left = SavedPropTree::GetSurface(character, LeftHandTagId);
  const auto right = SavedPropTree::GetSurface(character, RightHandTagId);
  return right->Children.Count() < left->Children.Count() ? right : left;
}

// Moves the holders themselves, characters among them, so stoodOn must not be a surface of the
// character. From a character at x = 5, two things with a local x of 0 land at 5 and 6.2.
void SaveGameManager::LeaveBelongings(const Shared<SavedProp>& character, const Shared<SavedPropParent>& stoodOn) {
  constexpr float apart = 1.2f;  // on one spot, the one would hide the other
  Vector3 place = character->LocalPosition;
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(character)) {
    for (auto holder : surface->Children) {
      holder->GetSavedProp()->LocalPosition += place;
      place.x += apart;
      stoodOn->Children.Add(holder);
    }
    // Only after the loop, which still walks these children. Left uncleared, the same holders
    // would hang in two places.
    surface->Children.Clear();
  }
}

}  // namespace Corvane::World
