#pragma once

#include "engine/json/JsonRecord.h"
#include "game/data/remote/LockConfig.h"
#include "game/data/saved/AbTestData.h"
#include "game/data/saved/FtueData.h"
#include "game/data/saved/GiftData.h"
#include "game/data/saved/GradualReleaseData.h"
#include "game/data/saved/IapRotationData.h"
#include "game/data/saved/ProgressionData.h"
#include "game/data/saved/RateUsPopUpData.h"
#include "game/data/saved/RentedSceneData.h"
#include "game/data/saved/SavedGame.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

/// All that is saved about the player. Managers keep its members, so after loading they are only changed in place.
struct DiskSavedUserData {
  bool IsMusicEnabled = true;
  bool IsSfxEnabled = true;
  OrderedMap<std::string, Shared<SavedGame>> SavedGamePerMap = nullptr;  // absent until a map is saved
  OrderedMap<std::string, Shared<SavedProp>> Characters;                 // by character id
  List<Text> PetsThatNeedRespawning;
  IdSet NotificationBadgeIds;
  IdSet NewBadgeIds;
  IdSet PreviouslyEnteredMapIds;
  IdSet SerializedCompletedNonConsumableIapSuffixes;  // what the player owns
  std::optional<float> WorldMapCameraPositionX;
  IdSet AppliedAbTestReportingIds;
  int RecordingStartedCount = 0;
  Shared<World::FtueData> FtueData = MakeShared<World::FtueData>();
  Shared<World::SharedAbTestData> SharedAbTestData = MakeShared<World::SharedAbTestData>();
  bool UseOfflineSceneLockConfig = false;
  OrderedMap<std::string, LockConfig> SceneLockConfigs;  // by pack suffix
  Shared<World::DailyGiftsData> DailyGiftsData = MakeShared<World::DailyGiftsData>();
  Shared<World::WelcomeGiftData> WelcomeGiftData = MakeShared<World::WelcomeGiftData>();
  Shared<World::LimitedTimeGiftData> LimitedTimeGiftData = MakeShared<World::LimitedTimeGiftData>();
  bool ShouldHandleRefund = false;
  Shared<World::IapRotationData> IapRotationData = MakeShared<World::IapRotationData>();
  Shared<World::CoverPageData> CoverPageData = MakeShared<World::CoverPageData>();
  IdSet AwardedCatalogEntryIds;  // by gift codes
  Shared<World::SubscriptionAbTestData> SubscriptionAbTestData = MakeShared<World::SubscriptionAbTestData>();
  bool IsInterestBasedAdsEnabled = false;
  List<Text> ClaimedDailyGiftWardrobeQueue;  // waits for the gift machine
  bool NewDailyGiftWardrobeAvailable = false;
  bool DidShowUserSupportMessagePendingPopup = false;
  bool DidStartBuyingAtLeastOnce = false;
  bool AlreadyShownPurchasesRestoredPopup = false;
  Shared<World::GradualReleaseData> GradualReleaseData = MakeShared<World::GradualReleaseData>();
  Shared<ProgressionAbTestData> ProgressionTestData = MakeShared<ProgressionAbTestData>();
  Shared<World::ProgressionData> ProgressionData = MakeShared<World::ProgressionData>();
  Shared<World::IapPricesTestData> IapPricesTestData = MakeShared<World::IapPricesTestData>();
  IdSet _adSessionRentedItems;
  OrderedMap<std::string, Shared<RentedSceneData>> _adRentedScenes;
  List<Text> _haveBeenRentedScenes;
  Shared<World::BundlesInScenesAbTestData> BundlesInScenesAbTestData = MakeShared<World::BundlesInScenesAbTestData>();
  Shared<World::RateUsPopUpData> RateUsPopUpData = MakeShared<World::RateUsPopUpData>();
  int RewardedVideoCharacterSlots = 0;
  OrderedMap<std::string, Shared<GiftBuildingData>> GiftBuildingsData;  // by map id
  Text NewlyBoughtScene = "";                                           // until the world map has celebrated it

  template <class Json>
  void Members(Json& json) {
    json("iME", IsMusicEnabled)("iSE", IsSfxEnabled)("sGPM", SavedGamePerMap)("sCRD", Characters);
    json("pRS", PetsThatNeedRespawning)("nBIDS", NotificationBadgeIds)("nEIDS", NewBadgeIds);
    json("pEM", PreviouslyEnteredMapIds)("cNCIS", SerializedCompletedNonConsumableIapSuffixes);
    json("wMCPX", WorldMapCameraPositionX)("aATRI", AppliedAbTestReportingIds)("rSC", RecordingStartedCount);
    json("ftueD", FtueData)("sABTD", SharedAbTestData)("uoflslcfg", UseOfflineSceneLockConfig);
    json("slcfg", SceneLockConfigs)("dGD", DailyGiftsData)("wGD", WelcomeGiftData)("lTGD", LimitedTimeGiftData);
    json("hRF", ShouldHandleRefund)("iRD", IapRotationData)("cPD", CoverPageData)("aIDS", AwardedCatalogEntryIds);
    json("sATD", SubscriptionAbTestData)("ePRC", IsInterestBasedAdsEnabled)("cDGWQ", ClaimedDailyGiftWardrobeQueue);
    json("nDGWA", NewDailyGiftWardrobeAvailable)("dsUSMP", DidShowUserSupportMessagePendingPopup);
    json("dSBAO", DidStartBuyingAtLeastOnce)("aSPRP", AlreadyShownPurchasesRestoredPopup)("gRD", GradualReleaseData);
    json("pATD", ProgressionTestData)("pD", ProgressionData)("iPTD", IapPricesTestData);
    json("bISATD", BundlesInScenesAbTestData)("rUPUD", RateUsPopUpData)("rvCS", RewardedVideoCharacterSlots);
    json("gUB", GiftBuildingsData)("nBS", NewlyBoughtScene)("aSRI", _adSessionRentedItems)("aRSD", _adRentedScenes);
    json("hARS", _haveBeenRentedScenes);
  }
};

}  // namespace Corvane::World

extern template struct Engine::JsonRecord<Corvane::World::DiskSavedUserData>;
