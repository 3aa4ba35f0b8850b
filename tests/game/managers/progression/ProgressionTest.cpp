/*
 * Takes a shop through play time, restarts, visits and purchases, and reads back which maps are
 * still hidden, which packs are listed and what the user data holds. Two separate gates decide
 * whether a map shows, the segment progression and the dated gradual release, and GetShownMaps
 * joins them into one text to compare. Test groups and dates go in as configuration sections, and
 * time moves on the shared clock. The order of calls within a scenario matters, since
 * Current::UserData() builds up from step to step.
 */
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/managers/progression/AbTestManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/progression/GradualReleaseManager.h"
#include "game/managers/progression/ProgressionManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/monetization/subscriptions/SubscriptionManager.h"
#include "game/util/CollectionUtils.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Test.h"
#include "tests/support/TestShop.h"

namespace Corvane::World::ProgressionTest {

using namespace Testing;

constexpr double Hour = 3600;

// Format takes single braces for placeholders, so literal ones are doubled. The result has no
// outer braces, which lets a caller append further sections after a comma.
std::string InGroup(const char* group) {
  return Format(R"("progressionAbTestConfiguration": {{"progressionAbTestType": "{0}"}})", group);
}

// Ids are joined without a separator and in the order of this list, not in the order of unlocking:
// "BeachFarm" means that both gates let these two through and hold back the other two.
std::string GetShownMaps(const TestShop& shop) {
  std::string shown;
  for (const char* id : {"Beach", "Farm", "Castle", "Moon"}) {
    if (shop->GetProgressionManager()->IsMapHiddenByProgression(id)) continue;
    if (!shop->GetGradualReleaseManager()->IsMapHiddenByGradualRelease(id)) shown += id;
  }
  return shown;
}

// Callers compare the whole text, so their expectations also fix the order in which the set yields
// its keys.
std::string Ids(const IdSet& set) { return CollectionUtils::CollectionToCommaDelimitedString(set.Keys()); }
int GetSegment() { return Current::UserData()->ProgressionData->CurrentSegmentIndex; }

TEST("Sessions, visits, days and purchases each open the next segment") {
  TestShop shop({.Sections = InGroup("B")});
  CHECK(GetShownMaps(shop) == "");
  CHECK(shop.GetListed() == "hats toys trio");
  CHECK(shop->GetProgressionManager()->IsCharacterSelectorBuildingHidden());

  // An hour's pause opens nothing, while a reopening after the same hour does: the first step
  // hangs on a new session, not on time passed.
  shop.Pause(Hour);
  CHECK(GetShownMaps(shop) == "");
  shop.Reopen(Hour);
  CHECK(GetShownMaps(shop) == "Beach");
  CHECK(!shop->GetProgressionManager()->IsCharacterSelectorBuildingHidden());

  // The check stands before the visit, so Beach is seen alone after zero, one and two visits, and
  // the third visit opens Farm along with its pack in the list.
  for (int visit = 0; visit < 3; ++visit) {
    CHECK(GetShownMaps(shop) == "Beach");
    shop->GetProgressionManager()->SceneVisited();
  }
  CHECK(shop.GetListed() == "farm hats toys trio");

  // Castle opens within 10.1 hours of Farm, 9.9 + 0.2, so the change of date is what counts and
  // not a span of 24 hours.
  shop.Pause(9.9 * Hour);
  CHECK(GetShownMaps(shop) == "BeachFarm");
  shop.Pause(0.2 * Hour);  // past midnight
  CHECK(GetShownMaps(shop) == "BeachFarmCastle");

  // One purchase isn't enough for the last step: the index is still 3 after the toys and another
  // pause, and the second purchase brings it to 4.
  shop.Buy("toys");
  shop.Pause(Hour);
  CHECK(GetSegment() == 3);
  shop.Buy("hats");
  CHECK(GetShownMaps(shop) == "BeachFarmCastleMoon");
  CHECK(GetSegment() == 4);
}

TEST("A big spender of the slow group gets everything for good; in the fast group purchases are spent on segments") {
  const auto buyTwoAtOnce = [](TestShop& shop) {
    shop.Buy("toys");
    shop.Buy("hats");
  };
  SUBCASE("slow") {
    TestShop shop({.Sections = InGroup("B")});
    buyTwoAtOnce(shop);
    // The index has to hold at INT_MAX through one more increase; adding one to it would overflow
    // a signed int, which is undefined.
    shop->GetProgressionManager()->IncreaseIndex();
    CHECK(GetSegment() == INT_MAX);
    CHECK(GetShownMaps(shop) == "BeachFarmCastleMoon");
  }
  SUBCASE("fast") {
    TestShop shop({.Sections = InGroup("C")});
    buyTwoAtOnce(shop);
    // Here the same two purchases leave three maps hidden, and the count that remains for later
    // segments is 0, so neither can be used a second time.
    CHECK(GetShownMaps(shop) == "Beach");
    CHECK(Current::UserData()->ProgressionData->IapCountAvailableForSegmentProgressionUse == 0);
  }
}

TEST("A map that comes in a bundle is never left hidden") {
  TestShop shop({.Sections = InGroup("C")});
  shop.Buy("pair");
  CHECK(GetShownMaps(shop) == "BeachFarm");
}

TEST("Maps that are reached after the first tour are announced, once") {
  TestShop shop({.Sections = InGroup("B")});
  const Shared<ProgressionManager> progression = shop->GetProgressionManager();
  progression->IncreaseIndex();
  // Beach is reached and checked before the tutorial ends, which is why it is absent from the maps
  // to animate below.
  progression->CheckNewUnlockedMaps();
  shop->GetFtueManager()->FinishWorldMapTutorial();

  progression->UnlockAll();
  progression->CheckNewUnlockedMaps();
  CHECK(progression->CanPlayProgressionBuildingsAnimation());
  // Reading the set after a kill shows that the news was saved and doesn't get lost if the game
  // ends before the animation has played.
  shop.KillAndRestart();
  CHECK(Ids(Current::UserData()->ProgressionData->NewUnlockedMapsToAnimate) == "Castle,Farm");
  CHECK(shop.GetInventory()->GetItemStatus(Text("Farm")).ShowNewBadge);

  // One that was only bought stood there before.
  shop.Open();
  shop.Buy("farm");
  // Emptied so that the check below sees nothing but badges which CheckNewUnlockedMaps itself
  // would add.
  Current::UserData()->NewBadgeIds.Clear();
  shop->GetProgressionManager()->CheckNewUnlockedMaps();
  CHECK(Current::UserData()->NewBadgeIds.IsEmpty());
  CHECK(!shop->GetProgressionManager()->CanPlayProgressionBuildingsAnimation());
}

TEST("A map that was entered while the subscription lasted stays, with its pack, and is no news later") {
  TestShop shop({.Sections = InGroup("B")});
  shop.Buy("club");
  CHECK(GetShownMaps(shop) == "BeachFarmCastleMoon");
  // This exit is all that sets Farm apart from the other three maps, and it is what keeps Farm
  // shown once the subscription is gone.
  shop->GetPersistentDataManager()->OnExitMap("Farm");

  shop->GetSubscriptionManager()->DeactivateSubscription();
  CHECK(GetShownMaps(shop) == "Farm");
  // The pack was on loan, so it is for sale again, and its map being shown lets it be listed.
  CHECK(shop.GetListed() == "farm hats toys trio");

  // Finished before UnlockAll, because maps that are reached earlier than this aren't announced.
  // Farm is missing from the set below since it was already on show.
  shop->GetFtueManager()->FinishWorldMapTutorial();
  shop->GetProgressionManager()->UnlockAll();
  shop->GetProgressionManager()->CheckNewUnlockedMaps();
  CHECK(Ids(Current::UserData()->ProgressionData->NewUnlockedMapsToAnimate) == "Castle,Beach");
}

TEST("A segment that began on a wrong date to come counts its days from the right one") {
  TestShop shop({.Sections = InGroup("B")});
  // 1e8 seconds are a good three years. Both segments begin out there, and once the clock is set
  // back, the start of the current one lies in the future.
  Clock::Sleep(1e8);
  for (int i = 0; i < 2; ++i) shop->GetProgressionManager()->IncreaseIndex();
  Clock::Sleep(-1e8);
  shop.Pause(Hour);
  CHECK(GetShownMaps(shop) == "BeachFarm");
  // Measured from the stored start, the next day would be three years away. Castle opening after
  // 24 hours shows that the count began again from the corrected date.
  shop.Pause(24 * Hour);
  CHECK(GetShownMaps(shop) == "BeachFarmCastle");
}

TEST("Held-back maps and packs appear on their date, also offline, and stay") {
  const int64_t date = Clock::GetUtcNow().AddHours(2.5).ToUnixMilliseconds();
  // Castle's pack and the Moon wait for the first date, 2.5 hours from now, and the pair waits 24
  // hours longer.
  TestShop shop({.Sections = Format(R"("loe": {{"gradualReleaseConfiguration": [
                   {{"sT": {0}, "lockedIapsSuffixes": ["castle"], "lockedMapsCatalogEntryIds": ["Moon"]}},
                   {{"sT": {1}, "lockedIapsSuffixes": ["pair"]}}]}})",
                                    date, date + 24 * 3600'000),
                 .HeldBackMaps = {"Moon"},
                 .HeldBackPacks = {"farm", "castle"}});
  const auto hoursUntil = [&](const char* id) {
    const auto remaining = shop->GetGradualReleaseManager()->GetTimeUntilMapIsUnlocked(shop.GetEntry(id));
    return remaining ? static_cast<int>(remaining->GetTotalHours()) : -1;
  };
  CHECK(GetShownMaps(shop) == "Beach");
  CHECK(shop.GetListed() == "hats toys trio pair");
  // The cast cuts to whole hours: 2.5 gives 2 for the Moon, named by its map, and for Castle,
  // named by its pack; 26.5 gives 26 for Farm, which comes with the pair. Beach has no date, and
  // the lambda turns that into -1.
  CHECK(Format("{0} {1} {2} {3}", hoursUntil("Moon"), hoursUntil("Castle"), hoursUntil("Farm"), hoursUntil("Beach")) ==
        "2 2 26 -1");

  // The configuration is emptied before the date comes, so the dates have to be remembered from
  // the earlier one.
  shop.Configure("");
  shop.Reopen(3 * Hour);
  // Half an hour past the date the maps are still hidden right after the reopening; they appear in
  // the course of the wait that follows.
  CHECK(GetShownMaps(shop) == "Beach");
  Clock::SetTimeScale(60);
  Wait(61);
  CHECK(GetShownMaps(shop) == "BeachCastleMoon");

  shop.KillAndRestart();
  shop.Open();
  // This list names no map and no pack, yet what was released before stays released.
  shop.Configure(R"("loe": {"gradualReleaseConfiguration": [{"sT": 0}]})");
  CHECK(Ids(Current::UserData()->GradualReleaseData->NewUnlockedMapsToAnimate) == "Castle,Moon");
  CHECK(shop.GetListed() == "castle hats toys trio pair");

  // Switching the flag off shows Farm ahead of its date, and switching it on hides Farm again, so
  // the flag bypasses the gate without marking anything as released. Buying the pair does open
  // Farm early.
  FeatureFlags::Instance()->SetIsGradualReleaseEnabled(false);
  CHECK(GetShownMaps(shop) == "BeachFarmCastleMoon");
  FeatureFlags::Instance()->SetIsGradualReleaseEnabled(true);
  CHECK(GetShownMaps(shop) == "BeachCastleMoon");
  shop.Buy("pair");
  CHECK(GetShownMaps(shop) == "BeachFarmCastleMoon");
}

