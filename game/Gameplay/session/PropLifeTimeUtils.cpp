#include "game/Gameplay/session/PropLifeTimeUtils.h"

#include "engine/graphics/Camera.h"
#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/drops/RaycastTarget.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/SavedProp.h"
#include "game/log/CvLog.h"
#include "game/managers/saving/CharacterCustomizationManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

namespace {

/// Whether it hangs below its own position, as a gondola does on its rope.
bool ReachesBelowItsPlace(Ref<PropComponent> prop) {
  const Ref<Collider> picture = prop->GetComponentInChildren<Collider>();
  return picture && picture->GetBounds().GetMin().y < prop->GetTransform()->GetPosition().y - 1;
}

}  // namespace

// Spawning

Ref<PropComponent> PropLifeTimeUtils::Spawn(Ref<PropCatalogEntry> entry, bool animated, Shared<SavedProp> savedProp,
                                            PropSpawnSource spawnSource) {
  if (!_prefabs.GetOrDefault(entry)) SetPrefab(entry, LoadPrefab(entry->GetPrefabReference()));
  return Spawn(_prefabs[entry], animated, savedProp, spawnSource);
}

Ref<PropComponent> PropLifeTimeUtils::Spawn(const AssetReference& assetReference, bool animated,
                                            Shared<SavedProp> savedProp, PropSpawnSource spawnSource) {
  return Spawn(LoadPrefab(assetReference), animated, savedProp, spawnSource);
}

Ref<PropComponent> PropLifeTimeUtils::Spawn(Ref<SceneObject> prefab, bool animated, Shared<SavedProp> savedProp,
                                            PropSpawnSource spawnSource) {
  if (!prefab) ThrowArgumentNull("prefab");
  const Ref<PropComponent> prop = prefab->GetComponent<PropComponent>();
  if (!prop) throw ArgumentError("Prefab " + prefab->GetName() + " doesn't have PropComponent attached!");
  return Spawn(prop, animated, savedProp, spawnSource);
}

Ref<PropComponent> PropLifeTimeUtils::Spawn(Ref<PropComponent> prefab, bool animated, Shared<SavedProp> savedProp,
                                            PropSpawnSource spawnSource) {
  if (!prefab) ThrowArgumentNull("prefab");
  const Ref<PropComponent> prop = Instantiate(prefab, Placement{.Position = Vector3()});
  FinishOrDiscard(prop, [&] { prop->Init(_gameplaySession.Lock(), savedProp, animated, spawnSource); });
  if (prop->GetMapComponent()) _gameplaySession->SetMap(prop->GetMapComponent());
  return prop;
}

Ref<PropComponent> PropLifeTimeUtils::SpawnPropAtScreenCenter(const AssetReference& assetReference,
                                                              bool addRandomOffset) {
  return SpawnPropAtScreenCenter(LoadPrefab(assetReference), addRandomOffset);
}

Ref<PropComponent> PropLifeTimeUtils::SpawnPropAtScreenCenter(Ref<SceneObject> prefab, bool addRandomOffset) {
  const Vector2 middle = _gameplaySession->GetWorldCamera()->GetTransform()->GetPosition();
  Vector2 offset = addRandomOffset ? Vector2{Random::Range(-10, 10), Random::Range(-6, 6)} : Vector2();
  const Ref<PropComponent> prop = Spawn(prefab, true);
  const bool hangs = prop->HasLabel(PropLabel::Wall) || ReachesBelowItsPlace(prop);
  if (hangs) offset.y = std::abs(offset.y);
  prop->GetTransform()->SetPosition(Vector3(KeepInRoom(middle + offset), 0));
  if (hangs) {
    _gameplaySession->GetGroundSurface()->ForceAddChildWithoutFalling(prop);
  } else {
    prop->GetGravityComponent()->FallToSurfaceFromPoint(false, nullptr);
  }
  return prop;
}

Vector2 PropLifeTimeUtils::KeepInRoom(Vector2 place) const {
  constexpr float wallDistance = 2;
  const Ref<CameraDragComponent> view = _gameplaySession->GetMap()->GetCameraDragComponent();
  if (!view) return place;
  const Bounds room = view->GetBounds();
  return Bounds(room.Center, room.GetSize() - Vector3(wallDistance * 2, 0, 0)).ClosestPoint(Vector3(place, 0));
}

Ref<SceneObject> PropLifeTimeUtils::LoadPrefab(const AssetReference& assetReference) const {
  if (!assetReference.RuntimeKeyIsValid()) ThrowArgumentNull("assetReference");
  return _gameplaySession->GetAssetLoader()->Load<SceneObject>(assetReference);
}

void PropLifeTimeUtils::FinishOrDiscard(Ref<PropComponent> prop, const std::function<void()>& step) {
  try {
    step();
  } catch (...) {
    Barrier([&] { Despawn(prop, false); });
    throw;
  }
}

// Restoring

Ref<PropComponent> PropLifeTimeUtils::LoadProp(Shared<SavedPropHolder> savedPropHolder) {
  if (!savedPropHolder) ThrowArgumentNull("savedPropHolder");
  return LoadProp(savedPropHolder->CharacterId, savedPropHolder->GetSavedProp());
}

Ref<PropComponent> PropLifeTimeUtils::LoadProp(const Text& characterId, Shared<SavedProp> savedProp) {
  const Ref<PropComponent> prop = characterId ? SpawnCharacterProp(characterId, savedProp) : SpawnNormalProp(savedProp);
  FinishOrDiscard(prop, [&] {
    prop->LoadChildren(savedProp);
    prop->OnLoadCompleted();
  });
  return prop;
}

