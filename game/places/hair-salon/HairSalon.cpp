/*
 * Puts hair and other customization options on characters, or on a picture, in three independent
 * ways. The browser keeps an index into a catalog; a press of its select button only starts a
 * timeline, which calls back to equip the entry, and the timeline's completion unlocks the buttons
 * again. The drop handler skips such staging and equips its one option as soon as it is held over
 * a fitting character. The painting changes no character: it remembers an option's id and a
 * colour, and shows them through its preview. Browser and painting carry their choice over in the
 * prop's save.
 */
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/customization/HairStyles.h"
#include "game/Gameplay/characters/wardrobe/IHairCustomizable.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/saved/SavedProp.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/places/hair-salon/CharacterCustomizationOptionPreview.h"

namespace Corvane::World {

/// A station whose buttons leaf through a catalog of options, and put the one that is shown on whoever is in it.
class CharacterCustomizationBrowserComponent : public PropTag {
 public:
  void OnPreviousButtonClick() { Browse(-1); }
  void OnNextButtonClick() { Browse(1); }

  void OnSelectButtonClick() {
    // A press during the equip timeline is dropped, so it can't start over halfway.
    if (!_character || _isEquipAnimationPlaying) return;

    // A baby gets the other timeline, if there is one. That one doesn't set the flag, so browsing
    // stays possible while it plays.
    if (_character->GetCharacterCatalogEntry()->GetRig() != _babyRig) {
      _isEquipAnimationPlaying = true;
      _equipTimelineDirector->PlayFromStart();
    } else if (_noBabiesTimelineDirector) {
      _noBabiesTimelineDirector->PlayFromStart();
    }
  }

  /// For the timeline to call. By then somebody else may have taken the seat.
  void EquipCurrentlySelectedEntry() {
    // The checks of the button are made again because _character follows the seat, not the press.
    // The count is checked since GetSelected indexes the catalog without a test.
    if (!_character || _character->GetCharacterCatalogEntry()->GetRig() == _babyRig || GetCount() == 0) return;
    // A height on the list is refused only here: the timeline has started and plays on, but no
    // style is given.
    const auto height = _character->GetCharacterCustomizationComponent()->GetCurrentBodyHeightOption();
    if (!_disallowedBodyHeightOptions.Contains(height)) GiveHairStyle(_character, GetSelected());
  }

 private:
  void OnInit(Shared<SavedProp> savedProp) override {
    UntilDespawn(_propParent->OnChildAdded.Add(
        this, [this](Ref<PropComponent> child) { _character = child->GetCharacterPropComponent(); }));
    UntilDespawn(_propParent->OnChildRemoved.Add(this, [this](Ref<PropComponent>) { _character = nullptr; }));
    // The lock lasts until the timeline completes, not just until it has equipped the style.
    UntilDespawn(
        _equipTimelineDirector->GetPlayer()->Completed.Add(this, [this](auto&) { _isEquipAnimationPlaying = false; }));

    // The catalog may have shrunk since the save: index 7 in a catalog of 5 becomes 0. This must
    // come before UpdatePreview, which indexes with it. An empty catalog also ends up at 0, and is
    // caught by the count checks elsewhere.
    if (savedProp && savedProp->NumericCounter) _selectedOptionIndex = savedProp->NumericCounter->Value;
    if (_selectedOptionIndex < 0 || _selectedOptionIndex >= GetCount()) _selectedOptionIndex = 0;
    UpdatePreview();
  }

  void OnSave(Shared<SavedProp> savedProp) override {
    // What is saved is the place in the catalog, not the option's id, so the order of the entries
    // matters to existing saves.
    savedProp->NumericCounter = MakeShared<SavedNumericCounterTag>(_selectedOptionIndex);
  }

  int GetCount() const { return _catalog->GetEntries().Count(); }
  Ref<CharacterOption> GetSelected() const { return _catalog->GetEntries()[_selectedOptionIndex]; }

  void Browse(int step) {
    if (_isEquipAnimationPlaying || GetCount() == 0) return;
    // The count is added because % keeps the sign in C++. With 5 entries, a step back from 0 gives
    // (0 - 1 + 5) % 5 = 4, and a step on from 4 gives 10 % 5 = 0.
    _selectedOptionIndex = (_selectedOptionIndex + step + GetCount()) % GetCount();
    UpdatePreview();
  }

