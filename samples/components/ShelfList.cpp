/*
 * Fills a long recycled list in which headings and shelves share one run of data indices, and each
 * shelf is a row with a short list of its own. What a shelf holds and how far it was scrolled is
 * kept by number outside the cells, so a cell can turn to another shelf and the first still comes
 * back as it was left.
 */
#include "samples/components/ShelfList.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Corvane::Showroom {

void ShelfRow::Show(Shared<Shelf> shelf) {
  _shelf = shelf;
  GetOwner()->SetName(Format("Row{0}", shelf->Number));
  _number->SetText(Format("{0}", shelf->Number));
  _list->SetSource(this);
  _list->ReloadData();
  _list->SetScrollPosition(shelf->ScrollPosition);
}

Ref<CellView> ShelfRow::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  const Ref<CellView> tile = list->GetCellView(_tile);
  tile->GetOwner()->SetName(Format("Thing{0}", dataIndex + 1));
  tile->GetTransform()->Find("Face")->RequireComponent<Image>()->SetSprite(_shelf->Things[dataIndex]);
  return tile;
}

void ShelfRow::Disabled() {
  // Has to happen before the next Show, which replaces _shelf. A cell that has shown nothing yet
  // has no shelf to write to.
  if (_shelf && _list) _shelf->ScrollPosition = _list->GetScrollPosition();
}

void ShelfList::JumpToRow(int number) {
  const auto report = [label = _report, number](JumpEnd end) {
    label->SetText(Format(end == JumpEnd::Arrived ? "Arrived at {0}" : "Stopped before {0}", number));
  };
  RequireComponent<RecyclingList>()->JumpToDataIndex(
      ToDataIndex(number), {.ViewOffset = 0.5f, .CellOffset = 0.5f, .Seconds = 1, .OnEnded = report});
}

float ShelfList::GetCellViewSize(Ref<RecyclingList>, int dataIndex) {
  return IsHeading(dataIndex) ? _heading->GetRect().Height : _row->GetRect().Height;
}

Ref<CellView> ShelfList::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  // Takes off the headings so far. Index 12 gives 12 - 12 / 11 = 11, the shelf's number; the
  // heading at index 11 gives 10 and so reads "11 to 20".
  const int rowsSoFar = dataIndex - dataIndex / (RowsInGroup + 1);
  if (IsHeading(dataIndex)) {
    const Ref<CellView> heading = list->GetCellView(_heading);
    heading->GetComponentInChildren<Label>()->SetText(Format("{0} to {1}", rowsSoFar + 1, rowsSoFar + RowsInGroup));
    return heading;
  }

  const Ref<ShelfRow> row = list->GetCellView(_row).Cast<ShelfRow>();
  row->Show(GetShelf(rowsSoFar));
  return row;
}

void ShelfList::Started() {
  const Ref<RecyclingList> list = RequireComponent<RecyclingList>();
  list->SetSource(this);
  list->ReloadData();
}

Shared<Shelf> ShelfList::GetShelf(int number) {
  // A reference into the map, so that the assignment below also stores the new shelf.
  Shared<Shelf>& shelf = _shelves[number];
  if (shelf) return shelf;

  shelf = MakeShared<Shelf>(Shelf{number, _things.Clone()});
  // Each shelf begins further on, so that neighbours look unlike.
  auto& things = shelf->Things.Items();
  // With 10 things, shelf 3 begins at (3 - 1) * 7 % 10 = 4. An empty list would divide by zero.
  if (!things.empty()) std::rotate(things.begin(), things.begin() + (number - 1) * 7 % things.size(), things.end());
  return shelf;
}

REGISTER(ShelfRow)
REGISTER(ShelfList, &ShelfList::JumpToRow)

}  // namespace Corvane::Showroom
