/*
 * Shows a long list with few cells by reusing those that leave the view. ReloadData asks the
 * source for count and sizes, MeasureCells turns them into spans and sizes the content, and
 * ShowVisibleCells compares the view with the active range. Cells outside it are put away to wait;
 * for each new index ShowCell asks the source, which comes back through GetCellView for a cell.
 * Positions count from the list's beginning and are mirrored into the ScrollView's offsets when
 * the list runs from the right.
 */
#include "engine/ui/lists/RecyclingList.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "engine/ui/lists/ScrollView.h"

namespace Engine {

Ref<ScrollView> RecyclingList::GetScrollView() const { return RequireComponent<ScrollView>(); }

Axis RecyclingList::GetAxis() const {
  return GetScrollView()->Scrolls(Axis::Vertical) ? Axis::Vertical : Axis::Horizontal;
}

void RecyclingList::SetPadding(Padding padding) {
  _padding = padding;
  MeasureCells();
}

void RecyclingList::ReloadData(float normalizedPosition) {
  ForgetData();

  std::vector<float> sizes;
  const int count = _source ? _source->GetNumberOfCells(this) : 0;
  for (int index = 0; index < count; ++index) sizes.push_back(_source->GetCellViewSize(this, index));
  // Stored in one go: while the source is being asked, the list counts as empty, and nobody meets
  // half of the sizes.
  _sizes = std::move(sizes);
  MeasureCells();
  ScrollTo(Clamp01(normalizedPosition) * GetScrollRange());
}

void RecyclingList::ClearAll() {
  ForgetData();
  // ForgetData has just put the active cells here, so this destroys them too.
  for (const Ref<CellView>& cell : std::exchange(_waitingCells, {})) {
    if (cell) Destroy(cell->GetOwner());
  }
  MeasureCells();
}

void RecyclingList::RefreshActiveCellViews() {
  for (int index = _activeRange.First; index < _activeRange.End; ++index) {
    if (const Ref<CellView> cell = FindCellView(index)) cell->RefreshCellView();
  }
}

Ref<CellView> RecyclingList::GetCellView(Ref<CellView> original) {
  if (!_indexBeingFilled) throw InvalidOperationError("A list gives out cells only while it asks its source for one.");

  const ObjectId kind = original->GetObjectId();
  // A listener may have destroyed a cell as it was put away, and the search below looks into the
  // waiting cells.
  std::erase(_waitingCells, nullptr);
  const auto waiting =
      std::ranges::find(_waitingCells, kind, [](const Ref<CellView>& cell) { return cell->_original; });
  Ref<CellView> cell;
  if (waiting != _waitingCells.end()) {
    cell = *waiting;
    _waitingCells.erase(waiting);
  } else {
    cell = InstantiateAsleep(original, GetScrollView()->GetContent());
    cell->_original = kind;
  }

  // Noted here, so that the cell is put away in its time even if the source fails over it.
  _activeCells[*_indexBeingFilled] = cell;
  cell->_dataIndex = *_indexBeingFilled;
  cell->_isShown = true;
  PlaceCell(*cell);
  const Ref<SceneObject> object = cell->GetOwner();
  // Index and place are set by now, so whatever runs on activation finds them. It may also destroy
  // the object, hence the check below.
  object->SetActive(true);
  if (object) object->Wake();
  return cell;
}

Ref<CellView> RecyclingList::FindCellView(int dataIndex) const {
  const auto found = _activeCells.find(dataIndex);
  return found != _activeCells.end() ? found->second : nullptr;
}

float RecyclingList::GetScrollPositionOf(int dataIndex) const {
  return GetNumberOfCells() > 0 ? _spans.GetStart(std::clamp(dataIndex, 0, GetNumberOfCells() - 1)) : 0;
}

float RecyclingList::GetScrollPosition() const {
  const float offset = Along(GetScrollView()->GetOffset(), GetAxis());
  // From the right, the list begins where the offset is greatest: with a range of 500, offset 500
  // is position 0.
  return RunsFromRight() ? GetScrollRange() - offset : offset;
}

void RecyclingList::SetScrollPosition(float position) {
  StopJump();
  ScrollTo(position);
}

float RecyclingList::GetScrollRange() const { return Along(GetScrollView()->GetRange(), GetAxis()); }

float RecyclingList::GetNormalizedScrollPosition() const {
  return InverseLerp(0, GetScrollRange(), GetScrollPosition());
}

void RecyclingList::Arrange(Axis axis) {
  // Waits for the second pass, when the widths are done, so that cells are not chosen by a
  // half-settled view.
  if (axis == Axis::Vertical) ShowVisibleCells();
}

void RecyclingList::Created() {
  // Drags and coasting reach the cells through OnScrolled. A jump moves the content without
  // raising OnGrabbed, so it does not stop itself.
  _scrolled = GetScrollView()->OnScrolled.Add(this, &RecyclingList::ShowVisibleCells);
  _grabbed = GetScrollView()->OnGrabbed.Add(this, &RecyclingList::StopJump);
}

// The sizes go first, so that a listener or a source that scrolls or settles the layout brings no old cell back.
void RecyclingList::ForgetData() {
  StopJump();
  _sizes.clear();
  _spans = {};
  PutAwayCellsOutside({});
}

void RecyclingList::MeasureCells() {
  const Axis axis = GetAxis();
  _spans = CellSpans(_sizes, PaddingBefore(_padding, axis), _spacing, PaddingAfter(_padding, axis));

  RectTransform& content = *GetScrollView()->GetContent();
  // Read before the content changes, since it is derived from the content's rectangle. Placing the
  // content at minus this value keeps the view where it was.
  const float position = GetScrollPosition();
  // A content shorter than the view rests on the side of its pivot, so a short list stays at its
  // beginning.
  content.SetPivot({RunsFromRight() ? 1 : 0, 1});
  content.StretchAlong(Across(axis));
  PlaceAlong(content, -position, _spans.GetLength());
  for (const auto& [index, cell] : _activeCells) {
    if (cell && index < GetNumberOfCells()) PlaceCell(*cell);
  }
}

void RecyclingList::PlaceAlong(RectTransform& rect, float start, float size) const {
  rect.PlaceAlong(GetAxis(), start, size);
  if (!RunsFromRight()) return;

  const Vector2 position = rect.GetAnchoredPosition();
  rect.SetAnchors({1, rect.GetAnchorMin().y}, {1, rect.GetAnchorMax().y});
  // Counted from the parent's right edge: a start of 100, a size of 50 and a pivot of 0.5 give
  // -125, so the rectangle covers -150 to -100.
  rect.SetAnchoredPosition({-start - size * (1 - rect.GetPivot().x), position.y});
}

void RecyclingList::PlaceCell(const CellView& cell) const {
  cell.GetRectTransform()->StretchAlong(Across(GetAxis()), _padding);
  PlaceAlong(*cell.GetRectTransform(), _spans.GetStart(cell._dataIndex), _sizes[cell._dataIndex]);
}

// Sources, cells and listeners may scroll, reload or destroy the list from within. The layout of the same frame makes
// up for what is left out then.
void RecyclingList::ShowVisibleCells() {
  if (_isChangingCells || !IsAlive()) return;

  const float position = GetScrollPosition();
  const CellRange visible =
      _spans.Between(position, position + Along(GetScrollView()->GetViewport()->GetSize(), GetAxis()));
  if (visible == _activeRange) return;

  _isChangingCells = true;
  PutAwayCellsOutside(visible);
  for (int index = visible.First; IsAlive() && _activeRange.Contains(index); ++index) {
    if (!_activeCells.contains(index)) Barrier([&] { ShowCell(index); });
  }
  _indexBeingFilled.reset();
  _isChangingCells = false;
}

void RecyclingList::ShowCell(int dataIndex) {
  // The entry stays even if the source gives no cell, so that it is not asked again while the
  // index remains in range.
  _activeCells[dataIndex] = nullptr;
  _indexBeingFilled = dataIndex;
  const Ref<CellView> cell = _source ? _source->GetCellView(this, dataIndex) : nullptr;
  if (cell) OnCellVisibilityChanged.Raise(cell);
}

void RecyclingList::PutAwayCellsOutside(CellRange kept) {
  _activeRange = kept;
  // Without an index GetCellView throws, so a source that reloads from within cannot go on to take
  // a cell for the old data.
  _indexBeingFilled.reset();
  // Cells leave the map before anyone is told, so a listener that changes the list does not
  // disturb the walk over it.
  std::vector<Ref<CellView>> leaving;
  std::erase_if(_activeCells, [&](const auto& entry) {
    if (!kept.Contains(entry.first)) leaving.push_back(entry.second);
    return !kept.Contains(entry.first);
  });

  for (const Ref<CellView>& cell : leaving) {
    if (!cell) continue;
    cell->_isShown = false;
    OnCellVisibilityChanged.RaiseThrough(Barrier, cell);
    if (cell) cell->GetOwner()->SetActive(false);
    _waitingCells.push_back(cell);
  }
}

void RecyclingList::ScrollTo(float position) {
  GetScrollView()->SetOffset(GetAxis(), RunsFromRight() ? GetScrollRange() - position : position);
  // SetOffset raises OnScrolled just when the content moves. After a reload it may stand still and
  // yet need cells.
  ShowVisibleCells();
}

REGISTER(CellView)
REGISTER(RecyclingList, &RecyclingList::ReloadData, &RecyclingList::StopJump)

}  // namespace Engine
