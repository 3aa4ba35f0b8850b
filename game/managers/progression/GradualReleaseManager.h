#pragma once

#include <optional>

#include "engine/core/DateTime.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class PropCatalogEntry;
class WorldIapPack;

/// Keeps maps and packs out of sight until a date of the remote configuration. What is released stays released.
class GradualReleaseManager : public SharedObject {
 public:
  /// Seconds of game time.
  static constexpr float GradualReleaseUpdateInterval = 60;

  GradualReleaseManager();

  void OnUpdate();
  /// Saves the remote schedule, so that it also runs offline. A configuration without one changes nothing.
  void ApplyGradualReleaseBackendConfiguration();
  void TryUnlockGradualReleaseContent();

  /// By its own id, or with the pack that unlocks it.
  bool IsMapHiddenByGradualRelease(const Text& mapCatalogEntryId) const;
  /// An owned pack never is.
  bool IsIapHiddenByGradualRelease(Ref<WorldIapPack> worldIapPack) const;
  /// Whether this version holds it back, be it released by now or not.
  bool IsIapPartOfCurrentGradualRelease(const Text& mainSuffixId) const;
  /// None unless the map is hidden and has a date that is still ahead.
  std::optional<TimeSpan> GetTimeUntilMapIsUnlocked(Ref<PropCatalogEntry> mapCatalogEntry) const;

  void DebugIncrementMockedTimeDelta(TimeSpan delta) { _mockedTimeDelta += delta; }

 private:
  /// Unix milliseconds, with the developer's shift.
  int64_t GetNowMillis() const;

  double _lastUpdateTime = 0;
  TimeSpan _mockedTimeDelta;
};

}  // namespace Corvane::World
