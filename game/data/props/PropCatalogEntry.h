/*
 * Holds the authored data of one catalog prop, from its prefab and labels to the way a map is
 * drawn as a building. Being a map isn't stored as a flag: it follows from a valid default state
 * reference, and some map flags count only together with that test. Data that just some props need
 * is kept in metadata tags, which are searched by class. Pets extend the same entry with a rig,
 * skin parts and a chance. The plain getters return stored values without applying the map test.
 */
#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/data/props/PropLabels.h"
#include "game/data/props/PropMetadataTag.h"

namespace Corvane::World {

// Forward declarations are enough for the Ref members below, and keep the character and shop
// headers out of files that include this one.
class CharacterRig;
class CharacterSkinPart;
class PropCharacterActionsConfig;
class WorldIapPack;

ENUM(PropSize, Auto, Small, Large);

/// What a prop is. Characters and pets are props too, and so is every map.
class PropCatalogEntry : public CatalogEntry {
 public:
  /// Whether it is a map: a location, or the world map.
  bool IsRoot() const { return _defaultStateTextAssetReference.RuntimeKeyIsValid(); }
  // The flag counts for maps only: a chair with the flag set still gives false.
  bool IsPartiallyLockedScene() const { return IsRoot() && _isPartiallyLockedScene; }
  // Says that a pack is assigned to the entry, not whether the player has it. Unlike the checks
  // around it, this one doesn't require a map.
  bool IsLockedWithIapPack() const { return _unlockingIapPack != nullptr; }
  bool GetShouldShowCustomBuildingSpriteAnchoredPosition() const {
    return IsRoot() && _definesCustomBuildingSpriteAnchoredPosition;
  }

  /// The first tag that is a T, or none.
  template <class T>
  bool TryGetMetadataTag(Shared<T>& tag) const {
    // The order of the tags matters when T is a base class. With a fish thumbnail before a prop
    // thumbnail, asking for ThumbnailDataTag gives the fish's, while asking for
    // PropThumbnailDataTag passes over it and gives the second.
    for (const Shared<PropMetadataTag>& candidate : _metadata) {
      tag = candidate.As<T>();
      if (tag) return true;
    }
    // With no tags the loop never writes to the output, so without this line the caller would keep
    // whatever it had passed in.
    tag = nullptr;
    return false;
  }

  AssetReference GetPrefabReference() const { return _prefabReference; }
  const PropLabels& GetLabels() const { return _labels; }
  AssetReference GetDefaultStateTextAssetReference() const { return _defaultStateTextAssetReference; }
  AssetReference GetLockedDemoStateTextAssetReference() const { return _lockedDemoStateTextAssetReference; }
  bool GetForceReloadDefaultStateAfterMapUnlock() const { return _forceReloadDefaultStateAfterMapUnlock; }
  Ref<WorldIapPack> GetUnlockingIapPack() const { return _unlockingIapPack; }
  Ref<PropCharacterActionsConfig> GetPropCharacterActionsConfig() const { return _propCharacterActionsConfig; }
  AssetReference GetUIPreviewDataReference() const { return _uiPreviewDataReference; }
  AssetReference GetCustomUiPreviewSpriteReference() const { return _customUiPreviewSpriteReference; }
  Vector3 GetDeleteButtonPosition() const { return _deleteButtonPosition; }
  Vector3 GetDeleteButtonOffset() const { return _deleteButtonOffset; }
  bool ShouldGetHigherQualityOutline() const { return _shouldGetHigherQualityOutline; }
  Vector2 GetBoundsSize() const { return _boundsSize; }
  PropSize GetSize() const { return _size; }
  Color GetSceneThemeColor() const { return _sceneThemeColor; }
  AssetReference GetBuildingSpriteReference() const { return _buildingSpriteReference; }
  float GetBuildingSpriteScale() const { return _buildingSpriteScale; }
  // The bare flag, without the map test. For an entry that isn't a map but has the flag set this
  // gives true, while GetShouldShowCustomBuildingSpriteAnchoredPosition gives false.
  bool DefinesCustomBuildingSpriteAnchoredPosition() const { return _definesCustomBuildingSpriteAnchoredPosition; }
  Vector2 GetSingleSceneOfferBuildingSpriteAnchoredPosition() const {
    return _singleSceneOfferBuildingSpriteAnchoredPosition;
  }
  float GetSingleSceneOfferBuildingSpriteScale() const { return _singleSceneOfferBuildingSpriteScale; }
  ReadOnlyList<Shared<PropMetadataTag>> GetMetadata() const { return _metadata; }

