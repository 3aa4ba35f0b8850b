/*
 * Changes what a character wears. Garments arrive through EquipWardrobeItem, which puts the
 * replaced ones out as folded props, equips and colours the new one and despawns the item. Props
 * such as hats have room made for them by MakeRoomFor. What is worn is read from the customization
 * component and its unsaved recipe, so folded props must be spawned before these change.
 */
#include "game/Gameplay/characters/wardrobe/EquipWardrobeItemComponent.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationSlotUtils.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/characters/wardrobe/CustomizationPropComponent.h"
#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"
#include "game/Gameplay/characters/wardrobe/WardrobePropComponent.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/covers/RandomChanceMudMachineVfxApplicatorComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace Corvane::World {

void EquipWardrobeItemComponent::EquipWardrobeItem(Ref<PropComponent> item) {
  const Ref<CharacterCustomizationComponent> customization = GetProp()->GetCharacterCustomizationComponent();
  const Ref<CharacterPropComponent> character = GetProp()->GetCharacterPropComponent();
  // Fetched before TakeOption takes the option from the item, as the colouring further down still
  // needs it.
  const Ref<CharacterSkinPartOption> definition = item->GetWardrobePropComponent()->GetOptionDefinition();
  const ReadOnlyList<Ref<CharacterCustomizationGroup>> groups = definition->GetGroup()->GetGroupsToDrop();

  const Ref<CharacterCustomizationGroup> cover = definition->GetGroup()->GetCoveringGroup();
  // A garment that would hide the new one comes off first, so what is gathered next is read from
  // what is still worn.
  if (cover && customization->WouldBeCovered(definition, cover)) TakeOff({cover});
  // Both this and the folded props depend on what is worn now, so they come before the equipping.
  // TakeOff isn't used here: the replaced parts are handed to EquipSkinPartOption instead of being
  // dropped.
  const auto replaced = customization->GetSkinPartComponentsWearing(groups);
  SpawnFolded(groups);
  const Ref<ICharacterSkinPartOption> option = item->GetWardrobePropComponent()->TakeOption();
  customization->EquipSkinPartOption(option, replaced, _equipRequiredParts);
  customization->Adopt(option);
  // A reference into the recipe, so the assignment below changes the recipe itself. It needs the
  // group's slot to be there, and therefore follows the equipping.
  auto& drawings = customization->GetUnsavedCharacterRecipe()
                       ->GroupIdToSlot[*definition->GetGroup()->GetId()]
                       ->UserGeneratedSkinParts;
  // TakeOffGarments knows a garment by this list and would pass over a slot without one. A list
  // that is already there is kept.
  if (!drawings) drawings = UserGeneratedSkinPartMap();  // an empty list marks what a place gave to wear
  ApplyColor(item, definition);
  customization->RefitWornOptions();

  if (character) {
    GetGameEventBus()->OnWardrobeItemEquipped.Raise(item, character);
  } else {
    DropWornProps(groups);
  }
  // Waits until the listeners and ApplyColor are done with the item.
  GetPropLifeTimeUtils()->Despawn(item);
  if (character) character->GetCharacterAnimatorController()->SetDressActionTrigger();
  AudioManager::PlayOneShot(
      ApplicationConfig::Instance()->GetGameplayConfig()->GetMovableConfig().GetCharacterDressEquipAudioEventData(),
      GetTransform());
}

// The prop must carry a CustomizationPropComponent, whose option names the groups to clear.
void EquipWardrobeItemComponent::MakeRoomFor(Ref<PropComponent> worn) {
  TakeOff(worn->GetTag<CustomizationPropComponent>()->GetPropOptionDefinition()->GetGroup()->GetGroupsToDrop());
}

void EquipWardrobeItemComponent::TakeOff(const ReadOnlyList<Ref<CharacterCustomizationGroup>>& groups) {
  // Has to come before Drop, since the folded props are made from the options still worn.
  SpawnFolded(groups);
  GetProp()->GetCharacterCustomizationComponent()->Drop(groups);
}

