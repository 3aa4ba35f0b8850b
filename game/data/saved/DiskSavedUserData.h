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
#include "game/data/saved/WaitingCharacters.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// All that is saved about the player. Managers keep its members, so after loading they are only changed in place.
struct DiskSavedUserData {
  /// The records of its members are made with it.
  DiskSavedUserData();

  // The settings screen.
  bool IsMusicEnabled = true;
  bool IsSfxEnabled = true;
  bool IsInterestBasedAdsEnabled = false;

  // The world. A map names its characters only by id; each is placed at most once.
  OrderedMap<std::string, Shared<SavedGame>> SavedGamePerMap = nullptr;  // absent until a map is saved
  OrderedMap<std::string, Shared<SavedProp>> Characters;                 // by character id
  Shared<World::WaitingCharacters> WaitingCharacters;                    // they are not among the others
  List<Shared<SavedPropHolder>> PropsThatNeedRespawning;                 // taken out of play; they come back at home
  List<Text> PetsThatNeedRespawning;  // of older versions, by catalog id; moved to that list on loading
  IdSet PreviouslyEnteredMapIds;      // the player has left them at least once

  // The world map and the badges.
  std::optional<float> WorldMapCameraPositionX;                         // from where it last zoomed into a building
  OrderedMap<std::string, Shared<GiftBuildingData>> GiftBuildingsData;  // by map id
  Text NewlyBoughtScene = "";                                           // until the world map has celebrated it
  IdSet NotificationBadgeIds;  // catalog ids of what was just unlocked, bought or given
  IdSet NewBadgeIds;           // shown only where there is no notification badge

  // Purchases and locks.
  IdSet SerializedCompletedNonConsumableIapSuffixes;     // the owned packs, and an active subscription
  OrderedMap<std::string, LockConfig> SceneLockConfigs;  // by pack suffix; what was Free once stays so
  bool UseOfflineSceneLockConfig = false;                // the locks are the authored ones, not the server's
  bool ShouldHandleRefund = false;                       // also after the end of a subscription
  bool DidStartBuyingAtLeastOnce = false;                // without it, a completed purchase is a restored one
  bool AlreadyShownPurchasesRestoredPopup = false;

  // What rewarded videos have unlocked.
  int RewardedVideoCharacterSlots = 0;
  IdSet _adSessionRentedItems;                                       // until the next session
  OrderedMap<std::string, Shared<RentedSceneData>> _adRentedScenes;  // by scene id, until they expire
  List<Text> _haveBeenRentedScenes;                                  // in the order of their first rental

  // Gifts.
  Shared<World::DailyGiftsData> DailyGiftsData;
  Shared<World::WelcomeGiftData> WelcomeGiftData;
  Shared<World::LimitedTimeGiftData> LimitedTimeGiftData;
  IdSet AwardedCatalogEntryIds;                // by gift codes
  List<Text> ClaimedDailyGiftWardrobeQueue;    // clothing that the gift machine hands out, from the front
  bool NewDailyGiftWardrobeAvailable = false;  // until the player has seen the badge

  // What opens or changes with time.
  Shared<World::ProgressionData> ProgressionData;
  Shared<World::GradualReleaseData> GradualReleaseData;
  Shared<World::IapRotationData> IapRotationData;

  // A/B tests. Each is applied to a player once.
  IdSet AppliedAbTestReportingIds;  // without the group's letter
  Shared<World::SharedAbTestData> SharedAbTestData;
  Shared<World::CoverPageData> CoverPageData;
  Shared<World::SubscriptionAbTestData> SubscriptionAbTestData;
  Shared<ProgressionAbTestData> ProgressionTestData;
  Shared<World::IapPricesTestData> IapPricesTestData;
  Shared<World::BundlesInScenesAbTestData> BundlesInScenesAbTestData;

  // What the player has been shown, or has tried.
  Shared<World::FtueData> FtueData;
  Shared<World::RateUsPopUpData> RateUsPopUpData;
  bool DidShowUserSupportMessagePendingPopup = false;  // until no message is pending
  int RecordingStartedCount = 0;

  /// None for a map that was never saved.
  Shared<SavedGame> FindSavedGame(const Text& mapId) const {
    return mapId && SavedGamePerMap ? SavedGamePerMap.GetOrDefault(*mapId) : nullptr;
  }

  // In the order of the saved file, which is not that of the members.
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
    json("hARS", _haveBeenRentedScenes)("pNR", PropsThatNeedRespawning)("wC", WaitingCharacters);
  }
};

}  // namespace Corvane::World

extern template struct Engine::JsonRecord<Corvane::World::DiskSavedUserData>;
