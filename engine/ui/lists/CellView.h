#pragma once

#include "engine/ui/UiComponent.h"

namespace Engine {

/// The root of a cell of a RecyclingList. It shows one piece of data after another, and is switched off in between.
class CellView : public UiComponent {
 public:
  /// Of the data that it shows, or showed last.
  int GetDataIndex() const { return _dataIndex; }
  /// False while it waits to be used again.
  bool IsShown() const { return _isShown; }

  /// The data is the same, but may look different now.
  virtual void RefreshCellView() {}

 private:
  friend class RecyclingList;

  int _dataIndex = -1;
  bool _isShown = false;
  ObjectId _original;  // what it is a copy of

  FIELDS(UiComponent)
};

}  // namespace Engine
