#pragma once

#include <vector>

#include "game/screens/creator/list/CharacterCustomizationListView.h"

namespace Corvane::World {

class CharacterCustomizationOptionsTab;
class DisplayableGroup;
class DisplayableIapBlock;

/// Lays an options tab out: rows of buttons, a separator between two groups, and packs at the end.
class CharacterCustomizationOptionsListViewDataAdapter : public TabbedListViewDataAdapter {
 public:
  /// Tells each subcategory, and the section of packs, where it lies. A separator belongs to what follows it.
  static void SetDisplayRangeDataForTab(Shared<CharacterCustomizationOptionsTab> tab,
                                        Ref<CharacterCustomizationUiResources> uiResources,
                                        Ref<CharacterCustomizationListView> listView);
  static int GetRowCount(Shared<DisplayableGroup> group, Ref<CharacterCustomizationUiResources> uiResources);

  void SetUp(Ref<ListView> listView) override;
  int GetNumberOfCells(Ref<ListView> listView, Ref<RecyclingList> scroller) override;
  float GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) override;
  Ref<CellView> GetCellView(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) override;
  void HandleScrollViewPositionChanged(Ref<ListView> listView, Vector2 normalizedPosition) override;

 private:
  struct Cell {
    enum { Row, GroupSeparator, SubcategorySeparator, IapSectionSeparator, IapBlock } Kind;
    Shared<DisplayableGroup> Group;  // of a row, or below a separator
    int RowIndex = 0;
    Shared<DisplayableIapBlock> Block;
  };

  static Ref<CharacterCustomizationListView> Of(Ref<ListView> listView) {
    return listView.Cast<CharacterCustomizationListView>();
  }
  static Shared<CharacterCustomizationOptionsTab> GetTab(Ref<ListView> listView);
  /// The one walk from which count, sizes, views and ranges all come.
  static std::vector<Cell> ListCells(Shared<CharacterCustomizationOptionsTab> tab,
                                     Ref<CharacterCustomizationUiResources> uiResources);
  static Cell RetrieveValueForDataIndex(Ref<ListView> listView, int dataIndex);
  static float GetHeight(const Cell& cell, Ref<CharacterCustomizationUiResources> uiResources);
};

}  // namespace Corvane::World
