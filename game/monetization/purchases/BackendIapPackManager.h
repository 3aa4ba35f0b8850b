#pragma once

#include "engine/core/Shared.h"
#include "game/monetization/purchases/IapPackTable.h"
#include "game/serialization/BackendIapPack.h"

namespace Corvane::Enterprise {

class BackendConfigurationManager;
struct CommonBackendConfiguration;

/// The packs that the remote configuration lists. Ready once one has listed any.
class BackendIapPackManager : public IapPackTable<BackendIapPack>, public SharedObject {
 public:
  /// Listens to the service, if there is one, and so must live as long as that delivers.
  explicit BackendIapPackManager(const Shared<BackendConfigurationManager>& backendConfigurationManager);

  /// Replaces the one listener and calls it at once, ready or not.
  void RegisterAndTriggerBackendIapPackChangeDelegate(Listener listener);

  void UpdateGridData(const Shared<CommonBackendConfiguration>& configuration);
};

}  // namespace Corvane::Enterprise
