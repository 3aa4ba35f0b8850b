#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "engine/math/Rect.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Camera;
class SceneObject;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class CharacterPropComponent;
class CombinerManager;
class GameEventBus;
class GlobalPropTagCollection;
class IReadOnlyInventory;
class LightingManager;
class MapComponent;
class MovableComponent;
class PlayerTouchManager;
class PropCatalogEntry;
class PropComponent;
class PropLifeTimeUtils;
class PropParent;
class PropSpawnerPool;
class RaycastSystem;
class WorldCameraAnimator;
struct MiniGameStateData;

/// A restored prop whose surface no longer exists, and the prop that had that surface.
struct PropWithoutContainer {
  Ref<PropComponent> Child;
  Ref<PropComponent> Parent;
};

/// Where the player left the builder's panel.
struct BuilderPanelState {
  Text SelectedTabId;
  float NormalizedScrollPosition = 0;
};

/// What all props of one scene share: a location, the world map, a mini-game or a preview. Its screen makes it on
/// entering; it ends when that has let go of it and the last of its props is gone. Nothing of it is saved.
class GameplaySession : public SharedObject {
 public:
  /// Tags that would react to a finger going down wait for its click.
  static inline bool UsePointerClickInteractionsOnly = true;

  /// With the map to travel to.
  Event<Ref<PropCatalogEntry>> OnInterSceneTransportRequested;
  /// Somebody of this place begins an activity that fills the screen.
  Event<Shared<MiniGameStateData>> OnMiniGameRequested;

  /// Loads the template of every kind of character, so that none is loaded in play. A preview has no touch manager.
  GameplaySession(int64_t timeSinceAppStart, bool isMusicEnabled, Shared<AssetLoader> assetLoader,
                  Ref<PlayerTouchManager> touchManager, Shared<IReadOnlyInventory> inventoryManager);

  // Its own services

  const Shared<GameEventBus>& GetGameEventBus() const { return _gameEventBus; }
  const Shared<PropLifeTimeUtils>& GetPropLifeTimeUtils() const { return _propLifeTimeUtils; }
  const Shared<PropSpawnerPool>& GetPropSpawnerPool() const { return _propSpawnerPool; }
  const Shared<PropSpawnerPool>& GetBuilderPropSpawnerPool() const { return _builderPropSpawnerPool; }
  const Shared<RaycastSystem>& GetRaycastSystem() const { return _raycastSystem; }
  const Shared<CombinerManager>& GetCombinerManager() const { return _combinerManager; }
  const Shared<LightingManager>& GetLightingManager() const { return _lightingManager; }
  const Shared<GlobalPropTagCollection>& GetGlobalPropTagCollection() const { return _globalPropTagCollection; }

  // What its screen gives it

  int GetSessionId() const { return _sessionId; }
  /// Milliseconds of running time since the application's first start.
  int64_t GetTimeSinceAppStartOnGameSessionStarted() const { return _timeSinceAppStartOnGameSessionStarted; }
  bool IsMusicEnabled() const { return _isMusicEnabled; }
  Ref<PlayerTouchManager> GetTouchManager() const { return _touchManager; }
  Shared<IReadOnlyInventory> GetInventoryManager() const { return _inventoryManager; }
  Shared<AssetLoader> GetAssetLoader() const { return _assetLoader; }
  void SetAssetLoader(Shared<AssetLoader> loader) { _assetLoader = loader; }
  Ref<Camera> GetWorldCamera() const { return _worldCamera; }
  void SetWorldCamera(Ref<Camera> camera) { _worldCamera = camera; }
  Shared<WorldCameraAnimator> GetWorldCameraAnimator() const { return _worldCameraAnimator; }
  void SetWorldCameraAnimator(Shared<WorldCameraAnimator> animator) { _worldCameraAnimator = animator; }

  /// Where the screen has buttons before the place, also while they are hidden: in parts of the view, which runs from
  /// (0, 0) at the bottom left to (1, 1).
  List<Rect> FindButtons() const { return _findButtons ? _findButtons() : List<Rect>(); }
  void SetFindButtons(std::function<List<Rect>()> findButtons) { _findButtons = std::move(findButtons); }

  // The place

  Ref<MapComponent> GetMap() const { return _map; }
  void SetMap(Ref<MapComponent> map) { _map = map; }
  /// From the bus's OnMapInitCompleted on.
  bool IsMapInitialized() const { return _isMapInitialized; }
  /// The catalog id of the location.
  const Text& GetMapID() const { return _mapID; }
  void SetMapID(Text id) { _mapID = std::move(id); }
  bool IsMapLocked() const { return _isMapLocked; }
  void SetIsMapLocked(bool isLocked) { _isMapLocked = isLocked; }
  /// Where loose props fall.
  Ref<PropParent> GetGroundSurface() const { return _groundSurface; }
  void SetGroundSurface(Ref<PropParent> newGroundSurface);
  /// From restoring; the map takes and places them when it is initialised.
  const ReadOnlyList<PropWithoutContainer>& GetPropsWithoutContainer() const { return _propsWithoutContainer; }
  void AddPropWithoutContainer(PropWithoutContainer pair);
  List<PropWithoutContainer> TakePropsWithoutContainer() { return std::exchange(_propsWithoutContainer, {}); }
  /// Has all props sorted for drawing at the end of this frame. Harmless without a map.
  void RequestSortingOrderUpdate() const;

