/*
 * Builds the tabs by category type and turns clicks and pulls on their items into events and
 * editor changes. A tab is made by Create, then given its button and view by Initialize, and only
 * then can be shown or hidden. A click runs from the view through HandleElementClicked to
 * OnElementClicked, where FashionDesignerUi applies the item to the editor. Derived tabs add their
 * own steps after the base version, such as setting the editor's mode or flattening the stickers.
 */
#include "game/places/beauty-studio/clothes/panel/FashionDesignerTab.h"

#include "engine/core/Format.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/widgets/WorldScrollView.h"
#include "game/places/beauty-studio/clothes/FashionDesignerEditor.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerItemCollectionView.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerTabButton.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerUi.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

using EditorMode = FashionDesignerEditor::EditorMode;

// Pens start with the item their category names as initial, clothes with what the editor wears at
// this moment; stickers keep no choice. A type outside the three cases leaves the switch and
// throws.
Shared<FashionDesignerTab> FashionDesignerTab::Create(Ref<FashionDesignerUi> ui,
                                                      Ref<FashionDesignerCategoryDefinition> definition) {
  switch (definition->GetTabType()) {
    case FashionDesignerTabType::DrawTool:
      return MakeShared<FashionDesignerDrawToolTab>(ui, definition, definition->GetInitialItemDefinition());
    case FashionDesignerTabType::ClothingTemplate:
      return MakeShared<FashionDesignerClothingTemplateTab>(ui, definition, ui->GetEditor()->GetClothes());
    case FashionDesignerTabType::Sticker:
      return MakeShared<FashionDesignerStickerTab>(ui, definition);
  }
  throw NotImplementedError(
      Format("The {0} tab type has not been implemented!", static_cast<int>(definition->GetTabType())));
}

FashionDesignerTab::FashionDesignerTab(Ref<FashionDesignerUi> ui, Ref<FashionDesignerCategoryDefinition> definition)
    : _ui(ui), _definition(definition) {}

void FashionDesignerTab::Initialize(Ref<PropComponent> prop) {
  AddTabButton(prop);
  AddItemCollectionView(prop);
}

void FashionDesignerTab::AddTabButton(Ref<PropComponent> prop) {
  _button = Instantiate(_ui->GetCategoryTabButtonPrefab(), _ui->GetCategoryTabButtonsContainer());
  _button->GetOwner()->SetName(_definition->GetId().ToString());
  _button->Initialize(_definition, prop);
  _button->OnClicked.Add(this, [this] { OnButtonClicked.Raise(this); }).Keep();
  _button->SetSelected(false, false, true);
}

void FashionDesignerTab::AddItemCollectionView(Ref<PropComponent> prop) {
  using View = FashionDesignerItemCollectionView;
  _itemCollectionView = Instantiate(
      prop->GetGameplaySession()->GetAssetLoader()->Load<View>(_definition->GetItemCollectionViewPrefabReference()),
      _ui->FindRequisitePanelContent(_definition->GetRequisitePanelType()));
  _itemCollectionView->Initialize(prop, this);
  // A view need not offer either event; the cast is empty for one that doesn't. The handlers are
  // virtual, so a derived tab's override runs although the base is named here.
  if (const auto view = _itemCollectionView.As<View::IEmitsCanStartElementDragEvent>()) {
    view->GetOnCanStartElementDrag().Add(this, &FashionDesignerTab::HandleCanStartElementDrag).Keep();
  }
  if (const auto view = _itemCollectionView.As<View::IEmitsElementClickedEvent>()) {
    view->GetOnElementClicked().Add(this, &FashionDesignerTab::HandleElementClicked).Keep();
  }
  // Switched off only after the view is set up and connected; Show turns it on.
  _itemCollectionView->GetOwner()->SetActive(false);
}

void FashionDesignerTab::Show(bool animate) {
  _button->SetSelected(true, animate, false);
  _itemCollectionView->GetOwner()->SetActive(true);
}

