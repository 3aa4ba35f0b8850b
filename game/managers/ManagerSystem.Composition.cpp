// The making of the managers, one a row. Constructors ask the instance for those above them, and are told of pauses
// and configurations in this order.

#include "game/managers/ManagerSystem.h"

#include "game/analytics/performance/PerformanceTracker.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/remote/BackendConfigurationObject.h"
#include "game/data/saved/WorldUserEntity.h"
#include "game/data/shop/IapConfig.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/ParentalGateManager.h"
#include "game/managers/PerformanceTrackerAppInfoProvider.h"
#include "game/managers/ads/GameAdManager.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/managers/gifts/LimitedTimeGiftManager.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/progression/GradualReleaseManager.h"
#include "game/managers/progression/ProgressionManager.h"
#include "game/managers/progression/TooltipManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/managers/purchases/VideoDlcManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/monetization/ads/AdManager.h"
#include "game/monetization/ads/InterstitialAdManager.h"
#include "game/monetization/ads/VideoAdManager.h"
#include "game/monetization/coupons/CouponManager.h"
#include "game/monetization/popups/PopUpManager.h"
#include "game/monetization/subscriptions/SubscriptionManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/compliance/AntiAddictionManager.h"
#include "game/platform/compliance/ComplianceManager.h"
#include "game/platform/compliance/UserSupportManager.h"
#include "game/platform/events/BigQueryManager.h"
#include "game/platform/hardware/DeviceManager.h"
#include "game/platform/permissions/GamePermissions.h"
#include "game/platform/persistence/PersistenceManager.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/timing/AppSession.h"
#include "game/platform/timing/AppTiming.h"
#include "game/platform/urls/UrlManager.h"
#include "game/util/BuildConfig.h"

