// What changes a character's hair, and shows hair styles, without the creator.

#include "engine/core/Clock.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/salon/CharacterCustomizationOptionPreview.h"
#include "game/Gameplay/characters/salon/IHairCustomizable.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/props/VfxCatalog.h"
#include "game/data/saved/SavedProp.h"
#include "game/data/unlocks/IReadOnlyInventory.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

namespace {

/// Foam and drops go with the old hair. Mud and the like stay.
void GiveHairStyle(Ref<CharacterPropComponent> character, Ref<CharacterOption> option) {
  character->GetCharacterCustomizationComponent()->Equip(option);
  character->GetCharacterAnimatorController()->SetDressActionTrigger();

  // ClearVfx is given just this group, so each holder on the character keeps its effects of other
  // kinds.
  const auto salonEffects = CatalogIndex::Instance()->GetVfx().GetHairSalonGroup();
  for (const auto& holder : character->GetProp()->FindTags<MudMachineVFXHolder>()) {
    holder->ClearVfx({}, {salonEffects}, /*instant=*/true);
  }
}

}  // namespace

/// A station whose buttons leaf through a catalog of options, and put the one that is shown on whoever is in it.
class CharacterCustomizationBrowserComponent : public PropTag {
 public:
  void OnPreviousButtonClick() { Browse(-1); }
  void OnNextButtonClick() { Browse(1); }

  void OnSelectButtonClick() {
    // Clicks during the animation are dropped, not queued, so one run of the timeline can't be
    // restarted halfway.
    if (!_character || _isEquipAnimationPlaying) return;

    if (_character->GetCharacterCatalogEntry()->GetRig() != _babyRig) {
      // Set before the timeline starts, and cleared only by its Completed event. Until then Browse
      // is blocked too, so the option that is put on is the one that was shown at the click.
      _isEquipAnimationPlaying = true;
      _equipTimelineDirector->PlayFromStart();
    } else if (_noBabiesTimelineDirector) {
      _noBabiesTimelineDirector->PlayFromStart();
    }
  }

  /// For the timeline to call. By then somebody else may have taken the seat.
  void EquipCurrentlySelectedEntry() {
    // Checks again what the click checked, because the seat may have been emptied or given to a
    // baby since. The count has to be above 0 before GetSelected may index the catalog.
    if (!_character || _character->GetCharacterCatalogEntry()->GetRig() == _babyRig || GetCount() == 0) return;
    const auto height = _character->GetCharacterCustomizationComponent()->GetCurrentBodyHeightOption();
    // A body height on the list is found out only here, so the animation plays for it but the hair
    // stays as it is.
    if (!_disallowedBodyHeightOptions.Contains(height)) GiveHairStyle(_character, GetSelected());
  }

 private:
  void OnInit(Shared<SavedProp> savedProp) override {
    // The seat is meant for one child at a time: the last one added is taken as the character, and
    // the removal of any child clears the field.
    UntilDespawn(_propParent->OnChildAdded.Add(
        this, [this](Ref<PropComponent> child) { _character = child->GetCharacterPropComponent(); }));
    UntilDespawn(_propParent->OnChildRemoved.Add(this, [this](Ref<PropComponent>) { _character = nullptr; }));
    UntilDespawn(
        _equipTimelineDirector->GetPlayer()->Completed.Add(this, [this](auto&) { _isEquipAnimationPlaying = false; }));

    if (savedProp && savedProp->NumericCounter) _selectedOptionIndex = savedProp->NumericCounter->Value;
    // The catalog may have become shorter since the save. A saved 7 with 5 entries left falls back
    // to 0. An empty catalog gives 0 as well, which is no valid index, so users of GetSelected
    // check the count first.
    if (_selectedOptionIndex < 0 || _selectedOptionIndex >= GetCount()) _selectedOptionIndex = 0;
    UpdatePreview();
  }

