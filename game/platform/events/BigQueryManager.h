#pragma once

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class BackendConfigurationManager;
class IBigQueryPlugin;
struct CommonBackendConfiguration;

/// Gives the event builder its transport, and the groups that the remote configuration makes active.
class BigQueryManager : public SharedObject {
 public:
  /// Raised after every configuration, also one that changes nothing.
  Event<> OnActiveGroupsChanged;

  /// Listens to the service, and so must live as long as that delivers.
  BigQueryManager(Shared<IBigQueryPlugin> bigQueryPlugin,
                  const Shared<BackendConfigurationManager>& backendConfigurationManager);
  BigQueryManager(const BigQueryManager&) = delete;
  BigQueryManager& operator=(const BigQueryManager&) = delete;

  Shared<IBigQueryPlugin> GetBigQueryPlugin() const { return _bigQueryPlugin; }

  void ApplyActiveGroups(const Shared<CommonBackendConfiguration>& gridData);

 private:
  Shared<IBigQueryPlugin> _bigQueryPlugin;
};

}  // namespace Corvane::Enterprise
