#pragma once

#include "engine/device/WakeLock.h"
#include "game/presentation/BaseState.h"
#include "game/screens/gameplay/GameplayStateData.h"
#include "game/screens/gameplay/StopButtonLocator.h"

namespace Engine {
class Label;
class Sprite;
}  // namespace Engine

namespace Corvane::World {

class ActionData;
class CharacterActionsAndEmojisController;
class ExpandableButtonComponent;
class GameplaySession;
class GameplayStateBuilderFTUE;
class GameplayStateCharacterTrayFTUE;
class LocationLock;
class LockedSceneOverlayComponent;
class MapComponent;
class MapScrollComponent;
class PlayerTouchManager;
class PropCatalogEntry;
class PropComponent;
class TalkbackController;
class TimelineDirector;
class TimelineDirectorHelper;
struct SavedGame;
struct SavedProp;

/// A saved location could not be opened. Its message holds the whole saved world, its cause the reason.
ERROR_KIND(GameLoadException, Error, "Unable to load saved game");

/// The screen on which a location is played. One visit is one session: entering loads the props as the child left them,
/// and leaving stores them and ends them all.
class GameplayState : public BaseState, public IStopButtonLocatorProvider {
 public:
  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession; }
  Ref<PropCatalogEntry> GetMapEntry() const { return _gameplayStateData->Map; }
  std::string GetCurrentStateName() const;
  bool TakesInput() const override;

  /// Into the user's record; the disk is written by others. None for a demo, of which nothing is kept.
  Shared<SavedGame> SaveGame() { return SaveGame(SaveOccasion::Pause); }
  /// Replaces the location by what is saved, or else by how it begins, while the child is in it.
  void LoadGameSaveAfterUnlockSequence();
  /// To the world map, or out of a shop to where it was entered from.
  void ExitScene();
  /// To the activity that the payload is for, which leads back here.
  void LoadMiniGame(Shared<StateData> miniGameData);

  // The interface over the location.
  void OpenCharacterTray();
  void CloseCharacterTray();
  /// From the request until the tray's screen has entered, which clears it.
  bool GetWillCharacterTrayOpen() const { return _willCharacterTrayOpen; }
  void SetWillCharacterTrayOpen(bool willOpen) { _willCharacterTrayOpen = willOpen; }
  Ref<CharacterActionsAndEmojisController> GetCharacterActionsAndEmojisController() const {
    return _characterActionsAndEmojisController;
  }
  void OpenBuilder();
  bool GetShowBuilderFTUE() const;
  bool CanSetBottomUiActive() const { return !IsInTransition(); }
  void SetBottomUiActive(bool active);
  void SetTransitionInOverride(Ref<TimelineDirector> director);
  void UpdatePropInfoTextVisibility();
  void TryEnableExpandableButton();
  static bool IsRecodingEnabled();

  Ref<LocationLock> GetLock() const { return _lock; }
  Ref<LockedSceneOverlayComponent> GetLockedSceneOverlayComponent() const;

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnPause() override { SaveGame(); }
  void OnWillBringToFront() override;
  void OnTransitionInStarted() override;
  void OnTransitionInCompleted() override;
  void OnTransitionOutStarted() override;
  void OnBackButtonPressed() override;
  void OnUpdate() override;
  void LateUpdate() override;

 private:
  Ref<StopButtonLocator> GetStopButtonLocator() const override { return _stopButtonLocator; }
  Ref<MapComponent> GetMap() const;
  Text GetMapId() const;

  // Entering and leaving.
  void CreateSession();
  void ChooseWayIn();
  void TryShowRateUsPopUp();
  void TryStartTutorialTransition();
  void HandleInterSceneTransportRequested(Ref<PropCatalogEntry> destination);

  // Loading and saving.
  Shared<SavedGame> GetSavedGame();
  void LoadGameAndCharacterTray(const Shared<SavedGame>& savedGame);
  void LoadSavedGame(const Shared<SavedGame>& savedGame, const Shared<SavedProp>& savedTray);
  void InitGame(const Shared<SavedGame>& savedGame);
  float TakeCameraStartX(const Shared<SavedGame>& savedGame) const;
  enum class SaveOccasion { Pause, Exit, InPassing };
  Shared<SavedGame> SaveGame(SaveOccasion occasion);
  Shared<SavedGame> StoreMapAndTray(SaveOccasion occasion);
  /// During the visit, in case the game is killed. Records and text are made in a frame each, so that none is long.
  void SaveInPassing();
  /// Whether nothing is touched, carried or under way. Otherwise the child would see a save, which ends all that.
  bool IsAtRest() const;
  void BringCharactersBackToTray();
  void TryAddCharacterToTray(const Text& characterId, const Shared<SavedProp>& savedProp);
  void OnCharacterCreated(const Text& characterId, const Shared<SavedProp>& savedProp);
  void OnCharacterEdited(const Text& characterId, const Shared<SavedProp>& savedProp);
  void OnCharacterDeleted(const Text& characterId, const Shared<SavedProp>& savedProp);

