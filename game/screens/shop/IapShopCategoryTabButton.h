#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

class AnimatedBistateUiElement;
class ButtonUI;
class IapShopCategory;

/// A category as the data of its button.
class IapShopCategoryTab : public SharedObject {
 public:
  explicit IapShopCategoryTab(Ref<IapShopCategory> definition) : _definition(definition) {}

  Ref<IapShopCategory> GetDefinition() const { return _definition; }

 private:
  Ref<IapShopCategory> _definition;
};

/// Leads to a category, in a shop that has tabs.
class IapShopCategoryTabButton : public Component {
 public:
  /// It begins unselected. Its state action is given the tab.
  void Initialize(Shared<IapShopCategoryTab> tab, Ref<IapShopCategory> category,
                  const Shared<AssetLoader>& assetLoader);
  void SetSelected(bool selected, bool animate);
  void SetInteractable(bool interactable);

 private:
  Ref<ButtonUI> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;
  Ref<Image> _inactiveStateIcon;
  Ref<Image> _activeStateIcon;

  FIELDS(Component, _button, _animatedStateManager, _inactiveStateIcon, _activeStateIcon)
};

}  // namespace Corvane::World
