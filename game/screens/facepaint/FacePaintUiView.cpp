/*
 * Builds the panel from the catalog: the tabs once, and the item buttons anew whenever a category
 * is shown. A click on a tab leads to ShowCategory, which replaces the buttons, lays them out and
 * picks a first item; a click on an item leads to SelectItem, which marks it and raises
 * OnItemSelected. Pulls and the clear button are passed on as events. Listeners have to be
 * connected before Initialize, since opening the initial category can already raise a selection.
 */
#include "game/screens/facepaint/FacePaintUiView.h"

#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/layout/GridLayout.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/ScrollRectExtended.h"
#include "game/screens/facepaint/FacePaintCatalog.h"
#include "game/screens/facepaint/FacePaintCategoryTabView.h"
#include "game/screens/facepaint/FacePaintItemButtonView.h"

namespace Corvane::World {

void FacePaintUiView::Initialize(Ref<FacePaintCatalog> catalog, Ref<FacePaintUiResources> resources,
                                 Shared<AssetLoader> assetLoader) {
  _assetLoader = assetLoader;
  for (Ref<FacePaintCategoryDefinition> category : catalog->GetCategories()) {
    const auto tab = Instantiate(resources->GetCategoryTabView(), _categoryTabParent);
    tab->Initialize(category, assetLoader);
    tab->OnClicked.Add(this, &FacePaintUiView::ShowCategory).Keep();
    _categoryTabs.Add(tab);
  }
  _clearClicked = _clearButton->OnClicked.Add(this, [this] { OnClearCanvasButtonClicked.Raise(); });
  // Comes last, since showing a category marks the tabs and loads buttons through the asset loader
  // set above.
  if (const auto initial = catalog->GetInitialCategory()) ShowCategory(initial);
}

void FacePaintUiView::ShowCategory(Ref<FacePaintCategoryDefinition> definition) {
  for (Ref<FacePaintCategoryTabView> tab : _categoryTabs) tab->SetSelected(tab->GetDefinition() == definition);
  RemoveItemButtons();
  AddItemButtons(definition);
  LayOut(definition);

  // Searches the buttons just added, so it has to follow AddItemButtons.
  const Ref<FacePaintItemDefinition> initial = FindInitialItem();
  const bool isSticker = initial && initial->GetToolType() == FacePaintToolType::Sticker;
  // For a sticker the marks are cleared and no event is raised, so the tool chosen before stays in
  // use. With nothing usable the event is raised with none.
  isSticker ? MarkSelected(nullptr) : SelectItem(initial);
}

void FacePaintUiView::AddItemButtons(Ref<FacePaintCategoryDefinition> category) {
  for (Ref<FacePaintItemDefinition> item : category->GetItems()) {
    const auto button = Instantiate(_assetLoader->Load<FacePaintItemButtonView>(item->GetItemUiReference()),
                                    _itemGridLayout->GetTransform());
    button->Initialize(item, _assetLoader);
    button->OnClicked.Add(this, &FacePaintUiView::SelectItem).Keep();
    button->OnPulled.Add(this, [this](Vector2 finger) { OnStickerPulled.Raise(finger); }).Keep();
    _itemButtons.Add(button);
  }
}

void FacePaintUiView::RemoveItemButtons() {
  for (Ref<FacePaintItemButtonView> button : _itemButtons) {
    button->GetOwner()->SetActive(false);  // the grid leaves it out at once
    Destroy(button->GetOwner());
  }
  // MarkSelected and FindInitialItem walk this list, so destroyed buttons must not stay in it.
  _itemButtons.Clear();
}

void FacePaintUiView::LayOut(Ref<FacePaintCategoryDefinition> category) {
  _categoryItemsTab->SetSizeAlong(Axis::Horizontal, category->GetCategoryItemsTabWidth());
  // A category that asks for 0 items per row still gets one column.
  _itemGridLayout->SetColumns(std::max(1, category->GetItemsPerRow()));
  _itemGridLayout->SetCellSize(category->GetItemSize());
  _itemGridLayout->SetSpacing(category->GetItemSpacing());
  _itemGridLayout->SetPadding(category->GetItemScrollerPadding());
  _itemGridLayout->SetAlignment(category->GetItemScrollerChildAlignment());
  _itemScrollRect->SetVerticalPosition(1);
}

Ref<FacePaintItemDefinition> FacePaintUiView::FindInitialItem() const {
  Ref<FacePaintItemDefinition> eraser;
  for (Ref<FacePaintItemButtonView> button : _itemButtons) {
    if (!button->IsUsable()) continue;
    const Ref<FacePaintItemDefinition> item = button->GetDefinition();
    // Anything but an eraser wins at once, and the first usable eraser is kept for the end. A
    // locked brush, an eraser and a usable brush give the last; without that brush the eraser is
    // returned, and with all of them locked, none.
    if (item->GetToolType() != FacePaintToolType::Eraser) return item;
    if (!eraser) eraser = item;
  }
  return eraser;
}

void FacePaintUiView::SelectItem(Ref<FacePaintItemDefinition> definition) {
  // Marks first, so listeners find the panel already showing the choice.
  MarkSelected(definition);
  OnItemSelected.Raise(definition);
}

void FacePaintUiView::MarkSelected(Ref<FacePaintItemDefinition> definition) {
  for (Ref<FacePaintItemButtonView> button : _itemButtons) {
    // Runs over all buttons, so marking one also unmarks the one before, and none as the
    // definition unmarks them all.
    button->SetSelected(button->GetDefinition() == definition, true, false);
  }
}

REGISTER(FacePaintUiView)

}  // namespace Corvane::World