Ref<PropComponent> PropLifeTimeUtils::SpawnNormalProp(Shared<SavedProp> savedProp) {
  if (!savedProp) ThrowArgumentNull("savedProp");
  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  const Ref<PropCatalogEntry> entry = catalog->FindEntry(savedProp->PropCatalogEntryId);
  if (!entry) throw ArgumentError("Unable to get prop with ID: " + savedProp->PropCatalogEntryId.ToString());

  return Spawn(entry, false, savedProp);
}

Ref<PropComponent> PropLifeTimeUtils::SpawnCharacterProp(const Text& characterId, Shared<SavedProp> savedProp) {
  if (!savedProp) ThrowArgumentNull("savedProp");
  const Shared<CharacterRecipe> recipe = savedProp->CharacterCustomization->CharacterRecipe;
  CharacterCustomizationManager::MendRecipe(recipe);
  CharacterCustomizationManager::EnsureValidOptions(recipe);
  const Text bodyId = recipe->GetBodyHeightOptionDefinition()->GetCharacterCatalogEntry()->GetId();

  const Ref<PropComponent> prop = Instantiate(GetCharacterPrefab(bodyId)->RequireComponent<PropComponent>());
  FinishOrDiscard(prop, [&] {
    prop->Init(_gameplaySession.Lock(), savedProp, false, PropSpawnSource::None);
    prop->GetCharacterPropComponent()->SetCharacterId(characterId);
    prop->GetCharacterCustomizationComponent()->ReapplyAllUnsavedCharacterRecipeSlots();
    prop->GetCharacterPropComponent()->GetCharacterActionsAndEmojisComponent()->SetSavedEmojiAndActionState(savedProp);
  });
  return prop;
}

Ref<SceneObject> PropLifeTimeUtils::GetCharacterPrefab(const Text& characterCatalogId) const {
  OrderedMap<Text, Ref<SceneObject>> prefabs = _gameplaySession->GetCharacterPrefabs();
  if (!prefabs.GetOrDefault(characterCatalogId)) {
    const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
    prefabs.Set(characterCatalogId, LoadPrefab(catalog->GetEntry(characterCatalogId)->GetPrefabReference()));
  }
  return prefabs[characterCatalogId];
}

// Despawning

void PropLifeTimeUtils::Despawn(Ref<PropComponent> prop, bool leaveBreadcrumb, bool unparentChildrenInsteadDespawn) {
  if (!prop) ThrowArgumentNull("prop");
  if (prop->IsDespawning() || _leavingProps.Contains(prop)) return;

  // Whoever hears of it may ask for the same despawn again, or fail: the prop goes once, and wholly.
  const Shared<GameplaySession> session = _gameplaySession.Lock();
  _leavingProps.Add(prop);
  session->GetGameEventBus()->OnPropWillDespawn.RaiseThrough(Barrier, prop);
  if (leaveBreadcrumb) CvLog::Report.LeaveBreadcrumb("DespawnProp: " + prop->GetName());

  if (unparentChildrenInsteadDespawn) Barrier([&] { DropChildren(prop); });
  for (Ref<PropComponent> child : prop->GetChildren().Backwards()) {
    if (child) Despawn(child, leaveBreadcrumb);
  }
  prop->OnDespawn();
  _leavingProps.Remove(prop);

  if (session->GetLastDraggedProp() == prop) session->SetLastDraggedProp(nullptr);
  Destroy(prop->GetOwner());
  session->GetGameEventBus()->OnPropDespawned.RaiseThrough(Barrier, prop);
}

void PropLifeTimeUtils::DropChildren(Ref<PropComponent> prop) {
  if (!prop->GetParentSurface()) return;
  prop->UnparentChildrenByPredicate([](Ref<PropComponent> child) { return child->GetGravityComponent() != nullptr; });
}

void PropLifeTimeUtils::SetTakesDrops(Ref<PropComponent> prop, bool takesDrops) {
  for (Ref<RaycastTarget> target : prop->GetTags().GetRaycastTargets()) target->GetCollider()->SetEnabled(takesDrops);
}

void PropLifeTimeUtils::DespawnWhenVfxCompleted(Ref<PropComponent> prop, Ref<TimelineDirector> vfxDirector) {
  if (!prop) ThrowArgumentNull("prop");
  SetTakesDrops(prop, false);
  _vanishingProps.RemoveAll([](const Vanishing& each) { return !each.Prop || !each.Effect; });
  _vanishingProps.Add({prop, vfxDirector});

  // The subscription ends with the effect's object, in the frame in which it completes.
  const auto handleVfxEnded = [prop, effect = vfxDirector->GetOwner()](const Shared<ITimelineDirector>&) {
    if (prop) prop->GetGameplaySession()->GetPropLifeTimeUtils()->Despawn(prop);
    CvLog::Report.LeaveBreadcrumb("HandleVfxEnded: " + effect->GetName());
    Destroy(effect);
  };
  vfxDirector->GetPlayer()->Completed.Add(handleVfxEnded).Keep();
}

bool PropLifeTimeUtils::IsVanishing(Ref<PropComponent> prop) const {
  if (prop->IsDespawning() || _leavingProps.Contains(prop)) return true;
  for (const Vanishing& each : _vanishingProps) {
    if (each.Prop == prop && each.Effect) return true;
  }
  return false;
}

}  // namespace Corvane::World
