/*
 * Wraps a world button, an icon and a two-state animation so that a tab can mark itself open or
 * closed and hear of presses.
 */
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

class AnimatedBistateUiElement;
class FashionDesignerCategoryDefinition;
class PropComponent;
class RelativeRendererSortOrderComponent;
class WorldButton;

/// The button of one tab. That of the open one can't be pressed.
class FashionDesignerTabButton : public Component {
 public:
  Event<> OnClicked;

  void Initialize(Ref<FashionDesignerCategoryDefinition> categoryDefinition, Ref<PropComponent> prop);
  // The tab forces the state once, right after Initialize, and then calls this from Show and Hide
  // without force.
  void SetSelected(bool selected, bool animate, bool force);

 private:
  Ref<WorldButton> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;
  List<Ref<RelativeRendererSortOrderComponent>> _relativeRendererSortOrderComponents;
  Ref<SpriteRenderer> _icon;

  Connection _clicked;

  FIELDS(Component, _button, _animatedStateManager, _relativeRendererSortOrderComponents, _icon)
};

}  // namespace Corvane::World
