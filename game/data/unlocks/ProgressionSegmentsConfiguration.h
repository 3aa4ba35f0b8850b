#pragma once

#include "engine/assets/Asset.h"
#include "game/data/unlocks/LockedScenesAndIaps.h"

namespace Corvane::World {

class WorldIapPack;

/// A step of progression: what it keeps locked, and what leads to it.
struct ProgressionSegment : Record {
  LockedScenesAndIaps _lockedScenesAndIaps;

  // Counted within the segment before. Any one that is above 0 is enough.
  int _additionalSessionsPlayed = 0;
  int _additionalSceneVisits = 0;
  int _additionalDaysSinceFirstOpen = 0;
  int _additionalIapsPurchased = 0;

  ReadOnlyList<Text> GetLockedIaps() const { return _lockedScenesAndIaps.GetLockedIaps(); }
  ReadOnlyList<Text> GetLockedScenes() const { return _lockedScenesAndIaps.GetLockedScenes(); }

  FIELDS(Record, _lockedScenesAndIaps, _additionalSessionsPlayed, _additionalSceneVisits, _additionalDaysSinceFirstOpen,
         _additionalIapsPurchased)
};

/// The steps of the slow test group, B, and of the fast one, C. Other players have none.
class ProgressionSegmentsConfiguration : public Asset {
 public:
  /// When a player of the slow group has bought enough to get everything at once. Any one is enough.
  struct WhaleConditions : Record {
    int _shortTimeIapsCount = 0;
    int64_t _shortTimeMinutes = 0;
    int _lifetimeIapsCount = 0;
    List<Ref<WorldIapPack>> _iapsForValueLimitCalculation;  // to have spent what these cost together

    FIELDS(Record, _shortTimeIapsCount, _shortTimeMinutes, _lifetimeIapsCount, _iapsForValueLimitCalculation)
  };

  List<Shared<ProgressionSegment>> _groupB;
  int _groupBCharacterSelectorSegmentIndex = 0;  // from this segment on, the selector's building is shown
  WhaleConditions _whaleConditions;
  List<Shared<ProgressionSegment>> _groupC;
  int _groupCCharacterSelectorSegmentIndex = 0;

  FIELDS(Asset, _groupB, _groupBCharacterSelectorSegmentIndex, _whaleConditions, _groupC,
         _groupCCharacterSelectorSegmentIndex)
};

}  // namespace Corvane::World
