/*
 * Compares props by keys that hold all that the rules need, so that a sort reads each prop once
 * and not at every comparison. MakeKey gathers a key, and Compare puts two of them through the
 * rules in turn. Sort orders pointers to the keys and then writes the props back, while the public
 * comparisons build two keys for a single answer. Sort works in static buffers, so a surface's
 * comparison must not call it, nor may two threads.
 */
#include "game/Gameplay/rendering/PropSorter.h"

#include <limits>

#include "engine/math/Math.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/util/CollectionExtensions.h"
#include "game/util/MergeSort.h"

namespace Corvane::World {

/// What the rules ask of a prop, worked out once for a whole sort.
struct PropSorter::Key {
  Ref<PropComponent> Prop;
  Ref<PropParent> Surface;
  Ref<PropParentsCustomSortPriority> Priorities;  // of the prop that it rests on
  bool IsOnSnapPoint = false;
  int Height = 0;  // hundredths of a unit
  int64_t LastMove = std::numeric_limits<int64_t>::min();
};

namespace {

template <class Number>
int CompareSortNumbers(Number first, Number second) {
  // Gives -1, 0 or 1 without a subtraction, which would overflow for the extreme values of
  // LastMove.
  return first < second ? -1 : first > second;
}

// Cutting off the rest makes near heights tie: 1.234 and 1.238 both become 123.
int ToSortHeight(float y) { return TruncateToInt(y * 100); }

}  // namespace

PropSorter::Key PropSorter::MakeKeyOnSurface(Ref<PropComponent> prop, Ref<PropParent> surface, const Key& neighbour) {
  Key key = {prop, surface, neighbour.Priorities, neighbour.IsOnSnapPoint};
  // An empty neighbour will do as well: it matches only a prop without a surface, for which no
  // priorities and no snap point are right.
  if (key.Surface != neighbour.Surface) {
    key.Priorities = key.Surface ? key.Surface->GetProp()->GetTag<PropParentsCustomSortPriority>() : nullptr;
    key.IsOnSnapPoint = key.Surface.As<SnapPoint>() != nullptr;
  }
  return key;
}

PropSorter::Key PropSorter::MakeKey(Ref<PropComponent> prop, const Key& neighbour) {
  Key key = MakeKeyOnSurface(prop, prop->GetParentSurface(), neighbour);
  key.Height = ToSortHeight(prop->GetPositionY());
  if (const Ref<MovableComponent> movable = prop->GetMovableComponent()) {
    key.LastMove = movable->GetLastPositionChange().GetTicks();
  }
  return key;
}

void PropSorter::Sort(List<Ref<PropComponent>>& props) {
  if (props.Count() < 2) return;

  static std::vector<Key> keys;
  static std::vector<const Key*> order, spare;
  keys.clear();
  order.clear();
  for (Ref<PropComponent> prop : props) keys.push_back(MakeKey(prop, keys.empty() ? Key() : keys.back()));
  // Only now, when the keys are complete, since push_back may move them and leave earlier pointers
  // dangling.
  for (const Key& key : keys) order.push_back(&key);

  MergeSort(order, spare, [](const Key* first, const Key* second) { return Compare(*first, *second); });
  // The keys hold their own references, so the list can be overwritten in place.
  for (int i = 0; i < props.Count(); ++i) props.Set(i, order[i]->Prop);
}

int PropSorter::CompositeSort(Ref<PropComponent> first, Ref<PropComponent> second) {
  return Compare(MakeKey(first, {}), MakeKey(second, {}));
}

bool PropSorter::IsBehindNewcomer(Ref<PropComponent> resting, Ref<PropParent> surface, float height) {
  // A surface's own comparison can't be asked before the newcomer rests there.
  if (resting->GetParentSurface() == surface && surface->GetCustomSortingOrderComparison()) return true;

  // The key can do without a prop: only a surface's own comparison reads it, and that case has
  // returned above.
  Key newcomer = MakeKeyOnSurface(nullptr, surface, {});
  newcomer.Height = ToSortHeight(height);
  // The latest possible move puts the newcomer in front of whatever ties with it in height.
  newcomer.LastMove = std::numeric_limits<int64_t>::max();
  return Compare(MakeKey(resting, newcomer), newcomer) <= 0;
}

int PropSorter::Compare(const Key& first, const Key& second) {
  // A surface's own comparison is final even when it answers 0, as the optional then still holds a
  // value. A tie in height goes on to the last move.
  if (const std::optional<int> order = TrySortBySharedParentSurfaceComparison(first, second)) return *order;
  if (const std::optional<int> order = TrySortBySharedParentPropComparison(first, second)) return *order;
  if (const int order = CompareHeights(first, second)) return order;
  return CompareSortNumbers(first.LastMove, second.LastMove);
}

std::optional<int> PropSorter::TrySortBySharedParentSurfaceComparison(const Key& first, const Key& second) {
  if (!first.Surface || first.Surface != second.Surface) return std::nullopt;
  const PropParent::Comparison& comparison = first.Surface->GetCustomSortingOrderComparison();
  if (!comparison) return std::nullopt;
  return comparison(first.Prop, second.Prop);
}

std::optional<int> PropSorter::TrySortBySharedParentPropComparison(const Key& first, const Key& second) {
  if (!first.Priorities || first.Priorities != second.Priorities) return std::nullopt;
  return first.Priorities->TryCompareByPriority(first.Surface, second.Surface);
}

int PropSorter::CompareHeights(const Key& first, const Key& second) {
  // This tie can close a circle. Let A at height 3 and C at 1 share a snap point, with A moved
  // last, and B lie elsewhere at 2: A is behind B, B behind C, and C behind A.
  if (first.IsOnSnapPoint && first.Surface == second.Surface) return 0;
  // Swapped, so that the higher is behind: for 300 and 120 it compares 120 with 300 and gives -1.
  return CompareSortNumbers(second.Height, first.Height);
}

int PropSorter::SortByYPositionDescending(Ref<PropComponent> first, Ref<PropComponent> second) {
  // Compares the two tests for null: an empty first against a set second is 1 against 0, which
  // puts the empty one last. Two empty ones tie.
  if (!first || !second) return CompareSortNumbers(!first, !second);
  return CompareHeights(MakeKey(first, {}), MakeKey(second, {}));
}

int PropSorter::SortByYPositionDescending(Ref<SurfaceRelativeRendererSortOrderComponent> first,
                                          Ref<SurfaceRelativeRendererSortOrderComponent> second) {
  if (!first || !second) return CompareSortNumbers(!first, !second);
  return CompareSortNumbers(ToSortHeight(second->GetSurfacePositionY()), ToSortHeight(first->GetSurfacePositionY()));
}

int PropSorter::SortByLastPositionChangeAscending(Ref<PropComponent> first, Ref<PropComponent> second) {
  return CompareSortNumbers(MakeKey(first, {}).LastMove, MakeKey(second, {}).LastMove);
}

std::optional<int> PropParentsCustomSortPriority::TryCompareByPriority(Ref<PropParent> first,
                                                                       Ref<PropParent> second) const {
  const int firstIndex = CollectionExtensions::IndexOf(_parentPriorityOrder, first);
  const int secondIndex = CollectionExtensions::IndexOf(_parentPriorityOrder, second);
  if (firstIndex < 0 || secondIndex < 0 || firstIndex == secondIndex) return std::nullopt;
  // Swapped, so that the earlier surface is in front: indices 0 and 2 compare as 2 with 0 and give
  // 1.
  return CompareSortNumbers(secondIndex, firstIndex);
}

REGISTER(PropParentsCustomSortPriority)

}  // namespace Corvane::World
