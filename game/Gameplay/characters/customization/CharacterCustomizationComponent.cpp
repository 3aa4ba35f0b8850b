#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"

#include "engine/core/Format.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Texture.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationSlotUtils.h"
#include "game/Gameplay/characters/customization/CharacterOptionVFX.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/characters/customization/UserGeneratedCharacterSkinPartOption.h"
#include "game/Gameplay/masking/MaskedBehaviour.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOptionVFXConfig.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/SavedProp.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

namespace {

const CatalogIndex::CharacterCustomizationCatalogIndex& GetCustomizationCatalogs() {
  return CatalogIndex::Instance()->GetCharacterCustomization();
}

Ref<CharacterCustomizationGroup> GroupWornBy(Ref<CharacterSkinPartComponent> component) {
  const Ref<ICharacterSkinPartOption> option = component->GetSkinPartOption();
  return option ? option->GetDefinition()->GetGroup() : nullptr;
}

}  // namespace

// Life

void CharacterCustomizationComponent::OnInit(Shared<SavedProp> savedProp) {
  if (savedProp && !savedProp->CharacterCustomization) {
    savedProp->CharacterCustomization = MakeShared<SavedCharacterCustomizationTag>();
    savedProp->CharacterCustomization->CharacterRecipe = MakeShared<CharacterRecipe>();
  }
  SetUnsavedCharacterRecipe(MakeShared<CharacterRecipe>());
  if (savedProp) _unsavedCharacterRecipe->CopyFrom(*savedProp->CharacterCustomization->CharacterRecipe);
  EquipBareSkin();
  for (Ref<CharacterSkinPartComponent> component : _characterSkinComponent->GetSkinPartComponents()) {
    UntilDespawn(component->OnMaterialChanged.Add(this, &CharacterCustomizationComponent::OnMaterialChanged));
  }
}

void CharacterCustomizationComponent::OnMaterialChanged(Ref<CharacterSkinPartComponent> component) {
  if (const auto masked = GetProp()->GetMaskedBehaviour())
    masked->SetMaskStencilProperties(component->GetMeshRenderer());
}

void CharacterCustomizationComponent::EquipBareSkin() {
  for (Ref<CharacterSkinPart> part : _characterCatalogEntry->GetSkinParts()) {
    for (Ref<CharacterSkinPartComponent> component : _characterSkinComponent->GetSkinPartComponents()) {
      if (component->GetRigPart() == part->GetRigPart()) component->EquipSkinPart(GetGameplaySession(), part, nullptr);
    }
  }
}

void CharacterCustomizationComponent::OnSave(Shared<SavedProp> savedProp) {
  UserGeneratedCharacterSkinPartUtils::StorePendingPictures();
  savedProp->CharacterCustomization = MakeShared<SavedCharacterCustomizationTag>();
  savedProp->CharacterCustomization->CharacterRecipe = MakeShared<CharacterRecipe>(*_unsavedCharacterRecipe);
}

void CharacterCustomizationComponent::OnDespawn() {
  _optionChanged.Disconnect();
  UnequipOptionVFX();
  for (Ref<CharacterCustomizationGroup> group : _addons.Keys()) UnequipAddonParts(group);
  UnloadConvertedOptionsNotWorn();
}

// A whole recipe

void CharacterCustomizationComponent::SetUnsavedCharacterRecipe(Shared<CharacterRecipe> recipe) {
  _unsavedCharacterRecipe = recipe;
  _optionChanged = recipe->OnOptionChanged.Add(this, &CharacterCustomizationComponent::OnOptionChanged);
}

void CharacterCustomizationComponent::ApplyCharacterRecipe(Shared<CharacterRecipe> recipe) {
  for (Ref<CharacterCustomizationGroup> group : GetCustomizationCatalogs().GetGroupCatalog()->GetEntries()) {
    Shared<CharacterCustomizationSlot> next;
    if (IsWearing(group) && !(recipe->TryGetSlot(group, next) && next->Equipped)) Unequip(group);
  }
  if (recipe != _unsavedCharacterRecipe) _unsavedCharacterRecipe->CopyFrom(*recipe);
  ReapplyAllUnsavedCharacterRecipeSlots();
}

