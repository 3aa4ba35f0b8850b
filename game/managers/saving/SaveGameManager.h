#pragma once

#include <unordered_set>

#include "engine/core/Event.h"
#include "game/data/saved/SavedGame.h"

namespace Engine {
class AssetReference;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

struct DiskSavedUserData;

/// With the character's id and its record.
using CharacterEvent = Event<Text, Shared<SavedProp>>;

/// Keeps maps and characters in the user's record, and moves characters between maps, the tray and other characters'
/// hands. It only changes the record; PersistentDataManager writes it.
class SaveGameManager : public SharedObject {
 public:
  /// The one surface of the prop that GetCharacterTray makes.
  static constexpr const char* CharacterTrayTagId = "33656c5c9fccc48f194842fbe79cbe71";
  /// Of all bodies.
  static constexpr const char* LeftHandTagId = "BigCharacter/LeftHand/Grip:SnapPoint";
  static constexpr const char* RightHandTagId = "BigCharacter/RightHand/Grip:SnapPoint";

  CharacterEvent OnCharacterCreated;
  CharacterEvent OnCharacterEdited;
  /// The record still has what the character leaves behind. A place in which that lies now takes it out.
  CharacterEvent OnCharacterDeleted;

  explicit SaveGameManager(Shared<DiskSavedUserData> diskSavedUserData);

  /// The stored object itself, or a fresh default state for a map that was never saved. Characters are attached.
  Shared<SavedGame> GetSavedGame(const Text& mapId, const Shared<AssetLoader>& assetLoader);
  /// None for a map that has no such state.
  Shared<SavedGame> GetLockedMapDemo(const Text& mapId, const Shared<AssetLoader>& assetLoader);
  /// As it is authored: no characters are attached.
  static Shared<SavedGame> GetDefaultSaveGame(const Text& mapId, const Shared<AssetLoader>& assetLoader);

  /// Stores the tree and its characters, who leave the maps that they were in.
  Shared<SavedGame> SaveGame(const Text& mapId, const Shared<SavedPropHolder>& mapSavedPropHolder,
                             float worldCameraPositionX, const Shared<AssetLoader>& assetLoader);
  /// Also sends what stands on transporters to their maps.
  Shared<SavedGame> SaveGameForMapExit(const Text& mapId, const Shared<SavedPropHolder>& mapSavedPropHolder,
                                       float worldCameraPositionX, const Shared<AssetLoader>& assetLoader);
  /// What is worn, as it lies about. None for what is only ever worn, as a painted face.
  static Shared<SavedProp> MakeThing(const CharacterCustomizationSlot& slot);
  /// Where it has a companion or a party hat, for one. The recipe brings them back, as far as it still has them.
  static List<Shared<SavedPropParent>> GetSurfacesOfWornProps(const Shared<SavedProp>& character);
  /// At home, with all that they carry but characters, who are in the tray.
  void LetComeBack(const List<Shared<SavedPropHolder>>& props);
  static void LeaveSaveBreadcrumb(const Shared<SavedPropHolder>& characterTrayPropHolder,
                                  const Shared<SavedPropHolder>& mapSavedPropHolder);

  /// Made anew each time, of the characters that can be brought into this map.
  Shared<SavedProp> GetCharacterTray(const Text& mapId);
  bool ShouldCharacterBeShownAtTrayRoot(const Text& characterId, const Shared<SavedProp>& savedProp,
                                        const Text& mapId) const;
  /// Before the map is saved.
  void SaveCharacterTray(const Shared<SavedPropHolder>& characterTrayPropHolder, const Text& mapId,
                         const Shared<AssetLoader>& assetLoader);

