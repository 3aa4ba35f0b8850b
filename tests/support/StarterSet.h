/*
 * Loads the shipped application configuration and makes it the current instance, so tests can look
 * up real content.
 */
#pragma once

#include "engine/assets/Assets.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/props/PropCatalog.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace Testing {

using namespace Corvane;
using namespace Corvane::World;

/// Loads and publishes the shipped configuration, as start-up does.
inline Ref<CatalogIndex> PublishStarterSet() {
  // The catalog is initialized before the configuration is published, so whoever reaches it
  // through the instance finds its index built.
  const Ref<ApplicationConfig> config = Assets::Load<ApplicationConfig>("config/application");
  config->GetCatalogIndex()->GetPropCatalog()->Initialize();
  ApplicationConfig::SetInstance(config);
  return config->GetCatalogIndex();
}

}  // namespace Testing
