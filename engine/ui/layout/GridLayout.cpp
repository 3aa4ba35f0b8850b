/*
 * Measures and places equal cells in rows, one axis at a time. Both steps get the column count
 * from CountColumns, which without a fixed count depends on the room across, so the width must be
 * settled before the height.
 */
#include "engine/ui/layout/GridLayout.h"

#include <algorithm>

#include "engine/math/Math.h"

namespace Engine {

LayoutSize GridLayout::Measure(Axis axis) {
  const int cells = static_cast<int>(ListChildren().size());
  const int columns = CountColumns(cells);
  const float padding = PaddingAlong(GetPadding(), axis);
  // With a free column count, the least is a single column and the preferred width has all cells
  // in one row.
  if (axis == Axis::Horizontal && _columns <= 0) return {padding + _cellSize.x, padding + GetLength(cells, axis)};

  // Rows are rounded up: 7 cells in 3 columns make (7 + 2) / 3 = 3.
  const float length = padding + GetLength(axis == Axis::Horizontal ? columns : (cells + columns - 1) / columns, axis);
  return {length, length};
}

void GridLayout::Arrange(Axis axis) {
  const std::vector<Ref<RectTransform>> children = ListChildren();
  const int cells = static_cast<int>(children.size());
  const int columns = CountColumns(cells);
  const auto lineOf = [&](int cell) { return axis == Axis::Horizontal ? cell % columns : cell / columns; };

  const int lines = axis == Axis::Horizontal ? std::min(cells, columns) : lineOf(cells - 1) + 1;
  const float start = GetStartOf(GetLength(lines, axis), axis);
  const float step = Along(_cellSize + _spacing, axis);
  for (int cell = 0; cell < cells; ++cell) {
    children[cell]->PlaceAlong(axis, start + step * static_cast<float>(lineOf(cell)), Along(_cellSize, axis));
  }
}

int GridLayout::CountColumns(int cells) const {
  if (_columns > 0) return _columns;
  constexpr float Tolerance = 0.01f;  // a row that fits exactly must not lose a cell to rounding
  // The last cell needs no spacing after it, so the room is lent one: cells of 100 with 10 between
  // them fit 3 times into 320, as 330 / 110. At least one column results, which keeps the
  // divisions by it valid.
  const int fitting = FloorToInt((GetRoom(Axis::Horizontal) + _spacing.x + Tolerance) / (_cellSize.x + _spacing.x));
  return std::max(1, std::min(fitting, cells));
}

float GridLayout::GetLength(int cells, Axis axis) const {
  return cells > 0 ? Along(_cellSize + _spacing, axis) * static_cast<float>(cells) - Along(_spacing, axis) : 0;
}

REGISTER(GridLayout)

}  // namespace Engine
