// The records of the game's remote configuration by name, and the one place where their tree is compiled.

#include "game/data/remote/AbTestSections.h"
#include "game/data/remote/BackendConfiguration.h"
#include "game/data/remote/FeatureSections.h"
#include "game/data/remote/IapListing.h"
#include "game/data/remote/RemoteConfiguration.h"
#include "game/data/remote/ShopSections.h"
#include "game/data/remote/StoreEventPromotionData.h"
#include "game/serialization/RecordType.h"

// This is the counterpart of the extern declaration in BackendConfiguration.h. Without it, code
// that relies on that declaration would find no definition when linking. The section headers are
// included above because the members of the tree must be complete types here.
template struct Engine::JsonRecord<Corvane::World::BackendConfiguration>;

namespace Corvane::World {

// A record added to one of these headers needs an entry here to be known by name.
// SceneLockConfiguration is written with its outer struct because it is nested in it. The settings
// screen's RemoteConfiguration and its parts are listed too, although they form a tree of their
// own beside BackendConfiguration.
RECORD_TYPES(CoverPageAbTestConfiguration, SubscriptionAbTestConfiguration, ProgressionAbTestConfiguration,
             IapPricesAbTestConfiguration, BundlesInSceneAbTestConfiguration, IapExposureAbTestConfiguration,
             PrivacyConfig, PurchaseInfo, Ud, ConfigQ, BackendConfiguration, ScreenRecordingConfiguration,
             VideoPlaybackConfiguration, PersonalizedRecommendationConfiguration, ManageSubscriptionButtonConfiguration,
             PermissionConfiguration, AdSceneRentingConfiguration, AdCharacterSlotsConfiguration,
             RewardedVideoConfiguration, IapListingEntry, StoreIapListing, LocalizedStringConfiguration,
             SettingsUrlConfiguration, OnboardingFlowAbTest, ConfigurationsContainer, PrivacyConfiguration,
             RemoteConfiguration, IapOfferConfiguration, IapConfiguration, SceneLockingConfigurations,
             IapRotationConfiguration, SpecialSaleEventConfiguration, GradualReleaseConfiguration, LiveOpsConfiguration,
             MegaBundleConfiguration, WelcomeAndHesitantOfferConfiguration, LimitedTimeGiftConfiguration,
             GiftCodesConfiguration, SceneLockingConfigurations::SceneLockConfiguration, StoreEventPromotionData)

}  // namespace Corvane::World
