#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Transform.h"
#include "engine/types/AuthoredEvent.h"
#include "game/Gameplay/props/PropTags.h"
#include "game/data/props/PropSpawnSource.h"
#include "game/util/VfxPrefabIdentifier.h"

namespace Corvane::World {

class CharacterCustomizationComponent;
class CharacterPropComponent;
class CharacterTrayComponent;
class FoodPropComponent;
class GameEventBus;
class GameplaySession;
class GravityComponent;
class LightingBehaviour;
class MapComponent;
class MaskedBehaviour;
class MovableComponent;
class OrderableComponent;
class PropCatalogEntry;
class PropComponent;
class PropInteractionCondition;
class PropLifeTimeUtils;
class PropOutlineMaterialSetter;
class PropSpawnerPool;
class SurfaceAttachPointComponent;
class TimelineDirector;
class WardrobePropComponent;
class WardrobePropHolderTouchLogicComponent;
enum class PropLabel : int;
struct SavedProp;
struct SavedPropHolder;
struct SavedPropParent;

using PropPredicate = std::function<bool(Ref<PropComponent> prop)>;

/// A thing of a location: a toy, a piece of furniture, a character, the map itself. What it does is up to its tags.
/// It rests on a surface of another prop, and others rest on its own; that tree is what is saved, drawn and despawned.
class PropComponent : public Component {
 public:
  Event<Ref<PropParent>> OnParentChanged;
  /// A prop came onto one of its surfaces, or moved to another.
  Event<> OnChildrenChanged;

  // What it is

  /// That of its catalog entry; of a character, the character's.
  const Text& GetId() const { return _id; }
  void SetId(Text id) { _id = std::move(id); }
  Ref<PropCatalogEntry> GetPropCatalogEntry() const { return _propCatalogEntry; }
  /// In its entry's list of all labels.
  bool HasLabel(PropLabel label) const;
  const Shared<GameplaySession>& GetGameplaySession() const { return _gameplaySession; }
  /// The name of the state that one of its machines entered last, for the analytics.
  const Text& GetLastInteraction() const { return _lastInteraction; }
  void SetLastInteraction(Text interaction) { _lastInteraction = std::move(interaction); }

  // Its tags. These searches work from Init on, and of two tags they find the later one. With a filter they look at
  // the tags on that object only.

  const PropTags& GetTags() const { return _tags; }

  /// Of exactly that class.
  template <class T>
  Ref<T> GetTag(Ref<SceneObject> filter = nullptr) const {
    return FindTag(TypeOf<T>(), filter).template As<T>();
  }
  /// Of that class, one derived from it, or with that interface.
  template <class T>
  Ref<T> GetDerivedTag(Ref<SceneObject> filter = nullptr) const {
    for (const ItemTag& item : _itemTags) {
      if (Ref<T> tag = item.Tag.As<T>(); tag && PropTags::IsOn(item.Tag, filter)) return tag;
    }
    return nullptr;
  }
  /// One of exactly that class goes first.
  template <class T>
  Ref<T> GetTagOrDerived(Ref<SceneObject> filter = nullptr) const {
    const Ref<T> exact = GetTag<T>(filter);
    return exact ? exact : GetDerivedTag<T>(filter);
  }
  /// All of exactly that class.
  template <class T>
  List<Ref<T>> FindTags() const {
    List<Ref<T>> tags;
    for (const ItemTag& item : _itemTags) {
      if (item.Class == &TypeOf<T>()) tags.Add(item.Tag.As<T>());
    }
    return tags;
  }
  template <class T>
  bool HasTag() const {
    return HasTag(TypeOf<T>());
  }
  bool HasTag(const Type& type) const { return FindTag(type, nullptr) != nullptr; }
  bool HasTagOrDerived(const Type& type) const;

  // What is asked for often, ready to hand also in a template. Each may be none, but for the first.

  Ref<OrderableComponent> GetOrderableComponent() const { return _orderableComponent; }
  Ref<MovableComponent> GetMovableComponent() const { return _movableComponent; }
  Ref<GravityComponent> GetGravityComponent() const { return _gravityComponent; }
  Ref<MapComponent> GetMapComponent() const { return _mapComponent; }
  Ref<CharacterPropComponent> GetCharacterPropComponent() const { return _characterPropComponent; }
  Ref<CharacterCustomizationComponent> GetCharacterCustomizationComponent() const {
    return _characterCustomizationComponent;
  }
  Ref<CharacterTrayComponent> GetCharacterTrayComponent() const { return _characterTrayComponent; }
  Ref<WardrobePropComponent> GetWardrobePropComponent() const { return _wardrobePropComponent; }
  Ref<FoodPropComponent> GetFoodPropComponent() const { return _foodPropComponent; }
  Ref<MaskedBehaviour> GetMaskedBehaviour() const { return _maskedPropComponent; }
  Ref<LightingBehaviour> GetLightingBehaviour() const { return _lightingBehaviour; }
  Ref<PropOutlineMaterialSetter> GetOutlineMaterialSetter() const { return _outlineMaterialSetter; }
  /// What effects move and squash. The prop's own object unless content names another.
  Ref<SceneObject> GetVfxRootGameObject() const { return _vfxRootGameObject ? _vfxRootGameObject : GetOwner(); }

