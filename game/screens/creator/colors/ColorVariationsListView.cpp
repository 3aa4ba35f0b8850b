/*
 * Fills a recycling list with a button for each colour variation of the panel's last recolourable
 * option, and passes the player's choice on to that option's tab. The list stores no option of its
 * own: counts, colours and the active index are read through the panel when they are needed, so
 * Initialize has to come before any other call. A tap goes from the button to the list, then to
 * the tab and the event's listeners, and ends in a refresh of the buttons. Two flags hold back
 * that refresh until HandleDirty, which reloads the cells when the data has changed and otherwise
 * just refreshes the active ones.
 */
#include "game/screens/creator/colors/ColorVariationsListView.h"

#include "engine/ui/Image.h"
#include "engine/ui/lists/CellView.h"
#include "engine/ui/lists/RecyclingList.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/ListView.h"
#include "game/presentation/widgets/ScrollRectExtended.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/colors/ColorVariationsPanel.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

void ColorVariationsListView::Initialize(Ref<ColorVariationsPanel> panel) {
  _panel = panel;
  _scrolled = _scrollRect->OnValueChanged.Add(this, [this](Vector2) { UpdateScrollShadowsVisibility(); });
  _scroller->SetSource(this);
  // Both flags stay set until the first HandleDirty, which therefore does a full reload.
  MarkDataDirty();
}

int ColorVariationsListView::GetNumberOfCells(Ref<RecyclingList>) {
  const Shared<DisplayableOption> option = _panel->GetLastRecolorableOption();
  // Until an option with colours has been shown, the list is simply empty.
  if (!option) return 0;

  const Ref<ColorVariationSet> set = option->GetDefinition()->GetColorVariationSet();
  // The panel stores just those options whose definition has a variation set, so getting here
  // means that this rule was broken elsewhere.
  if (!set) {
    throw InvalidOperationError(
        "An attempt has been made to retrieve the number of color choices for a non-recolorable option " +
        option->GetDefinition()->GetName() + "!");
  }
  return set->GetVariations().Count();
}

Ref<ColorVariationButton> ColorVariationsListView::GetButtonPrefab() const {
  return _panel->GetState()->GetUiResources()->GetColorVariationButton();
}

float ColorVariationsListView::GetCellViewSize(Ref<RecyclingList>, int) { return GetButtonPrefab()->GetHeight(); }

Ref<CellView> ColorVariationsListView::GetCellView(Ref<RecyclingList> scroller, int dataIndex) {
  const Ref<ColorVariationButton> button = ScrollerExtensions::GetCellView(scroller, GetButtonPrefab());
  button->Initialize(this, dataIndex);
  return button;
}

void ColorVariationsListView::HandleVariationButtonClicked(Ref<ColorVariationButton> button) {
  HandleVariationSelected(button->GetVariationIndex());
}

void ColorVariationsListView::HandleVariationSelected(int newIndex) {
  const Shared<DisplayableOption> option = _panel->GetLastRecolorableOption();
  const Shared<DisplayableGroup> group = option->GetGroup();
  // A tap on the active colour changes nothing, unless the group has an override. Then no button
  // counts as active, so with index 2 stored, a tap on button 2 must still go through.
  if (newIndex == option->GetActiveColorVariationIndex() && !group->GetOverrideColorVariationSet()) return;

  const auto tab = group->GetSubcategory()->GetOptionsTab();
  const bool markDirty = tab->GetIsActive();
  tab->SetColorVariationData(group, option, nullptr, newIndex, markDirty);
  tab->HandleColorVariationDataChanged(option, newIndex, markDirty);
  // The flag is set before the listeners run and acted on after them. If a listener has already
  // called HandleDirty, the flags are clear and the call below does nothing.
  MarkDirty();
  OnColorVariationDataChanged.Raise(option, newIndex);
  HandleDirty();
}

void ColorVariationsListView::HandleOptionChanged() {
  // Another option can have another number of colours, so the cells must be reloaded, not just
  // refreshed. The shadows come last because they depend on the new content.
  MarkDataDirty();
  HandleDirty();
  UpdateScrollShadowsVisibility();
}

void ColorVariationsListView::HandleDirty() {
  if (!_isDirty) return;
  // MarkDataDirty sets both flags, so a reload also passes the test above, and one reload covers a
  // pending refresh.
  _dataDirty ? _scroller->ReloadData() : _scroller->RefreshActiveCellViews();
  _isDirty = _dataDirty = false;
}

void ColorVariationsListView::UpdateScrollShadowsVisibility() {
  bool top = false, bottom = false;
  UiUtils::GetShouldShowVerticalScrollShadows(_scrollRect, top, bottom);
  _panel->SetScrollShadowsVisibility(top, bottom);
}

void ColorVariationsListView::SetInteractable(bool interactable) { _scrollRect->SetInteractable(interactable); }

// Connected once per button, not in Initialize, which runs again when the list hands the button
// out for another index. HandleClicked passes on the button itself, and the list then reads its
// current index.
void ColorVariationButton::Created() { _clicked = _button->OnClicked.Add(this, &ColorVariationButton::HandleClicked); }

void ColorVariationButton::Initialize(Ref<ColorVariationsListView> listView, int variationIndex) {
  _listView = listView;
  _variationIndex = variationIndex;

  const Shared<DisplayableOption> option = listView->GetPanel()->GetLastRecolorableOption();
  const auto theme = option->GetDefinition()->GetGroup()->GetSubcategory()->GetCategory()->GetTabUiTheme();
  if (theme->DefinesColorVariationsPanelColors()) {
    _activeStateBackgroundFill->SetColor(theme->GetActiveColorVariationButtonBackgroundFillColor());
  }
  const Shared<ColorVariation> variation =
      option->GetDefinition()->GetColorVariationSet()->GetVariations()[variationIndex];
  GetOwner()->SetName(variation->GetDisplayName().ToString());
  _fill->SetColor(variation->GetDisplayColor());
  // The state is set without animation, since a reused button may have stood for another colour a
  // moment ago. RefreshCellView animates instead, as there the button keeps its colour and just
  // the choice has moved.
  _animatedStateManager->SetActiveState(GetIsActive(option), false, true);
}

bool ColorVariationButton::GetIsActive(Shared<DisplayableOption> option) const {
  const Shared<DisplayableGroup> group = option->GetGroup();
  // An option without a group counts as having no override, so the index alone decides.
  return !(group && group->GetOverrideColorVariationSet()) && option->GetActiveColorVariationIndex() == _variationIndex;
}

void ColorVariationButton::RefreshCellView() {
  _animatedStateManager->SetActiveState(GetIsActive(_listView->GetPanel()->GetLastRecolorableOption()), true);
}

void ColorVariationButton::HandleClicked() {
  if (_listView->GetPanel()->GetAnimatedStateManager()->GetIsActive()) _listView->HandleVariationButtonClicked(this);
}

REGISTER(ColorVariationsListView)
REGISTER(ColorVariationButton)

}  // namespace Corvane::World
