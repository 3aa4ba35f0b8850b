/*
 * Fills a row of an options tab with buttons, and refreshes them later. Initialize stores the
 * group and row index, then goes through the columns from left to right and turns each column into
 * a cell number of the group. That cell gets a regular option, the none option, or a hidden button
 * if it lies past the group's end. The row can be initialized again for another group or index,
 * and then works with the buttons it already has.
 */
#include "game/screens/creator/list/CharacterCustomizationCells.h"

#include "engine/scene/Template.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/list/CharacterCustomizationListView.h"
#include "game/screens/creator/list/OptionButton.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

void CharacterCustomizationOptionsRow::Initialize(Ref<CharacterCustomizationUiResources> uiResources,
                                                  Ref<CharacterCustomizationState> state,
                                                  Shared<CharacterCustomizationOptionsTab> tab,
                                                  Shared<DisplayableGroup> group, int rowIndex) {
  _uiResources = uiResources;
  _group = group;
  _rowIndex = rowIndex;
  for (int column = 0; column < _columnCount; ++column) InitializeOptionAtIndex(column, state, tab);
}

void CharacterCustomizationOptionsRow::InitializeOptionAtIndex(int column, Ref<CharacterCustomizationState> state,
                                                               Shared<CharacterCustomizationOptionsTab> tab) {
  // Columns come in rising order, so a missing button is due exactly when the column equals the
  // count. On later calls the existing buttons are used again.
  if (column == _optionButtons.Count()) {
    _optionButtons.Add(Instantiate(_uiResources->GetOptionButton(), _optionButtonContent));
  }
  const Ref<OptionButton> button = _optionButtons[column];
  // With 3 columns, row 2 and column 1 give cell 7. A group of 7 cells ends at cell 6, so that
  // button is hidden.
  const int cell = _rowIndex * _columnCount + column;
  if (cell >= _group->GetCellCount()) return button->Hide();

  // Shown first: a thumbnail gives its pictures back when it is switched off, not when it never was on.
  button->Show();
  const auto throttler = state->GetListView()->GetThrottler();
  // A cell within the group that has no option is the place of the none choice.
  if (const Shared<DisplayableOption> option = _group->FindOptionInCell(cell)) {
    button->InitializeRegularOption(_uiResources, this, state, tab, option, cell, throttler);
  } else {
    button->InitializeNoneOption(_uiResources, this, _uiResources->GetDefaultNoneOptionIcon(),
                                 _group->GetDefinition()->GetCustomNoneOptionIconReference(), state, tab, throttler);
  }
}

void CharacterCustomizationOptionsRow::RefreshCellView() {
  for (const Ref<OptionButton> button : _optionButtons) {
    // Hidden buttons are skipped: they may never have been initialized, or may still hold an
    // option from the row's earlier use.
    if (button->IsVisible()) button->RefreshCellView();
  }
}

REGISTER(CharacterCustomizationRecolorableContentsSeparator)
REGISTER(CharacterCustomizationContentsSeparatorWithIcon)
REGISTER(CharacterCustomizationOptionsRow)

}  // namespace Corvane::World
