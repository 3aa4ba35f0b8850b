/*
 * Looks up the player's data and the configuration sections through the managers at each call, and
 * stores nothing itself.
 */
#include "game/managers/Current.h"

#include "game/data/config/ApplicationConfig.h"
#include "game/data/remote/BackendConfigurationObject.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/PersistentDataManager.h"

namespace Corvane::World {

Shared<DiskSavedUserData> Current::UserData() {
  return ManagerSystem::Instance()->GetPersistentDataManager()->GetDiskSavedUserData();
}

void Current::SaveUserData() { ManagerSystem::Instance()->GetPersistentDataManager()->Save(); }

bool Current::CanSaveUserData() { return ManagerSystem::Instance()->GetPersistentDataManager()->CanSave(); }

Shared<ConfigQ> Current::Sections() {
  const auto configuration = ManagerSystem::Instance()->GetGameBackendConfigurationManager()->GetBackendConfiguration();
  // Null while the manager has no configuration, so callers test the result.
  return configuration ? configuration->_configQ : nullptr;
}

Shared<ConfigQ> Current::AuthoredSections() {
  // Goes past the manager to the application's own configuration. Nothing is checked on the way,
  // so that object must be present.
  return ApplicationConfig::Instance()->_backendConfigurationObject->GetBackendConfiguration()->_configQ;
}

Shared<LiveOpsConfiguration> Current::LiveOps() {
  const Shared<ConfigQ> sections = Sections();
  if (sections && sections->_liveOpsConfiguration) return sections->_liveOpsConfiguration;
  // Unlike Section, this does not fall back on the authored configuration: a missing section gives
  // a default-made one.
  return MakeShared<LiveOpsConfiguration>();
}

}  // namespace Corvane::World