  /// Whether a finger may carry it.
  bool IsMovableByUser() const;

  // Its life. Props come and go through the session's PropLifeTimeUtils, which calls these.

  /// Once. `savedProp` is none for a new prop; a restored one takes its spawn source from the record. Throws
  /// ArgumentError, before any tag has heard of it, when the record names an attach point that the prop doesn't have.
  void Init(Shared<GameplaySession> session, Shared<SavedProp> savedProp, bool animated, PropSpawnSource spawnSource);
  void OnDespawn();
  bool IsDespawning() const { return _isDespawning; }

  PropSpawnSource GetSpawnSource() const { return _spawnSource; }
  /// Joins that source's pool, which may send its oldest prop away at once.
  void SetSpawnSource(PropSpawnSource source);

  // Saving

  /// A new record of the prop and of all that rests on it.
  Shared<SavedProp> Save();
  /// A child that can't be restored is reported and left out; its record is in every later save.
  void LoadChildren(Shared<SavedProp> savedProp);
  void OnLoadCompleted();
  /// False while a restored prop's children are still to come: what lands on it then was not dropped by the player.
  bool HasLoadedChildren() const { return _hasLoadedChildren; }

  bool CanSaveChildren() const { return _canSaveChildren; }
  void SetCanSaveChildren(bool canSave) { _canSaveChildren = canSave; }
  /// Without it the prop is left out of its parent's record.
  bool GetSaveEnabled() const { return _saveEnabled; }
  void SetSaveEnabled(bool isEnabled) { _saveEnabled = isEnabled; }

  // The tree

  /// None for a map, and for a prop that nobody has placed yet.
  Ref<PropParent> GetParentSurface() const { return _parentSurface; }
  /// The prop of that surface, or none.
  Ref<PropComponent> GetParentProp() const;
  const std::string& GetParentPropName() const { return GetParentProp()->GetName(); }
  /// Keeps its place in the world. The surface doesn't list it yet: to put a prop down, ask the surface.
  void SetParentSurface(Ref<PropParent> newSurface);

  /// Of all its surfaces, in the order of arrival.
  const ReadOnlyList<Ref<PropComponent>>& GetChildren() const { return _children; }
  /// At all depths.
  int GetChildrenCount(const PropPredicate& predicate) const;
  bool HasChildRecursive(Ref<PropComponent> prop) const;
  /// Appends the ids of the props above it, the nearest first.
  void GetParents(List<Text>& ids) const;
  bool IsPropInCharacterTrayRecursive() const;

  /// The children fall from where they are, past this prop or past those to ignore. No predicate or condition: all do.
  void UnparentChildren() { UnparentChildrenByPredicate(nullptr); }
  void UnparentChildrenByPredicate(const PropPredicate& predicate);
  void UnparentChildrenByPredicate(List<Ref<PropComponent>> propsToIgnore, const PropPredicate& predicate);
  void UnparentChildrenByCondition(List<Ref<PropComponent>> propsToIgnore, Shared<PropInteractionCondition> condition);

  // Where it is

  /// The default one. Throws InvalidOperationError when the template has none.
  Ref<SurfaceAttachPointComponent> GetAttachPoint() const;
  /// The one by which it rests now.
  Ref<SurfaceAttachPointComponent> GetCurrentAttachPoint() const { return _currentAttachPoint; }
  void SetCurrentAttachPoint(Ref<SurfaceAttachPointComponent> point) { _currentAttachPoint = point; }
  /// The first of its attach points with a source that the target accepts, or none.
  Ref<SurfaceAttachPointComponent> GetAttachPointForRaycastTarget(Ref<PropComponent> attachProp,
                                                                  Ref<PropComponent> snapPointProp,
                                                                  Ref<RaycastTarget> raycastTarget) const;

  /// The height by which it is sorted: that of its foot, or where that will come down.
  float GetPositionY() const;
  /// In the world; in a fall, at the height where it will land.
  Vector3 GetPositionInternal() const;
  /// On its surface; in a fall or bounce, where it will rest. This is what is saved.
  Vector3 GetLocalPositionInternal() const;
  bool IsFallingDown() const;
  /// Whether the height of landing counts during a fall.
  bool GetGravityRaycastEnabled() const { return _gravityRaycastEnabled; }
  void SetGravityRaycastEnabled(bool isEnabled) { _gravityRaycastEnabled = isEnabled; }
  void InvokeOnPropLandedEvents();

