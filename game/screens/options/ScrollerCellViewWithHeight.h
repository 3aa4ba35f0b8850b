#pragma once

#include "engine/ui/lists/CellView.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A cell whose template says how high it is.
class ScrollerCellViewWithHeight : public CellView {
 public:
  float GetHeight() const { return _height; }

 private:
  float _height = 0;

  FIELDS(CellView, _height)
};

}  // namespace Corvane::World
