#pragma once

#include "engine/scene/Component.h"

namespace Engine {

/// Sorts all that is drawn at and below its object as one, at its own layer and order. Among themselves they keep
/// theirs. Of nested groups the outermost counts.
class SortingGroup : public Component {
 public:
  SortingGroup();

  int GetSortingLayer() const { return _sortingLayer; }
  int GetSortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int sortingOrder) { _sortingOrder = sortingOrder; }

  /// For the engine: those that are enabled on an active object.
  static List<Ref<SortingGroup>> GetAll();

 private:
  int _sortingLayer = 0;
  int _sortingOrder = 0;

  FIELDS(Component, _sortingLayer, _sortingOrder)
};

}  // namespace Engine
