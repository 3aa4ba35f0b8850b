// Conditions on characters and on what they wear.

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationSlotUtils.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/characters/wardrobe/CustomizationPropComponent.h"
#include "game/Gameplay/characters/wardrobe/WardrobePropComponent.h"
#include "game/Gameplay/colors/ColorAppliers.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropLabels.h"

namespace Corvane::World {

class CharacterRigCondition : public ThisOtherPropInteractionCondition {
  // A prop that is no character is answered by `_mustBeCharacter` alone: it passes while that is
  // false. A character passes only if its rig is listed, so an empty list turns every character
  // away.
  bool CanInvoke(Ref<PropComponent> prop) const override {
    const Ref<CharacterPropComponent> character = prop->GetCharacterPropComponent();
    return character ? _allowedRigs.Contains(character->GetCharacterCatalogEntry()->GetRig()) : !_mustBeCharacter;
  }

  List<Ref<CharacterRig>> _allowedRigs;
  bool _mustBeCharacter = false;

  FIELDS(ThisOtherPropInteractionCondition, _allowedRigs, _mustBeCharacter)
};

// Names one animator state to bar. The layer is part of the match, because a state of the same
// name on another layer doesn't count.
struct AnimatorStateConditionStateInfo : Record {
  std::string StateName;
  int LayerIndex = 0;

  FIELDS(Record, StateName, LayerIndex)
};

/// Fails for a character or pet whose animator is in one of these states.
class AnimatorStateCondition : public ThisOtherPropInteractionCondition {
  // Looks up the present state of each listed layer and fails on the first barred one. A prop
  // without an animator can't be in a barred state, so it passes, but a null prop throws.
  bool CanInvoke(Ref<PropComponent> prop) const override {
    if (!prop) ThrowArgumentNull("prop");
    const Ref<Animator> animator = FindAnimator(prop);
    if (!animator) return true;

    const std::vector<AnimatorLayer>& layers = animator->GetController()->GetGraph()->GetLayers();
    for (const AnimatorStateConditionStateInfo& barred : _blackListedStates) {
      // An entry for a layer that this controller lacks bars nothing, and the check keeps the
      // index below valid. With two layers, index 1 is read and index 2 is skipped.
      if (barred.LayerIndex < 0 || barred.LayerIndex >= std::ssize(layers)) continue;
      // The animator gives the present state as a number while the content names it, so the states
      // of the layer's graph are searched for the one that has both.
      const int present = animator->GetCurrentState(barred.LayerIndex).Number;
      for (const AnimatorState& state : layers[barred.LayerIndex].States) {
        if (state.Number == present && state.Name == barred.StateName) return false;
      }
    }
    return true;
  }

  // A character's animator comes from its controller, a pet's from its children. Anything else
  // gives null, which `CanInvoke` takes as a pass.
  static Ref<Animator> FindAnimator(Ref<PropComponent> prop) {
    if (const auto character = prop->GetCharacterPropComponent()) {
      return character->GetCharacterAnimatorController()->GetAnimator();
    }
    return prop->HasLabel(PropLabel::Pet) ? prop->GetComponentInChildren<Animator>() : nullptr;
  }

  List<AnimatorStateConditionStateInfo> _blackListedStates;

  FIELDS(ThisOtherPropInteractionCondition, _blackListedStates)
};

/// The other prop is worn as it is, as an option of one of these groups.
class CustomizationPropGroupCondition : public PropInteractionCondition {
  // This prop plays no part. Without another prop, or with one that lacks the tag, the test fails,
  // unlike the conditions that test one prop at a time.
  bool CanInvoke(Ref<PropComponent>, Ref<PropComponent> otherProp) const override {
    const auto worn = otherProp ? otherProp->GetTag<CustomizationPropComponent>() : nullptr;
    return worn && _allowedGroups.Contains(worn->GetPropOptionDefinition()->GetGroup());
  }

  List<Ref<CharacterCustomizationGroup>> _allowedGroups;

  FIELDS(PropInteractionCondition, _allowedGroups)
};

/// The other prop is a folded garment of one of these groups.
class WardrobeGroupCondition : public PropInteractionCondition {
  // Reads the group from the garment's option definition. No other prop, or one that is no
  // garment, fails.
  bool CanInvoke(Ref<PropComponent>, Ref<PropComponent> otherProp) const override {
    const auto garment = otherProp ? otherProp->GetWardrobePropComponent() : nullptr;
    return garment && _allowedGroups.Contains(garment->GetOptionDefinition()->GetGroup());
  }

  List<Ref<CharacterCustomizationGroup>> _allowedGroups;

  FIELDS(PropInteractionCondition, _allowedGroups)
};

/// One of the two is a folded garment that fits the other, a character or a mannequin.
class WardrobeItemHasRigVariantCondition : public PropInteractionCondition {
  // Either prop may be the wearer, so both ways round are tried and it doesn't matter which of
  // them holds the condition. The other prop is checked first because `Fits` uses both without
  // asking.
  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const override {
    return otherProp && (Fits(thisProp, otherProp) || Fits(otherProp, thisProp));
  }

  // The wearer needs a customization component and the item a wardrobe one; otherwise this pairing
  // fails and the caller can try the reverse.
  static bool Fits(Ref<PropComponent> wearer, Ref<PropComponent> item) {
    const auto customization = wearer->GetCharacterCustomizationComponent();
    if (!customization || !item->GetWardrobePropComponent()) return false;

    List<Shared<IRigVariant>> variants;
    item->GetWardrobePropComponent()->GetOption()->GetVariants(variants);
    // One variant for the wearer's rig is enough. An option without variants fits nobody.
    for (const Shared<IRigVariant>& variant : variants) {
      if (variant->GetRig() == customization->GetCharacterSkinComponent()->GetRig()) return true;
    }
    return false;
  }