TEST("A player keeps the first test groups, and a location that was free once") {
  // Begins with a comma because it is appended to InGroup. The null and the empty row in front
  // must be passed over without harm to the two real ones, and each lock goes in as the number of
  // its enum value.
  const auto locks = [](LockConfig farm, LockConfig castle) {
    return Format(R"(, "sceneLockingConfigurations": {{"_lockedSceneIapConfigurations": [null, {{}},
      {{"_sceneIapSuffix": "farm", "_lockConfig": {0}}}, {{"_sceneIapSuffix": "castle", "_lockConfig": {1}}}]}})",
                  static_cast<int>(farm), static_cast<int>(castle));
  };
  TestShop shop({.Sections = InGroup("C") + locks(LockConfig::Free, LockConfig::Full)});
  CHECK(shop.GetAvailable() == "Farm Beach Moon tractor");
  CHECK(Current::UserData()->NotificationBadgeIds.IsEmpty());

  shop.Configure(InGroup("B") + locks(LockConfig::Full, LockConfig::Partial));
  shop.Reopen();
  // The second configuration contradicts the first. The group stays fast and Farm stays free, but
  // Castle, which was never free, takes its new lock; Beach has no row and counts as free.
  CHECK(Current::UserData()->ProgressionTestData->IsFastProgression());
  CHECK(IapUtils::GetSceneLockConfig("castle") == LockConfig::Partial);
  for (const auto& [id, isFree] : {std::pair("Farm", true), std::pair("Castle", false), std::pair("Beach", true)}) {
    CHECK(IapUtils::IsMapFree(shop.GetEntry(id)) == isFree);
  }

  shop.Buy("club");
  shop.Configure(InGroup("B") + locks(LockConfig::Full, LockConfig::Free));
  shop.Reopen();
  // The club already lends Castle at this point, so the free lock must be recorded as a possession
  // of its own or it would leave with the loan.
  CHECK(Current::UserData()->SerializedCompletedNonConsumableIapSuffixes.ContainsKey("castle"));  // the club may end
}

