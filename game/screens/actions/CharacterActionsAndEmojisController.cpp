/*
 * Follows the character that the player last touched, and runs the panel that offers it actions
 * and emojis. Pointer events from the session's bus choose the character; its component then
 * reports placement actions, which are merged with the standalone ones, shown, and may open the
 * actions tray. _isCollapsed, _isBigButtonActions and _areActionsAvailable together describe the
 * panel, and the opening, switching and refreshing methods all work on them. Init has to come
 * first, since it supplies the session and the event connections. Tray changes made by a button or
 * by an interaction are also posted as analytics.
 */
#include "game/screens/actions/CharacterActionsAndEmojisController.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/analytics/events/CharacterEvents.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/actions/CharacterPlacementAction.h"
#include "game/data/actions/StandaloneCharacterAction.h"
#include "game/data/config/FeatureFlags.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/screens/actions/TrayButtons.h"
#include "game/screens/actions/previews/SpawnedPropUiPreview.h"
#include "game/screens/talkback/TalkbackController.h"
#include "game/screens/talkback/TalkbackUiComponent.h"

namespace Corvane::World {

// Life

void CharacterActionsAndEmojisController::Init(Shared<GameplaySession> gameplaySession,
                                               Shared<AssetLoader> assetLoader) {
  // The previews get their loader before the refresh at the end, which may already fill them.
  _characterUiPreview->Init(assetLoader);
  _babyPropUiPreview->Init(assetLoader);
  _petUiPreview->Init(assetLoader);
  _currentGameplaySession = gameplaySession;
  TrySubscribeToPropEvents();

  _actionButtonPreset->GetOwner()->SetActive(false);
  _emojiButtonPreset->GetOwner()->SetActive(false);
  _mainFrame->SetActive(FeatureFlags::Instance()->AreActionsAndEmojisEnabled());
  RefreshEmojisView();
  // Forced, because the flag may already equal the outcome and nothing would then be set up. With
  // no actions this shuts the panel without playing the collapse.
  RefreshActionsAndEmojisView(true);
}

void CharacterActionsAndEmojisController::TrySubscribeToPropEvents() {
  // A second set of connections would handle each event twice. OnExit empties the list, so a later
  // call connects again.
  if (!_propEvents.empty()) return;

  const Shared<GameEventBus> bus = _currentGameplaySession->GetGameEventBus();
  _propEvents.push_back(bus->OnPropPointerDown.Add(this, [this](auto prop, auto) { HandlePointerDown(prop); }));
  _propEvents.push_back(bus->OnPropPointerUp.Add(this, [this](auto prop, auto) { HandlePointerUp(prop); }));
  _propEvents.push_back(bus->OnPropParentChanged.Add(this, [this](auto...) {
    // The character may also come into the tray in the arms of another one.
    if (_lastInteractedWithCharacter && _lastInteractedWithCharacter->IsPropInCharacterTrayRecursive()) LoseCharacter();
  }));
  _propEvents.push_back(bus->OnPropDespawned.Add(this, [this](Ref<PropComponent> prop) {
    if (prop == _lastInteractedWithCharacter) LoseCharacter();
  }));
  // The small button and the pictures are put right once more when the collapse has run out,
  // because Collapse itself does not touch them.
  _propEvents.push_back(
      _collapseUiTimeline->GetPlayer()->Completed.Add(this, [this](auto) { SetCorrectButtonsLocations(); }));
}

void CharacterActionsAndEmojisController::OnExit() {
  _propEvents.clear();
  // Nothing is played if nobody was followed. Unlike LoseCharacter, this leaves the list of
  // actions as it is.
  if (DropCharacter()) PlayTransitionOut();
}

// Whom it follows

Ref<PropComponent> CharacterActionsAndEmojisController::FindClickedCharacter(Ref<PropComponent> prop) {
  // Gives null for a prop that yields no character, for one that is despawning and for one in the
  // character tray, so neither pointer handler can pick up a character that is on its way out.
  const Ref<CharacterPropComponent> character = CharacterPropComponent::GetClickedCharacter(prop);
  if (!character || character->GetProp()->IsDespawning()) return nullptr;
  return character->GetProp()->IsPropInCharacterTrayRecursive() ? nullptr : character->GetProp();
}

void CharacterActionsAndEmojisController::HandlePointerDown(Ref<PropComponent> prop) {
  const Ref<PropComponent> character = FindClickedCharacter(prop);
  if (!character) return;
  // Remembers a possible tap; HandlePointerUp decides whether it was one.
  _potentialClickLastInteractedWithCharacter = character;
  _potentialClickTime = Clock::GetTime();
}

void CharacterActionsAndEmojisController::HandlePointerUp(Ref<PropComponent> prop) {
  const Ref<PropComponent> character = FindClickedCharacter(prop);
  if (!character) return;
  // A release is enough to follow a character, however long it was held. This comes before the tap
  // check because OpenEmojisTray needs the panel enabled, which Follow does through
  // PlayTransitionIn.
  if (character != _lastInteractedWithCharacter) Follow(character);
  if (character != _potentialClickLastInteractedWithCharacter) return;

  _potentialClickLastInteractedWithCharacter = nullptr;
  // A tap is a press and a release on the same character within TapTime, the limit included. If
  // TapTime were 0.25, a press at 10.0 and a release at 10.2 would open the emojis, a release at
  // 10.3 would not.
  if (Clock::GetTime() <= _potentialClickTime + TapTime) OpenEmojisTray();
}

void CharacterActionsAndEmojisController::Follow(Ref<PropComponent> character) {
  // Cuts the connection to the previous character, whose changes would otherwise still rewrite the
  // list. Listeners therefore hear null first and then the new character.
  DropCharacter();
  _lastInteractedWithCharacter = character;
  OnLastInteractedWithCharacterChanged.Raise(character);
  // Connected before RefreshAvailableActions below, so that a change raised during that call
  // already arrives here.
  _availableActionsChanged = GetFollowedActions()->OnCharacterAvailableActionsChanged.Add(
      this, &CharacterActionsAndEmojisController::UpdateAvailableAvailableActionsAndEmojis);

  // Must precede the refresh: OpenActionsTray refuses while _isEnabled is false.
  PlayTransitionIn();
  GetFollowedActions()->RefreshAvailableActions();
  Portray(_characterUiPreview, character);
}

bool CharacterActionsAndEmojisController::DropCharacter() {
  // The return value tells the callers whether someone was being followed, so that they play the
  // way out only in that case.
  if (!std::exchange(_lastInteractedWithCharacter, nullptr).IsSet()) return false;
  _availableActionsChanged.Disconnect();
  OnLastInteractedWithCharacterChanged.Raise(nullptr);
  return true;
}

void CharacterActionsAndEmojisController::LoseCharacter() {
  if (DropCharacter()) PlayTransitionOut();
  // Runs after the character is dropped, so no standalone action passes and the list ends empty,
  // which hides the actions and turns the big button back to emojis.
  UpdateAvailableAvailableActionsAndEmojis({}, nullptr);
}

Ref<CharacterActionsAndEmojisComponent> CharacterActionsAndEmojisController::GetFollowedActions() const {
  // Needs a followed character. Follow has just set one, and the button handlers check for it
  // first.
  return _lastInteractedWithCharacter->GetCharacterPropComponent()->GetCharacterActionsAndEmojisComponent();
}

void CharacterActionsAndEmojisController::UpdateAvailableAvailableActionsAndEmojis(
    List<Ref<CharacterPlacementAction>> placementActions, Ref<PropComponent> singleActionHolderProp) {
  const Shared<InventoryManager> inventory = ManagerSystem::Instance()->GetInventoryManager();
  _availableActions.Clear();
  for (Ref<StandaloneCharacterAction> action : _standAloneActionsConfig->GetActionOptions()) {
    if (!_lastInteractedWithCharacter || !inventory->GetItemStatus(action).IsAvailable) continue;
    if (ActionUtils::IsActionAvailable(action, _lastInteractedWithCharacter, nullptr)) _availableActions.Add(action);
  }

  // The prop counts as the source only when no standalone action is available. With two standalone
  // actions and one placement action the list becomes none, standalone, standalone, placement, and
  // this stays null, so the common icon is shown.
  _currentPropWithActions = _availableActions.IsEmpty() ? singleActionHolderProp : nullptr;
  for (Ref<CharacterPlacementAction> action : placementActions) _availableActions.Add(action);
  // The none action joins only a list that has something in it; otherwise an empty list could no
  // longer mean that there is nothing to offer.
  if (!_availableActions.IsEmpty()) _availableActions.Insert(0, ActionUtils::GetActionCatalog()->GetNoneAction());

  RefreshActionsAndEmojisView(false);
  // Placement actions open the tray by themselves; standalone ones merely become available. The
  // refresh comes first so that the tray opens with its new buttons.
  if (!placementActions.IsEmpty()) OpenActionsTray();
}

// The trays' buttons

void CharacterActionsAndEmojisController::StartAction(Ref<CharacterActionBase> action) {
  if (!_lastInteractedWithCharacter) return;
  GetFollowedActions()->SetCharacterAction(action);
  ActionsSelect::Create(GetLastInteractedWithCharacterId(), action->GetId(), GetCurrentPropWithActionsId()).Post();
}

void CharacterActionsAndEmojisController::SetEmoji(Ref<CharacterEmojiEntry> entry) {
  // Emoji buttons stay in their tray after the character is lost, so a press can still arrive with
  // nobody to receive it.
  if (!_lastInteractedWithCharacter) return;
  GetFollowedActions()->SetCurrentEmoji(entry, true);
  EmojisSelect::Create(GetLastInteractedWithCharacterId(), entry->GetId()).Post();
}

// Coming and going

void CharacterActionsAndEmojisController::PlayTransitionIn() {
  const bool isCovered =
      _currentGameplaySession->IsCharacterTrayActive() || _currentGameplaySession->IsBuilderModeActive();
  // While the character tray or builder mode covers the view the panel is switched off without a
  // transition. That also clears _isEnabled, so a later call can play the way in.
  if (isCovered || !_lastInteractedWithCharacter) return DisableMainFrame();
  // Already shown, as when the player goes from one character straight to another: the transition
  // is not replayed.
  if (std::exchange(_isEnabled, true)) return;

  _transitionOut->Stop();
  _transitionIn->PlayFromStart();
  _mainFrame->SetActive(FeatureFlags::Instance()->AreActionsAndEmojisEnabled());
  // A collapsed panel comes in with actions on its big button if there are some. The flag is that
  // of the last refresh; in Follow the new character's actions are fetched only afterwards.
  if (_isCollapsed && !_isBigButtonActions && _areActionsAvailable) {
    _isBigButtonActions = true;
    SwitchActionsAndEmojiButtons();
  }
}

void CharacterActionsAndEmojisController::PlayTransitionOut() {
  if (!std::exchange(_isEnabled, false)) return;
  if (!_isCollapsed) Collapse();
  _talkbackController->TryDeactivateTalkback();
  _transitionIn->Stop();
  _transitionOut->PlayFromStart();
}

void CharacterActionsAndEmojisController::DisableMainFrame() {
  _isEnabled = false;
  _mainFrame->SetActive(false);
}

// Opening and shutting

void CharacterActionsAndEmojisController::Expand() {
  _collapseUiTimeline->Stop();
  _expandUiTimeline->PlayFromStart();
  // Without actions there is no second tray to switch to, so the small button stays hidden.
  if (_areActionsAvailable) _smallButton->SetActive(true);
  _isCollapsed = false;
  _talkbackUiComponent->TryExpandTalkbackUi(_areActionsAvailable);
  // Update stands still while collapsed, so after a timeout the old time would still exceed the
  // limit and the next Update could shut the panel again.
  _elapsedTimeSinceLastUse = 0;
}

void CharacterActionsAndEmojisController::Collapse() {
  _expandUiTimeline->Stop();
  _collapseUiTimeline->PlayFromStart();
  // Set at once, while the timeline is still running. _isBigButtonActions is kept, so Expand
  // brings back the same tray.
  _isCollapsed = true;
  _talkbackUiComponent->TryCollapseTalkbackUi();
}

void CharacterActionsAndEmojisController::SwitchTrays() {
  // Flips the flag and plays the timeline; the trays themselves are switched by
  // SwitchActionsAndEmojiButtons, which reads this flag.
  _isBigButtonActions = !_isBigButtonActions;
  _switchTrayTimeline->PlayFromStart();
  _talkbackUiComponent->TryExpandTalkbackUi(_areActionsAvailable);
  _elapsedTimeSinceLastUse = 0;
}

void CharacterActionsAndEmojisController::OnBigButtonPressed() {
  _isCollapsed ? Expand() : Collapse();
  // Reads the flag after the change: a press on a collapsed panel has just expanded it and is
  // posted as open.
  PostTrayByButton(_isBigButtonActions, _isCollapsed ? TrayStateCloseValue : TrayStateOpenValue);
}

void CharacterActionsAndEmojisController::OnSmallButtonPressed() {
  if (!_areActionsAvailable || _isCollapsed) return;
  // Ignores presses during a running switch, which would flip the flag back halfway.
  if (_switchTrayTimeline->GetPlayer()->GetState() == GraphPlaybackState::Playing) return;

  // Posted before SwitchTrays, while the flag still names the tray that is closing. With emojis on
  // the big button this posts emojis closed, then actions opened.
  PostTrayByButton(_isBigButtonActions, TrayStateCloseValue);
  PostTrayByButton(!_isBigButtonActions, TrayStateOpenValue);
  SwitchTrays();
}

bool CharacterActionsAndEmojisController::CanOpenByItself() const {
  return _isEnabled && !_currentGameplaySession->IsCharacterTrayActive();
}

void CharacterActionsAndEmojisController::OpenActionsTray() {
  if (!CanOpenByItself()) return;

  // A collapsed panel is set to actions first and then expanded, an open emoji tray is switched
  // and reported as closed, and an actions tray that is already open stays as it is. The opening
  // is posted in all three cases.
  if (_isCollapsed) {
    if (!std::exchange(_isBigButtonActions, true)) SwitchActionsAndEmojiButtons();
    Expand();
  } else if (!_isBigButtonActions) {
    SwitchTrays();
    PostEmojisTray(TrayStateCloseValue, TrayReasonAutoValue);
  }
  PostActionsTray(TrayStateOpenValue, TrayReasonCharacterInteractionValue, GetCurrentPropWithActionsId());
}

void CharacterActionsAndEmojisController::OpenEmojisTray() {
  // Emojis that are already open are left alone, and here nothing is posted again.
  if (!CanOpenByItself() || (!_isCollapsed && !_isBigButtonActions)) return;

  if (_isCollapsed) {
    _isBigButtonActions = false;
    SwitchActionsAndEmojiButtons();
    Expand();
  } else {
    SwitchTrays();
    PostActionsTray(TrayStateCloseValue, TrayReasonAutoValue, GetCurrentPropWithActionsId());
  }
  PostEmojisTray(TrayStateOpenValue, TrayReasonCharacterInteractionValue);
}

void CharacterActionsAndEmojisController::Update() {
  if (_isCollapsed || !_currentGameplaySession) return;

  const auto isPressed = [](const auto& button) { return button->IsPointerOverButton(); };
  const bool isInUse = std::ranges::any_of(_instantiatedActionButtons.Items(), isPressed) ||
                       std::ranges::any_of(_instantiatedEmojiButtons.Items(), isPressed);
  // A pointer over a button of either tray restarts the count. With a timeout of 5 seconds,
  // touching one after 4.9 gives the panel a full 5 seconds more.
  _elapsedTimeSinceLastUse = isInUse ? 0 : _elapsedTimeSinceLastUse + Clock::GetDeltaTime();
  if (_elapsedTimeSinceLastUse > _inactivityTimeout) Collapse();
}

// Analytics

Text CharacterActionsAndEmojisController::GetLastInteractedWithCharacterId() const {
  return _lastInteractedWithCharacter ? _lastInteractedWithCharacter->GetId() : Text(NoneCharacterId);
}

Text CharacterActionsAndEmojisController::GetCurrentPropWithActionsId() const {
  // Also none while standalone actions are on offer, since the prop is then not kept.
  return _currentPropWithActions ? _currentPropWithActions->GetId() : Text(NoneObjectId);
}

void CharacterActionsAndEmojisController::PostActionsTray(const char* state, const char* reason,
                                                          const Text& objectId) const {
  ActionsTray::Create(GetTimeSinceFirstStartAppMs(), GetLastInteractedWithCharacterId(), state, reason,
                      MakeShared<ActionTrayData>(ActionTrayData{objectId}))
      .Post();
}

void CharacterActionsAndEmojisController::PostEmojisTray(const char* state, const char* reason) const {
  EmojisTray::Create(GetTimeSinceFirstStartAppMs(), GetLastInteractedWithCharacterId(), state, reason).Post();
}

void CharacterActionsAndEmojisController::PostTrayByButton(bool isActions, const char* state) const {
  isActions ? PostActionsTray(state, TrayReasonButtonValue, GetLastInteractedWithCharacterId())
            : PostEmojisTray(state, TrayReasonButtonValue);
}

}  // namespace Corvane::World