  void UpdatePreview() {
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
  Ref<CharacterPropComponent> _character;
  // Blocks browsing too, so that the entry that gets equipped is still the one that was shown at
  // the press.
  bool _isEquipAnimationPlaying = false;

  FIELDS(PropTag, _catalog, _propParent, _preview, _equipTimelineDirector, _noBabiesTimelineDirector, _babyRig,
         _disallowedBodyHeightOptions)
};

/// Gives the character that it is held over another option, in a group of which that wears one.
class OnPotentialDropSetCharacterCustomizationOption : public PropTag, public IPotentialDropHandler {
  // Acts when the hold over the character starts, without waiting for the drop itself.
  void HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget> target) override {
    const Ref<PropComponent> prop = target->GetProp();
    const Ref<CharacterPropComponent> character = prop->GetCharacterPropComponent();
    if (!character || !Passes(_condition, GetProp(), prop)) return;

    const Ref<CharacterCustomizationComponent> customization = character->GetCharacterCustomizationComponent();
    Shared<CharacterCustomizationSlot> slot;
    // A character whose recipe has no slot for the option's group is left alone; otherwise the
    // call fills in slot.
    if (!customization->GetUnsavedCharacterRecipe()->TryGetSlot(_characterOption->GetGroup(), slot)) return;
    // Holding it over a character that already wears the option causes no poke and no event.
    if (slot->OptionDefinitionId == _characterOption->GetId()) return;

    // Equip comes before the event, so listeners are called after the change was requested.
    customization->Equip(_characterOption);
    character->GetCharacterAnimatorController()->SetPokeActionTrigger();
    _onCharacterOptionChange.Raise(prop);
  }

  // Nothing is taken back: the option stays on when the prop is moved away or let go.
  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {}

  Shared<PropInteractionCondition> _condition;
  Ref<CharacterOption> _characterOption;
  AuthoredEvent<Ref<PropComponent>> _onCharacterOptionChange;

  FIELDS(PropTag, _condition, _characterOption, _onCharacterOptionChange)
};

/// A picture of a hair style.
class HairPaintingComponent : public PropTag, public IHairCustomizable {
  List<Ref<CharacterCustomizationGroup>> GetCustomizationGroups() const override { return _hairGroups; }

  void SetHairOption(Ref<CharacterOption> option, int colorIndex) override {
    // Without an option the picture and the remembered choice stay as they were.
    if (!option) return;
    _characterOptionId = option->GetId();
    _colorIndex = colorIndex;
    _characterCustomizationOptionPreview->Show(GetProp(), option, colorIndex);
  }

  void OnInit(Shared<SavedProp> savedProp) override {
    const Shared<SavedHairCustomization> saved = savedProp ? savedProp->SavedHairCustomization : nullptr;
    if (!saved || !saved->HairOptionId) return;

    // Both are set before the lookup, so an id that the catalog doesn't know is still written back
    // by OnSave and not lost. Only the picture is left out then.
    _characterOptionId = saved->HairOptionId;
    _colorIndex = saved->ColorVariationIndex;
    const auto options = CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog();
    if (const auto option = options->FindEntry(_characterOptionId)) SetHairOption(option, _colorIndex);
  }

  void OnSave(Shared<SavedProp> savedProp) override {
    // Written even if no hair was ever set, which is why OnInit checks the id as well as the tag.
    savedProp->SavedHairCustomization = MakeShared<SavedHairCustomization>(_characterOptionId, _colorIndex);
  }

  Ref<CharacterCustomizationOptionPreview> _characterCustomizationOptionPreview;
  List<Ref<CharacterCustomizationGroup>> _hairGroups;

  Text _characterOptionId;
  int _colorIndex = 0;

  FIELDS(PropTag, _characterCustomizationOptionPreview, _hairGroups)
};

REGISTER(CharacterCustomizationBrowserComponent, &CharacterCustomizationBrowserComponent::OnPreviousButtonClick,
         &CharacterCustomizationBrowserComponent::OnNextButtonClick,
         &CharacterCustomizationBrowserComponent::OnSelectButtonClick,
         &CharacterCustomizationBrowserComponent::EquipCurrentlySelectedEntry)
REGISTER(OnPotentialDropSetCharacterCustomizationOption)
REGISTER(HairPaintingComponent)

}  // namespace Corvane::World