  // How it looks

  bool IsMirrored() const { return _isMirrored; }
  void SetIsMirrored(bool isMirrored) { _isMirrored = isMirrored; }
  bool IsMirroringDisabled() const;
  /// Turns it round. Only a prop that can be mirrored, or is forced to, notes that and turns its children too.
  void MirrorProp(bool force);

  /// Never of a pet, or of what a finger may carry.
  void SetOutlineEnabled(bool state);
  void SetOutlineHidden(bool isHidden);

  void TryPlaySpawnVfx();
  void TryPlayBuilderSpawnVfx();
  /// The library has one object of each effect: playing it here takes it from the last prop.
  void TryPlayVfx(const VfxPrefabIdentifier& identifier);
  /// Plays an effect's timeline from its start, with the track "VfxRootTransform" bound to this prop.
  void PlayVfx(Ref<TimelineDirector> director);
  void StopSpawnVfx();

  /// For previews and mini-games, where a prop is only looked at. Whatever the argument, its poke sound ends for good.
  void SetGameplayComponentsEnabled(bool isEnabled);

  // In place of FIELDS: the list stands in PropComponent.cpp, so that it can grow without a change to this header.
  using Base = Component;
  void VisitFields(Fields& fields) override;
  static void ListOperations(Operations& all);

 protected:
  void LateUpdate() override;

 private:
  struct ItemTag {
    const Type* Class;
    Ref<PropTag> Tag;
  };

  struct UnreadChild {
    Text SurfaceId;
    Shared<SavedPropHolder> Holder;
  };

  void EachField(Fields& fields);

  Ref<PropTag> FindTag(const Type& type, Ref<SceneObject> filter) const;
  void RegisterTags();
  Ref<SurfaceAttachPointComponent> ChooseAttachPoint(Shared<SavedProp> savedProp) const;
  Shared<PropSpawnerPool> GetPool(PropSpawnSource source) const;
  void LeaveParentSurface();
  void FollowSurfaceLocks(const PropParent& surface);
  bool IsFallingToKnownHeight() const;

  Shared<SavedPropParent> SaveSurface(Ref<PropParent> surface);
  void SaveUnreadChildren(Shared<SavedProp> savedProp) const;
  void LoadChild(const Text& surfaceId, Ref<PropParent> surface, Shared<SavedPropHolder> holder);
  void PlaceWithoutContainer(Ref<PropComponent> child);
  void DropStrays();

  PropTags _tags;
  Ref<OrderableComponent> _orderableComponent;
  Ref<MovableComponent> _movableComponent;
  Ref<CharacterPropComponent> _characterPropComponent;
  Ref<WardrobePropComponent> _wardrobePropComponent;
  Ref<FoodPropComponent> _foodPropComponent;
  Ref<CharacterCustomizationComponent> _characterCustomizationComponent;
  Ref<MapComponent> _mapComponent;
  Ref<CharacterTrayComponent> _characterTrayComponent;
  Ref<MaskedBehaviour> _maskedPropComponent;
  Ref<LightingBehaviour> _lightingBehaviour;
  bool _gravityRaycastEnabled = true;
  Ref<SceneObject> _vfxRootGameObject;
  Ref<SurfaceAttachPointComponent> _defaultSurfaceAttachPoint;
  Ref<GravityComponent> _gravityComponent;
  List<Ref<WardrobePropHolderTouchLogicComponent>> _wardrobePropHolderTouchLogicComponents;
  VfxPrefabIdentifier _spawnVfx;
  Ref<TimelineDirector> _spawnTimelineDirector;  // plays when there is no spawn effect
  AuthoredEvent<Ref<PropParent>> _onParentChanged;
  Ref<PropOutlineMaterialSetter> _outlineMaterialSetter;
  Ref<PropCatalogEntry> _propCatalogEntry;
  bool _disableMirroring = false;

  Shared<GameplaySession> _gameplaySession;
  Text _id;
  Text _lastInteraction;
  std::vector<ItemTag> _itemTags;  // from the last tag to the first, those of one class together
  Ref<PropParent> _parentSurface;
  Ref<SurfaceAttachPointComponent> _currentAttachPoint;
  List<Ref<PropComponent>> _children;
  std::vector<UnreadChild> _unreadChildren;
  std::vector<Ref<PropComponent>> _strays;  // restored children whose surface is gone, until this prop has its place
  PropSpawnSource _spawnSource = PropSpawnSource::None;
  bool _outlineHidden = false;
  bool _isMirrored = false;
  bool _canSaveChildren = true;
  bool _saveEnabled = true;
  bool _isDespawning = false;
  bool _hasLoadedChildren = false;
  Connection _builderModeChanged;
};

}  // namespace Corvane::World
