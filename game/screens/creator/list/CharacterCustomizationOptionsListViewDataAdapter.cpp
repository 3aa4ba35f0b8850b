/*
 * Turns an options tab into a flat sequence of cells: rows of options, separators and IAP blocks.
 * ListCells is the one place that fixes their order, and the count, the sizes, the cell views and
 * the sections' display ranges are derived from it, so they agree as long as the tab doesn't
 * change in between. The sequence is built anew for each query and not cached. Cell heights
 * likewise come from one function, which serves both the scroller and the ranges.
 */
#include "game/screens/creator/list/CharacterCustomizationOptionsListViewDataAdapter.h"

#include "engine/assets/AssetReference.h"
#include "engine/core/Format.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/lists/CellView.h"
#include "engine/ui/lists/RecyclingList.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/presentation/widgets/ListView.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/creator/CharacterCustomizationStateUtils.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/list/CharacterCustomizationCells.h"
#include "game/screens/creator/list/CharacterCustomizationListView.h"
#include "game/screens/creator/list/OptionButton.h"
#include "game/screens/creator/store/CharacterCustomizationIapBlockElement.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

// The layout

int CharacterCustomizationOptionsListViewDataAdapter::GetRowCount(Shared<DisplayableGroup> group,
                                                                  Ref<CharacterCustomizationUiResources> uiResources) {
  // At least one column, so that the division below can't be by zero.
  const int columns = std::max(1, uiResources->GetOptionsRow()->GetColumnCount());
  // Rounds up, so a part-filled last row counts: 7 cells in 3 columns give (7 + 2) / 3 = 3 rows,
  // and 0 cells give 0.
  return (group->GetCellCount() + columns - 1) / columns;
}

auto CharacterCustomizationOptionsListViewDataAdapter::ListCells(Shared<CharacterCustomizationOptionsTab> tab,
                                                                 Ref<CharacterCustomizationUiResources> uiResources)
    -> std::vector<Cell> {
  std::vector<Cell> cells;
  for (const auto group : tab->GetGroups()) {
    // A hidden or empty group has no rows, and then gets no separator either.
    const int rows = group->IsShown() ? GetRowCount(group, uiResources) : 0;
    if (rows > 0 && !cells.empty()) {
      // The last cell is a row at this point, so it has a group to compare with. The separator
      // carries the group that follows it. Groups A1 and A2 of one subcategory and B1 of the next
      // give: rows of A1, group separator, rows of A2, subcategory separator, rows of B1.
      const bool isSameSection = cells.back().Group->GetSubcategory() == group->GetSubcategory();
      cells.push_back({isSameSection ? Cell::GroupSeparator : Cell::SubcategorySeparator, group});
    }
    for (int row = 0; row < rows; ++row) cells.push_back({Cell::Row, group, row});
  }

  // This separator has no group, which later tells it from a subcategory's. It is left out when no
  // option cells come before it.
  if (!cells.empty() && !tab->GetIapBlocks().IsEmpty()) cells.push_back({Cell::IapSectionSeparator});
  for (const auto block : tab->GetIapBlocks()) cells.push_back({.Kind = Cell::IapBlock, .Block = block});
  return cells;
}

float CharacterCustomizationOptionsListViewDataAdapter::GetHeight(const Cell& cell,
                                                                  Ref<CharacterCustomizationUiResources> uiResources) {
  switch (cell.Kind) {
    case Cell::Row:
      // A row is as high as one option button; the row's own template isn't asked.
      return uiResources->GetOptionButton()->GetHeight();
    case Cell::GroupSeparator:
      return uiResources->GetRecolorableContentsSeparator()->GetHeight();
    case Cell::SubcategorySeparator:
    case Cell::IapSectionSeparator:
      return uiResources->GetContentsSeparatorWithIcon()->GetHeight();
    case Cell::IapBlock:
      return uiResources->GetIapBlockElement()->GetHeight(cell.Block, uiResources);
  }
  return 0;
}

void CharacterCustomizationOptionsListViewDataAdapter::SetDisplayRangeDataForTab(
    Shared<CharacterCustomizationOptionsTab> tab, Ref<CharacterCustomizationUiResources> uiResources,
    Ref<CharacterCustomizationListView> listView) {
  const std::vector<Cell> cells = ListCells(tab, uiResources);
  const int count = static_cast<int>(cells.size());
  const float spacing = listView->GetScroller()->GetSpacing();

  // The scroller itself has that padding only while such a tab is shown.
  float y = listView->GetOptionsListPadding().w;
  int next = 0;
  bool isFirst = true;
  for (const auto subcategory : tab->GetSubcategories()) {
    if (!subcategory->IsAvailable()) continue;

    const int first = next;
    // The first available subcategory starts at 0 and so takes in the list's padding. The later
    // ones start where their own separator does.
    const float minY = std::exchange(isFirst, false) ? 0 : y;
    // A subcategory's separator carries the group after it, so it counts towards the section it
    // introduces. The walk never goes back, so the subcategories must come in the same order as
    // their groups. Cells without a group, those of the IAP section, end it.
    for (; next < count && cells[next].Group && cells[next].Group->GetSubcategory() == subcategory; ++next) {
      y += GetHeight(cells[next], uiResources) + spacing;
    }
    // The range stops 1 short of the spacing after its last cell. With padding 10, spacing 5 and
    // two rows of 100, y becomes 220, the range is 0 to 214, and the next section starts at 220. A
    // section without cells gets an empty range.
    subcategory->SetDisplayRangeData(minY, next == first ? minY : y - spacing - 1, first);
  }

  if (!CharacterCustomizationStateUtils::GetOptionsTabIapBlocksEnabled()) {
    return tab->SetIapSectionDisplayRangeData(0, 0, 0);
  }
  float maxY = y;
  // What no subcategory has claimed belongs to the IAP section, whose first cell is therefore
  // next.
  for (int i = next; i < count; ++i) maxY += GetHeight(cells[i], uiResources);
  tab->SetIapSectionDisplayRangeData(y, maxY, next);
}

