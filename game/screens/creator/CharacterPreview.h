#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/Gameplay/rendering/PropRenderOrderSetter.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class CharacterCustomizationComponent;
class CharacterCustomizationGroup;
class GameplaySession;
class PropParent;
struct CharacterRecipe;
struct SavedProp;

/// The character that is being edited: a real one, in a session of its own, that neither falls nor can be carried.
class CharacterPreview : public Component {
 public:
  void Init(Text characterId, Shared<CharacterRecipe> recipe, Shared<AssetLoader> assetLoader);
  void Destroy();
  void Spawn(Shared<CharacterRecipe> recipe);
  void Despawn();

  /// The working copy. Every respawn makes a new one: ask again after whatever may have caused one.
  Shared<CharacterRecipe> GetUnsavedCharacterRecipe() const;
  /// Shows what the working copy says now. Another option of some groups means a respawn.
  void ApplyRecipeChanges(Ref<CharacterCustomizationGroup> initiatorGroupDefinition, bool optionChanged, bool animate);
  void ReapplyRecipeChangesAndRespawn();
  void PlayDressActionFast();
  /// In place of the prop's PokeSfxPlayerComponent, which a preview switches off for good.
  void PlayPokeSound();
  Shared<SavedProp> Save() const;
  void SetNeedsSortingOrderUpdate() { _needsSortingOrderUpdate = true; }

  Ref<PropComponent> GetCharacterProp() const { return _characterProp; }
  const Text& GetCharacterId() const { return _characterId; }
  void SetCharacterId(Text characterId) { _characterId = std::move(characterId); }
  int GetNumberOfTaps() const { return _numberOfTaps; }
  void SetNumberOfTaps(int taps) { _numberOfTaps = taps; }

 protected:
  void LateUpdate() override;

 private:
  Ref<CharacterCustomizationComponent> GetCustomization() const;
  void Respawn();
  void TakeOffDroppedGroups();
  void OnPropParentChanged(Ref<PropComponent> prop, Ref<PropParent> previousParent, Ref<PropParent> newParent);
  void PutOnShow(Ref<PropComponent> prop);

  PropRenderOrderSetter _propRenderOrderSetter{1};
  bool _needsSortingOrderUpdate = false;
  Shared<GameplaySession> _gameplaySession;
  Ref<PropComponent> _characterProp;
  Text _characterId;
  int _numberOfTaps = 0;
  Connection _propParentChanged;

  FIELDS(Component)
};

}  // namespace Corvane::World
