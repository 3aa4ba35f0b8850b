/*
 * Declares the views that show a tab's items, from a shared base that makes the elements and moves
 * the mark between them. What only some views can do, such as telling clicks, starting drags or
 * switching a single choice, stands in small interfaces of its own, so each view takes on just
 * what it supports. Initialize fills a view from the tab's catalogue and has to run before any
 * switch, which relies on the elements made there.
 */
#pragma once

#include "engine/core/OrderedMap.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerItemElement.h"

namespace Corvane::World {

class FashionDesignerTab;
class WorldScrollView;

/// Shows all items of one tab.
class FashionDesignerItemCollectionView : public Component {
 public:
  using ItemDefinition = Ref<FashionDesignerCategoryItemDefinition>;

  // Distances kept free between the edges and the elements. All count inwards as positive numbers;
  // the layout turns the top one negative, as y falls downwards.
  struct Offset : Record {
    float _top = 0;
    float _right = 0;
    float _bottom = 0;
    float _left = 0;

    FIELDS(Record, _top, _right, _bottom, _left)
  };

  /// What a view may be able to do besides.
  struct IEmitsElementClickedEvent {
    virtual ~IEmitsElementClickedEvent() = default;
    // Returns the view's own event by reference, so that listeners are added to it and not to a
    // copy.
    virtual Event<Ref<FashionDesignerItemElement>>& GetOnElementClicked() = 0;
  };
  struct IEmitsCanStartElementDragEvent {
    virtual ~IEmitsCanStartElementDragEvent() = default;
    virtual FashionDesignerStickerItemElement::CanStartDragDelegate& GetOnCanStartElementDrag() = 0;
  };
  struct IPerformsSingularSelection {
    virtual ~IPerformsSingularSelection() = default;
    /// Moves the mark of the chosen item.
    virtual void PerformSwitch(ItemDefinition from, ItemDefinition to, bool animate) = 0;
  };

  // Makes one element for each entry of the tab's catalogue, in its order. It adds to what is
  // there and clears nothing, so it is meant to run once for a view.
  virtual void Initialize(Ref<PropComponent> prop, Shared<FashionDesignerTab> tab) = 0;

 protected:
  const Offset& GetPadding() const { return _padding; }
  /// The place is the upper left corner.
  Ref<FashionDesignerItemElement> AddElement(ItemDefinition definition, Ref<PropComponent> prop, Ref<Transform> parent,
                                             Vector2 place);
  /// Lets it tell its clicks, and marks it if it is the tab's choice.
  void PrepareForSelection(Ref<FashionDesignerItemElement> element, Shared<FashionDesignerTab> tab,
                           Event<Ref<FashionDesignerItemElement>>& onClicked);
  // Takes the mark from one element and gives it to the other. Both definitions need an element
  // here.
  void MoveSelection(ItemDefinition from, ItemDefinition to, bool animate) const;

 private:
  Offset _padding;

  // Filled by AddElement, one element for each definition. Derived views can't reach it and go
  // through MoveSelection.
  OrderedMap<ItemDefinition, Ref<FashionDesignerItemElement>> _itemDefinitionToElement;

  FIELDS(Component, _padding)
};

/// Rows and columns.
class FashionDesignerClothingTemplateItemGridView
    : public FashionDesignerItemCollectionView,
      public FashionDesignerItemCollectionView::IEmitsElementClickedEvent,
      public FashionDesignerItemCollectionView::IPerformsSingularSelection {
 public:
  Event<Ref<FashionDesignerItemElement>> OnElementClicked;

  void Initialize(Ref<PropComponent> prop, Shared<FashionDesignerTab> tab) override;
  Event<Ref<FashionDesignerItemElement>>& GetOnElementClicked() override { return OnElementClicked; }
  void PerformSwitch(ItemDefinition from, ItemDefinition to, bool animate) override {
    MoveSelection(from, to, animate);
  }

 private:
  // Gap between neighbours, x between columns and y between rows.
  Vector2 _spacing;
  // A row is full after so many elements. With 3, the fourth element starts the second row; with
  // 1, all stand in one column.
  int _columnCount = 1;

  FIELDS(FashionDesignerItemCollectionView, _spacing, _columnCount)
};

/// One below the other, in a window that scrolls.
class FashionDesignerItemListView : public FashionDesignerItemCollectionView {
 public:
  void Initialize(Ref<PropComponent> prop, Shared<FashionDesignerTab> tab) override;
  /// May be none.
  Ref<WorldScrollView> GetScrollView() const { return _scrollView; }

