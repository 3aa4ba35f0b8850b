/*
 * Builds the elements of a tab from its item catalogue and lays them out, as a grid or as a list.
 * AddElement makes and places each one and remembers it by its definition, and MoveSelection later
 * finds it that way. Clicks and drags on elements are passed on through the view's own events. A
 * list with a scroll view also fades and hides elements as they near or leave the window.
 */
#include "game/places/beauty-studio/clothes/panel/FashionDesignerItemCollectionView.h"

#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/widgets/WorldScrollView.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerTab.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerUiUtils.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

Ref<FashionDesignerItemElement> FashionDesignerItemCollectionView::AddElement(ItemDefinition definition,
                                                                              Ref<PropComponent> prop,
                                                                              Ref<Transform> parent, Vector2 place) {
  const Shared<AssetLoader> loader = prop->GetGameplaySession()->GetAssetLoader();
  // Items that don't paint have no tool to prepare.
  if (definition->GetDrawTool()) definition->GetDrawTool()->Init(loader);
  const auto element =
      Instantiate(loader->Load<FashionDesignerItemElement>(definition->GetUiPrefabReference()), parent);
  element->GetOwner()->SetName(definition->GetId().ToString());
  // Only x and y are set; the depth comes from the element's template.
  element->GetTransform()->SetLocalPosition({place, element->GetTransform()->GetLocalPosition().z});
  element->Initialize(definition, prop);
  _itemDefinitionToElement.Set(definition, element);
  return element;
}

void FashionDesignerItemCollectionView::PrepareForSelection(Ref<FashionDesignerItemElement> element,
                                                            Shared<FashionDesignerTab> tab,
                                                            Event<Ref<FashionDesignerItemElement>>& onClicked) {
  // This is null for a tab without a single choice, and then no element is marked.
  const auto choosing = tab.As<FashionDesignerSingleSelectionTab>();
  element->SetSelected(choosing && element->GetDefinition() == choosing->GetActiveItemDefinition(), false, true);
  // The handler keeps a reference to the event, so the event has to live as long as the view; the
  // callers pass a member of their own. The element must be a button element.
  element.Cast<FashionDesignerButtonItemElement>()
      ->OnClicked.Add(this, [&onClicked](Ref<FashionDesignerItemElement> clicked) { onClicked.Raise(clicked); })
      .Keep();
}

void FashionDesignerItemCollectionView::MoveSelection(ItemDefinition from, ItemDefinition to, bool animate) const {
  // Both items must have been added to this view, as each is looked up by its definition.
  _itemDefinitionToElement[from]->SetSelected(false, animate, false);
  _itemDefinitionToElement[to]->SetSelected(true, animate, false);
}

void FashionDesignerClothingTemplateItemGridView::Initialize(Ref<PropComponent> prop, Shared<FashionDesignerTab> tab) {
  // Places run downwards from the upper left corner, so y starts at minus the top padding and
  // falls.
  Vector2 place(GetPadding()._left, -GetPadding()._top);
  int column = 0;
  for (ItemDefinition definition : tab->GetDefinition()->GetItemDefinitionCatalog()->GetEntries()) {
    const Ref<FashionDesignerItemElement> element = AddElement(definition, prop, GetTransform(), place);
    PrepareForSelection(element, tab, OnElementClicked);
    if (++column < _columnCount) {
      place.x += _spacing.x + element->GetWidth();
    } else {
      column = 0;
      // The next row starts below the element just placed, so the last one in a row sets the row's
      // height. With y = -1, a spacing of 0.5 and a height of 2, it starts at -3.5.
      place = {GetPadding()._left, place.y - _spacing.y - element->GetHeight()};
    }
  }
}

void FashionDesignerItemListView::Initialize(Ref<PropComponent> prop, Shared<FashionDesignerTab> tab) {
  FashionDesignerUiUtils::AddRelativeRendererSortOrderComponentsToProp(_relativeRendererSortOrderComponents, prop);
  const Ref<Transform> parent = _scrollView ? _scrollView->GetContent() : GetTransform();
  float y = -GetPadding()._top;
  for (ItemDefinition definition : tab->GetDefinition()->GetItemDefinitionCatalog()->GetEntries()) {
    const Ref<FashionDesignerItemElement> element = AddElement(definition, prop, parent, {GetPadding()._left, y});
    PerformListViewSpecificItemInitialization(element, tab);
    _elements.Add(element);
    y -= _spacing + element->GetHeight();
  }
  if (!_scrollView) return;

  // y is negative, so this is the full height of the content, with the gap after the last element.
  // Two elements 2 high, with a spacing of 0.5 and paddings of 1, leave y at -6 and give 7.
  _scrollView->Initialize(GetPadding()._bottom - y, prop);
  _scrolled = _scrollView->OnValueChanged.Add(this, &FashionDesignerItemListView::ShowScrolling);
  // The event reports later changes only, so the first state has to be shown by hand.
  ShowScrolling();
}

void FashionDesignerItemListView::ShowScrolling() {
  _topScrollShadowObject->SetActive(_scrollView->GetYPosition() > 0);
  _bottomScrollShadowObject->SetActive(_scrollView->GetYPosition() < _scrollView->GetMaxYPosition());

  const float top = _scrollView->GetViewportTopPosition().y, bottom = _scrollView->GetViewportBottonPosition().y;
  for (Ref<FashionDesignerItemElement> element : _elements) {
    // An element's position is its top edge, so its middle lies half its height lower.
    const float y = element->GetTransform()->GetPosition().y, middle = y - element->GetHeight() / 2;
    // The distance from the middle to the nearer end decides: 0.2 away with a fade start of 0.5
    // gives 0.4. A middle beyond an end gives 0.
    element->FadeCanvas(Clamp01(std::min(top - middle, middle - bottom) / _canvasFadeStart));
    // What is out of sight leaves its place to what is seen there.
    element->GetOwner()->SetActive(y - element->GetHeight() < top && y > bottom);
  }
}

void FashionDesignerDrawToolItemListView::PerformListViewSpecificItemInitialization(
    Ref<FashionDesignerItemElement> element, Shared<FashionDesignerTab> tab) {
  PrepareForSelection(element, tab, OnElementClicked);
}

void FashionDesignerStickerItemListView::PerformListViewSpecificItemInitialization(
    Ref<FashionDesignerItemElement> element, Shared<FashionDesignerTab>) {
  // Stickers have no lasting choice to mark, so they skip PrepareForSelection and pass on their
  // clicks and drags here.
  const auto sticker = element.Cast<FashionDesignerStickerItemElement>();
  sticker->OnCanStartDrag
      .Add(this,
           [this](auto element, auto receiver, auto touch) { OnCanStartElementDrag.Raise(element, receiver, touch); })
      .Keep();
  sticker->OnClicked.Add(this, [this](auto element) { OnElementClicked.Raise(element); }).Keep();
}

REGISTER(FashionDesignerItemCollectionView::Offset)
REGISTER(FashionDesignerItemCollectionView)
REGISTER(FashionDesignerClothingTemplateItemGridView)
REGISTER(FashionDesignerItemListView)
REGISTER(FashionDesignerDrawToolItemListView)
REGISTER(FashionDesignerStickerItemListView)

}  // namespace Corvane::World
