#pragma once

#include "game/platform/preferences/IPreferences.h"
#include "game/serialization/UserEntity.h"

namespace Corvane::Enterprise {

/// Takes each of the backend's adjustments once, over all runs, and keeps its packs until the application grants them.
class Adjuster {
 public:
  static constexpr const char* AdjustedIdsKey = "Adjuster.AdjustedIds";
  static constexpr const char* PendingAdjustmentsKey = "Adjuster.PendingAdjustments";

  explicit Adjuster(Shared<IPreferences> preferences);

  /// One without an id, or with a known one, is reported and changes nothing.
  void ApplyAdjustment(const Shared<Adjustment>& adjustment);
  bool WasIdParsedBefore(const Text& id) const { return _appliedAdjustments.Contains(id); }

  List<Shared<BackendRewardPack>> GetPendingAdjustments() const { return _pendingAdjustments; }
  void ClearPendingAdjustments();

 private:
  template <class T>
  List<T> ReadList(const char* key) const;
  void SaveId(const Text& id);
  void SavePendingAdjustments() const;

  Shared<IPreferences> _preferences;
  List<Text> _appliedAdjustments;
  List<Shared<BackendRewardPack>> _pendingAdjustments;
};

}  // namespace Corvane::Enterprise
