/*
 * Flattens a category into the cell indices a recycling list works with, and turns an index back
 * into a row or a separator. Counts, sizes and views each look the category up again through the
 * tab and walk its sections afresh, so no layout is cached here. When the options change, the list
 * has to reload, or it would go on using indices that no longer fit. The ranges stored in the
 * sections come from the same walk and the same heights, which keeps them in step with the cells.
 */
#include "game/screens/builder/BuilderOptionsListViewDataAdapter.h"

#include "engine/core/Format.h"
#include "engine/graphics/Sprite.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/screens/builder/BuilderListView.h"
#include "game/screens/builder/BuilderOptionsRow.h"
#include "game/screens/builder/BuilderOptionsTab.h"
#include "game/screens/builder/BuilderUiResources.h"
#include "game/screens/builder/BuilderUtils.h"
#include "game/screens/builder/Displayables.h"

namespace Corvane::World {

// The layout

int BuilderOptionsListViewDataAdapter::GetRowCount(const Shared<Builder::DisplayableSubcategory>& subcategory) {
  // At least one column, so that the division can't be by zero. The result is rounded up: 7
  // options in 3 columns give (7 + 2) / 3 = 3 rows, and no options give 0.
  const int columns = std::max(1, subcategory->GetDefinition()->GetColumnCount());
  return (subcategory->GetOptions().Count() + columns - 1) / columns;
}

int BuilderOptionsListViewDataAdapter::CountCells(const Shared<Builder::DisplayableCategory>& category) {
  int count = 0;
  for (const auto subcategory : category->GetSubcategories()) {
    // A separator is counted only if an earlier section has already added cells. Sections of 2, 0
    // and 3 rows give 2 + 0 + (3 + 1) = 6 cells.
    const int rows = GetRowCount(subcategory);
    if (rows > 0) count += rows + (count > 0);
  }
  return count;
}

auto BuilderOptionsListViewDataAdapter::FindCell(const Shared<Builder::DisplayableCategory>& category, int dataIndex)
    -> Cell {
  int begin = 0;
  for (const auto subcategory : category->GetSubcategories()) {
    const int rows = GetRowCount(subcategory);
    if (rows == 0) continue;

    // While begin is 0, no section with rows has come before, so this one has no separator. With
    // sections of 2, 0 and 3 rows, the third has its separator at index 2 and its rows at 3 to 5,
    // and index 6 throws. This has to follow the same rule as CountCells.
    const int firstRow = begin == 0 ? 0 : begin + 1;
    if (dataIndex >= begin && dataIndex < firstRow + rows) {
      return {subcategory, dataIndex < firstRow ? SeparatorIndex : dataIndex - firstRow};
    }
    begin = firstRow + rows;
  }
  throw OutOfRangeError(Format("Could not find value for index {0}!", dataIndex));
}

/// Above the first row of a section, but not at the top of the list.
static float GetRoomAbove(int dataIndex, int subcategoryRowIndex, const LayoutData& layout) {
  return subcategoryRowIndex == 0 && dataIndex > 0 ? layout.GetPadderHeight() : 0;
}

float BuilderOptionsListViewDataAdapter::GetHeight(const Cell& cell, int dataIndex, int cellCount,
                                                   Ref<BuilderUiResources> uiResources, Ref<BuilderListView> listView) {
  if (cell.RowIndex == SeparatorIndex) return uiResources->GetOptionsSeparatorWithIcon()->GetHeight();

  const LayoutData layout = BuilderUtils::GetOptionRowLayout(cell.Subcategory->GetDefinition(), uiResources, listView);
  // With items 100 high and a padder of 8, a section's first row in mid-list takes 116, a later
  // row 108, and a row that is the list's only cell 100.
  const float roomBelow = dataIndex < cellCount - 1 ? layout.GetPadderHeight() : 0;
  return GetRoomAbove(dataIndex, cell.RowIndex, layout) + layout.GetItemHeight() + roomBelow;
}

void BuilderOptionsListViewDataAdapter::SetDisplayRangeDataForCategory(Shared<Builder::DisplayableCategory> category,
                                                                       Ref<BuilderUiResources> uiResources,
                                                                       Ref<BuilderListView> builderListView) {
  const int count = CountCells(category);
  const float spacing = builderListView->GetScroller()->GetSpacing();
  float y = builderListView->GetOptionsListPadding().w;  // its top
  int dataIndex = 0;
  while (dataIndex < count) {
    const Cell first = FindCell(category, dataIndex);
    // Each pass starts on the first cell of a section, its separator or else its row 0, so this is
    // one past the section's last row.
    const int end = dataIndex + GetRowCount(first.Subcategory) + (first.RowIndex == SeparatorIndex);
    // The first section also covers the padding above it.
    const float minY = dataIndex == 0 ? 0 : y;
    const int minDataIndex = dataIndex;
    for (; dataIndex < end; ++dataIndex) {
      y += GetHeight(FindCell(category, dataIndex), dataIndex, count, uiResources, builderListView) + spacing;
    }
    // The spacing after the last cell belongs to no section. With a top padding of 10, a spacing
    // of 5 and two cells of 100, y ends at 220: the first section gets 0 to 214, and the next
    // starts at 220.
    first.Subcategory->SetDisplayRangeData(minY, y - spacing - 1, minDataIndex);
  }
}

// Cells

Shared<BuilderOptionsTab> BuilderOptionsListViewDataAdapter::GetTab(Ref<ListView> listView) {
  return listView.Cast<BuilderListView>()->GetTab<BuilderOptionsTab>();
}

int BuilderOptionsListViewDataAdapter::GetNumberOfCells(Ref<ListView> listView, Ref<RecyclingList>) {
  return CountCells(GetTab(listView)->GetCategory());
}

float BuilderOptionsListViewDataAdapter::GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList>, int dataIndex) {
  const auto list = listView.Cast<BuilderListView>();
  const auto category = GetTab(listView)->GetCategory();
  return GetHeight(FindCell(category, dataIndex), dataIndex, CountCells(category), list->GetUiResources(), list);
}