void FashionDesignerTab::Hide(bool animate) {
  _button->SetSelected(false, animate, false);
  _itemCollectionView->GetOwner()->SetActive(false);
}

void FashionDesignerTab::HandleCanStartElementDrag(Ref<FashionDesignerItemElement> element,
                                                   Ref<PointerEventReceiver> receiver, Shared<TouchEventData> touch) {
  OnCanStartElementDrag.Raise(element, receiver, touch);
}

// Pens and clothes

FashionDesignerSingleSelectionTab::FashionDesignerSingleSelectionTab(
    Ref<FashionDesignerUi> ui, Ref<FashionDesignerCategoryDefinition> definition,
    Ref<FashionDesignerCategoryItemDefinition> activeItemDefinition)
    : FashionDesignerTab(ui, definition), _activeItemDefinition(activeItemDefinition) {}

// The base raises the click first, so an item is applied even if it was chosen already. Going from
// A to B, former is A and the view moves its mark from A to B; a second click on B gives former B
// and stops before the switch. The tab's view has to implement IPerformsSingularSelection.
void FashionDesignerSingleSelectionTab::HandleElementClicked(Ref<FashionDesignerItemElement> element) {
  FashionDesignerTab::HandleElementClicked(element);
  const auto former = std::exchange(_activeItemDefinition, element->GetDefinition());
  if (former == _activeItemDefinition) return;
  GetItemCollectionView().As<FashionDesignerItemCollectionView::IPerformsSingularSelection>()->PerformSwitch(
      former, _activeItemDefinition, /*animate=*/true);
}

void FashionDesignerDrawToolTab::Show(bool animate) {
  FashionDesignerSingleSelectionTab::Show(animate);
  // A sticker tab may have changed the mode, so the mode and the chosen item are set anew each
  // time this tab opens.
  GetUi()->GetEditor()->SetCurrentEditorMode(EditorMode::Drawer);
  GetActiveItemDefinition()->Apply(GetUi()->GetEditor());
}

void FashionDesignerClothingTemplateTab::Show(bool animate) {
  FashionDesignerSingleSelectionTab::Show(animate);
  GetUi()->SetClothingControlsEditorVisibility(false);
}

void FashionDesignerClothingTemplateTab::Hide(bool animate) {
  FashionDesignerSingleSelectionTab::Hide(animate);
  GetUi()->SetClothingControlsEditorVisibility(true);
}

void FashionDesignerClothingTemplateTab::HandleElementClicked(Ref<FashionDesignerItemElement> element) {
  FashionDesignerSingleSelectionTab::HandleElementClicked(element);
  // The choice is applied and marked by now. The transition calls Hide on this tab, which brings
  // the garment back. If there is no drawing tab, this one stays open.
  GetUi()->EnterTransitionToFirstTabOfType(FashionDesignerTabType::DrawTool);
}

// Stickers

void FashionDesignerStickerTab::Show(bool animate) {
  FashionDesignerTab::Show(animate);
  GetUi()->GetEditor()->SetCurrentEditorMode(EditorMode::Sticker);
}

void FashionDesignerStickerTab::Hide(bool animate) {
  FashionDesignerTab::Hide(animate);
  // Comes before the next tab's Show, thus before a clothing tab switches the sticker handler off
  // or a pen tab changes the mode.
  GetUi()->GetEditor()->FlattenStickers();
}

void FashionDesignerStickerTab::HandleCanStartElementDrag(Ref<FashionDesignerItemElement> element,
                                                          Ref<PointerEventReceiver> receiver,
                                                          Shared<TouchEventData> touch) {
  FashionDesignerTab::HandleCanStartElementDrag(element, receiver, touch);
  const auto list = GetItemCollectionView().As<FashionDesignerItemListView>();
  // The pull has been passed on by now; the list stops so that it doesn't scroll along under the
  // same finger. Views that aren't lists, or have no scroll view, skip this.
  if (list && list->GetScrollView()) list->GetScrollView()->StopScrolling();
}

}  // namespace Corvane::World
