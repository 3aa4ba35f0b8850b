#include "game/Gameplay/drops/RaycastSource.h"
#include "game/Gameplay/props/IUnfinished.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/spawners/DraggableSpawnerComponent.h"
#include "game/Gameplay/spawners/SpawnerComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/places/farm/SpawnReplacerComponent.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

/// On a packet of seeds: what it sows.
class FarmRaycastSourceSpawnerComponent : public PropTag {
 public:
  Ref<PropComponent> GetPropToSpawn() const { return _propToSpawn; }

 private:
  Ref<PropComponent> _propToSpawn;

  FIELDS(PropTag, _propToSpawn)
};

/// On a spot of a bed, which what is sown there replaces.
class FarmRaycastTargetSpawnerComponent : public PropTag {
 public:
  void TrySpawn(Ref<RaycastSource> raycastSource) { TrySpawnFromProp(raycastSource->GetProp()); }

  void TrySpawnFromProp(Ref<PropComponent> sourceProp) {
    const auto packet = sourceProp->GetTag<FarmRaycastSourceSpawnerComponent>();
    const Ref<PropComponent> sown = packet ? packet->GetPropToSpawn() : nullptr;
    if (!sown || sown->GetPropCatalogEntry() == _spawnReplacer->GetProp()->GetPropCatalogEntry()) return;

    _spawnReplacer->SetPropToSpawn(sown);
    _spawnReplacer->Spawn();
  }

 private:
  Ref<SpawnReplacerComponent> _spawnReplacer;

  FIELDS(PropTag, _spawnReplacer)
};

/// A plant with one crop, which a finger pulls out. The next stage comes when both the crop has been let go and the
/// hole has closed, or before a save, which would else keep the crop twice.
class FarmRootPlantComponent : public PropTag, public IUnfinished {
 public:
  void ReplaceProp() { _spawnReplacer->Spawn(); }
  bool IsUnfinished() const override { return !_draggableSpawner->CanSpawn(); }

 protected:
  void OnInit(Shared<SavedProp>) override {
    _draggableSpawner->SetPropToSpawn(CollectionExtensions::RandomElement(_propsToSpawn));
    UntilDespawn(_draggableSpawner->OnPropSpawned.Add(this, &FarmRootPlantComponent::HandleCropPulled));
    UntilDespawn(GetGameEventBus()->OnPropMoveEnded.Add(
        this, [this](Ref<PropComponent> prop, Ref<PropParent>, Ref<PropParent>) { HandleMoveEnded(prop); }));
    UntilDespawn(GetGameEventBus()->OnBeforeSave.Add(this, [this] {
      if (IsUnfinished()) _spawnReplacer->SpawnBeforeSave();
    }));
  }

 private:
  void HandleCropPulled(Ref<PropComponent> crop) {
    _spawnedProp = crop;
    _draggableSpawner->SetCanSpawn(false);
    _cropTakenTimelineHelper->PlayFromStart();
    UntilDespawn(_cropTakenTimelineHelper->RegisterPlayerCompletedHandler([this](const Shared<ITimelineDirector>&) {
      if (!_spawnedProp) ReplaceProp();
    }));
  }

  void HandleMoveEnded(Ref<PropComponent> prop) {
    if (!_spawnedProp || prop != _spawnedProp) return;
    _spawnedProp = nullptr;
    if (_cropTakenTimelineHelper->GetHasCompleted()) ReplaceProp();
  }

  Ref<SpawnReplacerComponent> _spawnReplacer;
  Ref<DraggableSpawnerComponent> _draggableSpawner;
  Ref<TimelineDirectorHelper> _cropTakenTimelineHelper;
  List<Ref<PropComponent>> _propsToSpawn;  // one of them, by chance

  Ref<PropComponent> _spawnedProp;  // while a finger holds it

  FIELDS(PropTag, _spawnReplacer, _draggableSpawner, _cropTakenTimelineHelper, _propsToSpawn)
};

/// A plant that bears its fruit when it appears, and tells when the last one has been picked.
class FarmPlantComponent : public PropTag {
 protected:
  void OnInit(Shared<SavedProp>) override {
    if (_plantSpawners.IsEmpty()) _plantSpawners = GetComponentsInChildren<SpawnerComponent>(Inactive::Include);
    for (Ref<PropParent> twig : GetProp()->GetTags().GetPropParents()) {
      UntilDespawn(twig->OnChildRemoved.Add(this, [this](Ref<PropComponent>) { TellWhenBare(); }));
    }
    UntilDespawn(GetGameEventBus()->OnPropWillDespawn.Add(
        this, [this](Ref<PropComponent> prop) { _isAboutToDespawn |= prop == GetProp(); }));
    SetEnabled(false);
  }

  void OnPropInitialized(Shared<SavedProp> savedProp) override {
    if (savedProp) return;
    for (Ref<SpawnerComponent> spawner : _plantSpawners) spawner->Spawn();
  }

  /// It may have been saved between its last fruit and its follower, which needs a place: the plant has none yet.
  void OnPropLoaded() override { SetEnabled(true); }

  void Update() override {
    SetEnabled(false);
    TellWhenBare();
  }

 private:
  void TellWhenBare() {
    if (!_isAboutToDespawn && GetProp()->GetChildren().IsEmpty()) _onAllChildrenRemoved.Raise();
  }

  AuthoredEvent<> _onAllChildrenRemoved;
  List<Ref<SpawnerComponent>> _plantSpawners;  // left out: all at and below its object

  bool _isAboutToDespawn = false;

  FIELDS(PropTag, _onAllChildrenRemoved, _plantSpawners)
};

REGISTER(FarmRaycastSourceSpawnerComponent)
REGISTER(FarmRaycastTargetSpawnerComponent, &FarmRaycastTargetSpawnerComponent::TrySpawn)
REGISTER(FarmRootPlantComponent, &FarmRootPlantComponent::ReplaceProp)
REGISTER(FarmPlantComponent)

}  // namespace Corvane::World
