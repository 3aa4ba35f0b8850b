#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class WorldIapPack;
struct ProgressionSegment;

/// Reveals maps and packs segment by segment, to the players of the slow and the fast test group. It only hides, and
/// nothing while the subscription lasts: what may be used is the inventory's matter. All its state is in the saved
/// ProgressionData.
class ProgressionManager : public SharedObject {
 public:
  using Segments = List<Shared<ProgressionSegment>>;

  ProgressionManager();

  void SceneVisited();
  void OnNewSession();
  /// Counts only when the store knows the price.
  void IapPurchased(Ref<WorldIapPack> worldIapPack);

  /// Every condition of the next segment that holds advances by one.
  void CheckIncreaseIndexConditions();
  void IncreaseIndex();
  /// For good.
  void UnlockAll();
  /// A player of the slow group who has bought enough gets everything.
  void CheckWhaleConditions();

  /// Absent for a player of neither group.
  Segments GetApplicableSegments() const;
  DateTime GetCurrentSegmentStartDate() const;
  int CountPurchasedPacksInLimitedTime(int64_t minutes) const;

  /// What no reached segment lists is hidden, until the last one is reached; but not where the player has been.
  bool IsMapHiddenByProgression(const Text& mapId) const;
  bool IsIapHiddenByProgression(Ref<WorldIapPack> worldIapPack) const;
  bool IsCharacterSelectorBuildingHidden() const;

  /// For the world map as it comes to the front: marks the maps reached since as new, and to be animated.
  void CheckNewUnlockedMaps();
  bool CanPlayProgressionBuildingsAnimation() const { return _canPlayProgressionBuildingsAnimation; }
  void SetCanPlayProgressionBuildingsAnimation(bool canPlay) { _canPlayProgressionBuildingsAnimation = canPlay; }

 private:
  /// Whether the player has segments, and one of them is still ahead.
  bool IsUnderWay() const;
  static bool IsEverythingShown();
  static void UnlockMapsForSegment(const ProgressionSegment& segment);
  static bool AreAllNewUnlockedMapsInPreviousSegment(const Segments& segments, int index);
  static bool AreMapsAlreadyUnlocked(const Segments& segments, const List<std::string>& maps, int index);

  bool _canPlayProgressionBuildingsAnimation = false;
  Connection _purchasedPacksChanged;
};

}  // namespace Corvane::World