  /// The location that the player came from through a door, or none.
  Ref<PropCatalogEntry> GetInterSceneOrigin() const { return _interSceneOrigin; }
  void SetInterSceneOrigin(Ref<PropCatalogEntry> origin) { _interSceneOrigin = origin; }
  void NotifyInterSceneTransportRequest(Ref<PropCatalogEntry> mapEntry) const {
    OnInterSceneTransportRequested.Raise(mapEntry);
  }

  // Drags

  /// In the order in which they began. The movable tags add and remove themselves.
  const ReadOnlyList<Ref<MovableComponent>>& GetActiveDrags() const { return _activeDrags; }
  void AddActiveDrag(Ref<MovableComponent> drag);
  void RemoveActiveDrag(Ref<MovableComponent> drag);
  /// The fingers that a prop has claimed, once for each claim: they don't move the camera.
  const ReadOnlyList<int>& GetPotentialDragIds() const { return _potentialDragIds; }
  void AddPotentialDragId(int pointerId);
  void RemovePotentialDragId(int pointerId);
  void EndAllDrags(bool animated);
  Ref<PropComponent> GetLastDraggedProp() const { return _lastDraggedProp; }
  void SetLastDraggedProp(Ref<PropComponent> prop) { _lastDraggedProp = prop; }

  // Characters

  /// The character tags add and remove themselves.
  const ReadOnlyList<Ref<CharacterPropComponent>>& GetLoadedCharacters() const { return _loadedCharacters; }
  void AddLoadedCharacter(Ref<CharacterPropComponent> character);
  void RemoveLoadedCharacter(Ref<CharacterPropComponent> character);
  bool IsCharacterLoaded(const Text& characterId) const;
  /// Templates, by the id of their kind of character.
  const OrderedMap<Text, Ref<SceneObject>>& GetCharacterPrefabs() const { return _characterPrefabs; }
  bool IsCharacterTrayActive() const { return _isCharacterTrayActive; }
  void SetCharacterTrayActive(bool isActive) { _isCharacterTrayActive = isActive; }
  int GetNumActiveDiscoDanceEffects() const { return _numActiveDiscoDanceEffects; }
  void ChangeNumActiveDiscoDanceEffects(int diff);

  // The builder

  bool IsBuilderModeActive() const { return _isBuilderModeActive; }
  void SetBuilderModeActive(bool isActive);
  const BuilderPanelState& GetBuilderStateData() const { return _builderStateData; }
  void SetBuilderStateData(Text selectedTabId, float normalizedScrollPosition) {
    _builderStateData = {std::move(selectedTabId), normalizedScrollPosition};
  }

 private:
  void PreloadCharacterPrefabs();

  int _sessionId;
  int64_t _timeSinceAppStartOnGameSessionStarted;
  bool _isMusicEnabled;
  Shared<AssetLoader> _assetLoader;
  Ref<PlayerTouchManager> _touchManager;
  Shared<IReadOnlyInventory> _inventoryManager;

  Shared<GameEventBus> _gameEventBus;
  Shared<PropLifeTimeUtils> _propLifeTimeUtils;
  Shared<PropSpawnerPool> _propSpawnerPool;
  Shared<PropSpawnerPool> _builderPropSpawnerPool;
  Shared<RaycastSystem> _raycastSystem;
  Shared<CombinerManager> _combinerManager;
  Shared<LightingManager> _lightingManager;
  Shared<GlobalPropTagCollection> _globalPropTagCollection;

  Ref<Camera> _worldCamera;
  Shared<WorldCameraAnimator> _worldCameraAnimator;
  std::function<List<Rect>()> _findButtons;
  Ref<MapComponent> _map;
  Text _mapID;
  Ref<PropCatalogEntry> _interSceneOrigin;
  Ref<PropParent> _groundSurface;
  List<PropWithoutContainer> _propsWithoutContainer;
  List<Ref<MovableComponent>> _activeDrags;
  List<int> _potentialDragIds;
  Ref<PropComponent> _lastDraggedProp;
  List<Ref<CharacterPropComponent>> _loadedCharacters;
  OrderedMap<Text, Ref<SceneObject>> _characterPrefabs;
  BuilderPanelState _builderStateData;
  int _numActiveDiscoDanceEffects = 0;
  bool _isMapInitialized = false;
  bool _isMapLocked = false;
  bool _isBuilderModeActive = false;
  bool _isCharacterTrayActive = false;
};

}  // namespace Corvane::World
