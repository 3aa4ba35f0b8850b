#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "game/data/remote/BackendConfiguration.h"

namespace Corvane::Enterprise {
class BackendConfigurationManager;
}

namespace Corvane::World {

/// The remote configuration that is in force. A fresh one waits for the next change of state, so that no screen sees
/// it change, and takes the sections that it lacks from the one before.
class GameBackendConfigurationManager : public SharedObject {
 public:
  Event<Shared<BackendConfiguration>> OnBackendConfigurationChanged;

  GameBackendConfigurationManager(const Shared<BackendConfigurationManager>& backendConfigurationManager,
                                  Shared<BackendConfiguration> backendConfiguration);

  Shared<BackendConfiguration> GetBackendConfiguration() const { return _backendConfiguration; }
  /// Raises nothing.
  void SetBackendConfiguration(Shared<BackendConfiguration> value) { _backendConfiguration = std::move(value); }
  bool WasBackendConfigurationOverridenByGrid() const { return _wasBackendConfigurationOverridenByGrid; }

  /// Replaces the one that waits.
  void OverrideBackendConfigurationFromConfigQ(Shared<BackendConfiguration> backendConfiguration);
  void TryToApplyFreshBackendConfiguration();

  /// `RegisterAndTriggerBackendConfigurationChanged(this, &Shop::OnConfigurationChanged)`, or with a lambda. The
  /// handler is called at once too, and its subscription ends with the owner.
  template <class Owner, class Handler>
  void RegisterAndTriggerBackendConfigurationChanged(Owner* owner, Handler handler) {
    OnBackendConfigurationChanged.Add(owner, handler).Keep();
    if constexpr (std::is_member_function_pointer_v<Handler>) {
      std::invoke(handler, owner, GetBackendConfiguration());
    } else {
      handler(GetBackendConfiguration());
    }
  }

 private:
  static void PostProcessBackendConfigurationUpdate(const BackendConfiguration& oldConfig,
                                                    const BackendConfiguration& newConfig);

  Shared<BackendConfiguration> _freshBackendConfiguration;
  bool _wasBackendConfigurationOverridenByGrid = false;
  Shared<BackendConfiguration> _backendConfiguration;
  Connection _beforeStateEnter;
};

}  // namespace Corvane::World
