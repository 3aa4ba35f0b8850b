/*
 * Holds the configuration in force and replaces it at a change of state. One that arrives is
 * parked in _freshBackendConfiguration; the event before a state is entered takes it out, fills
 * its gaps from the current one, makes it current and then tells the listeners. If several arrive
 * between two changes, the last one counts.
 */
#include "game/managers/GameBackendConfigurationManager.h"

#include "engine/core/Log.h"
#include "game/data/config/FeatureFlags.h"
#include "game/log/CvLog.h"
#include "game/managers/ManagerSystem.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

GameBackendConfigurationManager::GameBackendConfigurationManager(
    const Shared<BackendConfigurationManager>& backendConfigurationManager,
    Shared<BackendConfiguration> backendConfiguration)
    : _backendConfiguration(std::move(backendConfiguration)) {
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<BackendConfiguration>(
      this, &GameBackendConfigurationManager::OverrideBackendConfigurationFromConfigQ);
  // The state machine manager is asked of the instance, so it must exist before this object is
  // made.
  _beforeStateEnter = ManagerSystem::Instance()->GetStateMachineManager()->OnBeforeStateEnter.Add(
      this, [this](const auto&...) { TryToApplyFreshBackendConfiguration(); });
}

void GameBackendConfigurationManager::OverrideBackendConfigurationFromConfigQ(
    Shared<BackendConfiguration> backendConfiguration) {
  _freshBackendConfiguration = std::move(backendConfiguration);
}

void GameBackendConfigurationManager::TryToApplyFreshBackendConfiguration() {
  // Taken out before the checks, so a rejected configuration is dropped and not tried again at the
  // next state.
  Shared<BackendConfiguration> fresh = std::exchange(_freshBackendConfiguration, nullptr);
  if (!fresh) return;
  // With the flag on, the configuration in force stands in for the fresh one: there is nothing to
  // inherit, but listeners are still called.
  if (FeatureFlags::Instance()->GetIgnoreGrid()) fresh = _backendConfiguration;
  if (!fresh->_configQ) return CvLog::Report.NotifyException(InvalidDataError("new config came as null! Aborting."));

  // Before the swap and the event, so that listeners already find the inherited sections.
  PostProcessBackendConfigurationUpdate(*_backendConfiguration, *fresh);
  _backendConfiguration = fresh;
  _wasBackendConfigurationOverridenByGrid = true;
  OnBackendConfigurationChanged.RaiseThrough(Barrier, fresh);
}

void GameBackendConfigurationManager::PostProcessBackendConfigurationUpdate(const BackendConfiguration& oldConfig,
                                                                            const BackendConfiguration& newConfig) {
  if (!oldConfig._configQ) return;
  // The section is shared, not copied. If the old configuration has A and the new one has none,
  // both now point to A; if the new one has B, B stays. A section can so pass through several
  // configurations in a row that lack it.
  const auto inherit = [&](auto ConfigQ::*section) {
    auto& own = (*newConfig._configQ).*section;
    if (!own) own = (*oldConfig._configQ).*section;
  };

  // Recommendations, live events and rewarded videos end when the server stops naming them.
  inherit(&ConfigQ::_iapConfiguration);
  inherit(&ConfigQ::_sceneLockingConfigurations);
  inherit(&ConfigQ::_screenRecordingConfiguration);
  inherit(&ConfigQ::_iapExposureAbTestConfiguration);
  inherit(&ConfigQ::_giftCodesConfiguration);
  inherit(&ConfigQ::_coverPageAbTestConfiguration);
  inherit(&ConfigQ::_videoPlaybackConfiguration);
  inherit(&ConfigQ::_subscriptionAbTestConfiguration);
  inherit(&ConfigQ::_manageSubscriptionButtonConfiguration);
  inherit(&ConfigQ::_iapRotationConfiguration);
  inherit(&ConfigQ::_megaBundleConfiguration);
  inherit(&ConfigQ::_welcomeAndHesitantOfferConfiguration);
  inherit(&ConfigQ::_progressionAbTestConfiguration);
  inherit(&ConfigQ::_iapPricesAbTestConfiguration);
  inherit(&ConfigQ::_limitedTimeGiftConfiguration);
  inherit(&ConfigQ::_adSceneRentingConfiguration);
  inherit(&ConfigQ::_bundlesInSceneAbTestConfiguration);
  inherit(&ConfigQ::_adCharacterSlotsConfiguration);
  inherit(&ConfigQ::_permissionConfiguration);
}

}  // namespace Corvane::World