  void OnSave(Shared<SavedProp> savedProp) override {
    // Only the position is saved, not the option's id. If the catalog's order changes, an old save
    // shows another option.
    savedProp->NumericCounter = MakeShared<SavedNumericCounterTag>(_selectedOptionIndex);
  }

  int GetCount() const { return _catalog->GetEntries().Count(); }
  Ref<CharacterOption> GetSelected() const { return _catalog->GetEntries()[_selectedOptionIndex]; }

  void Browse(int step) {
    if (_isEquipAnimationPlaying || GetCount() == 0) return;
    // Adding the count keeps the sum from going negative, since % in C++ keeps the sign. With 5
    // entries, a step back from 0 gives (0 - 1 + 5) % 5 = 4, and a step on from 4 gives (4 + 1 +
    // 5) % 5 = 0.
    _selectedOptionIndex = (_selectedOptionIndex + step + GetCount()) % GetCount();
    UpdatePreview();
  }

  void UpdatePreview() {
    // The last argument is the colour, so the station shows each option in the variation with
    // index 0.
    if (_preview && GetCount() > 0) _preview->Show(GetProp(), GetSelected(), 0);
  }

  Ref<CharacterOptionCatalog> _catalog;
  Ref<PropParent> _propParent;
  Ref<CharacterCustomizationOptionPreview> _preview;  // may be none
  Ref<TimelineDirector> _equipTimelineDirector;
  Ref<TimelineDirector> _noBabiesTimelineDirector;  // may be none
  Ref<CharacterRig> _babyRig;
  List<Ref<CharacterBodyHeightOption>> _disallowedBodyHeightOptions;

  int _selectedOptionIndex = 0;
  // None while the seat is empty, which makes both the select button and the timeline's call do
  // nothing.
  Ref<CharacterPropComponent> _character;
  bool _isEquipAnimationPlaying = false;

  FIELDS(PropTag, _catalog, _propParent, _preview, _equipTimelineDirector, _noBabiesTimelineDirector, _babyRig,
         _disallowedBodyHeightOptions)
};

/// Gives its character one hair style after another for as long as a tool is held over its target.
class CharacterHairChangerComponent : public PropTag, public IPotentialDropHandler {
  // The wait before the first change. Lifting the tool away earlier leaves the hair untouched.
  static constexpr float FirstChangeSeconds = 0.75f;
  static constexpr float NextChangeSeconds = 1.5f;

