/*
 * Makes one tab for each category, lets one at a time be open and carries the items' clicks and
 * pulls to the editor. Initialize builds the tabs, switches the panels off and opens the tab of
 * the editor's default drawing category; after that, EnterTransitionTo makes the changes. Panels
 * are switched here and not by the tabs, since several tabs can share one.
 */
#include "game/places/beauty-studio/clothes/panel/FashionDesignerUi.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/widgets/WorldLayout.h"
#include "game/places/beauty-studio/clothes/FashionDesignerEditor.h"
#include "game/places/beauty-studio/clothes/ItemDrawer.h"
#include "game/places/beauty-studio/clothes/StickerHandler.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerTab.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerTabButton.h"

namespace Corvane::World {

void FashionDesignerUi::Initialize(Ref<PropComponent> prop) {
  // Set first, because AddTab hands it to each tab.
  _prop = prop;
  for (Ref<FashionDesignerCategoryDefinition> definition : _categoryDefinitions) AddTab(definition);
  for (const RequisitePanelDefinition& panel : _requisitePanels) panel._element->SetActive(false);
  // Needs the buttons that the tabs have just put into the container.
  _categoryTabButtonsLayoutGroup->DoLayout();

  for (Shared<FashionDesignerTab> tab : _tabs) {
    // Without a tab for the default category none is opened, and _activeTab stays empty.
    if (tab->GetDefinition() != _editor->GetDefaultDrawToolCategoryDefinition()) continue;
    _activeTab = tab;
    FindRequisitePanelElement(tab)->SetActive(true);
    tab->Show(/*animate=*/false);
  }
}

void FashionDesignerUi::AddTab(Ref<FashionDesignerCategoryDefinition> definition) {
  const Shared<FashionDesignerTab> tab = FashionDesignerTab::Create(this, definition);
  tab->Initialize(_prop);
  tab->OnButtonClicked.Add(this, &FashionDesignerUi::EnterTransitionTo).Keep();
  tab->OnElementClicked
      .Add(this, [this](Ref<FashionDesignerItemElement> element) { element->GetDefinition()->Apply(_editor); })
      .Keep();
  tab->OnCanStartElementDrag
      .Add(this,
           [this](Ref<FashionDesignerItemElement> element, auto receiver, auto touch) {
             element->GetDefinition()->GetApplicationStrategy()->StartDrag(_editor, receiver, touch);
           })
      .Keep();
  _tabs.Add(tab);
}

void FashionDesignerUi::EnterTransitionTo(Shared<FashionDesignerTab> tab) {
  if (tab == _activeTab) return;
  // _activeTab is already the new tab while Hide and Show run.
  const Shared<FashionDesignerTab> former = std::exchange(_activeTab, tab);
  if (former) {
    former->Hide(/*animate=*/true);
    // The old panel goes off before the new one goes on: if both tabs use the same panel, it ends
    // up on. The other order would leave it off.
    FindRequisitePanelElement(former)->SetActive(false);
  }
  FindRequisitePanelElement(tab)->SetActive(true);
  tab->Show(/*animate=*/true);
  // Asked for last, when the new tab's view is on.
  _prop->GetGameplaySession()->RequestSortingOrderUpdate();
}

// Goes by the order of _categoryDefinitions; without a match nothing changes.
void FashionDesignerUi::EnterTransitionToFirstTabOfType(FashionDesignerTabType type) {
  for (Shared<FashionDesignerTab> tab : _tabs) {
    if (tab->GetDefinition()->GetTabType() == type) return EnterTransitionTo(tab);
  }
}

void FashionDesignerUi::SetClothingControlsEditorVisibility(bool isVisible) {
  _clothingItemControlsPanel->SetActive(isVisible);
  _editor->GetItemDrawer()->GetOwner()->SetActive(isVisible);
  _editor->GetStickerHandler()->GetOwner()->SetActive(isVisible);
}

void FashionDesignerUi::SetReceiversEnabled(bool isEnabled) {
  // Inactive children are included because the views of closed tabs are switched off; otherwise
  // their receivers would keep the old state and still have it when the tab opens.
  for (Ref<PointerEventReceiver> receiver : GetComponentsInChildren<PointerEventReceiver>(Inactive::Include)) {
    receiver->SetEnabled(isEnabled);
  }
}

// The first entry of a type counts. An unlisted type throws, already during Initialize, when a tab
// looks for its view's parent.
const FashionDesignerUi::RequisitePanelDefinition& FashionDesignerUi::FindRequisitePanel(
    FashionDesignerRootPanelType type) const {
  for (const RequisitePanelDefinition& panel : _requisitePanels) {
    if (panel._type == type) return panel;
  }
  throw ArgumentError("There is no panel for a tab.");
}

Ref<SceneObject> FashionDesignerUi::FindRequisitePanelElement(Shared<FashionDesignerTab> tab) const {
  return FindRequisitePanel(tab->GetDefinition()->GetRequisitePanelType())._element;
}

Ref<Transform> FashionDesignerUi::FindRequisitePanelContent(FashionDesignerRootPanelType type) const {
  return FindRequisitePanel(type)._content;
}

REGISTER(FashionDesignerUi::RequisitePanelDefinition)
REGISTER(FashionDesignerUi, &FashionDesignerUi::EnterTransitionToFirstClothingTemplateTab)

}  // namespace Corvane::World