void CharacterCustomizationComponent::ReapplyAllUnsavedCharacterRecipeSlots() {
  // Each slot is read when its turn comes: an earlier group may have dropped it.
  for (Ref<CharacterCustomizationGroup> group : GetCustomizationCatalogs().GetGroupCatalog()->GetEntries()) {
    Shared<CharacterCustomizationSlot> slot;
    if (!_unsavedCharacterRecipe->TryGetSlot(group, slot)) continue;
    if (slot->Equipped) {
      EquipSlot(slot);
    } else {
      Unequip(group);
    }
  }
  EquipRequiredParts();
  UnloadConvertedOptionsNotWorn();
}

void CharacterCustomizationComponent::EquipSlot(Shared<CharacterCustomizationSlot> slot) {
  const Ref<ICharacterOption> option = CharacterCustomizationSlotUtils::MakeOption(slot);
  if (const auto made = option.As<UserGeneratedCharacterSkinPartOption>()) _convertedOptions.Add(made);
  Equip(option, CharacterCustomizationSlotUtils::GetColorVariationSetSafe(slot->OverrideColorVariationSetId),
        slot->ColorVariationIndex);
}

void CharacterCustomizationComponent::Adopt(Ref<ICharacterOption> option) {
  if (const auto made = option.As<UserGeneratedCharacterSkinPartOption>()) _convertedOptions.Add(made);
  UnloadConvertedOptionsNotWorn();
}

void CharacterCustomizationComponent::UnloadConvertedOptionsNotWorn() {
  for (Ref<Asset> option : _convertedOptions.Backwards()) {
    bool isWorn = false;
    for (const auto& part : _characterSkinComponent->GetSkinPartComponents())
      isWorn |= part->GetSkinPartOption().As<Asset>() == option;
    if (isWorn && !GetProp()->IsDespawning()) continue;
    _convertedOptions.Remove(option);
    option->Unload();
  }
}

void CharacterCustomizationComponent::EquipRequiredParts() {
  for (const auto& set : _characterCatalogEntry->GetRequiredSkinPartGroupSets()) {
    bool isSatisfied = false;
    for (Ref<CharacterCustomizationGroup> group : set->GetGroups()) isSatisfied |= IsWearing(group);
    if (isSatisfied) continue;
    if (const auto option = FindDefaultOption(set->GetGroups())) EquipSkinPart(option, nullptr, 0);
  }
}

bool CharacterCustomizationComponent::IsWearing(Ref<CharacterCustomizationGroup> group) const {
  Shared<CharacterCustomizationSlot> slot;
  return _unsavedCharacterRecipe->TryGetSlot(group, slot) && slot->Equipped;
}

Ref<CharacterSkinPartOption> CharacterCustomizationComponent::FindDefaultOption(const Groups& groups) const {
  for (Ref<CharacterCustomizationGroup> group : groups) {
    for (Ref<CharacterSkinPartOption> option : _characterCatalogEntry->GetDefaultSkinPartOptions()) {
      if (option->GetGroup() == group) return option;
    }
  }
  return nullptr;
}

// One group

void CharacterCustomizationComponent::Equip(Ref<CharacterOption> option) {
  Shared<CharacterCustomizationSlot> slot;
  if (!_unsavedCharacterRecipe->TryGetSlot(option->GetGroup(), slot)) return Equip(option, nullptr, 0);
  Equip(option, CharacterCustomizationSlotUtils::GetColorVariationSetSafe(slot->OverrideColorVariationSetId),
        slot->ColorVariationIndex);
}

void CharacterCustomizationComponent::Equip(Ref<ICharacterOption> option,
                                            Ref<ColorVariationSet> overrideColorVariationSet, int colorVariationIndex) {
  const auto required = [](auto cast) { return cast ? cast : throw InvalidCastError(); };
  switch (option->GetDefinition()->GetGroup()->GetType()) {
    case GroupType::SkinPart:
      return EquipSkinPart(required(option.As<ICharacterSkinPartOption>()), overrideColorVariationSet,
                           colorVariationIndex);
    case GroupType::BodyType:
      return SetBodyType(option, overrideColorVariationSet, colorVariationIndex);
    case GroupType::Prop:
      return EquipProp(required(option.As<CharacterPropOption>()), overrideColorVariationSet, colorVariationIndex);
  }
  throw NotImplementedError();
}

