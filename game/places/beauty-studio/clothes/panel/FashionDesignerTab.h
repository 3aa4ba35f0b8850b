/*
 * Models the categories of the panel as tabs that can be shown and hidden and that report what
 * happens to their items. The base class handles the way from button and view to the three events;
 * single-selection tabs add a remembered item, and the classes below them override Show, Hide or a
 * handler to bring the editor in line. An override calls its base version first, so its own step
 * comes last.
 */
#pragma once

#include "game/places/beauty-studio/clothes/panel/FashionDesignerItemElement.h"

namespace Corvane::World {

class FashionDesignerItemCollectionView;
class FashionDesignerTabButton;
class FashionDesignerUi;

/// One category beside the drawing board: its button, and the view of its items.
class FashionDesignerTab : public SharedObject {
 public:
  // Carries the tab itself, which is what EnterTransitionTo takes.
  Event<Shared<FashionDesignerTab>> OnButtonClicked;
  // Raised for a click on the already chosen item too.
  Event<Ref<FashionDesignerItemElement>> OnElementClicked;
  FashionDesignerStickerItemElement::CanStartDragDelegate OnCanStartElementDrag;

  FashionDesignerTab(Ref<FashionDesignerUi> ui, Ref<FashionDesignerCategoryDefinition> definition);
  /// Throws NotImplementedError for a type that has no tab.
  static Shared<FashionDesignerTab> Create(Ref<FashionDesignerUi> ui,
                                           Ref<FashionDesignerCategoryDefinition> definition);
  /// Makes the button and the view, both as of a tab that isn't shown.
  void Initialize(Ref<PropComponent> prop);

  Ref<FashionDesignerCategoryDefinition> GetDefinition() const { return _definition; }

  // The base versions switch only the tab's own button and view; the panel around the view is left
  // to FashionDesignerUi.
  virtual void Show(bool animate);
  virtual void Hide(bool animate);

 protected:
  virtual void HandleCanStartElementDrag(Ref<FashionDesignerItemElement> element, Ref<PointerEventReceiver> receiver,
                                         Shared<TouchEventData> touch);
  virtual void HandleElementClicked(Ref<FashionDesignerItemElement> element) { OnElementClicked.Raise(element); }

  Ref<FashionDesignerUi> GetUi() const { return _ui; }
  Ref<FashionDesignerItemCollectionView> GetItemCollectionView() const { return _itemCollectionView; }

 private:
  void AddTabButton(Ref<PropComponent> prop);
  void AddItemCollectionView(Ref<PropComponent> prop);

  Ref<FashionDesignerUi> _ui;
  Ref<FashionDesignerCategoryDefinition> _definition;
  // This and the view are set by Initialize, which must therefore run before Show or Hide.
  Ref<FashionDesignerTabButton> _button;
  Ref<FashionDesignerItemCollectionView> _itemCollectionView;
};

/// One of whose items always one is chosen.
class FashionDesignerSingleSelectionTab : public FashionDesignerTab {
 public:
  FashionDesignerSingleSelectionTab(Ref<FashionDesignerUi> ui, Ref<FashionDesignerCategoryDefinition> definition,
                                    Ref<FashionDesignerCategoryItemDefinition> activeItemDefinition);

  Ref<FashionDesignerCategoryItemDefinition> GetActiveItemDefinition() const { return _activeItemDefinition; }

 protected:
  void HandleElementClicked(Ref<FashionDesignerItemElement> element) override;

 private:
  // Replaced after the click has been raised, so listeners of OnElementClicked still find the
  // former item here.
  Ref<FashionDesignerCategoryItemDefinition> _activeItemDefinition;
};

// Puts its chosen tool back into the editor whenever it opens.
class FashionDesignerDrawToolTab : public FashionDesignerSingleSelectionTab {
 public:
  using FashionDesignerSingleSelectionTab::FashionDesignerSingleSelectionTab;
  void Show(bool animate) override;
};

/// Hides what it offers to replace.
class FashionDesignerClothingTemplateTab : public FashionDesignerSingleSelectionTab {
 public:
  using FashionDesignerSingleSelectionTab::FashionDesignerSingleSelectionTab;
  void Show(bool animate) override;
  void Hide(bool animate) override;

 private:
  // Leaves the tab after a choice by moving on to the first drawing tab.
  void HandleElementClicked(Ref<FashionDesignerItemElement> element) override;
};

// Keeps no chosen item; leaving it flattens the stickers.
class FashionDesignerStickerTab : public FashionDesignerTab {
 public:
  using FashionDesignerTab::FashionDesignerTab;
  void Show(bool animate) override;
  void Hide(bool animate) override;

 private:
  void HandleCanStartElementDrag(Ref<FashionDesignerItemElement> element, Ref<PointerEventReceiver> receiver,
                                 Shared<TouchEventData> touch) override;
};

}  // namespace Corvane::World
