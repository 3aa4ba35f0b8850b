#include "engine/ui/lists/CellSpans.h"

#include <algorithm>

namespace Engine {

CellSpans::CellSpans(const std::vector<float>& sizes, float paddingBefore, float spacing, float paddingAfter) {
  float next = paddingBefore;
  for (float size : sizes) {
    _starts.push_back(next);
    _ends.push_back(next + std::max(0.0f, size));
    // Cells may overlap, but none begins before the one ahead of it: the search relies on their order.
    next = std::max(next, _ends.back() + spacing);
  }
  _length = (sizes.empty() ? paddingBefore : _ends.back()) + paddingAfter;
}

CellRange CellSpans::Between(float from, float to) const {
  const int first = static_cast<int>(std::upper_bound(_ends.begin(), _ends.end(), from) - _ends.begin());
  const int end = static_cast<int>(std::lower_bound(_starts.begin(), _starts.end(), to) - _starts.begin());
  return {first, std::max(first, end)};
}

}  // namespace Engine
