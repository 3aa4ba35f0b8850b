/*
 * Warms up the assets of a location between the start of the way out and the entry of the next
 * state. Listen subscribes to both moments; StartLoading makes a fresh loader and starts Load,
 * which fetches the screen's templates, the map's prefab and then the prefabs of the stored props.
 * The member _loader marks the run that counts: LetGo clears and disposes it, and the prefab loop
 * stops once its own loader no longer matches.
 */
#include "engine/scene/Template.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/StateTransitionObserver.h"
#include "game/screens/gameplay/GameplayStateData.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

/// Loads what a location is made of while the way there still plays, a little in each frame, so that entering it only
/// has to put things up.
class PlaceAhead : public Component {
 protected:
  void Created() override { StopWith(this, Listen()); }

 private:
  static constexpr int PrefabsPerFrame = 4;

  Task<> Listen();
  void StartLoading(uint32_t stateId, const Shared<StateData>& stateData);
  // Parameters are taken by value because a suspended coroutine can outlive the arguments of its
  // caller.
  Task<> Load(List<IAssetReference> screen, Ref<PropCatalogEntry> map);
  static List<AssetReference> ListPrefabs(Ref<PropCatalogEntry> map, const Shared<AssetLoader>& loader);
  void LetGo();

  Shared<AssetLoader> _loader;  // while a way is under way

  FIELDS(Component)
};

Task<> PlaceAhead::Listen() {
  // Either may still be missing when this component is created, so it looks again each frame
  // before it subscribes.
  while (!PresentationSystem::Instance() || !PresentationSystem::Instance()->GetStateTransitionObserver())
    co_await NextFrame();

  PresentationSystem::Instance()
      ->GetStateTransitionObserver()
      ->OnWayOutStarted.Add(this, &PlaceAhead::StartLoading)
      .Keep();
  // By then the screen itself holds what it uses.
  const Ref<StateMachineManager> machine = ManagerSystem::Instance()->GetStateMachineManager();
  machine->OnAfterStateEnter.Add(this, [this](const auto&...) { LetGo(); }).Keep();
}

void PlaceAhead::StartLoading(uint32_t stateId, const Shared<StateData>& stateData) {
  LetGo();
  // Payloads of other states, and a location without a map, load nothing.
  const auto place = stateData.As<GameplayStateData>();
  if (!place || !place->Map) return;
  _loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  StopWith(this, Load(ManagerSystem::Instance()->GetStateMachineManager()->GetTemplatesOf(stateId), place->Map));
}

void PlaceAhead::LetGo() {
  // Emptying the member first makes a second call do nothing.
  if (const Shared<AssetLoader> loader = std::exchange(_loader, nullptr)) loader->Dispose();
}

Task<> PlaceAhead::Load(List<IAssetReference> screen, Ref<PropCatalogEntry> map) try {
  const Shared<AssetLoader> loader = _loader;
  for (const IAssetReference& reference : screen) {
    const Task<Ref<Template>> part = loader->LoadAsync<Template>(reference);
    co_await part;
  }
  const Task<Ref<Template>> place = loader->LoadAsync<Template>(map->GetPrefabReference());
  co_await place;

  int count = 0;
  for (const AssetReference& prefab : ListPrefabs(map, loader)) {
    // Waits before prefab 0, 4, 8 and so on: ten prefabs take three waits and load as 4, 4 and 2.
    if (count++ % PrefabsPerFrame == 0) co_await NextFrame();
    // During a wait LetGo may have disposed this loader, or StartLoading put another in its place.
    if (loader != _loader) co_return;
    loader->Load<Template>(prefab);
  }
} catch (const Error&) {
  // The location meets the same fault when it is entered, and reports it.
}

List<AssetReference> PlaceAhead::ListPrefabs(Ref<PropCatalogEntry> map, const Shared<AssetLoader>& loader) {
  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  Shared<SavedGame> saved = Current::UserData()->FindSavedGame(map->GetId());
  if (!saved) saved = ManagerSystem::Instance()->GetSaveGameManager()->GetDefaultSaveGame(map->GetId(), loader);

  List<AssetReference> prefabs;
  for (const Shared<SavedProp>& prop : SavedPropTree::GetStoredProps(saved->Map->PersistentSavedProp)) {
    const Ref<PropCatalogEntry> entry = catalog->FindEntry(prop->PropCatalogEntryId);
    // Ids without a catalog entry are skipped, and three props with the same prefab yield a single
    // reference.
    if (entry && !prefabs.Contains(entry->GetPrefabReference())) prefabs.Add(entry->GetPrefabReference());
  }
  return prefabs;
}

REGISTER(PlaceAhead)

}  // namespace Corvane::World
