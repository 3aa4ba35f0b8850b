/*
 * Brings a character's recipe into line with the catalog, changing it in place. MendRecipe
 * replaces worn options that the catalog doesn't know in their group, EnsureValidOptions deals
 * with combinations that don't fit the body, and TakeOff removes whatever the caller's test picks.
 * The rig follows from the body height option, which is why that group is filled even when nothing
 * is worn there.
 */
#include "game/managers/saving/CharacterCustomizationManager.h"

#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/customization/CharacterCustomizationGroup.h"

namespace Corvane::World {

bool CharacterCustomizationManager::AnyActiveGroupRequiresDrop(Ref<CharacterCustomizationGroupCatalog> groupCatalog,
                                                               const GroupIdToSlotMap& groupIdToSlot,
                                                               Ref<CharacterCustomizationGroup> groupDefinition) {
  for (auto group : groupCatalog->GetEntries()) {
    // A group counts as active as soon as the recipe has a slot for it, whether or not that slot
    // is equipped.
    if (group == groupDefinition || !groupIdToSlot.ContainsKey(*group->GetId())) continue;
    if (group->GetGroupsToDrop().Contains(groupDefinition)) return true;
  }
  return false;
}

void CharacterCustomizationManager::MendRecipe(const Shared<CharacterRecipe>& characterRecipe) {
  const auto& catalogs = CatalogIndex::Instance()->GetCharacterCustomization();
  const auto isOptionOf = [options = catalogs.GetOptionCatalog()](const Text& id, const auto& group) {
    const auto option = options->FindEntry(id);
    return option && option->GetGroup() == group;
  };

  for (const auto group : catalogs.GetGroupCatalog()->GetEntries()) {
    const Shared<CharacterCustomizationSlot> slot = characterRecipe->GroupIdToSlot.GetOrDefault(*group->GetId());
    const bool isWorn = slot && slot->Equipped;
    // A worn option stays if it exists and belongs to this very group. An empty slot is left
    // alone, except that of the body height.
    if (isWorn ? isOptionOf(slot->OptionDefinitionId, group) : group != catalogs.GetBodyHeightGroup()) continue;

    // A new slot instead of a changed one, so that no colour or other data of the lost option
    // remains. Without a default option it stays empty.
    const auto mended = MakeShared<CharacterCustomizationSlot>();
    if (group->GetDefaultOption()) mended->Equip(group->GetDefaultOption()->GetId(), nullptr);
    characterRecipe->GroupIdToSlot.Set(*group->GetId(), mended);
  }
}

void CharacterCustomizationManager::EnsureValidOptions(const Shared<CharacterRecipe>& characterRecipe) {
  Ref<CharacterRig> rig;
  // Found once before the loop, which can't change it: only a body shape is ever replaced there,
  // and only skin parts are dropped.
  const bool hasRig = TryGetTargetRig(characterRecipe, rig);
  const GroupIdToSlotMap slots = characterRecipe->GroupIdToSlot;
  const auto groups = CatalogIndex::Instance()->GetCharacterCustomization().GetGroupCatalog();

  for (auto group : groups->GetEntries()) {
    Shared<CharacterCustomizationSlot> slot;
    if (!characterRecipe->TryGetSlot(group, slot) || !slot->Equipped) continue;

    Ref<CharacterOption> option = CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId);
    if (!IsValidOption(option, slots)) {
      // The default isn't checked for null, so a group with an option that IsValidOption can
      // refuse must have one. The colour goes back to index 0, because the old index was chosen
      // for another option.
      option = group->GetDefaultOption();
      slot->OptionDefinitionId = option->GetId();
      slot->OverrideColorVariationSetId = nullptr;
      slot->ColorVariationIndex = 0;
    }

    const auto skinPart = option.As<CharacterSkinPartOption>();
    // Without a rig there is nothing to compare with, and the skin parts stay on.
    if (hasRig && skinPart && !HasVariantForRig(skinPart, rig, slots)) characterRecipe->DropSlot(option->GetGroup());
  }
}

// Edits the slots but never adds or removes one, so the map can be walked meanwhile. The default
// that replaces an option isn't put to the test again.
void CharacterCustomizationManager::TakeOff(const Shared<CharacterRecipe>& characterRecipe,
                                            const std::function<bool(const CharacterCustomizationSlot& slot)>& test) {
  const auto groups = CatalogIndex::Instance()->GetCharacterCustomization().GetGroupCatalog();
  for (const auto& [groupId, slot] : characterRecipe->GroupIdToSlot) {
    if (!slot->Equipped || !test(*slot)) continue;
    slot->Unequip();
    const auto group = groups->FindEntry(groupId);
    // A group with a none option may stay bare; one without it gets its default back, if it has
    // one.
    if (!group || group->HasNoneOption() || !group->GetDefaultOption()) continue;
    slot->Equip(group->GetDefaultOption()->GetId(), nullptr);
    // Comes after Equip, as it fills in the colour data of the option that is now worn.
    CharacterRecipe::ApplyColorVariationData(group->GetDefaultOption(), nullptr, 0, slot);
  }
}

bool CharacterCustomizationManager::TryGetTargetRig(const Shared<CharacterRecipe>& characterRecipe,
                                                    Ref<CharacterRig>& rig) {
  const Ref<CharacterBodyHeightOption> body = characterRecipe->GetBodyHeightOptionDefinition();
  rig = body && body->GetCharacterCatalogEntry() ? body->GetCharacterCatalogEntry()->GetRig() : nullptr;
  return rig != nullptr;
}

// Only one rule can fail: the shape Pregnant needs the height Big. A recipe without a height slot
// passes.
bool CharacterCustomizationManager::IsValidOption(Ref<CharacterOption> option, const GroupIdToSlotMap& groupIdToSlot) {
  if (!option.As<CharacterBodyShapeOption>() || option->GetId() != "Pregnant") return true;
  const auto height = groupIdToSlot.GetOrDefault("BodyHeight");
  return !height || height->OptionDefinitionId == "Big";
}

// False also when the option has no list of variants. Empty entries in the list are skipped.
bool CharacterCustomizationManager::HasVariantForRig(Ref<CharacterSkinPartOption> option, Ref<CharacterRig> rig,
                                                     const GroupIdToSlotMap& groupIdToSlot) {
  const ReadOnlyList<Shared<RigVariant>> variants = GetEffectiveVariants(option, groupIdToSlot);
  if (!variants) return false;
  for (auto variant : variants) {
    if (variant && variant->GetRig() == rig) return true;
  }
  return false;
}

// The first override whose option is found in its group's slot wins, and its list replaces the
// option's own instead of adding to it. A rig that the own variants cover can therefore be missing
// while that other option is chosen.
ReadOnlyList<Shared<RigVariant>> CharacterCustomizationManager::GetEffectiveVariants(
    Ref<CharacterSkinPartOption> option, const GroupIdToSlotMap& groupIdToSlot) {
  if (!option->GetRigVariantOverrides()) return option->GetVariants();
  for (auto variantOverride : option->GetRigVariantOverrides()) {
    const Ref<CharacterOption> other = variantOverride->GetOption();
    const auto slot = other ? groupIdToSlot.GetOrDefault(*other->GetGroup()->GetId()) : nullptr;
    if (slot && slot->OptionDefinitionId == other->GetId()) return variantOverride->GetRigVariants();
  }
  return option->GetVariants();
}

}  // namespace Corvane::World
