/*
 * Keeps what a character wears as one slot per customization group, keyed by the group's id.
 * Putting on, taking off and dropping follow one path: find the slot, note the option worn so far,
 * change the slot, then raise OnOptionChanged with the old and new option. Slots store only option
 * ids, which are resolved through the catalog index when an option is needed. Copying a recipe and
 * changing its colours do not raise the event, so whoever shows the character has to refresh it
 * after those.
 */
#include "game/data/saved/CharacterRecipe.h"

#include "game/data/catalog/CatalogIndex.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationGroup.h"

namespace Corvane::World {
namespace {

const CatalogIndex::CharacterCustomizationCatalogIndex& GetCustomizationCatalogs() {
  return CatalogIndex::Instance()->GetCharacterCustomization();
}

}  // namespace

// What is put on again without drawings keeps those that it has; so also the empty ones of what a place gave to wear.
void CharacterCustomizationSlot::Equip(Text optionId, UserGeneratedSkinPartMap userGeneratedSkinParts) {
  // Has to be worked out before the two fields below are overwritten.
  const bool isWornAlready = Equipped && optionId == OptionDefinitionId;
  // With "hat1" worn and drawn on, equipping "hat2" with null drops the drawings, while a map that
  // is not null replaces them even for "hat1".
  if (userGeneratedSkinParts || !isWornAlready) UserGeneratedSkinParts = std::move(userGeneratedSkinParts);
  Equipped = true;
  OptionDefinitionId = std::move(optionId);
}

// The colour index and the override set stay in the slot, so they still apply to what is put on
// next.
void CharacterCustomizationSlot::Unequip() {
  Equipped = false;
  OptionDefinitionId = nullptr;
  UserGeneratedSkinParts = nullptr;
}

void CharacterRecipe::CopyFrom(const CharacterRecipe& recipe) {
  // Cloned first: the recipe may be this one.
  const GroupIdToSlotMap slots = recipe.GroupIdToSlot ? recipe.GroupIdToSlot.Clone() : GroupIdToSlotMap();
  // From here on the target's map is never null, even if the source had none.
  if (!GroupIdToSlot) GroupIdToSlot = GroupIdToSlotMap();
  GroupIdToSlot.Clear();
  for (const auto& [groupId, slot] : slots) {
    // Each slot is copied, not just its pointer; otherwise dressing one character would also
    // change the other. Entries without a slot are left out.
    if (slot) GroupIdToSlot.Add(groupId, MakeShared<CharacterCustomizationSlot>(*slot));
  }

  GroupsEditedByUser = recipe.GroupsEditedByUser ? recipe.GroupsEditedByUser.Clone() : IdSet();
  EditCount = recipe.EditCount;
  CreatedByUser = recipe.CreatedByUser;
  CreatedAt = recipe.CreatedAt;
}

Shared<CharacterCustomizationSlot> CharacterRecipe::Equip(Ref<CharacterOption> option, int colorVariationIndex) {
  // A null map selects the other overload, so recolouring an option that is already worn keeps its
  // drawings. The event is raised inside this call, before the new index is stored.
  const Shared<CharacterCustomizationSlot> slot = Equip(option, nullptr);
  slot->ColorVariationIndex = colorVariationIndex;
  return slot;
}

Shared<CharacterCustomizationSlot> CharacterRecipe::Equip(Ref<CharacterOption> option,
                                                          UserGeneratedSkinPartMap userGeneratedSkinParts) {
  const Shared<CharacterCustomizationSlot> slot = GetOrAddSlot(option->GetGroup());
  // Read before the slot changes, since afterwards the slot only knows the new option.
  const Ref<CharacterOption> previous = FindWornOption(slot);
  slot->Equip(option->GetId(), std::move(userGeneratedSkinParts));
  OnOptionChanged.Raise(previous, option);
  return slot;
}

void CharacterRecipe::Unequip(Ref<CharacterCustomizationGroup> group) {
  // Only groups that may be left empty can be unequipped; the slot then stays in the recipe,
  // marked as not equipped.
  if (!group->HasNoneOption()) {
    throw ArgumentError("Tried calling Unequip for group " + group->GetName() +
                        ", but it does not have a none option. Use DropSlot in that case.");
  }

  const Shared<CharacterCustomizationSlot> slot = GetOrAddSlot(group);
  const Ref<CharacterOption> previous = FindWornOption(slot);
  slot->Unequip();
  OnOptionChanged.Raise(previous, nullptr);
}

void CharacterRecipe::DropSlot(Ref<CharacterCustomizationGroup> group) {
  // This pointer keeps the slot alive after its removal, so the old option can still be reported.
  // Listeners run when the slot is already gone, and hear nothing if there was none.
  const Shared<CharacterCustomizationSlot> slot = FindSlot(group);
  GroupIdToSlot.Remove(*group->GetId());
  if (slot) OnOptionChanged.Raise(FindWornOption(slot), nullptr);
}

void CharacterRecipe::ApplyColorVariationDataSafe(Ref<CharacterOption> option,
                                                  Ref<ColorVariationSet> overrideColorVariationSet,
                                                  int colorVariationIndex) {
  const Shared<CharacterCustomizationSlot> slot = FindSlot(option->GetGroup());
  // A group without a slot is skipped silently, and no slot is created for it.
  if (slot) ApplyColorVariationData(option, overrideColorVariationSet, colorVariationIndex, slot);
}

void CharacterRecipe::ApplyColorVariationData(Ref<CharacterOption> option,
                                              Ref<ColorVariationSet> overrideColorVariationSet, int colorVariationIndex,
                                              Shared<CharacterCustomizationSlot> slot) {
  // Null is the one way to say "the option's own set", so an override always stands for a real
  // difference.
  if (overrideColorVariationSet && overrideColorVariationSet == option->GetColorVariationSet()) {
    throw ArgumentError(
        "The overrideColorVariationSet parameter may not be the color variation set the option uses by default. A null "
        "value should be provided in that case.");
  }
  slot->OverrideColorVariationSetId = overrideColorVariationSet ? overrideColorVariationSet->GetId() : nullptr;
  slot->ColorVariationIndex = colorVariationIndex;
}

bool CharacterRecipe::TryGetSlot(Ref<CharacterCustomizationGroup> group,
                                 Shared<CharacterCustomizationSlot>& slot) const {
  slot = FindSlot(group);
  return slot != nullptr;
}

// True also for a slot that was unequipped, so this does not tell whether something is worn.
bool CharacterRecipe::HasSlot(Ref<CharacterCustomizationGroup> group) const { return FindSlot(group) != nullptr; }

Ref<CharacterOption> CharacterRecipe::GetOptionDefinition(const Text& optionId) {
  return GetCustomizationCatalogs().GetOptionCatalog()->GetEntry(optionId);
}

Ref<CharacterBodyHeightOption> CharacterRecipe::GetBodyHeightOptionDefinition() const {
  const Shared<CharacterCustomizationSlot> slot = FindSlot(GetCustomizationCatalogs().GetBodyHeightGroup());
  return slot ? GetOptionDefinition(slot->OptionDefinitionId).Cast<CharacterBodyHeightOption>() : nullptr;
}

bool CharacterRecipe::IsLeadCharacter() const {
  const Ref<CharacterBodyHeightOption> body = GetBodyHeightOptionDefinition();
  // A recipe without a body height slot counts as no lead character.
  return body && body->IsKlwCharacter();
}

void CharacterRecipe::MarkGroupEditedByUser(Ref<CharacterCustomizationGroup> group) {
  if (!GroupsEditedByUser) GroupsEditedByUser = IdSet();
  GroupsEditedByUser.Set(*group->GetId(), true);
}

Shared<CharacterCustomizationSlot> CharacterRecipe::FindSlot(Ref<CharacterCustomizationGroup> group) const {
  return GroupIdToSlot.GetOrDefault(*group->GetId());
}

Shared<CharacterCustomizationSlot> CharacterRecipe::GetOrAddSlot(Ref<CharacterCustomizationGroup> group) {
  // Set also replaces an entry whose slot is null, because FindSlot reports such an entry as
  // missing.
  if (!FindSlot(group)) GroupIdToSlot.Set(*group->GetId(), MakeShared<CharacterCustomizationSlot>());
  return FindSlot(group);
}

// The slot must not be null; callers get it from GetOrAddSlot or check it first.
Ref<CharacterOption> CharacterRecipe::FindWornOption(Shared<CharacterCustomizationSlot> slot) {
  return slot->Equipped ? GetOptionDefinition(slot->OptionDefinitionId) : nullptr;
}

}  // namespace Corvane::World
