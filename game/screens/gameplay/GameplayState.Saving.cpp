// How a location is loaded, and stored again.

#include "game/screens/gameplay/GameplayState.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/json/Json.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/MapScrollComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"
#include "game/Gameplay/doors/InterSceneTransporterComponent.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/IUnfinished.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/log/CvLog.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/screens/locks/LocationLock.h"

namespace Corvane::World {

/// The child's own, unless the location has never been open to it and has a demo to show instead.
Shared<SavedGame> GameplayState::GetSavedGame() {
  const Shared<SaveGameManager> saving = ManagerSystem::Instance()->GetSaveGameManager();
  // Coming through a door is enough: a location that is neither available nor ever rented still
  // loads the child's own record if InterSceneOrigin is set.
  const bool isOwn = _lock->IsMapAvailable() || _gameplayStateData->InterSceneOrigin || _lock->HasMapEverBeenRented();
  if (!isOwn || (LevelEditorHelper::IsActive() && LevelEditorHelper::GetEditLockedDemoScene())) {
    const Shared<SavedGame> demo = saving->GetLockedMapDemo(GetMapId(), GetAssetLoader());
    // In the level editor the demo is loaded but not marked as one, so SaveGame doesn't turn it
    // away. Without a demo the flag is false and the child's own record is used after all.
    _isDemo = demo && !LevelEditorHelper::IsActive();
    if (demo) return demo;
  }
  // Whatever a damaged record makes of its root, that is the map, and rests on nothing.
  const Shared<SavedGame> saved = saving->GetSavedGame(GetMapId(), GetAssetLoader());
  const Shared<SavedProp> root = saved->Map->PersistentSavedProp;
  root->PropCatalogEntryId = GetMapId();
  root->CurrentAttachPointId = nullptr;
  root->SpawnSource = static_cast<int>(PropSpawnSource::None);
  root->IsMirrored = false;
  saved->Map->CharacterId = nullptr;
  return saved;
}

// The order matters: InitGame works on the map that LoadSavedGame has put into the session.
void GameplayState::LoadGameAndCharacterTray(const Shared<SavedGame>& savedGame) {
  LoadSavedGame(savedGame, ManagerSystem::Instance()->GetSaveGameManager()->GetCharacterTray(GetMapId()));
  InitGame(savedGame);
}

/// Without a record the tray stays as it is.
void GameplayState::LoadSavedGame(const Shared<SavedGame>& savedGame, const Shared<SavedProp>& savedTray) try {
  _gameplaySession->GetPropLifeTimeUtils()->LoadProp(savedGame->Map);
  if (!savedTray) return;

  _characterTray->Init(_gameplaySession, savedTray, false, PropSpawnSource::None);
  _characterTray->LoadChildren(savedTray);
  _characterTray->OnLoadCompleted();
} catch (...) {
  // Taken before the inner try, because inside its handler the current exception would be that of
  // the serialization.
  const std::exception_ptr failure = std::current_exception();
  std::string world;
  try {
    world = ToJson(*Current::UserData());
  } catch (...) {
    // If the user's record can't be written as text either, the first failure goes on unchanged
    // instead of being hidden by the second.
    std::rethrow_exception(failure);
  }
  throw GameLoadException(
      "Unable to load saved game for map: " + GetMapId().ToString() + ". Disk saved user data: " + world, failure);
}

// Gives the loaded map its partners before Init, then places the camera, and only then lets
// touches reach the map.
void GameplayState::InitGame(const Shared<SavedGame>& savedGame) {
  const Ref<MapComponent> map = GetMap();
  map->SetCharacterTray(_characterTray);
  map->SetGameplaySession(_gameplaySession);
  map->SetMapScrollComponent(_mapScrollComponent);
  _gameplaySession->SetIsMapLocked(!LevelEditorHelper::IsActive() && !_lock->IsMapOwnedOrFullyRented());
  map->Init();
  map->GetCameraDragComponent()->ScrollTo(TakeCameraStartX(savedGame));
  _touchManager->SetMapComponent(map);
  // Set last, so that an exception in any step above leaves it false. Updates, saving and the
  // transition callbacks then treat the location as absent.
  _isLoaded = true;
}

// Drags end first, as they hold props of the map that is about to go. _isLoaded is false from here
// until InitGame has finished, so a failure in between can't store half a location. The record is
// fetched directly, without the choice of a demo in GetSavedGame. _isDemo keeps its value, but
// InitGame renews the lock state, which SaveGame tests along with it.
void GameplayState::LoadGameSaveAfterUnlockSequence() {
  _gameplaySession->EndAllDrags(false);
  _isLoaded = false;
  _gameplaySession->GetPropLifeTimeUtils()->Despawn(GetMap()->GetProp(), false, false);
  const Shared<SavedGame> savedGame =
      ManagerSystem::Instance()->GetSaveGameManager()->GetSavedGame(GetMapId(), GetAssetLoader());
  // No tray record is passed, so the tray keeps its present contents.
  LoadSavedGame(savedGame, nullptr);
  InitGame(savedGame);
  BringCharactersBackToTray();  // whoever had been let out is gone with the old map
}

/// At the door that the player has come through, if any. An authored position serves once.
float GameplayState::TakeCameraStartX(const Shared<SavedGame>& savedGame) const {
  if (const Ref<PropCatalogEntry> origin = _gameplayStateData->InterSceneOrigin) {
    // The first door that leads back to the origin wins: coming from A into B, the camera starts
    // at B's door to A. If there is none, the choice falls through to the positions below. A match
    // returns before the authored position is taken, which then stays for a later visit.
    for (const auto door : GetMap()->GetProp()->FindTags<InterSceneTransporterComponent>()) {
      if (door->GetDestinationMap() == origin) return door->GetTransform()->GetPosition().x;
    }
  }

  // The record is changed here although the method is const. The authored value is used up even
  // when the scroll on entering wins over it.
  const std::optional<float> authored = std::exchange(savedGame->DefaultCameraPositionX, std::nullopt);
  if (GetMap()->GetScrollOnEnter() && _mapScrollComponent->CanPlayScrollAnimation())
    return GetMap()->GetScrollStartXPosition();
  // With an authored 4.5 and a stored 10, this visit starts at 4.5; the next one that gets here
  // with the same record starts at 10.
  return authored.value_or(savedGame->WorldCameraPositionX);
}

Shared<SavedGame> GameplayState::SaveGame(SaveOccasion occasion) {
  // Noted even if nothing is stored below, so that SaveInPassing waits a whole interval before it
  // tries a demo again.
  _lastSaveTime = Clock::GetRealTime();
  // Neither a demo that hasn't opened nor the half of a location that has failed to load may replace the child's own.
  const bool keepsNothing = _isDemo && _gameplaySession->IsMapLocked() && !_lock->HasMapEverBeenRented();
  // Null tells the callers that nothing was stored: SaveInPassing then asks for no text, and
  // OnCharacterDeleted leaves the deleted character's things in its record.
  if (keepsNothing || !_isLoaded) return nullptr;

  CvLog::Report.LeaveBreadcrumb("SaveGame");
  // While this is set, the handlers for created, edited and deleted characters ignore what the
  // save itself reports. It has to be reset on the failing path too, or they would stay deaf for
  // the rest of the visit.
  _saveInProgress = true;
  try {
    const Shared<SavedGame> stored = StoreMapAndTray(occasion);
    _saveInProgress = false;
    return stored;
  } catch (...) {
    _saveInProgress = false;
    throw;
  }
}

Shared<SavedGame> GameplayState::StoreMapAndTray(SaveOccasion occasion) {
  // Nothing may hang on a finger when the props are written. The listeners of OnBeforeSave come
  // next and can still change their props before Save reads them.
  _gameplaySession->EndAllDrags(false);
  _gameplaySession->GetGameEventBus()->OnBeforeSave.Raise();

  const auto map = MakeShared<SavedPropHolder>(), tray = MakeShared<SavedPropHolder>();
  map->PersistentSavedProp = GetMap()->GetProp()->Save();
  tray->PersistentSavedProp = _characterTray->Save();
  const float cameraX = _worldCamera->GetTransform()->GetPosition().x;

  const Shared<SaveGameManager> saving = ManagerSystem::Instance()->GetSaveGameManager();
  saving->SaveCharacterTray(tray, GetMapId(), GetAssetLoader());
  if (occasion != SaveOccasion::InPassing) saving->LeaveSaveBreadcrumb(tray, map);  // it takes longer than the rest
  // Only leaving takes the path of its own; a pause and a save in passing share the other.
  return occasion == SaveOccasion::Exit ? saving->SaveGameForMapExit(GetMapId(), map, cameraX, GetAssetLoader())
                                        : saving->SaveGame(GetMapId(), map, cameraX, GetAssetLoader());
}

// Runs each frame and splits the work over two. One call stores the records and sets _isTextDue;
// the next finds it set, writes the user data and returns without looking at the clock.
void GameplayState::SaveInPassing() {
  if (std::exchange(_isTextDue, false)) return Current::SaveUserData();

  const double passed = Clock::GetRealTime() - _lastSaveTime;
  // The clock is asked first, since IsAtRest searches the props and would be costly in every
  // frame. If the interval were 30 and the last save at 100, nothing happens before 130, and then
  // only in the first frame at rest.
  if (passed < PersistentDataManager::AutoSavingIntervalInSeconds || !IsAtRest()) return;
  _isTextDue = SaveGame(SaveOccasion::InPassing) != nullptr;
}

// Potential drags count as well: a finger that is down but has not yet moved anything would also
// be interrupted by EndAllDrags.
bool GameplayState::IsAtRest() const {
  const Ref<PropComponent> map = GetMap()->GetProp();
  if (!_gameplaySession->GetActiveDrags().IsEmpty() || !_gameplaySession->GetPotentialDragIds().IsEmpty()) return false;
  if (map->GetChildrenCount([](Ref<PropComponent> prop) { return prop->IsFallingDown(); }) > 0) return false;
  const auto tags = _gameplaySession->GetGlobalPropTagCollection()->FindAll<IUnfinished>();
  return std::ranges::none_of(tags.Items(), [](Ref<IUnfinished> tag) { return tag->IsUnfinished(); });
}

// Saving reports every character of the location as edited; only what other screens do is news to the props.

void GameplayState::OnCharacterCreated(const Text& characterId, const Shared<SavedProp>& savedProp) {
  if (!_saveInProgress) TryAddCharacterToTray(characterId, savedProp);
}

void GameplayState::OnCharacterEdited(const Text& characterId, const Shared<SavedProp>& savedProp) {
  if (_saveInProgress) return;
  // Raised before the tray is filled, because TryAddCharacterToTray skips whoever is still loaded.
  _gameplaySession->GetGameEventBus()->OnCharacterEditedOnDisk.Raise(characterId, savedProp);
  BringCharactersBackToTray();  // a baby leaves with the old body of whoever held it
}

void GameplayState::OnCharacterDeleted(const Text& characterId, const Shared<SavedProp>& savedProp) {
  if (_saveInProgress) return;
  _gameplaySession->GetGameEventBus()->OnCharacterDeletedFromDisk.Raise(characterId, savedProp);
  for (const auto held : SavedPropTree::GetChildren(savedProp)) {
    const Text id = held->CharacterId;
    // A held prop without a character id, or with one that the user's record doesn't know, gives
    // null and is passed over.
    if (const Shared<SavedProp> baby = id ? Current::UserData()->Characters.GetOrDefault(*id) : nullptr)
      TryAddCharacterToTray(id, baby);
  }
  // What it has left behind lies here now, and nowhere else; unless this is a demo.
  if (!SaveGame()) return;
  // Reached only after a save that stored something. Clearing earlier would lose these things if
  // the save threw or was refused.
  for (const auto surface : SavedPropTree::GetOccupiedSurfaces(savedProp)) surface->Children.Clear();
}

/// All that belong there and are nowhere in the location.
void GameplayState::BringCharactersBackToTray() {
  // Can be repeated freely, since each character is checked again before it is added.
  const Shared<DiskSavedUserData> saved = Current::UserData();
  for (const std::string& id : saved->Characters.Keys()) TryAddCharacterToTray(id, saved->Characters[id]);
}

void GameplayState::TryAddCharacterToTray(const Text& characterId, const Shared<SavedProp>& savedProp) {
  const Shared<SaveGameManager> saving = ManagerSystem::Instance()->GetSaveGameManager();
  // Keeps a character from standing in the location and in the tray at once. The save manager then
  // decides whether it belongs at the root of this location's tray.
  if (_gameplaySession->IsCharacterLoaded(characterId)) return;
  if (!saving->ShouldCharacterBeShownAtTrayRoot(characterId, savedProp, GetMapId())) return;
  _characterTray->GetCharacterTrayComponent()->GetCharacterSurface()->LoadCharacter(characterId, savedProp);
}

}  // namespace Corvane::World
