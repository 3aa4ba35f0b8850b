// The panel of actions and emojis, whose buttons call the screen.

#include "game/screens/gameplay/GameplayState.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/screens/actions/CharacterActionsAndEmojisController.h"
#include "game/screens/talkback/TalkbackController.h"
#include "game/states/StateAction.h"

namespace Corvane::World {

// OnEnter reaches this only after a successful load, so the panel is never set up over a location
// that failed. The inventory subscription captures this screen and is kept in _visitConnections,
// which OnExit clears, so it ends with the visit.
void GameplayState::InitPanel() {
  _characterActionsAndEmojisController->Init(_gameplaySession, GetAssetLoader());
  _visitConnections.push_back(ManagerSystem::Instance()->GetInventoryManager()->OnInventoryChanged.Add(
      this, [this] { _characterActionsAndEmojisController->RefreshEmojisView(); }));
  // Paired with UnsetCharacterActionController in OnExit.
  DebugCharacterActionControllerHelper::SetCharacterActionController(_characterActionsAndEmojisController);
  _talkbackController->Init(_gameplaySession);
}

// Passes the answer on either way, so the button is also switched off while a tutorial is still
// open.
void GameplayState::TryEnableTalkbackButton() { _talkbackController->EnableTalkbackButton(AreTutorialsDone()); }

void GameplayState::OnTalkbackButtonClicked() { _talkbackController->OnTalkbackButtonClicked(); }

void GameplayState::OnTransitionInStarted() {
  // After a failed load the controller has had no Init, since OnEnter returned before InitPanel.
  if (!_isLoaded) return;

  // One of the three is enough to keep the frame away: a tray that has been asked for, a tray
  // already open, or a builder tutorial that is still to be shown.
  if (_willCharacterTrayOpen || _gameplaySession->IsCharacterTrayActive() || GetShowBuilderFTUE()) {
    _characterActionsAndEmojisController->DisableMainFrame();
  } else {
    _characterActionsAndEmojisController->PlayTransitionIn();
  }
}

void GameplayState::CharacterActionsAndEmojisBigButtonPressed() {
  _characterActionsAndEmojisController->OnBigButtonPressed();
}

void GameplayState::CharacterActionsAndEmojisSmallButtonPressed() {
  _characterActionsAndEmojisController->OnSmallButtonPressed();
}

void GameplayState::StartCharacterAction(ActionData action) {
  // The payload has no fixed type until here. A wrong one throws before the controller is touched,
  // so an action under way is not disturbed.
  if (!action.Is<Ref<CharacterActionBase>>()) {
    throw Error("StartCharacterAction StateAction needs CharacterAction as object param");
  }
  _characterActionsAndEmojisController->StartAction(action.As<Ref<CharacterActionBase>>());
}

void GameplayState::SetCharacterEmoji(ActionData emoji) {
  if (!emoji.Is<Ref<CharacterEmojiEntry>>()) {
    throw Error("SetCharacterEmoji StateAction needs characterEmojiEntry as object param");
  }
  _characterActionsAndEmojisController->SetEmoji(emoji.As<Ref<CharacterEmojiEntry>>());
}

}  // namespace Corvane::World