  // Buttons, and signals of the transitions.
  void OnExitButtonClicked() { ExitScene(); }
  void OnOpenCharacterTrayButtonClicked() { OpenCharacterTray(); }
  void OnEnterBuilderButtonClicked() { OpenBuilder(); }
  void TryEnableExitButton();
  void TryEnableCharacterTrayButton();
  void TryEnableBuilderButton();
  bool ShouldShowCharacterTrayButton() const;
  List<Rect> FindButtons() const;
  void StartCameraZoomInAnimation();

  // The panel of actions and emojis.
  void InitPanel();
  void TryEnableTalkbackButton();
  void OnTalkbackButtonClicked();
  void CharacterActionsAndEmojisBigButtonPressed();
  void CharacterActionsAndEmojisSmallButtonPressed();
  void StartCharacterAction(ActionData action);
  void SetCharacterEmoji(ActionData emoji);

  // The tray in the corner.
  bool AreTutorialsDone() const;
  void ExpandButtonPressed();
  void CollapseButtonPressed();
  void TryEnableRecordingButton();
  void OnRecordButtonClicked();
  void TryMoveStopRecordingButton();

  // Offers, for the lock.
  void OnExploreIapShopButtonPressed();
  void OnIapShopButtonPressed();
  void OnIapOfferCreativeClickAction(ActionData offer);
  void OnIapPackBuyButtonPressed(ActionData offer);
  void OnSubscribeButtonPressed();
  void OnSubscriptionOfferCreativeClickAction();
  void OnIapPackBuyPressedInCharacterTray();
  void OnIapOfferCreativePressedInCharacterTray();

  Ref<Camera> _worldCamera;
  Ref<PlayerTouchManager> _touchManager;  // enabled only while this screen is fully in front
  Ref<PropComponent> _characterTray;
  Ref<MapScrollComponent> _mapScrollComponent;
  Ref<SceneObject> _exitButton;
  Ref<SceneObject> _characterTrayButton;
  Ref<SceneObject> _builderButton;
  Ref<ExpandableButtonComponent> _expandableButton;
  Ref<TalkbackController> _talkbackController;
  Ref<CharacterActionsAndEmojisController> _characterActionsAndEmojisController;
  Ref<StopButtonLocator> _stopButtonLocator;
  Ref<Label> _propInfoText;  // for authors: the id of the prop that was tapped last
  Ref<GameplayStateCharacterTrayFTUE> _characterTrayFTUE;
  Ref<GameplayStateBuilderFTUE> _builderFTUE;
  Ref<TimelineDirector> _fadeFromWhiteWithCharacterTrayOpenTimeline;
  Ref<TimelineDirectorHelper> _showBottomUiTimelineDirectorHelper;
  Ref<TimelineDirectorHelper> _hideBottomUiTimelineDirectorHelper;
  Ref<LocationLock> _lock;
  float _cameraZoomOrthographicSizeMultiplier = 0.5f;  // of the zoom towards a mini-game
  float _zoomInDuration = 0.3f;                        // seconds
  Ref<Sprite> _pictureOfEffects;                       // any tap may play one, so their page is drawn ready

  Shared<GameplayStateData> _gameplayStateData;
  Shared<GameplaySession> _gameplaySession;
  int64_t _timeEntered = 0;  // milliseconds of running time since the first start
  bool _isLoaded = false;
  bool _isDemo = false;  // shown instead of the child's own, and not kept while it is locked
  bool _saveInProgress = false;
  double _lastSaveTime = 0;  // in real time
  bool _isTextDue = false;   // for the disk
  bool _openCharacterTrayOnTransitionInCompleted = false;
  bool _willCharacterTrayOpen = false;
  bool _hasShownCharacterTrayButton = false;
  WakeLock _wakeLock;
  std::vector<Connection> _visitConnections;  // from enter to exit

  FIELDS(BaseState, _worldCamera, _touchManager, _characterTray, _mapScrollComponent, _exitButton, _characterTrayButton,
         _builderButton, _expandableButton, _talkbackController, _characterActionsAndEmojisController,
         _stopButtonLocator, _propInfoText, _characterTrayFTUE, _builderFTUE,
         _fadeFromWhiteWithCharacterTrayOpenTimeline, _showBottomUiTimelineDirectorHelper,
         _hideBottomUiTimelineDirectorHelper, _cameraZoomOrthographicSizeMultiplier, _zoomInDuration, _pictureOfEffects,
         _lock)
};

}  // namespace Corvane::World
