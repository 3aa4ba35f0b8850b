// What the panel shows: the buttons of its trays, and the pictures on the big and the small button.

#include "game/screens/actions/CharacterActionsAndEmojisController.h"

#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/actions/StandaloneCharacterAction.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/screens/actions/TrayButtons.h"
#include "game/screens/actions/previews/CustomPropUiPreview.h"
#include "game/screens/actions/previews/PropUiPreview.h"
#include "game/screens/actions/previews/SpawnedPropUiPreview.h"
#include "game/screens/talkback/TalkbackController.h"
#include "game/screens/talkback/TalkbackUiComponent.h"

namespace Corvane::World {
namespace {

/// One button for each entry, named by its id, in place of those before.
template <class Button, class Entry>
void FillPanelTray(List<Ref<Button>>& buttons, const List<Ref<Entry>>& entries, Ref<Button> preset,
                   Ref<Transform> holder, Shared<AssetLoader> assetLoader) {
  // The list holds the button components, so it is their owners that must be destroyed; destroying
  // the component alone would leave the object in the tray.
  for (Ref<Button> button : buttons) Destroy(button->GetOwner());
  buttons.Clear();
  for (Ref<Entry> entry : entries) {
    const Ref<Button> button = Instantiate(preset, holder);
    button->Init(entry, assetLoader);
    button->GetOwner()->SetName(entry->GetId().ToString());
    // Init of the controller switches the presets off, so a copy has to be switched on itself.
    button->GetOwner()->SetActive(true);
    buttons.Add(button);
  }
}

}  // namespace

// Runs after a change of _availableActions. Pictures and buttons are rebuilt on each call, but the
// small button and the talkback panel are touched only when actions appear or vanish, or when the
// caller forces it.
void CharacterActionsAndEmojisController::RefreshActionsAndEmojisView(bool forceStateChanged) {
  RefreshPreviews();
  RefreshActionButtons();

  const bool hasActions = !_availableActions.IsEmpty();
  // The exchange stands first so that the flag is updated also when the change is forced.
  if (std::exchange(_areActionsAvailable, hasActions) != hasActions || forceStateChanged) {
    // HideActions leaves the panel collapsed on each of its paths, so the talkback call below is
    // reached only when there are actions.
    hasActions ? _smallButton->SetActive(!_isCollapsed) : HideActions(forceStateChanged);
    // The small button comes where the microphone may be.
    if (!_isCollapsed) _talkbackUiComponent->TryExpandTalkbackUi(hasActions);
  }
  // Needed even if availability stayed the same, because another prop may now offer the actions
  // and so call for another preview.
  SetCorrectButtonsLocations();
}

// At once means that the collapse jumps to its end and no analytics event is posted, as on the
// forced refresh from Init. Otherwise the collapse is played and the tray is reported as closed. A
// panel that is already collapsed skips both.
void CharacterActionsAndEmojisController::HideActions(bool atOnce) {
  _smallButton->SetActive(false);
  if (!_isCollapsed && atOnce) {
    TimelineDirectorExtensions::PlayInstant(_collapseUiTimeline->GetPlayer());
    _talkbackUiComponent->ForceCollapseTalkbackUi();
    _isCollapsed = true;
  } else if (!_isCollapsed) {
    Collapse();
    PostActionsTray(TrayStateCloseValue, TrayReasonAutoValue, NoneObjectId);
  }
  // With no actions left the big button must go back to emojis, or it would open an empty tray.
  _isBigButtonActions = false;
  SwitchActionsAndEmojiButtons();
  _talkbackUiComponent->TryCollapseTalkbackUi();
}

void CharacterActionsAndEmojisController::SwitchActionsAndEmojiButtons() {
  _actionsTray->SetActive(_isBigButtonActions);
  _emojisTray->SetActive(!_isBigButtonActions);
  SetCorrectButtonsLocations();
}

// The trays

void CharacterActionsAndEmojisController::RefreshActionButtons() {
  FillPanelTray(_instantiatedActionButtons, _availableActions, _actionButtonPreset, _actionButtonsHolder,
                _currentGameplaySession->GetAssetLoader());
  const auto count = static_cast<float>(_availableActions.Count());
  // The tray's picture grows with its buttons, and the count includes the none action put in
  // front. With a default width of 40 and buttons of 90, two actions make three buttons and a
  // width of 310.
  _actionsTrayImageTransform->SetSize({_trayImageDefaultWidth + _actionButtonWidth * count, _trayDefaultHeight});
}

void CharacterActionsAndEmojisController::RefreshEmojisView() {
  const Shared<InventoryManager> inventory = ManagerSystem::Instance()->GetInventoryManager();
  // The clone is what gets filtered; removing from the catalogue's own list would lose the unowned
  // emojis for its other users.
  List<Ref<CharacterEmojiEntry>> owned = ActionUtils::GetEmojiCatalog()->GetEntries().Clone();
  owned.RemoveAll([&](Ref<CharacterEmojiEntry> entry) { return !inventory->GetItemStatus(entry).IsAvailable; });

  FillPanelTray(_instantiatedEmojiButtons, owned, _emojiButtonPreset, _emojiButtonsHolder,
                _currentGameplaySession->GetAssetLoader());
  const auto count = static_cast<float>(owned.Count());
  _emojiTrayImageTransform->SetSize({_emojiTrayImageDefaultWidth + _emojiButtonWidth * count, _emojiTrayDefaultHeight});
}

// The pictures

Ref<IPropUiPreview> CharacterActionsAndEmojisController::GetOfferingPreview() const {
  // The order decides for a prop that fits several cases: one labelled both Character and Pet is
  // portrayed as a character, and a pet with a sprite of its own is still shown as a pet. No prop
  // means that standalone actions are on offer, or nothing at all.
  const Ref<PropComponent> prop = _currentPropWithActions;
  if (!prop) return _customPropUiPreview;
  if (prop->HasLabel(PropLabel::Character)) return _babyPropUiPreview;
  if (prop->HasLabel(PropLabel::Pet)) return _petUiPreview;
  if (prop->GetPropCatalogEntry()->GetCustomUiPreviewSpriteReference().RuntimeKeyIsValid()) return _customPropUiPreview;
  return _propUiPreview;
}

void CharacterActionsAndEmojisController::RefreshPreviews() {
  const Ref<IPropUiPreview> shown = _availableActions.IsEmpty() ? nullptr : GetOfferingPreview();
  const Ref<IPropUiPreview> all[] = {_customPropUiPreview, _propUiPreview, _babyPropUiPreview, _petUiPreview};
  // Without actions shown is null, which matches none of the four, so all are switched off.
  for (Ref<IPropUiPreview> preview : all) preview->GetOwner()->SetActive(preview == shown);
  // Done also when the pet preview is about to be used, so that the pet of an earlier prop is gone
  // before the next one is spawned.
  _petUiPreview->TryDespawn();
  if (!shown) return;

  constexpr float previewSize = 100;
  const Ref<PropComponent> prop = _currentPropWithActions;
  // Without a prop GetOfferingPreview has chosen the custom preview, which here takes the common
  // icon of the standalone actions.
  if (!prop) {
    _customPropUiPreview->Initialize(_currentGameplaySession, _standAloneActionsConfig->GetActionsIconAssetReference());
  } else if (shown == _babyPropUiPreview) {
    Portray(_babyPropUiPreview, prop);
  } else if (shown == _petUiPreview) {
    _petUiPreview->Spawn(prop->GetPropCatalogEntry());
  } else if (shown == _customPropUiPreview) {
    _customPropUiPreview->Initialize(_currentGameplaySession, prop->GetPropCatalogEntry());
  } else {
    _propUiPreview->Initialize(_currentGameplaySession, prop->GetPropCatalogEntry(), previewSize, nullptr);
    _propUiPreview->SetOutlineEnabled(false);
  }
}

// Serves two previews: that of the followed character, filled by Follow, and that of a character
// which itself offers the actions.
void CharacterActionsAndEmojisController::Portray(Ref<CharacterUiPreview> preview, Ref<PropComponent> character) {
  preview->Spawn(character->GetCharacterPropComponent()->GetCharacterId(),
                 character->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe());
}

// The followed character stands for emojis and the offering preview for actions. Whichever kind
// _isBigButtonActions names goes on the big button, the other on the small one.
void CharacterActionsAndEmojisController::SetCorrectButtonsLocations() {
  if (_isBigButtonActions) {
    PlaceOfferingPreview(_bigButtonImageParent, true);
    _characterUiPreview->SetupForPreview(_smallButtonImageParent, _characterUiPreviewScaleSmall,
                                         _characterUiPreviewAnchoredPositionSmall);
  } else {
    PlaceOfferingPreview(_smallButtonImageParent, false);
    _characterUiPreview->SetupForPreview(_bigButtonImageParent, _characterUiPreviewScaleBig,
                                         _characterUiPreviewAnchoredPositionBig);
  }
  // Runs last and holds for both arrangements: a collapsed panel shows the big button alone.
  if (_isCollapsed) _smallButton->SetActive(false);
}

void CharacterActionsAndEmojisController::PlaceOfferingPreview(Ref<Transform> parent, bool isBig) const {
  // Asked anew here, not taken from RefreshPreviews, so a preview is placed even when it is
  // switched off. Pets use the characters' positions but have their own scales.
  const Ref<IPropUiPreview> preview = GetOfferingPreview();
  const Vector3 ofCharacter = isBig ? _characterUiPreviewAnchoredPositionBig : _characterUiPreviewAnchoredPositionSmall;
  const Vector3 ofProp = isBig ? _propUiPreviewAnchoredPositionBig : _propUiPreviewAnchoredPositionSmall;

  if (preview == _babyPropUiPreview) {
    preview->SetupForPreview(parent, isBig ? _characterUiPreviewScaleBig : _characterUiPreviewScaleSmall, ofCharacter);
  } else if (preview == _petUiPreview) {
    preview->SetupForPreview(parent, isBig ? _petUiPreviewScaleBig : _petUiPreviewScaleSmall, ofCharacter);
  } else if (preview == _customPropUiPreview) {
    preview->SetupForPreview(parent, isBig ? _customPropUiPreviewScaleBig : _customPropUiPreviewScaleSmall, ofProp);
  } else {
    // This preview has one scale for both buttons; its position alone depends on the size.
    preview->SetupForPreview(parent, _propUiPreviewScale, ofProp);
  }
}

REGISTER(CharacterActionsAndEmojisController, &CharacterActionsAndEmojisController::SwitchActionsAndEmojiButtons)

}  // namespace Corvane::World
