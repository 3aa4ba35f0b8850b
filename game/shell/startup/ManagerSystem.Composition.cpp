// The making of the managers, one a row. Constructors ask the instance for those above them, and are told of pauses
// and configurations in this order.

#include "game/shell/startup/ManagerSystem.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/remote/BackendConfigurationObject.h"
#include "game/data/saved/WorldUserEntity.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/managers/gifts/LimitedTimeGiftManager.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/progression/TooltipManager.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/managers/purchases/VideoDlcManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/backend/BackendSettings.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/compliance/AntiAddictionManager.h"
#include "game/platform/compliance/ComplianceManager.h"
#include "game/platform/compliance/UserSupportManager.h"
#include "game/platform/events/BigQueryManager.h"
#include "game/platform/permissions/GamePermissions.h"
#include "game/platform/persistence/PersistenceManager.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/timing/AppSession.h"
#include "game/platform/timing/AppTiming.h"
#include "game/platform/urls/UrlManager.h"
#include "game/shell/util/BuildConfig.h"

namespace Corvane::World {

// Each row passes on members that were filled further up, and a shared pointer is handed over as
// it is at that moment, so a row moved above its source would pass none. _backendSettings and
// _assetManager are used but not made here, so they must be set before the call.
void ManagerSystem::CreateFrameworkServices(Shared<IPresentationMigrationUtils> presentationUtils) {
  using Phone = NativePlatformContext;

  _backendConfigurationManager = MakeShared<BackendConfigurationManager>(Phone::GetGridPlugin(), _backendSettings);
  _bigQueryManager = MakeShared<BigQueryManager>(Phone::GetBigQueryPlugin(), _backendConfigurationManager);
  // The configuration object is read from ApplicationConfig here, so that instance must exist by
  // now.
  _gameBackendConfigurationManager = MakeShared<GameBackendConfigurationManager>(
      _backendConfigurationManager,
      ApplicationConfig::Instance()->_backendConfigurationObject->GetBackendConfiguration());
  _preferences = MakeShared<Preferences>(std::string(BuildConfig::ApplicationIdentifier) + ".game");
  _appTiming = MakeShared<AppTiming>(_preferences);
  _appSession = MakeShared<AppSession>(_appTiming, _preferences, _bigQueryManager);
  // The persistence is a local: past this function it lives only as long as something it was given
  // to, such as the PersistentDataManager, keeps it.
  const auto persistence = MakeShared<PersistenceManager<WorldUserEntity>>(
      _backendConfigurationManager, _preferences, Phone::GetICloudPlugin(), nullptr, _backendSettings, _appTiming,
      PersistenceType::Disk, nullptr, /*usesMultiSlotSaving=*/false);
  // This loader is for the PersistentDataManager's constructor alone. It is disposed of right
  // after, so the manager must not load through it later.
  const auto migrationLoader = MakeShared<AssetLoader>(_assetManager);
  _persistentDataManager =
      MakeShared<PersistentDataManager>(persistence, _preferences, migrationLoader, presentationUtils);
  migrationLoader->Dispose();
  CreateComplianceManager();
  _gameAntiAddictionManager = MakeShared<GameAntiAddictionManager>(Phone::GetAntiAddictionPlugin());
  // The disk-saved user data comes out of the PersistentDataManager, which must therefore be made
  // first.
  _saveGameManager = MakeShared<SaveGameManager>(_persistentDataManager->GetDiskSavedUserData());
}

// Joins two callbacks through _isPreferenceCollectionInProgress, so that collections don't
// overlap. Both capture this, so the ManagerSystem must outlive their use.
void ManagerSystem::CreateComplianceManager() {
  _complianceManager = MakeShared<ComplianceManager>(NativePlatformContext::GetCompliancePlugin(), _preferences);
  // _complianceManager is already assigned at this point, so the callback finds it even when it is
  // called during the registration.
  _complianceManager->RegisterAndTriggerPreferenceCollectionReadyDelegate([this] {
    // The exchange sets the flag and returns its old value. A first signal gets false and
    // collects; a second one before the end gets true and does nothing. The flag is up before the
    // collection starts, so a signal that comes during the call is ignored as well.
    if (!std::exchange(_isPreferenceCollectionInProgress, true)) _complianceManager->CollectUserCompliancePreferences();
  });
  // Lowers the flag, so that the next ready signal collects again.
  _complianceManager->RegisterUserCompliancePreferencesCollectedDelegate(
      [this] { _isPreferenceCollectionInProgress = false; });
}

// Builds on CreateFrameworkServices, whose preferences, session, configuration and persistent data
// are passed on here. _inventoryManager is used from the first row on and not made in either
// function, so it too must be set before.
void ManagerSystem::CreateGameManagers() {
  using Phone = NativePlatformContext;

  _dailyGiftsManager = MakeShared<DailyGiftsManager>(_persistentDataManager, _inventoryManager,
                                                     ApplicationConfig::Instance()->GetDailyGiftsConfig());
  _limitedTimeGiftManager = MakeShared<LimitedTimeGiftManager>(_persistentDataManager, _inventoryManager);
  _characterSlotsManager = MakeShared<CharacterSlotsManager>(_inventoryManager, _persistentDataManager);
  // The app's language is asked for once, while the UrlManager is made.
  _urlManager = MakeShared<UrlManager>(_backendConfigurationManager, AppPlugin::GetAppLanguage(), nullptr);
  _permissionManager = MakeShared<PermissionManager>(_preferences, Phone::GetPermissionPlugin());
  // Both this manager and the microphone's share the one PermissionManager made above.
  _galleryPermissionManager = MakeShared<GalleryPermissionManager>(_permissionManager);
  _microphonePermissionManager = MakeShared<MicrophonePermissionManager>(_permissionManager);
  _ftueManager = MakeShared<FtueManager>(_persistentDataManager->GetDiskSavedUserData());
  _refundManager = MakeShared<RefundManager>(Phone::GetStorePlugin(), _persistentDataManager, _inventoryManager);
  _userSupportManager = MakeShared<UserSupportManager>(Phone::GetUserSupportPlugin());
  _tooltipManager = MakeShared<TooltipManager>(_appSession);
  _videoDlcManager = MakeShared<VideoDlcManager>();
}

void ManagerSystem::CreateAdsAndPopUps() {}

}  // namespace Corvane::World
