/*
 * Shows the tabs of a panel in one list, with the current tab as its data source. The adapter
 * passes the list's events on to that tab's section buttons, if it has them, and keeps the scroll
 * position in the tab, from where it is read again. A press on a section button sets the override
 * first and then starts the glide.
 */
#include "game/screens/options/TabbedListView.h"

#include "engine/graphics/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectMask.h"
#include "game/platform/assets/AssetLoadThrottler.h"
#include "game/presentation/widgets/ScrollRectExtended.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/options/SectionButton.h"

namespace Corvane::World {

void TabbedListView::InitializeInternal(Ref<Camera> uiCamera, Shared<AssetLoadThrottler> throttler) {
  _uiCamera = uiCamera;
  _throttler = std::move(throttler);
  ListView::InitializeInternal();
}

Shared<ListTab> TabbedListView::GetTab() const {
  // The cast wants exactly this type: a pointer to a derived tab stored as such would throw
  // std::bad_any_cast. ShowTab's parameter sees to the conversion.
  return GetDataSource().has_value() ? std::any_cast<Shared<ListTab>>(GetDataSource()) : nullptr;
}

void TabbedListView::ScrollToSection(Ref<SectionButton> button) {
  // A second press during a glide would light a button to which the list isn't heading.
  if (IsSmoothScrolling()) return;
  // Comes before the scroll, so that the first change of position already finds the override. The
  // tab must have section buttons.
  GetTab()->GetSectionButtons()->HandleButtonClicked(button);
  ScrollTo(button->GetDataIndex());
}

void TabbedListView::SetScrollShadowColor(Color color) {
  _topScrollShadowImage->SetColor(color);
  _bottomScrollShadowImage->SetColor(color);
}

void TabbedListView::HandleScrollViewPositionChanged() {
  bool top = false, bottom = false;
  UiUtils::GetShouldShowVerticalScrollShadows(GetScrollRect(), top, bottom);
  _topScrollShadowObject->SetActive(top);
  _bottomScrollShadowObject->SetActive(bottom);
}

static Ref<SectionButtonGroup> GetSectionButtons(Ref<ListView> listView) {
  return listView.Cast<TabbedListView>()->GetTab()->GetSectionButtons();
}

void TabbedListViewDataAdapter::StoreNormalizedScrollPosition(Ref<ListView> listView) {
  const float position = listView->GetScroller()->GetNormalizedScrollPosition();
  listView.Cast<TabbedListView>()->GetTab()->SetNormalizedScrollPosition(position);
}

float TabbedListViewDataAdapter::GetNormalizedScrollPosition(Ref<ListView> listView) {
  return listView.Cast<TabbedListView>()->GetTab()->GetNormalizedScrollPosition();
}

void TabbedListViewDataAdapter::HandleScrollerDataReloaded(Ref<ListView> listView) {
  // Asks for the button directly, so unlike scrolling, a reload goes by the position even while an
  // override stands.
  if (const auto buttons = GetSectionButtons(listView))
    buttons->ActivateFirstOverlappedButton(listView->GetScrollRect());
}

void TabbedListViewDataAdapter::HandleScrollViewPositionChanged(Ref<ListView> listView, Vector2) {
  if (const auto buttons = GetSectionButtons(listView)) {
    buttons->HandleOptionsListViewPositionChanged(listView->GetScrollRect());
  }
}

void TabbedListViewDataAdapter::HandleSmoothScrollingAborted(Ref<ListView> listView) {
  // An aborted glide must clear the override too, or the pressed button would stay lit wherever
  // the list is scrolled next.
  if (const auto buttons = GetSectionButtons(listView)) buttons->HandleOptionsListViewSmoothScrollingAborted();
}

void TabbedListViewDataAdapter::HandleSmoothScrollingCompleted(Ref<ListView> listView) {
  if (const auto buttons = GetSectionButtons(listView)) buttons->HandleOptionsListViewSmoothScrollingCompleted();
}

void TabbedListViewDataAdapter::TearDown(Ref<ListView> listView) {
  // The order matters: once the glide has been ended, the position stored is the one where the
  // list came to rest. Both steps need the old tab to be the data source still.
  listView->AbortScroll();
  StoreNormalizedScrollPosition(listView);
}

REGISTER(TabbedListView)

}  // namespace Corvane::World