void CharacterCustomizationComponent::Unequip(Ref<CharacterCustomizationGroup> group) {
  switch (group->GetType()) {
    case GroupType::SkinPart:
      for (const auto& component : GetSkinPartComponentsWearing(group)) {
        component->EquipSkinPart(GetGameplaySession(), nullptr, nullptr);
      }
      UnequipAddonParts(group);
      _hiddenParts.Remove(group);
      return ShowPartsThatNothingHides();
    case GroupType::BodyType:
      return;
    case GroupType::Prop:
      return UnequipProp(group.As<CharacterCustomizationPropGroup>());
  }
  throw NotImplementedError();
}

void CharacterCustomizationComponent::ApplyColorVariationData(Ref<CharacterCustomizationGroup> group,
                                                              Ref<ColorVariationSet> overrideColorVariationSet,
                                                              int colorVariationIndex) {
  const Shared<CharacterCustomizationSlot> slot = _unsavedCharacterRecipe->GroupIdToSlot[*group->GetId()];
  const Ref<CharacterOption> definition = CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId);
  // A slot keeps the override of its last option, which may be the set that the next one has anyway.
  if (overrideColorVariationSet == definition->GetColorVariationSet()) overrideColorVariationSet = nullptr;
  const auto shown = overrideColorVariationSet ? overrideColorVariationSet : definition->GetColorVariationSet();

  const bool isSkinColor = group == GetCustomizationCatalogs().GetHeadShapeGroup();
  for (Ref<CharacterSkinPartComponent> component : _characterSkinComponent->GetSkinPartComponents()) {
    const bool showsSkin = component->GetSkinPart() && component->GetRigPart()->IsBodyPart();
    if ((isSkinColor && showsSkin) || GroupWornBy(component) == group) {
      component->SetColorVariationData(shown, colorVariationIndex);
    }
  }
  CharacterRecipe::ApplyColorVariationData(definition, overrideColorVariationSet, colorVariationIndex, slot);
}

// Skin parts

CharacterCustomizationComponent::SkinPartComponents CharacterCustomizationComponent::GetSkinPartComponentsWearing(
    const Groups& groups) const {
  SkinPartComponents wearing;
  for (Ref<CharacterSkinPartComponent> component : _characterSkinComponent->GetSkinPartComponents().Backwards()) {
    if (component->GetSkinPartOption() && groups.Contains(GroupWornBy(component))) wearing.Add(component);
  }
  return wearing;
}

CharacterCustomizationComponent::SkinPartComponents CharacterCustomizationComponent::GetSkinPartComponentsWearing(
    Ref<CharacterCustomizationGroup> group) const {
  return GetSkinPartComponentsWearing(Groups{group});
}

void CharacterCustomizationComponent::EquipSkinPart(Ref<ICharacterSkinPartOption> option,
                                                    Ref<ColorVariationSet> overrideSet, int index) {
  const Ref<CharacterCustomizationGroup> group = option->GetDefinition()->GetGroup();
  EquipSkinPartOption(option, GetSkinPartComponentsWearing(group->GetGroupsToDrop()), false);
  ApplyColorVariationData(group, overrideSet, index);
}

void CharacterCustomizationComponent::EquipSkinPartOption(Ref<ICharacterSkinPartOption> option,
                                                          const SkinPartComponents& componentsToDrop,
                                                          bool equipRequiredParts) {
  if (!option) ThrowArgumentNull("option");
  const Ref<CharacterCustomizationGroup> group = option->GetDefinition()->GetGroup();

  DropSkinParts(componentsToDrop, group);
  const Shared<IRigVariant> variant = GetRigVariant(option);
  ShowSkinParts(option, variant);

  UnequipAddonParts(group);
  for (Ref<CharacterCustomizationGroup> dropped : group->GetGroupsToDrop()) UnequipAddonParts(dropped);
  EquipAddonParts(option, variant);

  const auto drawn = option.As<UserGeneratedCharacterSkinPartOption>();
  _unsavedCharacterRecipe->Equip(option->GetDefinition(), drawn ? drawn->GetSavedRigPartDescriptorToSkinPartTexture()
                                                                : UserGeneratedSkinPartMap(nullptr));
  if (equipRequiredParts) EquipRequiredParts();
}

