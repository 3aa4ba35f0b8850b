/*
 * Remembers the ids of adjustments and the packs still to be granted, as two JSON lists in the
 * preferences. Both lists are loaded at construction, and each change is written at once.
 */
#include "game/platform/persistence/Adjuster.h"

#include "engine/json/Json.h"
#include "game/platform/events/ServiceEvents.h"

namespace Corvane::Enterprise {

// An unreadable list is removed from the preferences and counts as empty.
template <class T>
List<T> Adjuster::ReadList(const char* key) const {
  const Text json = _preferences->GetString(key, nullptr);
  if (!json) return {};
  if (const auto list = TryFromJson<List<T>>(*json)) return list;
  _preferences->Remove(key);
  return {};
}

// ReadList uses _preferences, so that member must stay declared before the two lists.
Adjuster::Adjuster(Shared<IPreferences> preferences)
    : _preferences(std::move(preferences)),
      _appliedAdjustments(ReadList<Text>(AdjustedIdsKey)),
      _pendingAdjustments(ReadList<Shared<BackendRewardPack>>(PendingAdjustmentsKey)) {}

void Adjuster::ApplyAdjustment(const Shared<Adjustment>& adjustment) {
  if (adjustment->Id.IsNullOrWhiteSpace() || WasIdParsedBefore(adjustment->Id)) {
    AdjustInfoAdjustFailed::Create(ToJson(adjustment)).Post();
    return;
  }
  // The id is written before the packs: a stop in between may lose the packs, but can't grant them
  // twice.
  SaveId(adjustment->Id);
  if (adjustment->AdjustmentPacks) _pendingAdjustments.AddRange(adjustment->AdjustmentPacks);
  SavePendingAdjustments();
}

void Adjuster::ClearPendingAdjustments() {
  _pendingAdjustments = List<Shared<BackendRewardPack>>();
  SavePendingAdjustments();
}

void Adjuster::SaveId(const Text& id) {
  _appliedAdjustments.Add(id);
  _preferences->Set(AdjustedIdsKey, Text(ToJson(_appliedAdjustments)));
}

void Adjuster::SavePendingAdjustments() const {
  _preferences->Set(PendingAdjustmentsKey, Text(ToJson(_pendingAdjustments)));
}

}  // namespace Corvane::Enterprise