  FIELDS(PropInteractionCondition)
};

/// Of the set of colours that the option has which a character wears of one group.
class CharacterCustomizationSlotOptionColorVariationSetCondition : public ThisOtherPropInteractionCondition {
 public:
  // What to answer when there is no equipped option to look at. Each of the three such cases has
  // its own setting.
  MEMBER_ENUM(UnexpectedStateConditionResult, Pass, Fail);
  MEMBER_ENUM(ColorVariationSetMode, HasAny, HasNone, HasSpecificSets, DoesNotHaveSpecificSets);

 private:
  static bool ToInvocationResult(UnexpectedStateConditionResult result) {
    return result == UnexpectedStateConditionResult::Pass;
  }

  // Three steps must succeed before `_mode` counts: the prop is a character, its recipe has a slot
  // for the group, and the slot is equipped. The first that doesn't ends the test with its own
  // configured answer.
  bool CanInvoke(Ref<PropComponent> prop) const override {
    // This has to come first, since the customization component is used below without a check.
    if (!prop->GetCharacterPropComponent()) return ToInvocationResult(_ifPropNotCharacter);
    Shared<CharacterCustomizationSlot> slot;
    if (!prop->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe()->TryGetSlot(_group, slot)) {
      return ToInvocationResult(_ifCharacterDoesNotHaveGroupSlot);
    }
    if (!slot->Equipped) return ToInvocationResult(_ifCharacterGroupSlotNotEquipped);

    // The set comes from the definition of the option, so the modes ask which colours it offers
    // and not which one is chosen.
    const auto set = CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId)->GetColorVariationSet();
    // For example, with only set A listed, an option with set B fails `HasSpecificSets` and passes
    // `DoesNotHaveSpecificSets`. An option without a set gets the same two answers, and passes
    // `HasNone`.
    switch (_mode) {
      case ColorVariationSetMode::HasNone:
        return !set;
      case ColorVariationSetMode::HasSpecificSets:
        return _colorVariationSets.Contains(set);
      case ColorVariationSetMode::DoesNotHaveSpecificSets:
        return !_colorVariationSets.Contains(set);
      // `HasAny` is handled here.
      default:
        return set != nullptr;
    }
  }

  Ref<CharacterCustomizationGroup> _group;
  // With these defaults a prop that can't be judged passes, whichever mode is set.
  UnexpectedStateConditionResult _ifPropNotCharacter = UnexpectedStateConditionResult::Pass;
  UnexpectedStateConditionResult _ifCharacterDoesNotHaveGroupSlot = UnexpectedStateConditionResult::Pass;
  UnexpectedStateConditionResult _ifCharacterGroupSlotNotEquipped = UnexpectedStateConditionResult::Pass;
  ColorVariationSetMode _mode = ColorVariationSetMode::HasAny;
  List<Ref<ColorVariationSet>> _colorVariationSets;

  FIELDS(ThisOtherPropInteractionCondition, _group, _ifPropNotCharacter, _ifCharacterDoesNotHaveGroupSlot,
         _ifCharacterGroupSlotNotEquipped, _mode, _colorVariationSets)
};

/// Whether a character has the colour of a dye already. Fails for any other prop.
class CharacterCustomizationSlotHasProviderColorVariationCondition : public ThisOtherPropInteractionCondition {
  // The character check stands outside the comparison, so another prop fails even when
  // `_shouldMatchVariation` is false.
  bool CanInvoke(Ref<PropComponent> prop) const override {
    return prop->GetCharacterPropComponent() && GetMatches(prop) == _shouldMatchVariation;
  }

  // Goes through the dye's groups in order and lets the first equipped one decide. Groups after it
  // aren't looked at, even if their colour differs.
  bool GetMatches(Ref<PropComponent> prop) const {
    const Shared<CharacterRecipe> recipe = prop->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe();
    for (Ref<CharacterCustomizationGroup> group : _colorVariationProvider->GetGroups()) {
      bool isEquipped = false;
      Ref<CharacterOption> option;
      Ref<ColorVariationSet> set;
      int index = 0;
      // The locals are made anew for each group, so nothing carries over from the one before. The
      // outcome is read from `isEquipped`, and the rest is used only once that is true.
      CharacterCustomizationSlotUtils::TryGetSlotData(recipe->GroupIdToSlot, group, isEquipped, option, set, index);
      if (!isEquipped) continue;

      // A slot that names no set of its own falls back on the one of its option.
      if (!set) set = option->GetColorVariationSet();
      // The index is a place within a set, so the sets must be the same before it means anything:
      // index 2 of one set is not index 2 of another.
      return set == _colorVariationProvider->GetColorVariationSet() &&
             set->GetVariations()[index]->GetGuid() == _colorVariationProvider->GetVariation();
    }
    // Wearing nothing of these groups counts as no match, so such a character passes when
    // `_shouldMatchVariation` is false.
    return false;
  }

  Ref<ApplyColorVariationDataForGroupComponent> _colorVariationProvider;
  // False passes a character that doesn't have the colour yet, true one that does.
  bool _shouldMatchVariation = false;

  FIELDS(ThisOtherPropInteractionCondition, _colorVariationProvider, _shouldMatchVariation)
};

REGISTER(CharacterRigCondition)
REGISTER(AnimatorStateConditionStateInfo)
REGISTER(AnimatorStateCondition)
REGISTER(CustomizationPropGroupCondition)
REGISTER(WardrobeGroupCondition)
REGISTER(WardrobeItemHasRigVariantCondition)
REGISTER(CharacterCustomizationSlotOptionColorVariationSetCondition)
REGISTER(CharacterCustomizationSlotHasProviderColorVariationCondition)

}  // namespace Corvane::World
