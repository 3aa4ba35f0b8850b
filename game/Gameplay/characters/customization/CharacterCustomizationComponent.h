#pragma once

#include "engine/assets/Asset.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/data/saved/CharacterRecipe.h"

namespace Corvane::World {

class CharacterCatalogEntry;
class CharacterCustomizationPropGroup;
class CharacterOptionVFX;
class CharacterPropOption;
class CharacterRigPart;
class CharacterSkinComponent;
class CharacterSkinPartComponent;
class CharacterSkinPartOption;
class ICharacterOption;
class ICharacterSkinPart;
class ICharacterSkinPartOption;
class IRigVariant;

/// Makes a character wear what its recipe says, and saves that recipe. A new character is bare: whoever spawns one
/// calls ReapplyAllUnsavedCharacterRecipeSlots. After an error the steps that were done stay done.
class CharacterCustomizationComponent : public PropTag {
 public:
  using Groups = ReadOnlyList<Ref<CharacterCustomizationGroup>>;
  using SkinPartComponents = List<Ref<CharacterSkinPartComponent>>;

  /// The working copy, into which every equip writes.
  const Shared<CharacterRecipe>& GetUnsavedCharacterRecipe() const { return _unsavedCharacterRecipe; }
  /// Shows nothing yet.
  void SetUnsavedCharacterRecipe(Shared<CharacterRecipe> recipe);
  Ref<CharacterSkinComponent> GetCharacterSkinComponent() const { return _characterSkinComponent; }
  Ref<PropParent> GetAddonPropParent() const { return _addonPropParent; }
  /// None until one has been put on.
  Ref<CharacterBodyHeightOption> GetCurrentBodyHeightOption() const { return _currentBodyHeightOption; }

  // A whole recipe

  /// Wears a copy of it in place of all that is worn now.
  void ApplyCharacterRecipe(Shared<CharacterRecipe> recipe);
  /// In the order of the groups' catalog; then what must be worn and isn't.
  void ReapplyAllUnsavedCharacterRecipeSlots();

  // One group

  /// In the colours that its group has now.
  void Equip(Ref<CharacterOption> option);
  /// The override is none for the option's own set.
  void Equip(Ref<ICharacterOption> option, Ref<ColorVariationSet> overrideColorVariationSet, int colorVariationIndex);
  /// Takes off what the group shows. Its slot of the recipe stays.
  void Unequip(Ref<CharacterCustomizationGroup> group);
  /// Empties those components and drops their slots first. It sets no colours.
  void EquipSkinPartOption(Ref<ICharacterSkinPartOption> option, const SkinPartComponents& componentsToDrop,
                           bool equipRequiredParts);
  /// Throws KeyNotFoundError when the recipe has no slot for the group. The head's colour is that of all skin.
  void ApplyColorVariationData(Ref<CharacterCustomizationGroup> group, Ref<ColorVariationSet> overrideColorVariationSet,
                               int colorVariationIndex);
  void UnequipAddonParts(Ref<CharacterCustomizationGroup> group);
  /// Takes off all that these groups show, with their slots and addon props.
  void Drop(const Groups& groups);
  /// After a change of clothes: what is cut differently below a hat or a coat takes the cut that fits now.
  void RefitWornOptions();
  /// An option with the player's pictures that has just been put on is unloaded when it is no longer worn.
  void Adopt(Ref<ICharacterOption> option);

  /// Whether what is worn of that group reaches as low as the option would.
  bool WouldBeCovered(Ref<ICharacterSkinPartOption> option, Ref<CharacterCustomizationGroup> group) const;

  /// From the last component to the first.
  SkinPartComponents GetSkinPartComponentsWearing(const Groups& groups) const;
  SkinPartComponents GetSkinPartComponentsWearing(Ref<CharacterCustomizationGroup> group) const;
  List<Ref<ICharacterSkinPartOption>> GetAddonsWearing(const Groups& groups) const;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;

 private:
  struct Addon {
    Ref<PropComponent> Prop;
    Ref<ICharacterSkinPartOption> Option;
  };

  void EquipBareSkin();
  void OnMaterialChanged(Ref<CharacterSkinPartComponent> component);
  void EquipSlot(Shared<CharacterCustomizationSlot> slot);
  void UnloadConvertedOptionsNotWorn();
  void EquipRequiredParts();
  bool IsWearing(Ref<CharacterCustomizationGroup> group) const;
  Ref<CharacterSkinPartOption> FindDefaultOption(const Groups& groups) const;

  void EquipSkinPart(Ref<ICharacterSkinPartOption> option, Ref<ColorVariationSet> overrideSet, int index);
  void DropSkinParts(const SkinPartComponents& components, Ref<CharacterCustomizationGroup> groupToFill);
  void ShowSkinParts(Ref<ICharacterSkinPartOption> option, Shared<IRigVariant> variant);
  void ShowPartsThatNothingHides();
  List<Shared<IRigVariant>> GetRigVariants(Ref<ICharacterSkinPartOption> option) const;
  Shared<IRigVariant> GetRigVariant(Ref<ICharacterSkinPartOption> option) const;
  void EquipAddonParts(Ref<ICharacterSkinPartOption> option, Shared<IRigVariant> variant);
  void OnOptionChanged(Ref<CharacterOption> previous, Ref<CharacterOption> option);
  void UnequipOptionVFX();

  // Bodies and props
  void SetBodyType(Ref<ICharacterOption> option, Ref<ColorVariationSet> overrideSet, int index);
  void SetBodyHeight(Ref<CharacterBodyHeightOption> option);
  void EquipHeightCategoryConfiguration(Ref<CharacterBodyHeightOption> option);
  void EquipProp(Ref<CharacterPropOption> option, Ref<ColorVariationSet> overrideSet, int index);
  void UnequipProp(Ref<CharacterCustomizationPropGroup> group);
  Ref<Transform> GetAttachTransform(const Text& name) const;

  Ref<CharacterSkinComponent> _characterSkinComponent;
  Ref<CharacterCatalogEntry> _characterCatalogEntry;
  Ref<PropParent> _addonPropParent;

  Shared<CharacterRecipe> _unsavedCharacterRecipe;
  Connection _optionChanged;
  OrderedMap<Ref<CharacterCustomizationGroup>, Addon> _addons;
  // By the group whose option hides them.
  OrderedMap<Ref<CharacterCustomizationGroup>, ReadOnlyList<Ref<CharacterRigPart>>> _hiddenParts;
  List<Ref<Asset>> _convertedOptions;  // made of slots with the player's pictures
  Ref<CharacterBodyHeightOption> _currentBodyHeightOption;
  Shared<CharacterOptionVFX> _characterOptionVFX;  // of the last option that has one
  Text _characterOptionVFXId;

  FIELDS(PropTag, _characterSkinComponent, _characterCatalogEntry, _addonPropParent)
};

}  // namespace Corvane::World
