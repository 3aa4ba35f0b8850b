/*
 * Declares the component through which the rest of the game reaches its managers. Start-up
 * publishes the instance and the asset manager in static fields, then runs Initialize, which fills
 * the manager fields step by step. Other code goes through Instance() and a getter, and a getter
 * gives none until the step that makes its manager has run. The protected overrides receive the
 * engine's frames, pauses and destruction, and pass them on once _isInitialized is set.
 */
#pragma once

#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "game/states/SceneStateMachine.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
// Declared, not included, as are the managers below, so that the many files that include this
// header don't depend on every manager's own. A file that calls a manager must include that
// manager's header itself.
class Font;
}

namespace Corvane::Enterprise {
class AdManager;
class AppSession;
class AppTiming;
class AssetManager;
class BackendConfigurationManager;
class BigQueryManager;
class ComplianceManager;
class CouponManager;
class InterstitialAdManager;
class PerformanceTracker;
class PermissionManager;
class PopUp;
class PopUpManager;
class Preferences;
class UrlManager;
class UserSupportManager;
struct BackendSettings;
// The templates are declared without their bodies, which is enough to name
// Shared<PurchaseManager<WorldIapPack>> and the like in the fields and getters here.
template <class Pack>
class PurchaseManager;
template <class Pack>
class SubscriptionManager;
template <class Placement>
class VideoAdManager;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

class CharacterSlotsManager;
class DailyGiftsManager;
class FtueManager;
class GalleryPermissionManager;
class GameAdManager;
class GameAntiAddictionManager;
class GameBackendConfigurationManager;
class GamePopUpManager;
class GamePurchaseManager;
class GameSubscriptionManager;
class GameVideoAdManager;
class GradualReleaseManager;
class IPresentationMigrationUtils;
class IapRotationManager;
class InventoryManager;
class LimitedTimeGiftManager;
class MicrophonePermissionManager;
class ParentalGateManager;
class PersistentDataManager;
class ProgressionManager;
class RefundManager;
class RewardedVideoConfig;
class SaveGameManager;
class SpecialSaleEventManager;
class TooltipManager;
class VideoDlcManager;
class WorldIapPack;
// The underlying type is given so that the enum can be named here without its values. It has to
// match the full definition.
enum class VideoAdPlacementId : int;

/// The root of all managers. It makes each once, in a fixed order, and passes frames and pauses on to them. A
/// constructor may ask it for any manager that was made before.
class ManagerSystem : public Component {
 public:
  /// With the new value.
  Event<bool> OnNetworkReachabilityChange;

  /// None until start-up has published it.
  static Ref<ManagerSystem> Instance() { return _instance; }
  // Must happen before managers are made that call Instance() in their constructors, as
  // PerformanceTrackerAppInfoProvider does.
  static void SetInstance(Ref<ManagerSystem> instance) { _instance = instance; }
  static Shared<AssetManager> GetAssetManager() { return _assetManager; }
  // Needed before Initialize, which hands the asset manager to the state machine manager and
  // builds the shader loader on it. The game's reset passes none.
  static void SetAssetManager(Shared<AssetManager> assetManager) { _assetManager = std::move(assetManager); }

  /// For a display that offers these rates, or runs at that one.
  static int ChooseFrameRate(const std::vector<float>& offeredRates, float currentRate);

  /// Once. It takes a few frames, and an error ends it for good.
  Task<> Initialize(Shared<IPresentationMigrationUtils> presentationUtils);
  // True only near the end of Initialize. Many managers exist earlier, so a constructor that runs
  // during the start can't use this to learn whether one of them is there.
  bool IsInitialized() const { return _isInitialized; }

  /// As it was at most a second ago.
  bool IsNetworkAvailable() const { return _isNetworkAvailable; }
  // While this is false, GamePopUpManager doesn't offer the rate-us dialog.
  bool IsVideoRecorderManagerIdle() const { return _isVideoRecorderManagerIdle; }
  void SetIsVideoRecorderManagerIdle(bool isIdle) { _isVideoRecorderManagerIdle = isIdle; }

