/*
 * Settles at a start how each location is locked and which test groups the player belongs to,
 * reading configuration sections and writing into the saved user data. The scene locks are worked
 * out anew on every pass, whereas a test group is copied only when CanApplyAbTest finds its id not
 * yet recorded. What is already stored matters in both cases: a recorded id keeps its group, and a
 * stored Free lock outlives a stricter configuration. No method here asks for a save itself.
 */
#include "game/managers/progression/AbTestManager.h"

#include "game/analytics/events/AppEvents.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"

namespace Corvane::World {
namespace {

// Only labels the errors of the scene locks; it is never recorded as an applied test, so the locks
// aren't limited to one pass.
constexpr const char* SceneLockingReportingId = "PR_KLWWORLD_scene_locking_system_";
constexpr const char* NoRemoteConfigurationErrorId = "grid-not-received-yet";

}  // namespace

void AbTestManager::OnBeforeFirstStateEnter() {
  UpdateSceneLockingConfigs();
  if (CanApplyAbTest("PR_KLWWORLD_cover_page_")) ApplyCoverPageAbTestGroup();
  if (CanApplyAbTest("PR_KLWWORLD_subscriptions_")) ApplySubscriptionAbTestGroup();
  if (CanApplyAbTest("PR_KLWWORLD_progression_")) ApplyProgressionAbTestGroup();
  if (CanApplyAbTest("PR_KLWWORLD_IAP_prices_2_")) ApplyPricesAbTestGroup();
  if (CanApplyAbTest("PR_KLWWORLD_bundles_in_scenes_")) ApplyBundlesInScenesAbTestGroup();
}

// Asking uses the test up: TryAdd records the id, so a second call with the same id gives false
// even in the same run. Call it only where the group is copied right afterwards. Without a remote
// configuration the answer is still true and an error is posted, so the group copied then is kept
// when a remote one arrives later.
bool AbTestManager::CanApplyAbTest(const Text& reportingIdWithoutSpecificTestLetter) {
  if (!Current::UserData()->AppliedAbTestReportingIds.TryAdd(*reportingIdWithoutSpecificTestLetter, true)) return false;
  if (!WasBackendConfigurationAppliedFromBackend()) {
    AbTestConfigError::Create(reportingIdWithoutSpecificTestLetter, NoRemoteConfigurationErrorId).Post();
  }
  return true;
}

bool AbTestManager::WasBackendConfigurationAppliedFromBackend() {
  return ManagerSystem::Instance()->GetGameBackendConfigurationManager()->WasBackendConfigurationOverridenByGrid();
}

void AbTestManager::UpdateSceneLockingConfigs() {
  const Shared<DiskSavedUserData> saved = Current::UserData();
  const Shared<SceneLockingConfigurations> authored = Current::AuthoredSections()->_sceneLockingConfigurations;

  // The authored locks go in first, so that whatever they list as free is stored as Free before
  // the last call applies the chosen configuration, which can't withdraw it.
  if (saved->SharedAbTestData->IsPartOfAnyGroup()) {
    ApplySceneConfigs(authored);
    saved->SharedAbTestData->_iapExposureAbTestType = "";
    AbTestConfigError::Create(SceneLockingReportingId, "old-user-with-free-scenes").Post();
  }
  // The flag is part of the condition, so the error is posted once. Nothing here resets it, and
  // remote locks that arrive at a later start are passed over.
  if (!WasBackendConfigurationAppliedFromBackend() && !saved->UseOfflineSceneLockConfig) {
    saved->UseOfflineSceneLockConfig = true;
    AbTestConfigError::Create(SceneLockingReportingId, NoRemoteConfigurationErrorId).Post();
  }
  ApplySceneConfigs(saved->UseOfflineSceneLockConfig ? authored
                                                     : Current::Section(&ConfigQ::_sceneLockingConfigurations));
}

void AbTestManager::ApplySceneConfigs(const Shared<SceneLockingConfigurations>& lockConfigurations) {
  const Shared<DiskSavedUserData> saved = Current::UserData();
  const auto& locks = saved->SceneLockConfigs;
  for (auto entry : PresentItems(lockConfigurations->_lockedSceneIapConfigurations)) {
    const Text& suffix = entry->_sceneIapSuffix;
    if (suffix.IsNullOrEmpty()) continue;

    // Free wins from either side: a stored Free with a stricter entry stays Free, and a stricter
    // stored lock with a Free entry becomes Free. Otherwise the entry's own lock replaces the
    // stored one.
    const bool isFree = entry->_lockConfig == LockConfig::Free || locks.TryGet(*suffix) == LockConfig::Free;
    locks.Set(*suffix, isFree ? LockConfig::Free : entry->_lockConfig);
    // Also what the subscription only lends, or its end would take a free location away.
    if (isFree && !saved->SerializedCompletedNonConsumableIapSuffixes.ContainsKey(*suffix)) {
      // Tried again on each later pass while the suffix is missing from the saved ones.
      ManagerSystem::Instance()->GetGamePurchaseManager()->TryToUnlockRewardsForIapSuffix(suffix, false);
    }
  }
}

void AbTestManager::ApplyCoverPageAbTestGroup() {
  Current::UserData()->CoverPageData->_coverPageAbTestType =
      Current::Section(&ConfigQ::_coverPageAbTestConfiguration)->_coverPageGroup;
}

void AbTestManager::ApplySubscriptionAbTestGroup() {
  Current::UserData()->SubscriptionAbTestData->_subscriptionAbTestType =
      Current::Section(&ConfigQ::_subscriptionAbTestConfiguration)->_subscriptionAbTestType;
}

void AbTestManager::ApplyProgressionAbTestGroup() {
  Current::UserData()->ProgressionTestData->_progressionAbTestType =
      Current::Section(&ConfigQ::_progressionAbTestConfiguration)->_progressionAbTestType;
}

void AbTestManager::ApplyPricesAbTestGroup() {
  Current::UserData()->IapPricesTestData->_iapPricesAbTestType =
      Current::Section(&ConfigQ::_iapPricesAbTestConfiguration)->_iapPricesAbTestType;
}

void AbTestManager::ApplyBundlesInScenesAbTestGroup() {
  Current::UserData()->BundlesInScenesAbTestData->_bundlesInScenesAbTestType =
      Current::Section(&ConfigQ::_bundlesInSceneAbTestConfiguration)->_bundlesInSceneAbTestType;
}

}  // namespace Corvane::World