 protected:
  // Called for each element once it is made and placed, but before the next one is. Derived lists
  // connect their events here; the plain list needs nothing.
  virtual void PerformListViewSpecificItemInitialization(Ref<FashionDesignerItemElement> /*element*/,
                                                         Shared<FashionDesignerTab> /*tab*/) {}

 private:
  void ShowScrolling();

  // Without one, the elements hang directly below the view, and nothing fades or is hidden.
  Ref<WorldScrollView> _scrollView;
  // Handed to the prop before the first element is made.
  List<Ref<RelativeRendererSortOrderComponent>> _relativeRendererSortOrderComponents;
  // Each shows that there is more beyond that end.
  Ref<SceneObject> _topScrollShadowObject;
  // Both shadow objects must be set when there is a scroll view, as ShowScrolling switches them on
  // and off.
  Ref<SceneObject> _bottomScrollShadowObject;
  float _spacing = 0;
  float _canvasFadeStart = 1;  // so far from an end, what isn't cut begins to fade

  // From top to bottom, for ShowScrolling to walk through at each change.
  List<Ref<FashionDesignerItemElement>> _elements;
  // Set only when there is a scroll view.
  Connection _scrolled;

  FIELDS(FashionDesignerItemCollectionView, _scrollView, _relativeRendererSortOrderComponents, _topScrollShadowObject,
         _bottomScrollShadowObject, _spacing, _canvasFadeStart)
};

// A list of pens, of which one is marked as chosen. It connects each element through
// PrepareForSelection, as the grid does, so the tab's present choice is marked from the start.
class FashionDesignerDrawToolItemListView : public FashionDesignerItemListView,
                                            public FashionDesignerItemCollectionView::IEmitsElementClickedEvent,
                                            public FashionDesignerItemCollectionView::IPerformsSingularSelection {
 public:
  Event<Ref<FashionDesignerItemElement>> OnElementClicked;

  Event<Ref<FashionDesignerItemElement>>& GetOnElementClicked() override { return OnElementClicked; }
  void PerformSwitch(ItemDefinition from, ItemDefinition to, bool animate) override {
    MoveSelection(from, to, animate);
  }

 private:
  void PerformListViewSpecificItemInitialization(Ref<FashionDesignerItemElement> element,
                                                 Shared<FashionDesignerTab> tab) override;

  FIELDS(FashionDesignerItemListView)
};

// A list of stickers that tells clicks and the start of a drag. It offers no switch of a single
// choice, as a sticker is taken out and not kept as the chosen one.
class FashionDesignerStickerItemListView : public FashionDesignerItemListView,
                                           public FashionDesignerItemCollectionView::IEmitsElementClickedEvent,
                                           public FashionDesignerItemCollectionView::IEmitsCanStartElementDragEvent {
 public:
  FashionDesignerStickerItemElement::CanStartDragDelegate OnCanStartElementDrag;
  Event<Ref<FashionDesignerItemElement>> OnElementClicked;

  Event<Ref<FashionDesignerItemElement>>& GetOnElementClicked() override { return OnElementClicked; }
  FashionDesignerStickerItemElement::CanStartDragDelegate& GetOnCanStartElementDrag() override {
    return OnCanStartElementDrag;
  }

 private:
  // Connects the element's click and drag to the two events above. The element must be a sticker
  // element.
  void PerformListViewSpecificItemInitialization(Ref<FashionDesignerItemElement> element,
                                                 Shared<FashionDesignerTab> tab) override;

  FIELDS(FashionDesignerItemListView)
};

}  // namespace Corvane::World
