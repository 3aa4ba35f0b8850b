/*
 * Draws a page into the menu's scene objects and passes input on. Render notes the scroll offset
 * of the page being left, has DrawElements replace the header texts and the views, then restores
 * the offset of the new page. Update gives each view its turn in the frame and turns the Escape
 * key into the close event.
 */
#include "game/devmenu/framework/DeveloperMenuUiComponent.h"

#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/devmenu/framework/DeveloperMenuElementUiComponent.h"
#include "game/devmenu/framework/DeveloperMenuUiElementSettings.h"

namespace Corvane::DeveloperMenu {

Ref<DeveloperMenuElementUiComponent> DeveloperMenuUiElementCollection::GetElementViewTemplate(
    const Shared<DeveloperMenuElement>& element) const {
  // typeid of a reference to a polymorphic object gives the object's own class, so an element of a
  // derived class is not matched by the view of its base.
  const DeveloperMenuElement& wanted = *element;
  for (const Ref<DeveloperMenuElementUiComponent> view : _elements) {
    if (view->GetDomainType() == typeid(wanted)) return view;
  }
  // DrawElements instantiates the result as it is, so each element class that a page adds needs a
  // template in the collection.
  return nullptr;
}

void DeveloperMenuNavigationHeaderUiComponent::Refresh(const Shared<DeveloperMenuPage>& page) {
  const Shared<DeveloperMenuPage> parent = page->GetParent();
  _pageTitleText->SetText(page->GetName());
  if (parent) _previousPageTitleText->SetText(parent->GetName());
  // Without a parent the old title stays in the text, but the button is switched off.
  _previousPageButton->SetActive(bool(parent));

  const Ref<DeveloperMenuUiElementSettings> colors = GetMenuColors();
  for (const Ref<Label> title : {_pageTitleText, _previousPageTitleText}) title->SetColor(colors->GetTextColor());
  for (const Ref<Image> icon : {_previousPageIcon, _settingsIcon, _exitIcon}) icon->SetColor(colors->GetIconColor());
}

void DeveloperMenuScrollPositionAdjusterComponent::OnPageOpen(const Shared<DeveloperMenuPage>& page) {
  // Must run while the old views are still in place, as the offset belongs to the page being left.
  // The id is empty only before the first page.
  if (!_currentPageId.empty()) _scrollPositionMap.Set(_currentPageId, _scrollRect->GetOffset().y);
  _currentPageId = page->GetId();
}

void DeveloperMenuScrollPositionAdjusterComponent::RestorePosition() {
  _scrollRect->StopMovement();
  // The content's size follows from the views just made, so the layout has to be settled before an
  // offset can be applied to it.
  Layout::Settle(_scrollRect->GetContent());
  _scrollRect->SetOffset(Axis::Vertical, _scrollPositionMap.GetOrDefault(_currentPageId));
}

void DeveloperMenuSettingsUiComponent::SetOpacity(float opacity) { _canvasGroup->SetAlpha(opacity); }

void DeveloperMenuUiComponent::Render(const Shared<DeveloperMenuPage>& page) {
  _developerMenuScrollPositionAdjusterComponent->OnPageOpen(page);
  _bodyBackground->SetColor(GetMenuColors()->GetCanvasColor());
  _headerBackground->SetColor(GetMenuColors()->GetCanvasColor());
  DrawElements(page);
  _developerMenuScrollPositionAdjusterComponent->RestorePosition();
  // Later rebuilds of the shown page go straight to DrawElements, without saving or restoring the
  // scroll offset.
  _rebuilt = page->OnRebuild.Add(this, &DeveloperMenuUiComponent::DrawElements);
}

void DeveloperMenuUiComponent::DrawElements(const Shared<DeveloperMenuPage>& page) {
  _navigationHeaderUiComponent->Refresh(page);
  for (const Ref<DeveloperMenuElementUiComponent> view : _elements) DestroyNow(view->GetOwner());
  _elements.Clear();
  for (const Shared<DeveloperMenuElement> element : page->GetElements()) {
    const Ref<DeveloperMenuElementUiComponent> view =
        Instantiate(_collection->GetElementViewTemplate(element), _content);
    _elements.Add(view);
    view->OnBind(element);
  }
}

void DeveloperMenuUiComponent::Update() {
  // A page may be drawn anew by what an element does when it is bound.
  for (const Ref<DeveloperMenuElementUiComponent> view : _elements.Clone()) {
    // The loop runs over a copy because a redraw empties _elements, and the check passes over
    // views that the redraw has destroyed.
    if (view) view->OnUpdate();
  }
  // Screens hear the key go down, and take no notice while the menu is shown.
  if (Input::KeyCameUp(Key::Escape)) OnCloseButtonPressedCallback.Raise();
}

REGISTER(DeveloperMenuUiElementCollection)
REGISTER(DeveloperMenuNavigationHeaderUiComponent)
REGISTER(DeveloperMenuScrollPositionAdjusterComponent)
REGISTER(DeveloperMenuSettingsUiComponent)
REGISTER(DeveloperMenuUiComponent, &DeveloperMenuUiComponent::OnCloseButtonPressed,
         &DeveloperMenuUiComponent::OnPreviousPageButtonPressed, &DeveloperMenuUiComponent::OnSettingsButtonPressed)

}  // namespace Corvane::DeveloperMenu
