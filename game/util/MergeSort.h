#pragma once

#include <algorithm>
#include <vector>

#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Sorts by a comparison that answers below, at or above zero. Items that tie keep their order, and a comparison that
/// contradicts itself only gives an odd one: unlike std::sort, this never leaves the list. `spare` is its working room.
template <class T, class Comparison>
void MergeSort(std::vector<T>& items, std::vector<T>& spare, Comparison compare) {
  const size_t count = items.size();
  for (size_t width = 1; width < count; width *= 2) {
    spare.clear();
    for (size_t begin = 0; begin < count; begin += 2 * width) {
      const size_t middle = std::min(begin + width, count);
      const size_t end = std::min(middle + width, count);
      for (size_t left = begin, right = middle; left < middle || right < end;) {
        const bool takesLeft = right == end || (left < middle && compare(items[left], items[right]) <= 0);
        spare.push_back(std::move(items[takesLeft ? left++ : right++]));
      }
    }
    items.swap(spare);
  }
}

template <class T, class Comparison>
void MergeSort(std::vector<T>& items, Comparison compare) {
  std::vector<T> spare;
  MergeSort(items, spare, compare);
}

}  // namespace Corvane::World
