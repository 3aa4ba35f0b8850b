/*
 * Puts a hair style on a character, either at once through GiveHairStyle or repeatedly while a
 * tool hovers over its target. The start of a hover only sets a time, and its end clears it;
 * Update does the work whenever that time has passed. It then takes a fixed override or draws at
 * random from the player's inventory, and hands the result to GiveHairStyle. The time field is the
 * only state that changes, and none in it means that nobody is hovering.
 */
#include "game/Gameplay/characters/customization/HairStyles.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/props/VfxCatalog.h"
#include "game/data/unlocks/IReadOnlyInventory.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

void GiveHairStyle(Ref<CharacterPropComponent> character, Ref<CharacterOption> option) {
  character->GetCharacterCustomizationComponent()->Equip(option);
  character->GetCharacterAnimatorController()->SetDressActionTrigger();

  const auto salonEffects = CatalogIndex::Instance()->GetVfx().GetHairSalonGroup();
  for (const auto& holder : character->GetProp()->FindTags<MudMachineVFXHolder>()) {
    // Only the salon's group of effects is named here, which is why other effects on the same
    // holders remain.
    holder->ClearVfx({}, {salonEffects}, /*instant=*/true);
  }
}

/// Gives its character one hair style after another for as long as a tool is held over its target.
class CharacterHairChangerComponent : public PropTag, public IPotentialDropHandler {
  // A tool that passes over in less than this time changes nothing, since the end of the hover
  // clears the time first.
  static constexpr float FirstChangeSeconds = 0.75f;
  static constexpr float NextChangeSeconds = 1.5f;

  void HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget>) override {
    _nextHairTransformationTime = Clock::GetTime() + FirstChangeSeconds;
    GetCharacter()->GetCharacterAnimatorController()->SetNudgeHairStartTrigger();
  }

  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {
    _nextHairTransformationTime.reset();
    GetCharacter()->GetCharacterAnimatorController()->SetNudgeHairStopTrigger();
  }

  void Update() override {
    // With a hover that starts at 10.0, nothing happens up to and including 10.75. If the next
    // frame comes at 10.80, the style changes then, and the following one is due after 12.30.
    if (!_nextHairTransformationTime || Clock::GetTime() <= *_nextHairTransformationTime) return;

    // The next time is set before a style is chosen, so a draw that finds nothing also waits 1.5
    // seconds instead of going through the inventory again in each frame.
    _nextHairTransformationTime = Clock::GetTime() + NextChangeSeconds;
    if (const Ref<CharacterOption> option = ChooseOption()) GiveHairStyle(GetCharacter(), option);
  }

  Ref<CharacterPropComponent> GetCharacter() const { return GetProp()->GetCharacterPropComponent(); }

  Ref<CharacterOption> ChooseOption() const {
    const bool isBaby = GetCharacter()->GetCharacterCatalogEntry()->GetRig() == _babyRig;
    // One override alone has no effect. When both are set, neither the inventory nor _notCut nor
    // the worn style is looked at, so the same style is given again at each change.
    if (_overrideAdultGroupOption && _overrideBabyGroupOption) {
      return isBaby ? _overrideBabyGroupOption : _overrideAdultGroupOption;
    }
    return DrawOption(isBaby ? _babyGroup : _adultGroup);
  }

  /// Another than it wears. None when the player has none that the character may wear.
  Ref<CharacterOption> DrawOption(Ref<CharacterCustomizationGroup> group) const {
    const Shared<IReadOnlyInventory> inventory = GetGameplaySession()->GetInventoryManager();
    const auto optionsByGroup = inventory->GetCharacterCustomizationGroupIdToOptions();
    // The list is fetched by this key below, so a group that the inventory doesn't have must end
    // here.
    if (!optionsByGroup.ContainsKey(*group->GetId())) return nullptr;

    const auto customization = GetProp()->GetCharacterCustomizationComponent();
    const auto height = customization->GetCurrentBodyHeightOption();
    const bool isLunet = height && height->GetId() == "CharacterLunetOption";
    Shared<CharacterCustomizationSlot> worn;
    customization->GetUnsavedCharacterRecipe()->TryGetSlot(group, worn);
    List<Ref<CharacterOption>> options;
    for (const Ref<CatalogEntry>& entry : optionsByGroup[*group->GetId()]) {
      // The Lunet hair needs the Lunet body as well as being available. Any other body skips it.
      if (!inventory->GetItemStatus(entry).IsAvailable || (entry->GetId() == "HairLunetOption" && !isLunet)) continue;
      // Leaving out the worn style makes each draw a visible change. If it is the only one
      // available, the list stays empty and Update leaves the hair alone.
      if (_notCut.Contains(entry) || (worn && worn->OptionDefinitionId == entry->GetId())) continue;
      options.Add(entry.As<CharacterOption>());
    }
    return options.IsEmpty() ? nullptr : CollectionExtensions::RandomElement(options);
  }

  Ref<CharacterCustomizationGroup> _adultGroup;
  Ref<CharacterCustomizationGroup> _babyGroup;
  // In place of random ones, when both are set.
  Ref<CharacterOption> _overrideAdultGroupOption;
  Ref<CharacterOption> _overrideBabyGroupOption;
  List<Ref<CatalogEntry>> _notCut;  // no tool gives these
  Ref<CharacterRig> _babyRig;

  std::optional<double> _nextHairTransformationTime;  // on the game's clock

  FIELDS(PropTag, _adultGroup, _babyGroup, _overrideAdultGroupOption, _overrideBabyGroupOption, _notCut, _babyRig)
};

REGISTER(CharacterHairChangerComponent)

}  // namespace Corvane::World
