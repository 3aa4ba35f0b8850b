#pragma once

#include "game/screens/options/TabbedListView.h"

namespace Corvane::World {

namespace Builder {
class DisplayableCategory;
class DisplayableSubcategory;
}  // namespace Builder

class BuilderListView;
class BuilderOptionsTab;
class BuilderUiResources;

/// Lays a category out: the rows of each section, with a separator before each but the first. Sections without options
/// have no cells.
class BuilderOptionsListViewDataAdapter : public TabbedListViewDataAdapter {
 public:
  /// Tells each section where it lies in the list. A separator belongs to the section below it.
  static void SetDisplayRangeDataForCategory(Shared<Builder::DisplayableCategory> category,
                                             Ref<BuilderUiResources> uiResources, Ref<BuilderListView> builderListView);
  static int GetRowCount(const Shared<Builder::DisplayableSubcategory>& subcategory);

  void SetUp(Ref<ListView> listView) override;
  int GetNumberOfCells(Ref<ListView> listView, Ref<RecyclingList> scroller) override;
  float GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) override;
  Ref<CellView> GetCellView(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) override;

 private:
  struct Cell {
    Shared<Builder::DisplayableSubcategory> Subcategory;
    int RowIndex = 0;  // in its section; SeparatorIndex for the separator above it
  };
  static constexpr int SeparatorIndex = -1;

  static int CountCells(const Shared<Builder::DisplayableCategory>& category);
  /// The one walk from which sizes, views and ranges all come. Throws OutOfRangeError.
  static Cell FindCell(const Shared<Builder::DisplayableCategory>& category, int dataIndex);
  static float GetHeight(const Cell& cell, int dataIndex, int cellCount, Ref<BuilderUiResources> uiResources,
                         Ref<BuilderListView> listView);
  static Shared<BuilderOptionsTab> GetTab(Ref<ListView> listView);
};

}  // namespace Corvane::World
