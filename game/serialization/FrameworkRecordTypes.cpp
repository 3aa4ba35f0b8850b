// The framework's records by name, and the one place where its remote configuration is compiled.

#include "game/serialization/AnalyticsRecords.h"
#include "game/serialization/BackendIapPack.h"
#include "game/serialization/CdnRecords.h"
#include "game/serialization/CinemaRecords.h"
#include "game/serialization/CommonBackendConfiguration.h"
#include "game/serialization/DisplayObstructionsInfo.h"
#include "game/serialization/GameWallOffers.h"
#include "game/serialization/GameWallRecords.h"
#include "game/serialization/HubRecords.h"
#include "game/serialization/ManualNewsData.h"
#include "game/serialization/MasterPopupRecords.h"
#include "game/serialization/NativePermissionData.h"
#include "game/serialization/NotificationBannerConfiguration.h"
#include "game/serialization/PerformanceRecords.h"
#include "game/serialization/PopUpRecords.h"
#include "game/serialization/PromoOffer.h"
#include "game/serialization/RecordType.h"
#include "game/serialization/RunningTime.h"
#include "game/serialization/StoreRecords.h"
#include "game/serialization/UserEntity.h"
#include "game/serialization/VideoAdRecords.h"

// Matches the extern template declaration at the end of CommonBackendConfiguration.h. Files that
// include that header do not implicitly instantiate the non-inline members of this JsonRecord but
// link to the copies made here. Without this line such uses would fail to link, and a second
// explicit instantiation elsewhere would break the one-definition rule. It stands outside
// Corvane::Enterprise because an explicit instantiation must be placed in a namespace that
// encloses its template, which lives in Engine.
template struct Engine::JsonRecord<Corvane::Enterprise::CommonBackendConfiguration>;

namespace Corvane::Enterprise {

// The names are unqualified, so the list relies on standing inside this namespace, and a new entry
// also needs its header among the includes above. GameWallOffer and GameWallOfferExternalApp are
// left out: they are abstract and declare no Members, while the concrete offers derived from them
// are listed one by one.
RECORD_TYPES(BigQueryEventData, MplData, GameWallBqData, ErrorData, BackendRewardPack, BackendIapPack,
             CdnItemConfiguration, CdnConfigurationSaveObject, CinemaVideoConfiguration, CinemaBackendConfiguration,
             CinemaLocalConfiguration, CinemaWatchedVideoData, FullScreenVideoCloseData, ConfigQ,
             AdLabelPlacementConfiguration, RewardVideoConfig, GameConfiguration, Ext, AdBannerConfig, AdConfig, Ad,
             PurchaseInfo, Ud, Pc, PrivacyPolicy, ComplianceData, PrivacyConfiguration, CommonBackendConfiguration,
             DisplayObstruction, DisplaySafeArea, DisplayObstructionsInfo, GameWallCrossPromoOffer, GameWallAppOffer,
             GameWallAd, GameWallOfferReward, MiniGameProperties, GameWallLayoutItem, GameWallLayoutUnit,
             GameWallBEConfig, GameWallImpressionData, GameWallRewardData, WelcomeScreenIcon,
             WelcomeScreenBackendConfiguration, HubAppConfig, HubHouseConfig, HubBackendConfiguration, HubOffer,
             WelcomeScreenOffer, ManualNewsData, StateGroup, MasterPopupTransition, MasterPopupConfiguration,
             MasterPopupManagerBackendConfiguration, MasterPopupBackendConfiguration, MasterPopupData,
             NativePermissionData, NotificationBannerConfiguration, PerformanceData, AppLoadingPerformanceData,
             StatePerformanceData, ProcessorInfoData, DeviceInfoData, PopUpTransition, PopUpBEConfig,
             PopUpTransitionStateGroup, MasterPopUpBEConfig, PopUpPrefs, MasterPopUpPrefs, SKAdNetworkData, RunningTime,
             StoreLoadingIapPack, StoreIapPack, StoreManagerBuyCompleteData, Purchase, SubscriptionPreferences, Coupon,
             CurrencyAccount, UserEntity, Adjustment, BaseVideoPlacementConfig, VideoAdClosedData, VideoAdFailEventData)

}  // namespace Corvane::Enterprise
