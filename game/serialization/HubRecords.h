/*
 * Carries the server's settings for the welcome screen and the hub, and the offers for those two
 * places, through JSON. HubBackendConfiguration is the root and holds one record for each place,
 * each with its own list of applications. The offers derive from PromoOffer, so code can ask for
 * an id, a name, an icon or a surface without knowing which kind it holds. Each offer uses the
 * same keys as the configuration record of its place.
 */
#pragma once

#include "engine/json/JsonRecord.h"
#include "game/serialization/PromoOffer.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// An application that the welcome screen promotes.
struct WelcomeScreenIcon {
  Text _appId;
  Text _advertisedAppIdPrefix;
  Text _advertisedAppItunesId;
  Text _actionUrl;
  Text _clickUrl;
  Text _impressionUrl;
  Text _iconUrl;
  Shared<SKAdNetworkData> _skAdNetworkData;

  template <class Json>
  void Members(Json& json) {
    // Values are matched by these keys, so a field can be renamed freely, but a changed key no
    // longer fits text that already exists.
    json("aId", _appId)("aAIdP", _advertisedAppIdPrefix)("aAIId", _advertisedAppItunesId)("aU", _actionUrl);
    json("cU", _clickUrl)("imU", _impressionUrl)("icU", _iconUrl)("sTD", _skAdNetworkData);
  }
};

/// The welcome screen's applications, in their order.
struct WelcomeScreenBackendConfiguration {
  // Starts as null and not as an empty list, so code that walks it must allow for both.
  List<Shared<WelcomeScreenIcon>> _welcomeScreenIcons = nullptr;
  bool _useStoreOverlay = false;  // a store page opens over the game

  template <class Json>
  void Members(Json& json) {
    json("wSIs", _welcomeScreenIcons)("uSO", _useStoreOverlay);
  }
};

/// An application that the hub promotes.
struct HubAppConfig {
  Text _appId;
  Text _appTitle;
  Text _actionUrl;
  Text _clickUrl;
  Text _impressionUrl;
  Shared<SKAdNetworkData> _skAdNetworkData;

  template <class Json>
  void Members(Json& json) {
    json("aId", _appId)("aT", _appTitle)("aU", _actionUrl)("cU", _clickUrl)("imU", _impressionUrl);
    json("sTD", _skAdNetworkData);
  }
};

/// The hub's applications, in their order.
struct HubHouseConfig {
  bool _useStoreOverlay = false;
  Text _prioritizedAppId;
  List<Shared<HubAppConfig>> _appList = nullptr;

  template <class Json>
  void Members(Json& json) {
    // The list goes under "hH", while this whole record goes under "hHC" in its parent.
    json("uSO", _useStoreOverlay)("pAId", _prioritizedAppId)("hH", _appList);
  }
};

/// The server's settings of the welcome screen and the hub.
struct HubBackendConfiguration {
  Shared<WelcomeScreenBackendConfiguration> _welcomeScreenBackendConfiguration;
  Shared<HubHouseConfig> _hubHouseConfig;

  template <class Json>
  void Members(Json& json) {
    json("wSC", _welcomeScreenBackendConfiguration)("hHC", _hubHouseConfig);
  }
};

/// An offer as the hub shows it.
struct HubOffer : PromoOffer {
  Text AppId;
  Text AppTitle;
  Text ActionUrl;
  Text ClickUrl;
  Text ImpressionUrl;
  Shared<SKAdNetworkData> SkAdNetworkData;

  Text GetId() const override { return AppId; }
  Text GetName() const override { return AppTitle; }
  // GetIconUrl is not overridden here, so a hub offer gives the null of the base class.
  PromoSurface GetSurface() const override { return PromoSurface::Hub; }
  std::string ToString() const override;

  template <class Json>
  void Members(Json& json) {
    // The installed flag of the base class is not listed, so it does not travel with the offer and
    // has to be set again after reading.
    json("aId", AppId)("aT", AppTitle)("aU", ActionUrl)("cU", ClickUrl)("imU", ImpressionUrl)("sTD", SkAdNetworkData);
  }
};

/// An offer as the welcome screen shows it.
struct WelcomeScreenOffer : PromoOffer {
  Text AppId;
  Text AdvertisedAppIdPrefix;
  Text AdvertisedAppItunesId;
  Text ActionUrl;
  Text ClickUrl;
  Text ImpressionUrl;
  Text OfferIconUrl;
  Shared<SKAdNetworkData> SkAdNetworkData;

  Text GetId() const override { return AppId; }
  // This record has no title, so the id serves as the name too.
  Text GetName() const override { return AppId; }
  Text GetIconUrl() const override { return OfferIconUrl; }
  PromoSurface GetSurface() const override { return PromoSurface::WelcomeScreen; }
  std::string ToString() const override;

  template <class Json>
  void Members(Json& json) {
    json("aId", AppId)("aAIdP", AdvertisedAppIdPrefix)("aAIId", AdvertisedAppItunesId)("aU", ActionUrl);
    json("cU", ClickUrl)("imU", ImpressionUrl)("icU", OfferIconUrl)("sTD", SkAdNetworkData);
  }
};

}  // namespace Corvane::Enterprise
