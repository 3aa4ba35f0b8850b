#pragma once

#include "engine/json/JsonRecord.h"
#include "game/serialization/PromoOffer.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

ENUM(GameWallOfferType, NATIVE_AD, AD, CP, MINI_GAME, APP, REWARD, VIDEO_GALLERY, HUB, NONE);

/// Base of the tiles of the game wall.
struct GameWallOffer : PromoOffer {
  virtual GameWallOfferType GetOfferType() const = 0;
  PromoSurface GetSurface() const override { return PromoSurface::GameWall; }
  std::string ToString() const override;
};

/// Base of the tiles that lead to another application.
struct GameWallOfferExternalApp : GameWallOffer {
  bool IsIconReady = false;

  bool IsAppInstalled() const override = 0;
};

/// A promoted application.
struct GameWallCrossPromoOffer : GameWallOfferExternalApp {
  int OfferId = 0;
  Text AppId;
  Text AdvertisedAppIdPrefix;
  Text ActionUrl;
  Text ClickUrl;
  Text IconUrlVal;  // absent: the content server's icon of this application
  Text VideoUrl;
  Text VideoCreativeUrl;
  Text NameVal;
  Text Signature;  // goes back with each impression
  Shared<SKAdNetworkData> SkAdNetworkData;
  Text BadgeType;
  bool IsCrossPromoAppInstalled = false;

  Text GetId() const override { return AppId; }
  Text GetName() const override { return NameVal; }
  Text GetIconUrl() const override;
  GameWallOfferType GetOfferType() const override { return GameWallOfferType::CP; }
  bool IsAppInstalled() const override { return IsCrossPromoAppInstalled; }

  template <class Json>
  void Members(Json& json) {
    json("id", OfferId)("aId", AppId)("aAIdP", AdvertisedAppIdPrefix)("aU", ActionUrl)("cU", ClickUrl);
    json("icU", IconUrlVal)("vU", VideoUrl)("vcU", VideoCreativeUrl)("n", NameVal)("s", Signature);
    json("sTD", SkAdNetworkData)("bT", BadgeType);
  }
};

/// An application that is shown only where it is installed.
struct GameWallAppOffer : GameWallOfferExternalApp {
  Text OfferId;
  Text IconUrlVal;
  Text LocalizedAppName;
  bool AutoConnectFlag = false;
  bool IsAppOfferAppInstalled = false;

  Text GetId() const override { return OfferId; }
  Text GetName() const override { return LocalizedAppName; }
  Text GetIconUrl() const override { return IconUrlVal; }
  GameWallOfferType GetOfferType() const override { return GameWallOfferType::APP; }
  bool IsAppInstalled() const override { return IsAppOfferAppInstalled; }

  template <class Json>
  void Members(Json& json) {
    json("aId", OfferId)("icU", IconUrlVal)("n", LocalizedAppName)("aC", AutoConnectFlag);
  }
};

/// An advertised application.
struct GameWallAd : GameWallOffer {
  Text OfferId;
  Text IconUrlVal;
  Text LocalizedAppName;

  Text GetId() const override { return OfferId; }
  Text GetName() const override { return LocalizedAppName; }
  Text GetIconUrl() const override { return IconUrlVal; }
  GameWallOfferType GetOfferType() const override { return GameWallOfferType::AD; }

  template <class Json>
  void Members(Json& json) {
    json("aId", OfferId)("icU", IconUrlVal)("n", LocalizedAppName);
  }
};

/// The tile that gives a reward every so many hours.
struct GameWallOfferReward : GameWallOffer {
  int RewardAmount = 0;
  int RewardIntervalHours = 0;

  explicit GameWallOfferReward(int amount = 0, int intervalHours = 0)
      : RewardAmount(amount), RewardIntervalHours(intervalHours) {}

  Text GetId() const override { return "reward"; }
  Text GetName() const override { return "Reward"; }
  GameWallOfferType GetOfferType() const override { return GameWallOfferType::REWARD; }

  template <class Json>
  void Members(Json& json) {
    json("RewardAmount", RewardAmount)("RewardIntervalHours", RewardIntervalHours);
  }
};

/// What it takes to unlock the mini-game of a tile. Written, but always read back as a new one.
class MiniGameProperties {
 public:
  MiniGameProperties() = default;
  /// A level or an amount of 0 asks for nothing; one below throws OutOfRangeError.
  MiniGameProperties(bool showNotification, int unlockLevel, int unlockCurrency, bool unlockVideoAd);

  bool GetShowNotification() const { return _showNotification; }
  int GetUnlockLevel() const { return _unlockLevel; }
  int GetUnlockCurrency() const { return _unlockCurrency; }
  bool GetUnlockVideoAd() const { return _unlockVideoAd; }
  bool IsLocked() const { return _unlockLevel > 0 || _unlockCurrency > 0 || _unlockVideoAd; }

  template <class Json>
  void Members(Json& json) {
    json.WriteOnly("ShowNotification", _showNotification).WriteOnly("UnlockLevel", _unlockLevel);
    json.WriteOnly("UnlockCurrency", _unlockCurrency).WriteOnly("UnlockVideoAd", _unlockVideoAd);
    json.WriteOnly("IsLocked", IsLocked());
  }

 private:
  bool _showNotification = false;
  int _unlockLevel = 0;
  int _unlockCurrency = 0;
  bool _unlockVideoAd = false;
};

}  // namespace Corvane::Enterprise
