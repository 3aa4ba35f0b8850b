#pragma once

#include "engine/ui/layout/LayoutGroup.h"

namespace Engine {

/// Puts its children into cells of one size, row by row.
class GridLayout : public LayoutGroup {
 public:
  void SetCellSize(Vector2 size) { _cellSize = size; }
  Vector2 GetSpacing() const { return _spacing; }
  void SetSpacing(Vector2 spacing) { _spacing = spacing; }
  /// 0 is as many as fit.
  int GetColumns() const { return _columns; }
  void SetColumns(int columns) { _columns = columns; }

  LayoutSize Measure(Axis axis) override;
  void Arrange(Axis axis) override;

 private:
  int CountColumns(int cells) const;
  /// Of so many cells side by side, with the spacing between them.
  float GetLength(int cells, Axis axis) const;

  Vector2 _cellSize{100};
  Vector2 _spacing;
  int _columns = 0;

  FIELDS(LayoutGroup, _cellSize, _spacing, _columns)
};

}  // namespace Engine