  /// Of a known character only the recipe and the catalog id are taken; another body height sends it to the tray.
  void CreateOrEditCharacter(const Text& characterId, const Shared<SavedProp>& newSavedProp,
                             const Shared<AssetLoader>& assetLoader);
  void DeleteCharacter(const Text& characterId, const Shared<AssetLoader>& assetLoader);
  /// Sends it and the babies that it holds to the tray. What else it holds stays behind in its map.
  void ResetCharacterAndRemoveFromMap(const Shared<SavedProp>& characterSavedProp, const Text& characterId,
                                      const Shared<AssetLoader>& assetLoader);
  /// All that are in the map, with what they hold.
  void SendCharactersToTray(const Text& mapId, const Shared<AssetLoader>& assetLoader);
  void SendCharacterToTray(const Text& characterId, const Shared<AssetLoader>& assetLoader);

 private:
  enum class Search { PropsOnly, InCharactersToo };

  static Shared<SavedGame> ReadAuthoredState(const AssetReference& reference, const Shared<AssetLoader>& assetLoader);
  Shared<SavedGame> LoadSavedGameFromDisk(const Text& mapId, const Shared<AssetLoader>& assetLoader) const;
  /// `above` are the characters that hold the prop, and the one that it is.
  void LoadCharacters(const Shared<SavedProp>& prop, List<Text> above);

  Shared<SavedGame> SaveGameInternal(const Text& mapId, const Shared<SavedPropHolder>& mapSavedPropHolder,
                                     float worldCameraPositionX, bool handleSceneTransporters,
                                     const Shared<AssetLoader>& assetLoader);
  void SaveCharactersInMap(const Shared<SavedPropHolder>& holder, const Text& mapId,
                           const Shared<AssetLoader>& assetLoader);
  void HandleInterSceneTransporters(const Shared<SavedProp>& origin, const Text& originMapId,
                                    const Shared<AssetLoader>& assetLoader);
  static void SetMapIdToCharacters(const Shared<SavedPropHolder>& holder, const Text& mapId);
  static bool ReportCharactersFoundTwice(const Shared<SavedPropHolder>& holder);
  void SaveGameToDisk(const Text& mapId, Shared<SavedGame> savedGame);

  static bool CanBeInTray(const Shared<SavedProp>& character, const Text& mapId);
  Text GetParentCharacter(const Text& characterId) const;
  void PrepareCharactersInTrayForSaving(const Shared<SavedPropHolder>& holder, const Text& mapId,
                                        const Shared<AssetLoader>& assetLoader);
  void SaveCharactersInTray(const Shared<SavedPropHolder>& holder);
  bool TryDeleteCharacterFromParentCharacter(const Text& characterId, const Text& newParentId, const Text& mapId);

  /// Both answer the surface on which it was, and none when it wasn't there.
  Shared<SavedPropParent> TryDeleteCharacterFromCurrentMap(const Text& characterId, const Shared<SavedProp>& character,
                                                           const Shared<AssetLoader>& assetLoader, Search search);
  static Shared<SavedPropParent> FindAndDeleteCharacter(const Shared<SavedProp>& prop, const Text& characterId,
                                                        Search search);
  void RemoveHeldBabiesFromCharacterSavedProp(const Shared<SavedProp>& character);
  void RemoveBabyCharacterFromAnyCharacterHoldingIt(const Text& babyCharacterId);

  static void RemoveWornProps(const Shared<SavedProp>& character);
  /// What the creator can't give again, because a place gave it or the child has painted it, is in the character's hand
  /// when the new recipe no longer has it.
  static void TakeThingsOff(const Shared<SavedProp>& character, const Shared<CharacterRecipe>& newRecipe);
  static Shared<SavedPropParent> GetFreerHand(const Shared<SavedProp>& character);
  /// All that it holds, babies too, comes to lie where it stood.
  static void LeaveBelongings(const Shared<SavedProp>& character, const Shared<SavedPropParent>& stoodOn);

  Shared<DiskSavedUserData> _diskSavedUserData;
  std::unordered_set<Text> _saveGameInProgress;  // map ids; saving one map can save another from inside
};

}  // namespace Corvane::World