  // The managers, in the order of their making.
  Ref<StateMachineManager> GetStateMachineManager() const { return _stateMachineManager; }
  // The general configuration source, on which ParentalGateManager registers for changes. The
  // game's own manager is a separate object with its own getter below.
  Shared<BackendConfigurationManager> GetBackendConfigurationManager() const { return _backendConfigurationManager; }
  Shared<BigQueryManager> GetBigQueryManager() const { return _bigQueryManager; }
  Shared<GameBackendConfigurationManager> GetGameBackendConfigurationManager() const {
    return _gameBackendConfigurationManager;
  }
  Shared<Preferences> GetPreferences() const { return _preferences; }
  // Available from step 4 on. The shader warm-up and GetTimeSinceFirstStartAppMs both read it
  // without a check.
  Shared<AppTiming> GetAppTiming() const { return _appTiming; }
  Shared<AppSession> GetAppSession() const { return _appSession; }
  Shared<PersistentDataManager> GetPersistentDataManager() const { return _persistentDataManager; }
  Shared<ComplianceManager> GetComplianceManager() const { return _complianceManager; }
  Shared<GameAntiAddictionManager> GetGameAntiAddictionManager() const { return _gameAntiAddictionManager; }
  Shared<SaveGameManager> GetSaveGameManager() const { return _saveGameManager; }
  // Made after its PerformanceTrackerAppInfoProvider, so that class must call this when a screen
  // changes and can't keep the result from its constructor.
  Shared<PerformanceTracker> GetPerformanceTracker() const { return _performanceTracker; }
  Shared<PurchaseManager<WorldIapPack>> GetPurchaseManager() const { return _purchaseManager; }
  Shared<SubscriptionManager<WorldIapPack>> GetSubscriptionManager() const { return _subscriptionManager; }

  // Distinct from GetPurchaseManager, which returns the generic manager for WorldIapPack. This is
  // the one that Destroyed unsubscribes from the interface.
  Shared<GamePurchaseManager> GetGamePurchaseManager() const { return _gamePurchaseManager; }
  Shared<GameSubscriptionManager> GetGameSubscriptionManager() const { return _gameSubscriptionManager; }
  Shared<InventoryManager> GetInventoryManager() const { return _inventoryManager; }
  Shared<DailyGiftsManager> GetDailyGiftsManager() const { return _dailyGiftsManager; }
  Shared<LimitedTimeGiftManager> GetLimitedTimeGiftManager() const { return _limitedTimeGiftManager; }
  Shared<ParentalGateManager> GetParentalGateManager() const { return _parentalGateManager; }
  Shared<CharacterSlotsManager> GetCharacterSlotsManager() const { return _characterSlotsManager; }
  Shared<UrlManager> GetUrlManager() const { return _urlManager; }
  Shared<PermissionManager> GetPermissionManager() const { return _permissionManager; }
  Shared<GalleryPermissionManager> GetGalleryPermissionManager() const { return _galleryPermissionManager; }
  Shared<MicrophonePermissionManager> GetMicrophonePermissionManager() const { return _microphonePermissionManager; }
  Shared<FtueManager> GetFtueManager() const { return _ftueManager; }
  Shared<RefundManager> GetRefundManager() const { return _refundManager; }
  Shared<CouponManager> GetCouponManager() const { return _couponManager; }
  Shared<UserSupportManager> GetUserSupportManager() const { return _userSupportManager; }
  Shared<TooltipManager> GetTooltipManager() const { return _tooltipManager; }
  Shared<SpecialSaleEventManager> GetSpecialSaleEventManager() const { return _specialSaleEventManager; }
  Shared<IapRotationManager> GetIapRotationManager() const { return _iapRotationManager; }
  Shared<GradualReleaseManager> GetGradualReleaseManager() const { return _gradualReleaseManager; }
  Shared<ProgressionManager> GetProgressionManager() const { return _progressionManager; }
  // Also distinct from GetGamePopUpManager: this one decides whether a pop-up may be shown and is
  // told of each opening and closing, while the game's one queues the dialogs.
  Shared<PopUpManager> GetPopUpManager() const { return _popUpManager; }
  Shared<VideoDlcManager> GetVideoDlcManager() const { return _videoDlcManager; }

  // In a store group without advertising, all of these but the pop-up manager are none.
  Shared<AdManager> GetAdManager() const { return _adManager; }
  Shared<InterstitialAdManager> GetInterstitialAdManager() const { return _interstitialAdManager; }
  Shared<GameAdManager> GetGameAdManager() const { return _gameAdManager; }
  Shared<GamePopUpManager> GetGamePopUpManager() const { return _gamePopUpManager; }
  Shared<VideoAdManager<VideoAdPlacementId>> GetVideoAdManager() const { return _videoAdManager; }
  Shared<GameVideoAdManager> GetGameVideoAdManager() const { return _gameVideoAdManager; }

 protected:
  void Update() override;
  // Goes to Pause for true and to Resume for false. A pause during the start is dropped, so
  // nothing is saved by it.
  void ApplicationPaused(bool isPaused) override;
  void Destroyed() override;

 private:
  // The number tells how far the start came, since the last breadcrumb before a failure names the
  // last step that was completed.
  static void LeaveStepBreadcrumb(int step);
  void InitializeNativeLibrary();
  // Runs after the native library has been initialized and _backendSettings filled. _appTiming has
  // to be set when it returns.
  void CreateFrameworkServices(Shared<IPresentationMigrationUtils> presentationUtils);
  void CreateComplianceManager();
  // Runs after the shaders are warm. Update calls several of the game's managers without a check,
  // so they must exist by the end of the start.
  void CreateGameManagers();
  // Comes last of the three, since the constructor of GamePopUpManager takes the state machine,
  // pop-up and ad managers as arguments.
  void CreateAdsAndPopUps();
  void StartNetworkPoll();
  // Has no end of its own, so it is started through StopWith with this component and never
  // awaited.
  Task<> TickPlayTime();
  void Pause();
  void Resume();