TEST("Who first starts without the server keeps the authored groups and locks, and the server is told") {
  TestGame game;
  PostedEvents events;
  Current::UserData()->SharedAbTestData->_iapExposureAbTestType = "B";
  AbTestManager::OnBeforeFirstStateEnter();
  const std::string lines = events.Take();
  // Newlines stand between the events and not after the last, so six of them mean seven events.
  CHECK(std::ranges::count(lines, '\n') + 1 == 7);
  CHECK(lines.find("old-user-with-free-scenes") != lines.npos);

  // In the triple brace the first two give one literal brace and the third opens the placeholder.
  game.Phone.Configuration = Format(R"({{"cq": {{{0}, "sceneLockingConfigurations": {{"_lockedSceneIapConfigurations": [
    {{"_sceneIapSuffix": "elsewhere"}}]}}}}}})",
                                    InGroup("B"));
  game.Restart();
  AbTestManager::OnBeforeFirstStateEnter();
  // Makes sure that the server's answer did arrive this time, so that the two checks below show it
  // being passed over and not merely absent.
  CHECK(AbTestManager::WasBackendConfigurationAppliedFromBackend());
  CHECK(Current::UserData()->ProgressionTestData->GetNoProgression());
  CHECK(!Current::UserData()->SceneLockConfigs.ContainsKey("elsewhere"));
}

}  // namespace Corvane::World::ProgressionTest
