/*
 * Ties a button, an icon and a two-state animation to one category. A press only tells the
 * listeners which category was meant; the tab looks selected when its owner calls SetSelected.
 */
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class AnimatedBistateUiElement;
class ButtonUI;
class FacePaintCategoryDefinition;

/// The tab of one category.
class FacePaintCategoryTabView : public Component {
 public:
  Event<Ref<FacePaintCategoryDefinition>> OnClicked;

  // Has to come first: GetDefinition and OnClicked both hand out the definition given here.
  void Initialize(Ref<FacePaintCategoryDefinition> definition, Shared<AssetLoader> assetLoader);
  void SetSelected(bool selected);
  Ref<FacePaintCategoryDefinition> GetDefinition() const { return _definition; }

 private:
  Ref<ButtonUI> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;
  Ref<Image> _icon;

  // Set by Initialize, and so not listed in FIELDS like the three references above.
  Ref<FacePaintCategoryDefinition> _definition;
  Connection _clicked;

  FIELDS(Component, _button, _animatedStateManager, _icon)
};

}  // namespace Corvane::World
