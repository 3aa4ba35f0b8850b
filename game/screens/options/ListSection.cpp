/*
 * Holds where a section lies in its list and tells whether a scroll view shows it.
 */
#include "game/screens/options/ListSection.h"

#include "engine/ui/lists/ScrollView.h"
#include "game/presentation/widgets/UiUtils.h"

namespace Corvane::World {

void ListSection::SetDisplayRangeData(float minY, float maxY, int minDataIndex) {
  _minY = minY;
  _maxY = maxY;
  _minDataIndex = minDataIndex;
}

bool ListSection::IsInView(Ref<ScrollView> scrollRect) const {
  // Without the first test, an empty section, say from 300 to 300, might count.
  return _minY != _maxY && UiUtils::CheckOverlaps(scrollRect, _minY, _maxY);
}

}  // namespace Corvane::World