namespace Corvane::World {

// Makes the services on which the game managers rest, so it must run before CreateGameManagers and
// CreateAdsAndPopUps, which pass on members set here. The order of rows matters: a row moved above
// one whose member it takes still compiles, but hands over an empty pointer.
void ManagerSystem::CreateFrameworkServices(Shared<IPresentationMigrationUtils> presentationUtils) {
  using Phone = NativePlatformContext;

  // Stands first because many rows here and in the later methods take it. _backendSettings is not
  // made here and must be set beforehand.
  _backendConfigurationManager = MakeShared<BackendConfigurationManager>(Phone::GetGridPlugin(), _backendSettings);
  _bigQueryManager = MakeShared<BigQueryManager>(Phone::GetBigQueryPlugin(), _backendConfigurationManager);
  // Starts from the application's authored configuration, so one is in force before any other is
  // applied. Its constructor also asks the instance for the state machine manager, a need that the
  // arguments do not show.
  _gameBackendConfigurationManager = MakeShared<GameBackendConfigurationManager>(
      _backendConfigurationManager,
      ApplicationConfig::Instance()->_backendConfigurationObject->GetBackendConfiguration());
  // The store is named after the application: an identifier "a.b" gives "a.b.game".
  _preferences = MakeShared<Preferences>(Format("{0}.game", BuildConfig::ApplicationIdentifier));
  _appTiming = MakeShared<AppTiming>(_preferences);
  _appSession = MakeShared<AppSession>(_appTiming, _preferences, _bigQueryManager);
  // A local, handed to PersistentDataManager alone. The managers below reach saved data through
  // that one.
  const auto persistence = MakeShared<PersistenceManager<WorldUserEntity>>(
      _backendConfigurationManager, _preferences, Phone::GetICloudPlugin(), nullptr, _backendSettings, _appTiming,
      PersistenceType::Disk, nullptr, /*usesMultiSlotSaving=*/false);
  const auto migrationLoader = MakeShared<AssetLoader>(_assetManager);
  _persistentDataManager =
      MakeShared<PersistentDataManager>(persistence, _preferences, migrationLoader, presentationUtils);
  // The loader serves the construction just above and is disposed of at once, so whatever the data
  // manager needs from it must be done within its constructor.
  migrationLoader->Dispose();
  CreateComplianceManager();
  _gameAntiAddictionManager = MakeShared<GameAntiAddictionManager>(Phone::GetAntiAddictionPlugin());
  // Receives the user data as it stands at this moment, not the manager, so the data must be there
  // as soon as PersistentDataManager is made.
  _saveGameManager = MakeShared<SaveGameManager>(_persistentDataManager->GetDiskSavedUserData());
  _performanceTracker = MakeShared<PerformanceTracker>(_appTiming, _bigQueryManager, MakeShared<DeviceManager>(),
                                                       _preferences, MakeShared<PerformanceTrackerAppInfoProvider>());
  const auto subscriptionDates = MakeShared<SubscriptionRewardScheduler>(_preferences, _backendConfigurationManager);
  // The packs come from the application's own config, not from the remote configuration. The
  // subscription manager below takes this manager, so the two rows cannot change places.
  _purchaseManager =
      MakeShared<PurchaseManager<WorldIapPack>>(Phone::GetStorePlugin(), _preferences, _backendConfigurationManager,
                                                ApplicationConfig::Instance()->_iapConfig->GetIapPacksGroup());
  _subscriptionManager = MakeShared<SubscriptionManager<WorldIapPack>>(subscriptionDates, _purchaseManager);
}

// Two callbacks share one flag: the first starts a collection of preferences and the second marks
// it as finished. Both capture this, so the compliance manager must not call them once this object
// is gone.
void ManagerSystem::CreateComplianceManager() {
  // The member is set before the callbacks are registered, because the first one calls through it
  // and may be run during registration.
  _complianceManager = MakeShared<ComplianceManager>(NativePlatformContext::GetCompliancePlugin(), _preferences);
  _complianceManager->RegisterAndTriggerPreferenceCollectionReadyDelegate([this] {
    // The exchange sets the flag and returns its old value. False means that no collection is
    // running, and one starts; true means that the signal is ignored. As the flag is set before
    // the call, a signal raised during the collection does not start a second one.
    if (!std::exchange(_isPreferenceCollectionInProgress, true)) _complianceManager->CollectUserCompliancePreferences();
  });
  _complianceManager->RegisterUserCompliancePreferencesCollectedDelegate(
      [this] { _isPreferenceCollectionInProgress = false; });
}

// Makes the managers of the game's features out of the framework services, with purchases and
// inventory near the top because others build on them.
void ManagerSystem::CreateGameManagers() {
  using Phone = NativePlatformContext;

  _gamePurchaseManager = MakeShared<GamePurchaseManager>(_purchaseManager);
  _gameSubscriptionManager = MakeShared<GameSubscriptionManager>(_subscriptionManager, Phone::GetStorePlugin());
  // Daily gifts, limited-time gifts, character slots and refunds take the inventory, so this row
  // must stay above theirs.
  _inventoryManager = MakeShared<InventoryManager>(_gamePurchaseManager, _appSession);
  _dailyGiftsManager = MakeShared<DailyGiftsManager>(_persistentDataManager, _inventoryManager,
                                                     ApplicationConfig::Instance()->GetDailyGiftsConfig());
  _limitedTimeGiftManager = MakeShared<LimitedTimeGiftManager>(_persistentDataManager, _inventoryManager);
  _parentalGateManager = MakeShared<ParentalGateManager>(_backendConfigurationManager);
  _characterSlotsManager = MakeShared<CharacterSlotsManager>(_inventoryManager, _persistentDataManager);
  // The language is read once, when this row runs; a later change of language does not reach the
  // manager through this argument.
  _urlManager = MakeShared<UrlManager>(_backendConfigurationManager, AppPlugin::GetAppLanguage(), nullptr);
  // The gallery and microphone managers below share this one object.
  _permissionManager = MakeShared<PermissionManager>(_preferences, Phone::GetPermissionPlugin());
  _galleryPermissionManager = MakeShared<GalleryPermissionManager>(_permissionManager);
  _microphonePermissionManager = MakeShared<MicrophonePermissionManager>(_permissionManager);
  // Like the save game manager, it is given the user data itself, fetched once here.
  _ftueManager = MakeShared<FtueManager>(_persistentDataManager->GetDiskSavedUserData());
  _refundManager = MakeShared<RefundManager>(Phone::GetStorePlugin(), _persistentDataManager, _inventoryManager);
  _couponManager = MakeShared<CouponManager>(_backendConfigurationManager, _preferences, _backendSettings);
  _userSupportManager = MakeShared<UserSupportManager>(Phone::GetUserSupportPlugin());
  _tooltipManager = MakeShared<TooltipManager>(_appSession);
  // An empty argument list does not mean that a manager needs nothing: what its constructor asks
  // of the instance is not visible here. Check the constructor before moving such a row up.
  _specialSaleEventManager = MakeShared<SpecialSaleEventManager>();
  _iapRotationManager = MakeShared<IapRotationManager>();
  _gradualReleaseManager = MakeShared<GradualReleaseManager>();
  _progressionManager = MakeShared<ProgressionManager>();
  // Kept in a member because CreateAdsAndPopUps hands it to the game's own pop-up manager.
  _popUpManager = MakeShared<PopUpManager>(_backendConfigurationManager, _appSession, _preferences, _popUps);
  _videoDlcManager = MakeShared<VideoDlcManager>();
}

// Must follow CreateGameManagers, whose _popUpManager it uses. Interstitials and video ads have
// separate switches, so either kind may be made without the other. The managers of a kind that is
// switched off are not created, and code that asks for them must expect none.
void ManagerSystem::CreateAdsAndPopUps() {
  using Phone = NativePlatformContext;

  if (GameAdManager::AreInterstitialsEnabled()) {
    _adManager = MakeShared<AdManager>(Phone::GetAdPlugin());
    _interstitialAdManager =
        MakeShared<InterstitialAdManager>(Phone::GetAdPlugin(), Phone::GetDialogsPlugin(), _adManager);
    _gameAdManager = MakeShared<GameAdManager>(_interstitialAdManager, _adManager);
  }
  // Made whether or not interstitials are enabled. When they are off, _interstitialAdManager and
  // _gameAdManager are not made above and arrive here empty. The block above must stay first, or
  // they would be empty even with interstitials on.
  _gamePopUpManager = MakeShared<GamePopUpManager>(_stateMachineManager, _interstitialAdManager, _popUpManager,
                                                   _gameAdManager, _interstitialPopUp, _rateUsPopUp);
  if (GameVideoAdManager::AreVideoAdsEnabled()) {
    // Worked out from the configuration in force now; one applied later does not rebuild this list
    // here.
    const auto positions = GameVideoAdManager::CreateVideoAdPlacementPositionsList(
        _gameBackendConfigurationManager->GetBackendConfiguration(), _rewardedVideoConfig);
    _videoAdManager = MakeShared<VideoAdManager<VideoAdPlacementId>>(
        _preferences, Phone::GetVideoAdPlugin(), Phone::GetDialogsPlugin(), _appSession, _appTiming,
        _backendConfigurationManager, positions, Phone::GetAdPlugin());
    // Takes the video ad manager from the row above, and the same _rewardedVideoConfig from which
    // the positions were made, so both work from one set of placements.
    _gameVideoAdManager = MakeShared<GameVideoAdManager>(_backendConfigurationManager, _videoAdManager,
                                                         _rewardedVideoConfig, _stateMachineManager);
  }
}

}  // namespace Corvane::World
