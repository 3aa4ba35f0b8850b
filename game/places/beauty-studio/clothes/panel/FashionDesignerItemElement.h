#pragma once

#include "engine/core/Event.h"
#include "game/Gameplay/widgets/WorldLayout.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerDefinitions.h"

namespace Engine {
class CanvasGroup;
class Sprite;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class AnimatedBistateUiElement;
class FashionDesignerDraggableElementComponent;
class FeatureLock;
class PropComponent;
class RelativeRendererSortOrderComponent;
class TintedSpriteLitMaterialRendererHelper;
class WorldButton;

/// One item in a list beside the drawing board. It can be locked; then only its video button answers.
class FashionDesignerItemElement : public Component {
 public:
  /// From its upper left corner.
  float GetWidth() const { return _width; }
  float GetHeight() const { return _height; }
  Ref<FashionDesignerCategoryItemDefinition> GetDefinition() const { return _definition; }

  virtual void Initialize(Ref<FashionDesignerCategoryItemDefinition> definition, Ref<PropComponent> prop);
  virtual void SetSelected(bool /*selected*/, bool /*animate*/, bool /*force*/) {}
  /// From 0 to 1, for what a list doesn't cut at its ends.
  void FadeCanvas(float fade);

 protected:
  void Destroyed() override;

  bool IsUnlocked() const;
  /// The picture that the definition names, or none.
  Ref<Sprite> LoadPicture(Ref<PropComponent> prop) const;

 private:
  List<Ref<RelativeRendererSortOrderComponent>> _relativeRendererSortOrderComponents;
  float _width = 1;
  float _height = 1;
  Ref<CanvasGroup> _canvasGroup;
  Ref<FeatureLock> _adGatedFeatureButtonController;

  Ref<FashionDesignerCategoryItemDefinition> _definition;

  FIELDS(Component, _relativeRendererSortOrderComponents, _width, _height, _canvasGroup,
         _adGatedFeatureButtonController)
};

/// One of which the chosen one is marked, and can't be pressed again.
class FashionDesignerButtonItemElement : public FashionDesignerItemElement {
 public:
  Event<Ref<FashionDesignerItemElement>> OnClicked;

  void Initialize(Ref<FashionDesignerCategoryItemDefinition> definition, Ref<PropComponent> prop) override;
  void SetSelected(bool selected, bool animate, bool force) override;

 private:
  void HandleClicked();

  Ref<WorldButton> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;

  Connection _clicked;

  FIELDS(FashionDesignerItemElement, _button, _animatedStateManager)
};

/// A pen in its colour.
class FashionDesignerColoredButtonItemElement : public FashionDesignerButtonItemElement {
 public:
  void Initialize(Ref<FashionDesignerCategoryItemDefinition> definition, Ref<PropComponent> prop) override;

 private:
  Ref<SpriteRenderer> _renderer;

  FIELDS(FashionDesignerButtonItemElement, _renderer)
};

/// A roller in its pattern.
class FashionDesignerTintedSpriteButtonItemElement : public FashionDesignerButtonItemElement {
 public:
  void Initialize(Ref<FashionDesignerCategoryItemDefinition> definition, Ref<PropComponent> prop) override;

 private:
  Ref<TintedSpriteLitMaterialRendererHelper> _rendererHelper;

  FIELDS(FashionDesignerButtonItemElement, _rendererHelper)
};

/// A sticker, which can also be pulled out.
class FashionDesignerStickerItemElement : public FashionDesignerItemElement {
 public:
  /// With the receiver and its touch.
  using CanStartDragDelegate =
      Event<Ref<FashionDesignerItemElement>, Ref<PointerEventReceiver>, Shared<TouchEventData>>;

  CanStartDragDelegate OnCanStartDrag;
  Event<Ref<FashionDesignerItemElement>> OnClicked;

  void Initialize(Ref<FashionDesignerCategoryItemDefinition> definition, Ref<PropComponent> prop) override;

 private:
  void HandleCanStartDrag(Ref<PointerEventReceiver> receiver, Shared<TouchEventData> touch);
  void HandleClicked();

  Ref<FashionDesignerDraggableElementComponent> _draggableComponent;
  Ref<SpriteRenderer> _renderer;

  Connection _canStartDrag;
  Connection _clicked;

  FIELDS(FashionDesignerItemElement, _draggableComponent, _renderer)
};

}  // namespace Corvane::World