// The cells

Shared<CharacterCustomizationOptionsTab> CharacterCustomizationOptionsListViewDataAdapter::GetTab(
    Ref<ListView> listView) {
  return Of(listView)->GetTab<CharacterCustomizationOptionsTab>();
}

auto CharacterCustomizationOptionsListViewDataAdapter::RetrieveValueForDataIndex(Ref<ListView> listView, int dataIndex)
    -> Cell {
  // Built from the tab as it is now, so an index kept from before a change of its groups can mean
  // another cell or be out of range.
  const std::vector<Cell> cells = ListCells(GetTab(listView), Of(listView)->GetUiResources());
  if (dataIndex < 0 || dataIndex >= std::ssize(cells)) {
    throw OutOfRangeError(Format("Could not find value for data index {0}!", dataIndex));
  }
  return cells[dataIndex];
}

int CharacterCustomizationOptionsListViewDataAdapter::GetNumberOfCells(Ref<ListView> listView, Ref<RecyclingList>) {
  return static_cast<int>(ListCells(GetTab(listView), Of(listView)->GetUiResources()).size());
}

float CharacterCustomizationOptionsListViewDataAdapter::GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList>,
                                                                        int dataIndex) {
  return GetHeight(RetrieveValueForDataIndex(listView, dataIndex), Of(listView)->GetUiResources());
}

Ref<CellView> CharacterCustomizationOptionsListViewDataAdapter::GetCellView(Ref<ListView> listView,
                                                                            Ref<RecyclingList> scroller,
                                                                            int dataIndex) {
  const Cell cell = RetrieveValueForDataIndex(listView, dataIndex);
  const Ref<CharacterCustomizationListView> list = Of(listView);
  const auto resources = list->GetUiResources();
  const auto tab = GetTab(listView);

  switch (cell.Kind) {
    case Cell::Row: {
      const auto row = ScrollerExtensions::GetCellView(scroller, resources->GetOptionsRow());
      // A reused row may have shown another group, so it is initialized on each request.
      row->Initialize(resources, list->GetState(), tab, cell.Group, cell.RowIndex);
      return row;
    }
    case Cell::GroupSeparator: {
      const auto separator = ScrollerExtensions::GetCellView(scroller, resources->GetRecolorableContentsSeparator());
      separator->Initialize(tab->GetUiTheme()->GetGradientColor());
      return separator;
    }
    case Cell::SubcategorySeparator:
    case Cell::IapSectionSeparator: {
      // The group, not the kind, picks the icon: a subcategory's separator has one, while the IAP
      // section's falls back to the tab's theme.
      const AssetReference icon = cell.Group ? cell.Group->GetSubcategory()->GetDefinition()->GetIconReference()
                                             : tab->GetUiTheme()->GetIapSectionIconReference();
      const auto separator = ScrollerExtensions::GetCellView(scroller, resources->GetContentsSeparatorWithIcon());
      separator->Initialize(AssetLoaderExtensions::LoadSafe<Sprite>(list->GetAssetLoader(), icon));
      return separator;
    }
    case Cell::IapBlock: {
      const auto element = ScrollerExtensions::GetCellView(scroller, resources->GetIapBlockElement());
      element->Initialize(list->GetIapPackUiResources(), resources, tab->GetUiTheme(), list->GetState(), cell.Block);
      // Reported whenever the scroller asks for this cell, so a block that is scrolled away and
      // back can be reported more than once.
      tab->HandleIapBlockDisplayed(cell.Block);
      return element;
    }
  }
  return nullptr;
}

// What the list tells

void CharacterCustomizationOptionsListViewDataAdapter::SetUp(Ref<ListView> listView) {
  const Ref<CharacterCustomizationListView> list = Of(listView);
  // SetDisplayRangeDataForTab starts from this same padding. If the two differed, the sections'
  // ranges would be shifted against the cells on screen.
  list->SetPadding(list->GetOptionsListPadding());
  UiUtils::MoveVerticalFalloffOffscreen(list->GetRectMask(), false, false);
  list->ApplyTheme(GetTab(listView)->GetUiTheme());
}

void CharacterCustomizationOptionsListViewDataAdapter::HandleScrollViewPositionChanged(Ref<ListView> listView,
                                                                                       Vector2 normalizedPosition) {
  TabbedListViewDataAdapter::HandleScrollViewPositionChanged(listView, normalizedPosition);

  const auto tab = GetTab(listView);
  const bool isAtBottom = normalizedPosition.y <= 0;
  // Compared with the flag from the previous call, so the tab is told on arrival and not again
  // while the list rests there. The flag must be updated afterwards, or the arrival would go
  // unnoticed. Scrolling away clears it, and the next arrival counts anew.
  if (isAtBottom && !tab->HasScrolledToTheBottom()) tab->HandleHasScrolledToTheBottom();
  tab->SetHasScrolledToTheBottom(isAtBottom);
}

}  // namespace Corvane::World