void CharacterCustomizationComponent::Drop(const Groups& groups) {
  DropSkinParts(GetSkinPartComponentsWearing(groups), nullptr);
  for (Ref<CharacterCustomizationGroup> group : groups) {
    if (_addons.ContainsKey(group)) _unsavedCharacterRecipe->DropSlot(group);
    UnequipAddonParts(group);
  }
  ShowPartsThatNothingHides();
  RefitWornOptions();
  UnloadConvertedOptionsNotWorn();
}

void CharacterCustomizationComponent::RefitWornOptions() {
  List<Ref<ICharacterSkinPartOption>> options;
  for (Ref<CharacterSkinPartComponent> component : _characterSkinComponent->GetSkinPartComponents()) {
    const Ref<ICharacterSkinPartOption> option = component->GetSkinPartOption();
    if (!option || options.Contains(option)) continue;
    if (!option->GetDefinition().As<CharacterSkinPartOption>()->GetRigVariantOverrides().IsEmpty()) options.Add(option);
  }

  for (Ref<ICharacterSkinPartOption> option : options) {
    Shared<CharacterCustomizationSlot> slot;
    if (!_unsavedCharacterRecipe->TryGetSlot(option->GetDefinition()->GetGroup(), slot)) continue;
    EquipSkinPart(option, CharacterCustomizationSlotUtils::GetColorVariationSetSafe(slot->OverrideColorVariationSetId),
                  slot->ColorVariationIndex);
  }
}

bool CharacterCustomizationComponent::WouldBeCovered(Ref<ICharacterSkinPartOption> option,
                                                     Ref<CharacterCustomizationGroup> group) const {
  // All pictures of a body lie on the same canvas.
  const auto findHem = [&](const List<Ref<ICharacterSkinPart>>& parts) {
    float hem = std::numeric_limits<float>::max();
    for (const Ref<ICharacterSkinPart>& part : parts) {
      Ref<Mesh> mesh;
      Ref<Texture> texture;
      part->GetSkinPartRendererData(GetGameplaySession()->GetAssetLoader(), mesh, texture);
      if (mesh) hem = std::min(hem, CharacterSkinPartComponent::GetDrawnPart(mesh, texture).GetMin().y);
    }
    return hem;
  };

  List<Ref<ICharacterSkinPart>> parts, covering;
  GetRigVariant(option)->GetSkinParts(parts);
  for (const auto& component : GetSkinPartComponentsWearing(group)) covering.Add(component->GetSkinPart());
  return !covering.IsEmpty() && findHem(covering) <= findHem(parts);
}

void CharacterCustomizationComponent::DropSkinParts(const SkinPartComponents& components,
                                                    Ref<CharacterCustomizationGroup> groupToFill) {
  for (Ref<CharacterSkinPartComponent> component : components) {
    // The slot that is filled again at once keeps its place in the saved text.
    const Ref<CharacterCustomizationGroup> group = GroupWornBy(component);
    if (group && group != groupToFill) _unsavedCharacterRecipe->DropSlot(group);
    _hiddenParts.Remove(group);
    component->EquipSkinPart(GetGameplaySession(), nullptr, nullptr);
  }
}

void CharacterCustomizationComponent::ShowSkinParts(Ref<ICharacterSkinPartOption> option, Shared<IRigVariant> variant) {
  const Ref<CharacterSkinPartOption> definition = option->GetDefinition().As<CharacterSkinPartOption>();
  List<Ref<ICharacterSkinPart>> parts;
  variant->GetSkinParts(parts);

  const auto findPart = [&](Ref<CharacterRigPart> rigPart) -> Ref<ICharacterSkinPart> {
    for (int i = parts.Count() - 1; i >= 0; --i) {
      if (!parts[i]) {
        throw NullReferenceError(
            Format("A null skin part reference has been found at index {0} on option {1} on its rig variant for rig "
                   "named {2}.",
                   i, definition->GetId(), variant->GetRig()->GetName()));
      }
      if (parts[i]->GetRigPart() == rigPart) return parts[i];
    }
    return nullptr;
  };

  for (Ref<CharacterSkinPartComponent> component : _characterSkinComponent->GetSkinPartComponents()) {
    if (const auto part = findPart(component->GetRigPart()))
      component->EquipSkinPart(GetGameplaySession(), part, option);
  }
  _hiddenParts.Remove(definition->GetGroup());
  if (const auto hidden = definition->GetRigPartsToHide(); !hidden.IsNullOrEmpty())
    _hiddenParts.Set(definition->GetGroup(), hidden);
  ShowPartsThatNothingHides();
}

