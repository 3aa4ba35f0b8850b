#include "game/Gameplay/session/GameplaySession.h"

#include <limits>

#include "engine/math/Random.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/combining/CombinerManager.h"
#include "game/Gameplay/drops/RaycastSystem.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/session/PropSpawnerPool.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/props/PropCatalog.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

GameplaySession::GameplaySession(int64_t timeSinceAppStart, bool isMusicEnabled, Shared<AssetLoader> assetLoader,
                                 Ref<PlayerTouchManager> touchManager, Shared<IReadOnlyInventory> inventoryManager)
    : _sessionId(Random::Below(std::numeric_limits<int>::max())),
      _timeSinceAppStartOnGameSessionStarted(timeSinceAppStart),
      _isMusicEnabled(isMusicEnabled),
      _assetLoader(assetLoader),
      _touchManager(touchManager),
      _inventoryManager(inventoryManager),
      _gameEventBus(MakeShared<GameEventBus>()),
      _propLifeTimeUtils(MakeShared<PropLifeTimeUtils>(this)),
      _raycastSystem(MakeShared<RaycastSystem>()),
      _combinerManager(MakeShared<CombinerManager>()),
      _lightingManager(MakeShared<LightingManager>()),
      _globalPropTagCollection(MakeShared<GlobalPropTagCollection>()) {
  const Ref<GameplayConfig> config = ApplicationConfig::Instance()->GetGameplayConfig();
  _propSpawnerPool = MakeShared<PropSpawnerPool>(_propLifeTimeUtils, config->GetPropSpawnerPoolConfig());
  _builderPropSpawnerPool = MakeShared<PropSpawnerPool>(_propLifeTimeUtils, config->GetBuilderPropSpawnerPoolConfig());
  _gameEventBus->OnMapInitCompleted.Add(this, [this] { _isMapInitialized = true; }).Keep();
  PreloadCharacterPrefabs();
}

void GameplaySession::PreloadCharacterPrefabs() {
  const Ref<CatalogIndex> catalogs = CatalogIndex::Instance();
  for (Ref<CharacterCatalogEntry> character : catalogs->GetCharacterCatalog()->GetEntries()) {
    // A kind without a template keeps no location shut: only a saved character of that kind is reported.
    const Ref<PropCatalogEntry> entry = catalogs->GetPropCatalog()->FindEntry(character->GetId());
    if (entry) _characterPrefabs.Add(character->GetId(), _assetLoader->Load<SceneObject>(entry->GetPrefabReference()));
  }
}

void GameplaySession::SetGroundSurface(Ref<PropParent> newGroundSurface) {
  if (!newGroundSurface) ThrowArgumentNull("newGroundSurface");
  _groundSurface = newGroundSurface;
}

void GameplaySession::AddPropWithoutContainer(PropWithoutContainer pair) {
  _propsWithoutContainer.Add(std::move(pair));
}

void GameplaySession::RequestSortingOrderUpdate() const {
  if (_map) _map->SetNeedsSortingOrderUpdate();
}

void GameplaySession::AddActiveDrag(Ref<MovableComponent> drag) { _activeDrags.Add(drag); }

void GameplaySession::RemoveActiveDrag(Ref<MovableComponent> drag) { _activeDrags.Remove(drag); }

void GameplaySession::AddPotentialDragId(int pointerId) { _potentialDragIds.Add(pointerId); }

void GameplaySession::RemovePotentialDragId(int pointerId) { _potentialDragIds.Remove(pointerId); }

void GameplaySession::EndAllDrags(bool animated) {
  for (Ref<MovableComponent> drag : _activeDrags.Backwards()) drag->TryEndDrag(animated);
  _potentialDragIds.Clear();
}

void GameplaySession::AddLoadedCharacter(Ref<CharacterPropComponent> character) { _loadedCharacters.Add(character); }

void GameplaySession::RemoveLoadedCharacter(Ref<CharacterPropComponent> character) {
  _loadedCharacters.Remove(character);
}

bool GameplaySession::IsCharacterLoaded(const Text& characterId) const {
  for (Ref<CharacterPropComponent> character : _loadedCharacters) {
    if (character->GetCharacterId() == characterId) return true;
  }
  return false;
}

void GameplaySession::ChangeNumActiveDiscoDanceEffects(int diff) {
  _numActiveDiscoDanceEffects += diff;
  _gameEventBus->OnDiscoDanceEffectActiveChanged.Raise();
}

void GameplaySession::SetBuilderModeActive(bool isActive) {
  _isBuilderModeActive = isActive;
  _gameEventBus->OnBuilderModeActiveChanged.Raise(isActive);
}

}  // namespace Corvane::World
