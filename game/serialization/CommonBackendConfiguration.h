#pragma once

#include "engine/json/JsonRecord.h"
#include "game/serialization/BackendIapPack.h"
#include "game/serialization/CdnRecords.h"
#include "game/serialization/CinemaRecords.h"
#include "game/serialization/GameWallRecords.h"
#include "game/serialization/HubRecords.h"
#include "game/serialization/MasterPopupRecords.h"
#include "game/serialization/NotificationBannerConfiguration.h"
#include "game/serialization/PopUpRecords.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The framework's share of the section that also holds the game's.
struct ConfigQ {
  Shared<MasterPopupBackendConfiguration> _masterPopupBackendConfiguration;

  template <class Json>
  void Members(Json& json) {
    json("mpbc", _masterPopupBackendConfiguration);
  }
};

/// The label on the button of one rewarded-video placement.
struct AdLabelPlacementConfiguration {
  Text Id;
  Text Type;  // "caru", "ad", "on" or "caru_ad"

  template <class Json>
  void Members(Json& json) {
    json("pId", Id)("lT", Type);
  }
};

/// Rewarded videos stay away from a new player while both limits hold.
struct RewardVideoConfig {
  int InitialSilence = 0;         // seconds of running time
  int InitialSessionSilence = 0;  // sessions

  template <class Json>
  void Members(Json& json) {
    json("iST", InitialSilence)("iSSs", InitialSessionSilence);
  }
};

/// The game's links.
struct GameConfiguration {
  Text DiscloseProbabilitiesUrl;

  template <class Json>
  void Members(Json& json) {
    json("dpURL", DiscloseProbabilitiesUrl);
  }
};

/// Ads, packs, coupons and pop-ups.
struct Ext {
  List<Shared<Enterprise::AdLabelPlacementConfiguration>> AdLabelPlacementConfiguration = nullptr;
  List<Shared<BackendIapPack>> IapPacks = nullptr;
  int CouponCountRedeemLimit = 0;
  bool IsCouponRedeemButtonEnabled = false;
  Shared<Enterprise::RewardVideoConfig> RewardVideoConfig;
  Shared<MasterPopUpBEConfig> PopUpConfiguration;
  List<Shared<PopUpBEConfig>> PopUps = nullptr;
  Shared<Enterprise::GameConfiguration> GameConfiguration;

  template <class Json>
  void Members(Json& json) {
    json("aAPCs", AdLabelPlacementConfiguration)("sIts", IapPacks)("cUL", CouponCountRedeemLimit);
    json("rCE", IsCouponRedeemButtonEnabled)("rVC", RewardVideoConfig)("pUC", PopUpConfiguration)("ps", PopUps);
    json("gE", GameConfiguration);
  }
};

/// The screens with and without banners.
struct AdBannerConfig {
  List<Text> ScreensWithBanners = nullptr;
  List<Text> ScreensWithBannersDisabled = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("sOSs", ScreensWithBanners)("sOSsd", ScreensWithBannersDisabled);
  }
};

/// The settings of each kind of ad.
struct AdConfig {
  Shared<Enterprise::AdBannerConfig> AdBannerConfig;

  template <class Json>
  void Members(Json& json) {
    json("b", AdBannerConfig);
  }
};

/// The section of ads.
struct Ad {
  Shared<Enterprise::AdConfig> AdConfig;

  template <class Json>
  void Members(Json& json) {
    json("aC", AdConfig);
  }
};

/// The subscription as the server knows it.
struct PurchaseInfo {
  int64_t SubscriptionExpiryDate = 0;  // Unix milliseconds
  Text SubscriptionStatus;             // "AUTO_RENEWAL_ON", or anything else for off

  template <class Json>
  void Members(Json& json) {
    json("sED", SubscriptionExpiryDate)("sS", SubscriptionStatus);
  }
};

/// Data about this user.
struct Ud {
  Text CountryCode;
  Shared<Enterprise::PurchaseInfo> PurchaseInfo;

  template <class Json>
  void Members(Json& json) {
    json("cC", CountryCode)("pI", PurchaseInfo);
  }
};

/// Cross-promotion.
struct Pc {
  Shared<GameWallBEConfig> GameWallConfiguration;
  Shared<Enterprise::HubBackendConfiguration> HubBackendConfiguration;

  template <class Json>
  void Members(Json& json) {
    json("gWC", GameWallConfiguration)("hC", HubBackendConfiguration);
  }
};

/// What tells the user about the privacy policy.
struct PrivacyPolicy {
  Shared<NotificationBannerConfiguration> _notificationBannerConfiguration;

  template <class Json>
  void Members(Json& json) {
    json("uB", _notificationBannerConfiguration);
  }
};

/// The section of what the user must be told.
struct ComplianceData {
  Shared<PrivacyPolicy> _privacyPolicy;
  Text FamilyGuideUrl;

  template <class Json>
  void Members(Json& json) {
    json("pP", _privacyPolicy)("fGU", FamilyGuideUrl);
  }
};

/// The addresses of the privacy pages.
struct PrivacyConfiguration {
  Text PrivacyPolicyUrl;
  Text ComplianceInfoUrl;

  template <class Json>
  void Members(Json& json) {
    json("pPU", PrivacyPolicyUrl)("iBANU", ComplianceInfoUrl);
  }
};

/// The framework's view of the remote configuration. Every section may be absent.
struct CommonBackendConfiguration {
  Shared<ConfigQ> _configQ;
  Shared<Enterprise::Ext> Ext;
  List<Text> ActiveBqEventGroups = nullptr;
  Shared<Enterprise::Ad> Ad;
  Shared<Enterprise::Ud> Ud;
  Shared<Pc> PromoConfiguration;
  Shared<ComplianceData> _complianceData;
  List<Shared<CdnItemConfiguration>> CdnItemConfigurations = nullptr;
  Text VideoGalleryUrl;
  Shared<Enterprise::CinemaBackendConfiguration> CinemaBackendConfiguration;
  Text PrivoCoppaUrl;
  Text PrivoGdprUrl;
  Shared<Enterprise::PrivacyConfiguration> PrivacyConfiguration;
  bool _shouldDisableLocalNotifications = false;

  template <class Json>
  void Members(Json& json) {
    json("cq", _configQ)("ext", Ext)("activeEventGroups", ActiveBqEventGroups)("ad", Ad)("uD", Ud);
    json("pc", PromoConfiguration)("cD", _complianceData)("cIsCs", CdnItemConfigurations)("vGU", VideoGalleryUrl);
    json("cCS", CinemaBackendConfiguration)("pCURL", PrivoCoppaUrl)("pGURL", PrivoGdprUrl)("pC", PrivacyConfiguration);
    json("sDLNs", _shouldDisableLocalNotifications);
  }
};

}  // namespace Corvane::Enterprise

extern template struct Engine::JsonRecord<Corvane::Enterprise::CommonBackendConfiguration>;
