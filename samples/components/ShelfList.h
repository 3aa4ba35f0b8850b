#pragma once

#include "engine/ui/lists/RecyclingList.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Label;
class Sprite;
}  // namespace Engine

namespace Corvane::Showroom {

/// What one row shows, and where it was left. It outlasts the cell that shows it.
struct Shelf {
  int Number = 0;  // from 1
  List<Ref<Sprite>> Things;
  float ScrollPosition = 0;
};

/// A cell of the long list, and the source of a short one of its own.
class ShelfRow : public CellView, public ICellSource {
 public:
  void Show(Shared<Shelf> shelf);

  int GetNumberOfCells(Ref<RecyclingList>) override { return _shelf->Things.Count(); }
  float GetCellViewSize(Ref<RecyclingList>, int) override { return _tile->GetRect().Width; }
  Ref<CellView> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 protected:
  void Disabled() override;

 private:
  Ref<Label> _number;
  Ref<RecyclingList> _list;
  Ref<CellView> _tile;

  Shared<Shelf> _shelf;

  FIELDS(CellView, _number, _list, _tile)
};

/// Fills the list on its object with shelves, and a heading before every ten.
class ShelfList : public Component, public ICellSource {
 public:
  /// Brings the shelf of that number to the middle, and reports how the jump ended.
  void JumpToRow(int number);

  int GetNumberOfCells(Ref<RecyclingList>) override { return ToDataIndex(_rowCount) + 1; }
  float GetCellViewSize(Ref<RecyclingList> list, int dataIndex) override;
  Ref<CellView> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 protected:
  void Started() override;

 private:
  static constexpr int RowsInGroup = 10;

  static int ToDataIndex(int number) { return number + (number - 1) / RowsInGroup; }
  static bool IsHeading(int dataIndex) { return dataIndex % (RowsInGroup + 1) == 0; }
  Shared<Shelf> GetShelf(int number);

  int _rowCount = 0;
  List<Ref<Sprite>> _things;
  Ref<ShelfRow> _row;
  Ref<CellView> _heading;
  Ref<Label> _report;

  std::map<int, Shared<Shelf>> _shelves;  // those that have been seen, by number

  FIELDS(Component, _rowCount, _things, _row, _heading, _report)
};

}  // namespace Corvane::Showroom
