/*
 * Declares a doll with two roles: as a draggable it turns the start of a drag into taking off a
 * garment, and as a hair customizable it offers a single hair group. What is worn lives in the
 * customization component; here only the hair choice is remembered, set by SetHairOption and read
 * by OnSave.
 */
#pragma once

#include "game/Gameplay/characters/wardrobe/IHairCustomizable.h"
#include "game/Gameplay/touch/DraggableComponent.h"

namespace Engine {
class Animator;
}

namespace Corvane::World {

class CharacterSkinComponent;
class CharacterSkinPartComponent;
struct CharacterRecipe;

/// A doll that wears a recipe and stands still. Each finger can pull a garment off it.
class MannequinPropComponent : public DraggableComponent, public IHairCustomizable {
 public:
  List<Ref<CharacterCustomizationGroup>> GetCustomizationGroups() const override { return {_hairCustomizationGroup}; }
  void SetHairOption(Ref<CharacterOption> option, int colorIndex) override;

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;

  void HandleBeginDrag(Shared<TouchEventData> touch) override;

 private:
  static Ref<CharacterOption> FindOption(const Text& id);
  void Wear(const CharacterRecipe& savedRecipe);
  Ref<CharacterSkinPartComponent> FindGarmentAt(Vector3 point) const;

  // If set, garments can be pulled off only while the level editor is active.
  bool _editableOnlyInLevelEditor = false;
  Ref<CharacterCustomizationComponent> _characterCustomizationComponent;
  Ref<CharacterSkinComponent> _characterSkinComponent;
  Ref<Animator> _animator;  // gives it its pose
  Ref<CharacterCustomizationGroup> _hairCustomizationGroup;

  // Null while no hair is chosen; the colour index means nothing then.
  Text _hairOptionId;
  int _colorIndex = 0;

  FIELDS(DraggableComponent, _editableOnlyInLevelEditor, _characterCustomizationComponent, _characterSkinComponent,
         _animator, _hairCustomizationGroup)
};

}  // namespace Corvane::World
