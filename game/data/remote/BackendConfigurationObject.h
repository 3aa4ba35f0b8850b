#pragma once

#include "engine/assets/Asset.h"
#include "game/data/remote/BackendConfiguration.h"

namespace Corvane::World {

/// The authored configuration: in force until a remote one is applied, and the source of sections that one lacks.
class BackendConfigurationObject : public Asset {
 public:
  Shared<BackendConfiguration> GetBackendConfiguration() const { return _backendConfiguration; }

 private:
  Shared<BackendConfiguration> _backendConfiguration;

  FIELDS(Asset, _backendConfiguration)
};

}  // namespace Corvane::World
