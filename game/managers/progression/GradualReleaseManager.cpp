/*
 * Keeps maps and packs hidden until their release time and remembers in the saved data what has
 * been released. Parts arrive with the backend configuration, are copied into the saved data and
 * are compared with the clock there, both on arrival and at intervals. A part that is due adds its
 * ids to the unlocked sets, which the questions about hidden content then consult. What is held
 * back in the first place comes from the application's configuration, not from the parts. With the
 * feature flag off, nothing is released and nothing counts as hidden.
 */
#include "game/managers/progression/GradualReleaseManager.h"

#include "engine/core/Clock.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/unlocks/LockedScenesAndIaps.h"
#include "game/managers/Current.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapPacks.h"

namespace Corvane::World {
namespace {

GradualReleaseData& SavedReleases() { return *Current::UserData()->GradualReleaseData; }
bool IsGradualReleaseOn() { return FeatureFlags::Instance()->IsGradualReleaseEnabled(); }

const GradualReleaseLockedContentConfiguration& HeldBackContent() {
  return *ApplicationConfig::Instance()->GetGradualReleaseLockedContentConfig();
}

/// False when all of it was released before.
bool ReleasePart(const GradualReleasePartData& part) {
  const GradualReleaseData& saved = SavedReleases();
  bool hasChanged = false;
  for (const Text& suffix : PresentItems(part._lockedIapsSuffixes)) {
    // TryAdd both records the suffix and tells whether it was new, so a part that stays in the
    // list after its start doesn't queue its maps for animation again.
    if (!saved.UnlockedIaps.TryAdd(*suffix, true)) continue;
    hasChanged = true;
    // These maps are only queued for animation; they don't enter UnlockedMaps, because the
    // question about a hidden map looks at its pack as well.
    for (const std::string& mapId : IapPacks::GetMapIds(IapPacks::FindBySuffix(suffix))) {
      saved.NewUnlockedMapsToAnimate.Set(mapId, true);
    }
  }
  for (const Text& mapId : PresentItems(part._lockedMapsCatalogEntryIds)) {
    if (!saved.UnlockedMaps.TryAdd(*mapId, true)) continue;
    hasChanged = true;
    saved.NewUnlockedMapsToAnimate.Set(*mapId, true);
  }
  return hasChanged;
}

/// By its id, by its pack, or by a bundle with that pack.
bool DoesPartReleaseMap(const GradualReleasePartData& part, Ref<PropCatalogEntry> map) {
  if (PresentItems(part._lockedMapsCatalogEntryIds).Contains(map->GetId())) return true;
  // A map without a pack can be released only by its own id, which was checked above.
  const Ref<WorldIapPack> unlocking = map->GetUnlockingIapPack();
  if (!unlocking) return false;

  for (const Text& suffix : PresentItems(part._lockedIapsSuffixes)) {
    const Ref<WorldIapPack> pack = IapPacks::FindBySuffix(suffix);
    // A configured suffix may match no pack, hence the check before the bundle is searched.
    if (suffix == IapPacks::GetMainSuffix(unlocking) || (pack && IapPacks::IsInBundle(unlocking, pack))) return true;
  }
  return false;
}

}  // namespace

GradualReleaseManager::GradualReleaseManager() {
  ManagerSystem::Instance()->GetGameBackendConfigurationManager()->RegisterAndTriggerBackendConfigurationChanged(
      this, [this](const auto&) { ApplyGradualReleaseBackendConfiguration(); });
}

// Release and remaining time both use this clock, so a mocked shift moves them together. The pace
// of OnUpdate doesn't depend on it.
int64_t GradualReleaseManager::GetNowMillis() const {
  return (Clock::GetUtcNow() + _mockedTimeDelta).ToUnixMilliseconds();
}

void GradualReleaseManager::OnUpdate() {
  if (Clock::GetTime() - _lastUpdateTime <= GradualReleaseUpdateInterval) return;
  _lastUpdateTime = Clock::GetTime();
  TryUnlockGradualReleaseContent();
}

void GradualReleaseManager::ApplyGradualReleaseBackendConfiguration() {
  List<Shared<GradualReleasePartData>> parts;
  for (auto remote : PresentItems(Current::LiveOps()->_gradualReleaseConfiguration)) {
    parts.Add(MakeShared<GradualReleasePartData>(remote->_startTimeMillis,
                                                 PresentItems(remote->_lockedMapsCatalogEntryIds),
                                                 PresentItems(remote->_lockedIapsSuffixes)));
  }
  // An empty configuration leaves the last saved parts in force, and they go on being released on
  // time.
  if (parts.IsEmpty()) return;

  // Must be stored before the next call, which reads the parts from the saved data.
  SavedReleases().LatestValidGradualReleaseParts = parts;
  TryUnlockGradualReleaseContent();
}

void GradualReleaseManager::TryUnlockGradualReleaseContent() {
  if (!IsGradualReleaseOn()) return;
  for (auto part : PresentItems(SavedReleases().LatestValidGradualReleaseParts)) {
    // The time has to be tested first, since ReleasePart already writes; the other way round,
    // future parts would be released. A start equal to now is due. A part with nothing new is
    // skipped without a save or a refresh of the shop.
    if (part->_startTimeMillis > GetNowMillis() || !ReleasePart(*part)) continue;
    Current::SaveUserData();
    ManagerSystem::Instance()->GetGamePurchaseManager()->TryRefreshIapUi(true);
  }
}

bool GradualReleaseManager::IsIapPartOfCurrentGradualRelease(const Text& mainSuffixId) const {
  return IsGradualReleaseOn() && HeldBackContent().GetLockedIaps().Contains(mainSuffixId);
}

bool GradualReleaseManager::IsIapHiddenByGradualRelease(Ref<WorldIapPack> worldIapPack) const {
  if (!worldIapPack) return false;
  const std::string suffix = IapPacks::GetMainSuffix(worldIapPack);
  // An owned pack is never hidden, even before its part is due.
  return IsIapPartOfCurrentGradualRelease(suffix) && !SavedReleases().UnlockedIaps.ContainsKey(suffix) &&
         !IapPacks::IsOwned(worldIapPack);
}

bool GradualReleaseManager::IsMapHiddenByGradualRelease(const Text& mapCatalogEntryId) const {
  if (!IsGradualReleaseOn() || SavedReleases().UnlockedMaps.ContainsKey(*mapCatalogEntryId)) return false;
  // Either reason is enough: a map held back by its own id stays hidden until UnlockedMaps has
  // that id, even when its pack is released.
  return HeldBackContent().GetLockedScenes().Contains(mapCatalogEntryId) ||
         IsIapHiddenByGradualRelease(IapPacks::FindUnlockingPack(mapCatalogEntryId));
}

std::optional<TimeSpan> GradualReleaseManager::GetTimeUntilMapIsUnlocked(Ref<PropCatalogEntry> mapCatalogEntry) const {
  if (!IsMapHiddenByGradualRelease(mapCatalogEntry->GetId())) return std::nullopt;
  for (auto part : PresentItems(SavedReleases().LatestValidGradualReleaseParts)) {
    // The first part in the list that releases the map decides; later ones aren't looked at.
    if (!DoesPartReleaseMap(*part, mapCatalogEntry)) continue;
    // With a start at 10000 and now at 7500, 2500 milliseconds remain. Below one millisecond there
    // is no time to show, though the map stays hidden until the next check releases it.
    const double remaining = static_cast<double>(part->_startTimeMillis) - GetNowMillis();
    return remaining >= 1 ? std::optional(TimeSpan::FromMilliseconds(remaining)) : std::nullopt;
  }
  return std::nullopt;
}

}  // namespace Corvane::World