  void HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget>) override {
    // Only sets the time; Update makes the change. A new start during a hover begins the wait
    // anew.
    _nextHairTransformationTime = Clock::GetTime() + FirstChangeSeconds;
    GetCharacter()->GetCharacterAnimatorController()->SetNudgeHairStartTrigger();
  }

  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {
    // An empty time is what stops Update, so no change can follow once the hover has ended.
    _nextHairTransformationTime.reset();
    GetCharacter()->GetCharacterAnimatorController()->SetNudgeHairStopTrigger();
  }

  void Update() override {
    if (!_nextHairTransformationTime || Clock::GetTime() <= *_nextHairTransformationTime) return;

    // Counted from this frame and not from the time that was due, so after a long frame the
    // changes don't come in a burst to catch up. It is also set when no option is found, which
    // spaces out the attempts.
    _nextHairTransformationTime = Clock::GetTime() + NextChangeSeconds;
    if (const Ref<CharacterOption> option = ChooseOption()) GiveHairStyle(GetCharacter(), option);
  }

  Ref<CharacterPropComponent> GetCharacter() const { return GetProp()->GetCharacterPropComponent(); }

  Ref<CharacterOption> ChooseOption() const {
    // The rig alone decides whether a character is a baby, and with it which group or override
    // applies.
    const bool isBaby = GetCharacter()->GetCharacterCatalogEntry()->GetRig() == _babyRig;
    // These skip all the checks of DrawOption, including the one for the style it already wears.
    if (_overrideAdultGroupOption && _overrideBabyGroupOption) {
      return isBaby ? _overrideBabyGroupOption : _overrideAdultGroupOption;
    }
    return DrawOption(isBaby ? _babyGroup : _adultGroup);
  }

  /// Another than it wears. None when the player has none that the character may wear.
  Ref<CharacterOption> DrawOption(Ref<CharacterCustomizationGroup> group) const {
    const Shared<IReadOnlyInventory> inventory = GetGameplaySession()->GetInventoryManager();
    const auto optionsByGroup = inventory->GetCharacterCustomizationGroupIdToOptions();
    if (!optionsByGroup.ContainsKey(*group->GetId())) return nullptr;

    const auto customization = GetProp()->GetCharacterCustomizationComponent();
    const auto height = customization->GetCurrentBodyHeightOption();
    const bool isLunet = height && height->GetId() == "CharacterLunetOption";
    Shared<CharacterCustomizationSlot> worn;
    // Whether the recipe has a slot for the group is not asked here. Instead worn is tested in the
    // loop, and without it no style is ruled out as the current one.
    customization->GetUnsavedCharacterRecipe()->TryGetSlot(group, worn);
    List<Ref<CharacterOption>> options;
    for (const Ref<CatalogEntry>& entry : optionsByGroup[*group->GetId()]) {
      if (!inventory->GetItemStatus(entry).IsAvailable || (entry->GetId() == "HairLunetOption" && !isLunet)) continue;
      // Takes out what tools never give and what is worn now. With two available styles, one of
      // them worn, the other is certain to be drawn.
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

/// A picture of a hair style.
class HairPaintingComponent : public PropTag, public IHairCustomizable {
  List<Ref<CharacterCustomizationGroup>> GetCustomizationGroups() const override { return _hairGroups; }

  void SetHairOption(Ref<CharacterOption> option, int colorIndex) override {
    // Without an option the painting keeps the style and colour it has.
    if (!option) return;
    _characterOptionId = option->GetId();
    _colorIndex = colorIndex;
    _characterCustomizationOptionPreview->Show(GetProp(), option, colorIndex);
  }

  void OnInit(Shared<SavedProp> savedProp) override {
    const Shared<SavedHairCustomization> saved = savedProp ? savedProp->SavedHairCustomization : nullptr;
    // A painting without a saved style keeps its preview as it is, since Show is not called.
    if (!saved || !saved->HairOptionId) return;

    // Both fields are filled before the lookup. If the catalog doesn't have the id, nothing is
    // shown, but OnSave writes the same id and colour back instead of losing them.
    _characterOptionId = saved->HairOptionId;
    _colorIndex = saved->ColorVariationIndex;
    const auto options = CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog();
    if (const auto option = options->FindEntry(_characterOptionId)) SetHairOption(option, _colorIndex);
  }

  void OnSave(Shared<SavedProp> savedProp) override {
    // Saves the id, not a position, so the choice doesn't depend on the catalog's order.
    savedProp->SavedHairCustomization = MakeShared<SavedHairCustomization>(_characterOptionId, _colorIndex);
  }

  Ref<CharacterCustomizationOptionPreview> _characterCustomizationOptionPreview;
  List<Ref<CharacterCustomizationGroup>> _hairGroups;

  Text _characterOptionId;
  int _colorIndex = 0;

  FIELDS(PropTag, _characterCustomizationOptionPreview, _hairGroups)
};

// These four are passed along because they are called from outside: three by the buttons and the
// last by the equip timeline.
REGISTER(CharacterCustomizationBrowserComponent, &CharacterCustomizationBrowserComponent::OnPreviousButtonClick,
         &CharacterCustomizationBrowserComponent::OnNextButtonClick,
         &CharacterCustomizationBrowserComponent::OnSelectButtonClick,
         &CharacterCustomizationBrowserComponent::EquipCurrentlySelectedEntry)
REGISTER(CharacterHairChangerComponent)
REGISTER(HairPaintingComponent)

}  // namespace Corvane::World
