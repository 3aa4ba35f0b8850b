#pragma once

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Image;
class Sprite;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class AnimatedBistateUiElement;
class ButtonUI;
class CharacterCustomizationSubcategory;
class CharacterCustomizationSubcategoryButtonGroup;
class DisplayableSubcategory;

/// Leads to one section of a tab's list. Its button hands it to the screen, as a Ref of this class.
class CharacterCustomizationSubcategoryButton : public Component {
 public:
  /// The cell at which the section begins.
  virtual int GetDataIndex() const = 0;
  virtual Text GetId() const = 0;

  Ref<CharacterCustomizationSubcategoryButtonGroup> GetSubcategoryButtonGroup() const {
    return _subcategoryButtonGroup;
  }
  void SetSelected(bool selected, bool animate, bool force);
  void SetVisible(bool visible);

 protected:
  void InitializeInternal(Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup, Ref<Sprite> icon);

 private:
  void ApplyTheme();

  Ref<ButtonUI> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;
  Ref<Image> _activeStateBackgroundFill;
  Ref<Image> _icon;

  Ref<CharacterCustomizationSubcategoryButtonGroup> _subcategoryButtonGroup;

  FIELDS(Component, _button, _animatedStateManager, _activeStateBackgroundFill, _icon)
};

/// Leads to the options of a subcategory.
class CharacterCustomizationOptionsSubcategoryButton : public CharacterCustomizationSubcategoryButton {
 public:
  void Initialize(Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup,
                  Ref<CharacterCustomizationSubcategory> definition, Shared<AssetLoader> assetLoader);
  int GetDataIndex() const override;
  Text GetId() const override;

  Ref<CharacterCustomizationSubcategory> GetDefinition() const { return _definition; }
  void UpdateNotificationBadgeVisibility(Shared<DisplayableSubcategory> subcategory);
  void SetNotificationBadgeVisible(bool visible);

 private:
  Ref<SceneObject> _notificationBadge;

  Ref<CharacterCustomizationSubcategory> _definition;

  FIELDS(CharacterCustomizationSubcategoryButton, _notificationBadge)
};

/// Leads to the packs at the end of the list.
class CharacterCustomizationIapSubcategoryButton : public CharacterCustomizationSubcategoryButton {
 public:
  void Initialize(Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup,
                  Shared<AssetLoader> assetLoader);
  int GetDataIndex() const override;
  Text GetId() const override { return "IAP"; }

  FIELDS(CharacterCustomizationSubcategoryButton)
};

}  // namespace Corvane::World