void EquipWardrobeItemComponent::TakeOffGarments() {
  List<Ref<CharacterCustomizationGroup>> groups;
  for (const auto& [id, slot] :
       GetProp()->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe()->GroupIdToSlot) {
    // Passes over empty slots and those without a list of drawings, which hold something other
    // than a garment.
    if (!slot->Equipped || !slot->UserGeneratedSkinParts) continue;
    groups.Add(CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId)->GetGroup());
  }
  // The groups are collected first and taken off together, so the recipe's slots don't change
  // while the loop walks through them.
  if (!groups.IsEmpty()) TakeOff(groups);
}

void EquipWardrobeItemComponent::SpawnFolded(const ReadOnlyList<Ref<CharacterCustomizationGroup>>& groups) {
  const Vector3 position = _foldedPropSpawnPosition->GetPosition() + Vector3(_foldedPropSpawnOffset, 0);
  for (const auto& option : FoldedClothingPropSpawnUtils::GetWornOptions(GetProp(), groups)) {
    // An option that can't lie about folded leaves no prop behind, though the caller still takes
    // it off or replaces it.
    if (!option->GetDefinition().As<CharacterSkinPartOption>()->CanDropAsFoldedProp()) continue;
    FoldedClothingPropSpawnUtils::SpawnAsFoldedPropObjectsUsingOptionStrategy(GetProp(), option, position, nullptr,
                                                                              /*fallToSurface=*/true);
  }
}

// A character's holders hear of it, and see to that themselves.
void EquipWardrobeItemComponent::DropWornProps(const ReadOnlyList<Ref<CharacterCustomizationGroup>>& groups) {
  // Walks through a copy, because a child that falls away may leave the list of children
  // meanwhile.
  for (const Ref<PropComponent>& child : GetProp()->GetChildren().Clone()) {
    const auto worn = child->GetTag<CustomizationPropComponent>();
    if (!worn || !groups.Contains(worn->GetPropOptionDefinition()->GetGroup())) continue;
    // Rules out the wearer as a landing place, or the prop could come to rest on the one it falls
    // from.
    FallStraightDown(child, [this](Ref<PropComponent> below) { return below != GetProp(); });
  }
}

// A garment that lay about in one of its option's colours keeps it. Any other shows in those of its slot.
void EquipWardrobeItemComponent::ApplyColor(Ref<PropComponent> item, Ref<CharacterOption> definition) {
  const Ref<CharacterCustomizationComponent> customization = GetProp()->GetCharacterCustomizationComponent();
  const Ref<CharacterCustomizationGroup> group = definition->GetGroup();
  const Ref<ColorVariationSet> set = definition->GetColorVariationSet();
  const auto color = item->GetTag<PropColorComponent>();
  // Needs a set, a colour on the item and a place for that colour in the set. The test asks
  // whether there is an index, not whether it is above zero, so the first colour at index 0 counts
  // as well.
  if (const auto index = set && color ? set->TryGetVariationIndex(color->GetColorVariation()) : std::nullopt) {
    return customization->ApplyColorVariationData(group, nullptr, *index);
  }

  // Relies on the slot being there, as its fields are read unchecked; EquipWardrobeItem calls this
  // after the equipping for that reason.
  Shared<CharacterCustomizationSlot> slot;
  customization->GetUnsavedCharacterRecipe()->TryGetSlot(group, slot);
  customization->ApplyColorVariationData(
      group, CharacterCustomizationSlotUtils::GetColorVariationSetSafe(slot->OverrideColorVariationSetId),
      slot->ColorVariationIndex);
}

REGISTER(EquipWardrobeItemComponent, &EquipWardrobeItemComponent::EquipWardrobeItem,
         &EquipWardrobeItemComponent::MakeRoomFor)

}  // namespace Corvane::World
