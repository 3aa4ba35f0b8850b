#pragma once

#include "engine/core/List.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Engine {
class ScrollView;
}

namespace Corvane::World {

/// A section of a tab: where it lies in the tab's list, and what in it is new to the player.
class ListSection {
 public:
  // From the top of the list's content downwards; equal for a section without cells.
  float GetMinY() const { return _minY; }
  float GetMaxY() const { return _maxY; }
  /// That of its separator, or of its first row where it has none.
  int GetMinDataIndex() const { return _minDataIndex; }
  void SetDisplayRangeData(float minY, float maxY, int minDataIndex);
  bool IsInView(Ref<ScrollView> scrollRect) const;

  List<Text> GetOptionDefinitionIdsWithNotificationBadges() const { return _optionDefinitionIdsWithNotificationBadges; }

 private:
  float _minY = 0;
  float _maxY = 0;
  int _minDataIndex = 0;
  List<Text> _optionDefinitionIdsWithNotificationBadges;
};

}  // namespace Corvane::World
