#pragma once

#include <optional>

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Which of two props is drawn behind the other: below zero the first, above zero the second. The rules together are
/// no strict order, so never hand them to std::sort.
class PropSorter {
 public:
  /// From back to front, by CompositeSort. Props that tie keep their order.
  static void Sort(List<Ref<PropComponent>>& props);

  /// The first that decides: their surface's own comparison, their parent's priorities, height, the last move.
  static int CompositeSort(Ref<PropComponent> first, Ref<PropComponent> second);
  /// Whether `resting` is drawn behind a prop that would just come down on that surface, at that height of the world.
  static bool IsBehindNewcomer(Ref<PropComponent> resting, Ref<PropParent> surface, float height);
  /// The higher one is behind; within a hundredth of a unit, or on one snap point, they tie. None goes last.
  static int SortByYPositionDescending(Ref<PropComponent> first, Ref<PropComponent> second);
  static int SortByYPositionDescending(Ref<SurfaceRelativeRendererSortOrderComponent> first,
                                       Ref<SurfaceRelativeRendererSortOrderComponent> second);
  /// What never moves is behind, what was moved last in front.
  static int SortByLastPositionChangeAscending(Ref<PropComponent> first, Ref<PropComponent> second);
  static int SortByLastPositionChangeDescending(Ref<PropComponent> first, Ref<PropComponent> second) {
    return SortByLastPositionChangeAscending(second, first);
  }

 private:
  struct Key;

  /// What depends on the surface alone is taken over from a neighbour on the same one.
  static Key MakeKey(Ref<PropComponent> prop, const Key& neighbour);
  static Key MakeKeyOnSurface(Ref<PropComponent> prop, Ref<PropParent> surface, const Key& neighbour);
  static int Compare(const Key& first, const Key& second);
  static std::optional<int> TrySortBySharedParentSurfaceComparison(const Key& first, const Key& second);
  static std::optional<int> TrySortBySharedParentPropComparison(const Key& first, const Key& second);
  static int CompareHeights(const Key& first, const Key& second);
};

/// Orders the children of a prop by their surfaces before their heights: those of an earlier surface are in front.
class PropParentsCustomSortPriority : public PropTag {
 public:
  /// Nothing when the two are the same, or one is not listed.
  std::optional<int> TryCompareByPriority(Ref<PropParent> first, Ref<PropParent> second) const;

 private:
  List<Ref<PropParent>> _parentPriorityOrder;

  FIELDS(PropTag, _parentPriorityOrder)
};

}  // namespace Corvane::World