void CharacterCustomizationComponent::ShowPartsThatNothingHides() {
  for (Ref<CharacterSkinPartComponent> component : _characterSkinComponent->GetSkinPartComponents()) {
    bool isHidden = false;
    for (const auto& [group, parts] : _hiddenParts) isHidden |= parts.Contains(component->GetRigPart());
    component->GetMeshRenderer()->SetEnabled(!isHidden);
  }
}

List<Shared<IRigVariant>> CharacterCustomizationComponent::GetRigVariants(Ref<ICharacterSkinPartOption> option) const {
  List<Shared<IRigVariant>> variants;
  for (const auto& entry : option->GetDefinition().As<CharacterSkinPartOption>()->GetRigVariantOverrides()) {
    Shared<CharacterCustomizationSlot> slot;
    const Ref<CharacterOption> other = entry->GetOption();
    if (!_unsavedCharacterRecipe->TryGetSlot(other->GetGroup(), slot) || slot->OptionDefinitionId != other->GetId()) {
      continue;
    }
    for (const Shared<RigVariant>& variant : entry->GetRigVariants()) variants.Add(variant);
    return variants;
  }
  option->GetVariants(variants);
  return variants;
}

Shared<IRigVariant> CharacterCustomizationComponent::GetRigVariant(Ref<ICharacterSkinPartOption> option) const {
  const Ref<CharacterRig> rig = _characterSkinComponent->GetRig();
  for (const Shared<IRigVariant>& variant : GetRigVariants(option)) {
    if (variant->GetRig() == rig) return variant;
  }
  throw ArgumentError(Format("Tried to get variant for entry {0}, but no variant defined for rig {1}.",
                             option->GetDefinition()->GetId(), rig->GetName()));
}

// Addon props

void CharacterCustomizationComponent::EquipAddonParts(Ref<ICharacterSkinPartOption> option,
                                                      Shared<IRigVariant> variant) {
  for (Ref<PropCatalogEntry> entry : variant->GetAddonParts()) {
    const Ref<PropComponent> prop = GetPropLifeTimeUtils()->Spawn(entry);
    // The option brings it back; a saved one would be there twice.
    prop->SetSaveEnabled(false);
    _addonPropParent->ForceAddChild(prop, Vector3(0), false);

    const auto follower = prop->RequireComponent<SynchronizeTransformWithJointComponent>();
    follower->SetParent(GetTransform());
    follower->StartSync();
    _addons.Add(option->GetDefinition()->GetGroup(), Addon{prop, option});
  }
}

void CharacterCustomizationComponent::UnequipAddonParts(Ref<CharacterCustomizationGroup> group) {
  const Ref<PropComponent> prop = _addons.GetOrDefault(group).Prop;
  _addons.Remove(group);
  if (prop) GetPropLifeTimeUtils()->Despawn(prop);
}

List<Ref<ICharacterSkinPartOption>> CharacterCustomizationComponent::GetAddonsWearing(const Groups& groups) const {
  List<Ref<ICharacterSkinPartOption>> options;
  for (Ref<CharacterCustomizationGroup> group : groups) {
    if (_addons.ContainsKey(group)) options.Add(_addons.GetOrDefault(group).Option);
  }
  return options;
}

// The effect of an option

void CharacterCustomizationComponent::OnOptionChanged(Ref<CharacterOption> previous, Ref<CharacterOption> option) {
  if (previous && previous->GetId() == _characterOptionVFXId) UnequipOptionVFX();
  if (!option || !option->GetCharacterOptionVFXConfig()) return;

  UnequipOptionVFX();
  const Shared<CharacterOptionVFXConfig> config = option->GetCharacterOptionVFXConfig();
  _characterOptionVFX = CharacterOptionVFX::Create(config, GetGameplaySession()->GetAssetLoader());
  _characterOptionVFX->Equip(GetProp(), config);
  _characterOptionVFXId = option->GetId();
}

void CharacterCustomizationComponent::UnequipOptionVFX() {
  if (_characterOptionVFX) std::exchange(_characterOptionVFX, nullptr)->Unequip();
  _characterOptionVFXId = nullptr;
}

REGISTER(CharacterCustomizationComponent)

}  // namespace Corvane::World
