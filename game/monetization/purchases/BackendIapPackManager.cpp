/*
 * Feeds the pack table from the remote configuration and passes changes on to its one listener.
 * Without a configuration service the table stays empty and not ready unless UpdateGridData is
 * called directly.
 */
#include "game/monetization/purchases/BackendIapPackManager.h"

#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/serialization/CommonBackendConfiguration.h"

namespace Corvane::Enterprise {

BackendIapPackManager::BackendIapPackManager(const Shared<BackendConfigurationManager>& backendConfigurationManager) {
  if (!backendConfigurationManager) return;
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(
      this, &BackendIapPackManager::UpdateGridData);
}

void BackendIapPackManager::RegisterAndTriggerBackendIapPackChangeDelegate(Listener listener) {
  SetListener(std::move(listener));
  Notify();
}

void BackendIapPackManager::UpdateGridData(const Shared<CommonBackendConfiguration>& configuration) {
  // A configuration without packs empties a filled table and notifies the listener, but changes
  // nothing while the table is empty.
  Replace(configuration->Ext ? configuration->Ext->IapPacks : nullptr);
}

}  // namespace Corvane::Enterprise