  // Static, so that any code can find the component without a reference to it.
  static inline Ref<ManagerSystem> _instance;
  static inline Shared<AssetManager> _assetManager;

  // Must be set before Initialize, which passes it to the state machine manager in its first step.
  Ref<SceneStateMachine::StateMachine> _stateMachine;
  Ref<RewardedVideoConfig> _rewardedVideoConfig;
  List<Ref<PopUp>> _popUps;
  Ref<PopUp> _interstitialPopUp;
  Ref<PopUp> _rateUsPopUp;
  // Must be set before Initialize too, which calls it directly when the memory is below its limit.
  Ref<Font> _fontAsset;

  // Guards Update, ApplicationPaused and Destroyed. An error during the start leaves it false, and
  // all three then stay idle.
  bool _isInitialized = false;
  // False until step 3 of the start makes the first poll.
  bool _isNetworkAvailable = false;
  // Starts as true, so that the rate-us dialog isn't held back when no recorder has ever reported.
  bool _isVideoRecorderManagerIdle = true;
  bool _isPreferenceCollectionInProgress = false;
  // Set to one second and looping, but it is advanced by Update, so the first poll's answer stands
  // until the start is finished.
  SimpleTimer _networkAvailabilityPollTimer;
  // Taken once in step 3, before the framework services are made.
  Shared<BackendSettings> _backendSettings;

  // A component added to this one's owner and held by Ref, unlike the shared objects that follow.
  Ref<StateMachineManager> _stateMachineManager;
  Shared<BackendConfigurationManager> _backendConfigurationManager;
  Shared<BigQueryManager> _bigQueryManager;
  Shared<GameBackendConfigurationManager> _gameBackendConfigurationManager;
  Shared<Preferences> _preferences;
  Shared<AppTiming> _appTiming;
  Shared<AppSession> _appSession;
  // Pause saves through it, and Update calls it each frame for the automatic saves.
  Shared<PersistentDataManager> _persistentDataManager;
  Shared<ComplianceManager> _complianceManager;
  Shared<GameAntiAddictionManager> _gameAntiAddictionManager;
  Shared<SaveGameManager> _saveGameManager;
  Shared<PerformanceTracker> _performanceTracker;
  Shared<PurchaseManager<WorldIapPack>> _purchaseManager;
  Shared<SubscriptionManager<WorldIapPack>> _subscriptionManager;

  Shared<GamePurchaseManager> _gamePurchaseManager;
  Shared<GameSubscriptionManager> _gameSubscriptionManager;
  Shared<InventoryManager> _inventoryManager;
  Shared<DailyGiftsManager> _dailyGiftsManager;
  Shared<LimitedTimeGiftManager> _limitedTimeGiftManager;
  Shared<ParentalGateManager> _parentalGateManager;
  Shared<CharacterSlotsManager> _characterSlotsManager;
  Shared<UrlManager> _urlManager;
  Shared<PermissionManager> _permissionManager;
  Shared<GalleryPermissionManager> _galleryPermissionManager;
  Shared<MicrophonePermissionManager> _microphonePermissionManager;
  Shared<FtueManager> _ftueManager;
  Shared<RefundManager> _refundManager;
  Shared<CouponManager> _couponManager;
  Shared<UserSupportManager> _userSupportManager;
  Shared<TooltipManager> _tooltipManager;
  Shared<SpecialSaleEventManager> _specialSaleEventManager;
  Shared<IapRotationManager> _iapRotationManager;
  Shared<GradualReleaseManager> _gradualReleaseManager;
  Shared<ProgressionManager> _progressionManager;
  Shared<PopUpManager> _popUpManager;
  Shared<VideoDlcManager> _videoDlcManager;

  Shared<AdManager> _adManager;
  Shared<InterstitialAdManager> _interstitialAdManager;
  Shared<GameAdManager> _gameAdManager;
  Shared<GamePopUpManager> _gamePopUpManager;
  Shared<VideoAdManager<VideoAdPlacementId>> _videoAdManager;
  Shared<GameVideoAdManager> _gameVideoAdManager;

  // Lists the members that come from outside and aren't made during the start. Initialize reads
  // two of them, _stateMachine and _fontAsset.
  FIELDS(Component, _stateMachine, _rewardedVideoConfig, _popUps, _interstitialPopUp, _rateUsPopUp, _fontAsset)
};

}  // namespace Corvane::World