 private:
  AssetReference _prefabReference;
  PropLabels _labels;
  // IsRoot tests this reference, so giving an ordinary prop a valid one turns it into a map for
  // the checks that build on IsRoot.
  AssetReference _defaultStateTextAssetReference;     // of a map: a saved game
  AssetReference _lockedDemoStateTextAssetReference;  // of a map: a saved game for while it is locked
  bool _forceReloadDefaultStateAfterMapUnlock = false;
  // Null means that no pack locks the entry; IsLockedWithIapPack depends on that.
  Ref<WorldIapPack> _unlockingIapPack;
  Ref<PropCharacterActionsConfig> _propCharacterActionsConfig;
  AssetReference _uiPreviewDataReference;
  AssetReference _customUiPreviewSpriteReference;  // goes before the preview data
  Vector3 _deleteButtonPosition;                   // added to the prop's position, neither turned nor scaled
  Vector3 _deleteButtonOffset;
  bool _shouldGetHigherQualityOutline = false;
  Vector2 _boundsSize;  // units
  PropSize _size = PropSize::Auto;
  // Read through IsPartiallyLockedScene, which ignores it unless the entry is a map.
  bool _isPartiallyLockedScene = false;
  Color _sceneThemeColor;
  AssetReference _buildingSpriteReference;
  float _buildingSpriteScale = 1;
  bool _definesCustomBuildingSpriteAnchoredPosition = false;
  Vector2 _singleSceneOfferBuildingSpriteAnchoredPosition;
  float _singleSceneOfferBuildingSpriteScale = 1;
  // Several tags of one class may stand here, but TryGetMetadataTag finds just the first;
  // reordering them can change its answer.
  List<Shared<PropMetadataTag>> _metadata;

  FIELDS(CatalogEntry, _prefabReference, _labels, _defaultStateTextAssetReference, _lockedDemoStateTextAssetReference,
         _forceReloadDefaultStateAfterMapUnlock, _unlockingIapPack, _propCharacterActionsConfig,
         _uiPreviewDataReference, _customUiPreviewSpriteReference, _deleteButtonPosition, _deleteButtonOffset,
         _shouldGetHigherQualityOutline, _boundsSize, _size, _isPartiallyLockedScene, _sceneThemeColor,
         _buildingSpriteReference, _buildingSpriteScale, _definesCustomBuildingSpriteAnchoredPosition,
         _singleSceneOfferBuildingSpriteAnchoredPosition, _singleSceneOfferBuildingSpriteScale, _metadata)
};

/// A pet, which is drawn on a rig as characters are.
class PetPropCatalogEntry : public PropCatalogEntry {
 public:
  float GetPoopChance() const { return _poopChance; }
  ReadOnlyList<Ref<CharacterSkinPart>> GetSkinParts() const { return _skinParts; }
  Ref<CharacterRig> GetRig() const { return _rig; }

 private:
  // A fraction, not a percentage: the default comes to six meals in ten on average.
  float _poopChance = 0.6f;  // of each meal
  List<Ref<CharacterSkinPart>> _skinParts;
  Ref<CharacterRig> _rig;

  FIELDS(PropCatalogEntry, _poopChance, _skinParts, _rig)
};

}  // namespace Corvane::World
