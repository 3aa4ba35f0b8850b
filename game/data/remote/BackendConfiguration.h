/*
 * Maps the remote configuration's JSON document onto a tree of records, from a root through user
 * data and a bundle of feature sections down to single values. Each Members template pairs JSON
 * keys with fields and passes them to whatever visitor it is given, so the mapping stands in one
 * place. The branches are held through shared pointers, so code that walks down from the root has
 * to check for null at each step. The keys are the contract with the document: a field can be
 * renamed freely, its key cannot.
 */
#pragma once

#include "engine/json/JsonRecord.h"
#include "game/data/remote/AbTestSections.h"
#include "game/data/remote/FeatureSections.h"
#include "game/data/remote/ShopSections.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The address of the privacy policy.
struct PrivacyConfig {
  Text _privacyPolicyUrl;

  template <class Json>
  void Members(Json& json) {
    // The settings screen reads the same "pPU" under "pC" into its own PrivacyConfiguration, so a
    // change of key has to be made in both records.
    json("pPU", _privacyPolicyUrl);
  }
};

/// The server's count of this user's subscriptions.
struct PurchaseInfo {
  int _numberOfSubscriptionPurchases = 0;

  template <class Json>
  void Members(Json& json) {
    json("nOSP", _numberOfSubscriptionPurchases);
  }
};

/// Data about this user.
struct Ud {
  // Null means that no count was given, which differs from a record whose count is 0.
  Shared<PurchaseInfo> _purchaseInfo;

  template <class Json>
  void Members(Json& json) {
    json("pI", _purchaseInfo);
  }
};

/// The game's sections. Any may be absent, and several configurations may share one.
struct ConfigQ {
  // Since a section may be shared between configurations, a change made through one of these
  // pointers shows in the others too; replace the pointer instead of editing the section.
  Shared<IapConfiguration> _iapConfiguration;
  Shared<SceneLockingConfigurations> _sceneLockingConfigurations;
  Shared<ScreenRecordingConfiguration> _screenRecordingConfiguration;
  Shared<IapExposureAbTestConfiguration> _iapExposureAbTestConfiguration;
  Shared<GiftCodesConfiguration> _giftCodesConfiguration;
  Shared<CoverPageAbTestConfiguration> _coverPageAbTestConfiguration;
  Shared<VideoPlaybackConfiguration> _videoPlaybackConfiguration;
  Shared<PersonalizedRecommendationConfiguration> _personalizedRecommendationConfiguration;
  Shared<SubscriptionAbTestConfiguration> _subscriptionAbTestConfiguration;
  Shared<ManageSubscriptionButtonConfiguration> _manageSubscriptionButtonConfiguration;
  Shared<IapRotationConfiguration> _iapRotationConfiguration;
  Shared<LiveOpsConfiguration> _liveOpsConfiguration;
  Shared<MegaBundleConfiguration> _megaBundleConfiguration;
  Shared<WelcomeAndHesitantOfferConfiguration> _welcomeAndHesitantOfferConfiguration;
  Shared<ProgressionAbTestConfiguration> _progressionAbTestConfiguration;
  // Unlike most of the other test sections, this one has no default group "A", so a section that
  // is present may still name no group.
  Shared<IapPricesAbTestConfiguration> _iapPricesAbTestConfiguration;
  Shared<LimitedTimeGiftConfiguration> _limitedTimeGiftConfiguration;
  Shared<RewardedVideoConfiguration> _rewardedVideoConfiguration;
  Shared<PermissionConfiguration> _permissionConfiguration;
  Shared<AdSceneRentingConfiguration> _adSceneRentingConfiguration;
  Shared<BundlesInSceneAbTestConfiguration> _bundlesInSceneAbTestConfiguration;
  Shared<AdCharacterSlotsConfiguration> _adCharacterSlotsConfiguration;

  template <class Json>
  void Members(Json& json) {
    // Calls can be chained because the visitor's call operator returns something that can be
    // called again; a new visitor type has to do the same.
    json("iapConfiguration", _iapConfiguration)("sceneLockingConfigurations", _sceneLockingConfigurations);
    json("screenRecordingConfiguration", _screenRecordingConfiguration);
    json("iapExposureAbTestConfiguration", _iapExposureAbTestConfiguration);
    json("giftCodesConfiguration", _giftCodesConfiguration);
    json("coverPageAbTestConfiguration", _coverPageAbTestConfiguration);
    json("videoPlaybackConfiguration", _videoPlaybackConfiguration);
    json("personalizedRecommendationConfiguration", _personalizedRecommendationConfiguration);
    json("subscriptionAbTestConfiguration", _subscriptionAbTestConfiguration);
    json("manageSubscriptionButtonConfiguration", _manageSubscriptionButtonConfiguration);
    // Live operations travel under "loe", and rewarded videos further down under "rvc", so a
    // search of the document for the field names will not find them.
    json("iapRotationConfiguration", _iapRotationConfiguration)("loe", _liveOpsConfiguration);
    json("megaBundleConfiguration", _megaBundleConfiguration);
    json("welcomeAndHesitantOfferConfiguration", _welcomeAndHesitantOfferConfiguration);
    json("progressionAbTestConfiguration", _progressionAbTestConfiguration);
    json("iapPricesAbTestConfiguration", _iapPricesAbTestConfiguration);
    json("limitedTimeGiftConfiguration", _limitedTimeGiftConfiguration)("rvc", _rewardedVideoConfiguration);
    json("permissionConfiguration", _permissionConfiguration);
    json("adSceneRentingConfiguration", _adSceneRentingConfiguration);
    json("bundlesInSceneAbTestConfiguration", _bundlesInSceneAbTestConfiguration);
    json("adCharacterSlotsConfiguration", _adCharacterSlotsConfiguration);
  }
};

/// The game's view of the remote configuration. The framework reads its own from the same document.
struct BackendConfiguration {
  Text _userHash;
  Text _privoGdprUrl;
  Text _privoCoppaUrl;
  Shared<PrivacyConfig> _privacyConfig;
  Shared<ConfigQ> _configQ;  // this and _uD are all that the game looks at
  Shared<Ud> _uD;
  Text _reportingId;

  template <class Json>
  void Members(Json& json) {
    json("uH", _userHash)("pGURL", _privoGdprUrl)("pCURL", _privoCoppaUrl)("pC", _privacyConfig)("cq", _configQ);
    json("uD", _uD)("reportingId", _reportingId);
  }
};

}  // namespace Corvane::World

// Keeps the files that include this header from instantiating the whole tree themselves;
// RemoteRecordTypes.cpp holds the one definition. It stands outside Corvane::World because an
// explicit instantiation must appear in a namespace that encloses its template.
extern template struct Engine::JsonRecord<Corvane::World::BackendConfiguration>;