Ref<CellView> BuilderOptionsListViewDataAdapter::GetCellView(Ref<ListView> listView, Ref<RecyclingList> scroller,
                                                             int dataIndex) {
  const auto list = listView.Cast<BuilderListView>();
  const auto resources = list->GetUiResources();
  const Cell cell = FindCell(GetTab(listView)->GetCategory(), dataIndex);
  const Ref<BuilderSubcategory> definition = cell.Subcategory->GetDefinition();

  if (cell.RowIndex == SeparatorIndex) {
    const auto separator = ScrollerExtensions::GetCellView(scroller, resources->GetOptionsSeparatorWithIcon());
    separator->Initialize(
        AssetLoaderExtensions::LoadSafe<Sprite>(list->GetAssetLoader(), definition->GetIconReference()),
        list->GetAvailableOptionsRowWidth());
    return separator;
  }

  const LayoutData layout = BuilderUtils::GetOptionRowLayout(definition, resources, list);
  const auto row = ScrollerExtensions::GetCellView(scroller, resources->GetOptionsRow());
  // The room above is the one GetHeight added to the cell's size, so the content starts where that
  // size expects it. The room below needs no handling, as it is just left empty.
  row->Initialize(list, cell.Subcategory, layout, cell.RowIndex, GetRoomAbove(dataIndex, cell.RowIndex, layout));
  return row;
}

// What the list tells

void BuilderOptionsListViewDataAdapter::SetUp(Ref<ListView> listView) {
  const auto list = listView.Cast<BuilderListView>();
  // SetDisplayRangeDataForCategory starts from this same padding; with a different one, the stored
  // ranges would be shifted against the cells.
  list->SetPadding(list->GetOptionsListPadding());
  list->ApplyTheme(GetTab(listView)->GetUiTheme());
}

}  // namespace Corvane::World
