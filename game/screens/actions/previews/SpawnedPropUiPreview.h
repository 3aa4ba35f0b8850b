#pragma once

#include "engine/core/OrderedMap.h"
#include "game/Gameplay/rendering/PropRenderOrderSetter.h"
#include "game/screens/actions/previews/IPropUiPreview.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class CharacterCatalogEntry;
class GameplaySession;
class PreviewGenerator;
class PropCatalogEntry;
class PropComponent;
struct CharacterRecipe;

/// Base of the previews that film a still copy of a prop, in a session of their own. The copy takes the layer of the
/// preview's object, which no other camera may see.
class SpawnedPropUiPreview : public IPropUiPreview {
 public:
  /// A new session resets the lighting of all shaders until the location's next update.
  void Init(Shared<AssetLoader> assetLoader);
  void ReParentPropPreview(Ref<Transform> newParent);
  void SetupForPreview(Ref<Transform> parent, Vector3 localScale, Vector3 anchoredPosition) override;

 protected:
  SpawnedPropUiPreview() = default;

  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession; }
  Ref<PropComponent> GetShownProp() const { return _shownProp; }
  /// Upright and in its natural size.
  static void Place(Ref<PropComponent> copy, Ref<Transform> holder, Vector3 localPosition);
  /// In place of the one before, which is switched off.
  void Show(Ref<PropComponent> copy);

  void LateUpdate() override;

 private:
  Ref<PreviewGenerator> _previewGenerator;

  Shared<GameplaySession> _gameplaySession;
  Ref<PropComponent> _shownProp;
  PropRenderOrderSetter _propRenderOrderSetter{1};
  bool _needsSortingOrderUpdate = false;

  FIELDS(IPropUiPreview, _previewGenerator)
};

/// A portrait. It keeps one copy of each kind of body, and dresses that anew.
class CharacterUiPreview : public SpawnedPropUiPreview {
 public:
  /// It goes on showing what that recipe says: a new hat, cut or colour.
  void Spawn(const Text& characterId, Shared<CharacterRecipe> recipe);

 protected:
  void Update() override;

 private:
  bool IsOutOfDate() const;
  Ref<PropComponent> SpawnCopy(const Text& characterId, Shared<CharacterRecipe> recipe) const;
  void Frame(Ref<PropComponent> copy) const;

  Ref<Transform> _characterHolder;  // the neck comes to lie on its origin

  OrderedMap<Ref<CharacterCatalogEntry>, Ref<PropComponent>> _copies;
  Shared<CharacterRecipe> _recipe;           // the character's own
  Shared<CharacterRecipe> _portrayedRecipe;  // as that was when the copy was dressed

  FIELDS(SpawnedPropUiPreview, _characterHolder)
};

class PetUiPreview : public SpawnedPropUiPreview {
 public:
  /// In place of the one before.
  void Spawn(Ref<PropCatalogEntry> entry);
  void TryDespawn();

 private:
  Ref<Transform> _petHolder;
  Vector3 _positionOffset;

  FIELDS(SpawnedPropUiPreview, _petHolder, _positionOffset)
};

}  // namespace Corvane::World
