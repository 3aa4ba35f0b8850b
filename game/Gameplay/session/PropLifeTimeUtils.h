#pragma once

#include "engine/assets/AssetReference.h"
#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// The one way for props into a session and out of it. A new prop rests on nothing: its maker puts it on a surface, or
/// lets it fall. Of a prop that fails to start nothing is left behind.
class PropLifeTimeUtils : public SharedObject {
 public:
  explicit PropLifeTimeUtils(Weak<GameplaySession> session) : _gameplaySession(std::move(session)) {}

  /// At the world's origin. A map becomes the session's map.
  Ref<PropComponent> Spawn(Ref<PropComponent> prefab, bool animated = false, Shared<SavedProp> savedProp = nullptr,
                           PropSpawnSource spawnSource = PropSpawnSource::None);
  Ref<PropComponent> Spawn(Ref<SceneObject> prefab, bool animated = false, Shared<SavedProp> savedProp = nullptr,
                           PropSpawnSource spawnSource = PropSpawnSource::None);
  Ref<PropComponent> Spawn(const AssetReference& assetReference, bool animated = false,
                           Shared<SavedProp> savedProp = nullptr, PropSpawnSource spawnSource = PropSpawnSource::None);
  Ref<PropComponent> Spawn(Ref<PropCatalogEntry> entry, bool animated = false, Shared<SavedProp> savedProp = nullptr,
                           PropSpawnSource spawnSource = PropSpawnSource::None);
  /// An entry's template is loaded once a session; one that is given here is not loaded at all.
  void SetPrefab(Ref<PropCatalogEntry> entry, Ref<SceneObject> prefab) { _prefabs.Set(entry, prefab); }

  /// For developers: puts it down below the middle of the picture, or hangs it there.
  Ref<PropComponent> SpawnPropAtScreenCenter(Ref<SceneObject> prefab, bool addRandomOffset);
  Ref<PropComponent> SpawnPropAtScreenCenter(const AssetReference& assetReference, bool addRandomOffset);

  /// Restores a prop with all that rests on it.
  Ref<PropComponent> LoadProp(Shared<SavedPropHolder> savedPropHolder);
  /// The id is absent for all but characters.
  Ref<PropComponent> LoadProp(const Text& characterId, Shared<SavedProp> savedProp);
  /// These two leave the children out.
  Ref<PropComponent> SpawnNormalProp(Shared<SavedProp> savedProp);
  Ref<PropComponent> SpawnCharacterProp(const Text& characterId, Shared<SavedProp> savedProp);

  /// The children go with it, unless they are to be unparented and it rests on a surface: then they fall off. Harmless
  /// for a prop that is despawning already.
  void Despawn(Ref<PropComponent> prop, bool leaveBreadcrumb = true, bool unparentChildrenInsteadDespawn = false);
  /// Meanwhile nothing can be dropped on the prop, and fingers go through it. The caller plays the effect; its object
  /// is destroyed at the end.
  void DespawnWhenVfxCompleted(Ref<PropComponent> prop, Ref<TimelineDirector> vfxDirector);
  /// Whether it is about to go, with such an effect or without.
  bool IsVanishing(Ref<PropComponent> prop) const;

  /// Lets the children of a prop that rests on a surface fall past it.
  static void DropChildren(Ref<PropComponent> prop);
  /// Switches the colliders of all its targets.
  static void SetTakesDrops(Ref<PropComponent> prop, bool takesDrops);

 private:
  struct Vanishing {
    Ref<PropComponent> Prop;
    Ref<TimelineDirector> Effect;  // one that is broken off leaves the prop as it was
  };

  Ref<SceneObject> LoadPrefab(const AssetReference& assetReference) const;
  Vector2 KeepInRoom(Vector2 place) const;
  Ref<SceneObject> GetCharacterPrefab(const Text& characterCatalogId) const;
  void FinishOrDiscard(Ref<PropComponent> prop, const std::function<void()>& step);

  Weak<GameplaySession> _gameplaySession;
  OrderedMap<Ref<PropCatalogEntry>, Ref<SceneObject>> _prefabs;
  List<Vanishing> _vanishingProps;
  List<Ref<PropComponent>> _leavingProps;  // whose despawn has begun, while their children go
};

}  // namespace Corvane::World
