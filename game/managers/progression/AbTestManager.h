#pragma once

#include "game/data/remote/ShopSections.h"

namespace Corvane::World {

/// Copies the player's test groups from the remote configuration into the saved data, once for each installation, and
/// settles how each location is locked.
class AbTestManager {
 public:
  /// At every start, after a waiting remote configuration is applied.
  static void OnBeforeFirstStateEnter();

  /// True the first time that it is asked, also while only the authored configuration is there.
  static bool CanApplyAbTest(const Text& reportingIdWithoutSpecificTestLetter);
  static bool WasBackendConfigurationAppliedFromBackend();

  /// Who once started without a remote configuration keeps the authored locks.
  static void UpdateSceneLockingConfigs();
  /// A location that was free once stays so, and its pack is given away.
  static void ApplySceneConfigs(const Shared<SceneLockingConfigurations>& lockConfigurations);

  static void ApplyCoverPageAbTestGroup();
  static void ApplySubscriptionAbTestGroup();
  static void ApplyProgressionAbTestGroup();
  static void ApplyPricesAbTestGroup();
  static void ApplyBundlesInScenesAbTestGroup();
};

}  // namespace Corvane::World
