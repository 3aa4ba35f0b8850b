/*
 * Moves a test shop through time and purchases, and checks which sales run, which offer is
 * featured and what the top row holds. The helpers turn the shop's answers into short strings, and
 * two of them also check that no owned pack is offered. Sale times are set relative to the clock
 * when a test builds its configuration, so later pauses move the shop into and out of them. Asking
 * for the featured offer also refreshes the sales, so reading the shop is not free of effects.
 */
#include "engine/assets/Assets.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/managers/progression/GradualReleaseManager.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/platform/localization/LocalizationSettings.h"
#include "game/platform/localization/Localizer.h"
#include "tests/support/Test.h"
#include "tests/support/TestShop.h"

namespace Corvane::World::SalesTest {

using namespace Testing;

constexpr double Hour = 3600;

// Counts from the clock at the time of the call, so the result stays put when the clock moves on.
int64_t InHours(double hours) { return Clock::GetUtcNow().AddHours(hours).ToUnixMilliseconds(); }

// Returns one member without outer braces, for the caller to put into the "loe" section. Doubled
// braces are Format's way to write single ones.
std::string SpringSale(double fromHour, double toHour) {
  return Format(R"("specialSaleEventConfiguration": [{{"eventId": "Spring", "sT": {0}, "eT": {1},
    "iapListingEntries": [{{"_iapSuffix": "farm_sale"}}, {{"_iapSuffix": "hats_sale"}}]}}])",
                InHours(fromHour), InHours(toHour));
}

// Joins the ids without a separator; an empty string means that no sale is running.
std::string GetRunning(const TestShop& shop) {
  std::string ids;
  for (auto sale : shop->GetSpecialSaleEventManager()->GetCurrentActiveEvents()) ids += *sale->GetId();
  return ids;
}

// Gives "category:suffix". The category can be empty, as in ":hats", while "none" means there was
// no offer at all.
std::string GetFeatured(const TestShop& shop) {
  Shared<IapOfferData> offer;
  Text categoryId;
  if (!shop->GetIapRotationManager()->GetRotationFeaturedIap(offer, categoryId)) return "none";
  CHECK(!IapPacks::IsOwned(offer->_worldIapPack));
  return Format("{0}:{1}", categoryId, offer->_worldIapPack->SuffixId);
}

// Shortens each category id to four letters, which gives rows such as "Feat(castle
// toys)Best(castle hats toys)".
std::string GetTopRow(const TestShop& shop) {
  std::string row;
  for (const auto& [category, offers] : shop->GetIapRotationManager()->GetShopTopRowOffersByListingCategory()) {
    for (auto offer : offers) CHECK(!IapPacks::IsOwned(offer->_worldIapPack));
    row += Format("{0}({1})", category->GetId()->substr(0, 4), shop.SuffixesOf(offers));
  }
  return row;
}

TEST("Two weeks: sales come and go, a map is released, gifts last two days, and nothing owned is featured") {
  const std::string release = Format(R"({{"sT": {0}, "lockedMapsCatalogEntryIds": ["Moon"]}})", InHours(3 * 24));
  TestShop shop({.Sections = Format(R"("loe": {{{0}, "gradualReleaseConfiguration": [{1}]}})",
                                    SpringSale(8 * 24, 11 * 24), release),
                 .HasWelcomeOffers = true,
                 .HeldBackMaps = {"Moon"}});
  // Puts each reading an hour past midnight of the schedule. Spring runs from hour 192 to 264, so
  // day 8 (hour 193) is inside and day 11 (hour 265) outside; Moon opens at hour 72 and is visible
  // on day 3 (hour 73).
  shop.Pause(Hour);

  std::string diary;
  for (int day = 0; day < 14; ++day) {
    if (day == 2) shop.Buy("castle");
    // Only one of Spring's two offers is bought, so the sale goes on through day 10.
    if (day == 9) shop.Buy("farm_sale");
    if (day == 12) shop.Buy("toys");
    CHECK_MESSAGE(GetFeatured(shop) != "none", day);
    // With no sale running the search is for an empty string, which is found anywhere, so this
    // tests only the days that have one.
    CHECK(GetTopRow(shop).find(GetRunning(shop).substr(0, 4)) != std::string::npos);

    // An entry is the day, the running sale, "?" while Moon is hidden and "!" while the gifts are
    // on top: "1?!" is day 1 with no sale.
    diary += Format("{0}{1}", day, GetRunning(shop));
    if (shop->GetGradualReleaseManager()->IsMapHiddenByGradualRelease("Moon")) diary += "?";
    if (IapUtils::GetShouldDailyGiftsRowBeAtTheTopOfShop()) {
      shop->GetDailyGiftsManager()->ClaimNextGift();
      diary += "!";
    }
    diary += " ";
    // Every third day passes with the game closed and started again, so the schedule has to
    // survive restarts too.
    day % 3 == 2 ? shop.Reopen(24 * Hour) : shop.Pause(24 * Hour);
  }
  CHECK(diary == "0Welcome?! 1?! 2? 3 4 5Hesitant 6 7 8Spring 9Spring 10Spring 11 12 13 ");
}

TEST("A sale counts down, and refreshes the shop as it ends") {
  TestShop shop({.Sections = Format(R"("loe": {{{0}}})", SpringSale(0, 2))});
  const Shared<SpecialSaleEventManager> sales = shop->GetSpecialSaleEventManager();
  const auto spring = sales->GetCurrentActiveEvents().First();
  CHECK(sales->GetMaxDiscountPercentage(spring) == 51);
  shop.Buy("farm_sale");
  // Owned offers no longer count, so the maximum falls to that of the offer that is left.
  CHECK(sales->GetMaxDiscountPercentage(spring) == 26);

  int updates = 0;
  const Connection timer = sales->UpdateDurationTimersAction.Add([&] {
    ++updates;
    // A refresh from within the timer's own event must not set off another update; the count stays
    // at one.
    GetFeatured(shop);  // which refreshes the sales in turn
  });
  sales->DebugIncrementMockedTimeDelta(TimeSpan::FromHours(1));
  Wait(10.1);
  CHECK(updates == 1);
  // Two hours, less the mocked hour and some ten seconds, leave 59 full minutes.
  CHECK(spring->GetCurrentRemainingTimeSpan()->GetMinutes() == 59);

  // Forgets refreshes caused by the purchase, so that just the one at the sale's end is counted.
  shop.Refreshes = 0;
  Clock::Sleep(Hour);
  Wait(10.1);
  CHECK(GetRunning(shop) == "");
  CHECK(!spring->GetCurrentRemainingTimeSpan());
  CHECK(shop.Refreshes == 1);
}

TEST("The welcome offer ends when it is bought") {
  TestShop shop({.HasWelcomeOffers = true});
  CHECK(GetFeatured(shop) == "Welcome:trio_sale");
  shop.Buy("trio_sale");
  CHECK(GetFeatured(shop) == "Featured:toys");
  CHECK(GetRunning(shop) == "");
}

TEST("The welcome offer doesn't last for years when the date was ahead at the first start") {
  TestShop shop({.HasWelcomeOffers = true});
  shop.Reopen();
  CHECK(GetRunning(shop) == "Welcome");
  // The clock goes back 300 days, so an end date saved earlier would now lie that much further
  // ahead. The plain restart before it shows that a restart alone doesn't end the offer.
  shop.Reopen(-300 * 24 * Hour);
  CHECK(GetRunning(shop) == "");
}

TEST("The rotation moves on at every start, and after ten minutes of play that starts don't interrupt") {
  TestShop shop;
  CHECK(GetFeatured(shop) == "Featured:castle");
  CHECK(GetTopRow(shop) == "Feat(castle toys)Best(castle hats toys)");
  // Turned off so that its return shows that the rotation has moved.
  IapRotationManager::DisableCurrentIapRotationBanner();

  // Three seconds short of ten minutes. The start in Open moves the rotation once, the one in
  // Reopen again, and the two waits of 1.5 seconds add up to 600 across that restart for the third
  // move.
  Current::UserData()->IapRotationData->IapRotationTrackedTime = 597;
  // Without this the kill would lose the changed time.
  Current::SaveUserData();
  shop.KillAndRestart();
  CHECK(!Current::UserData()->IapRotationData->ShowIapBanner);
  shop.Open();
  CHECK(Current::UserData()->IapRotationData->ShowIapBanner);
  CHECK(GetFeatured(shop) == ":hats");
  CHECK(GetTopRow(shop).starts_with("Best(hats toys farm)"));

  Wait(1.5);
  shop.Reopen();
  CHECK(GetFeatured(shop) == "Featured:toys");
  Wait(1.5);
  CHECK(GetFeatured(shop) == ":castle");
}

TEST("The rotation waits for the offers' names, which a start still loads") {
  TestShop shop;
  Current::UserData()->IapRotationData->IapRotationTrackedTime = 598;
  Current::SaveUserData();
  shop.KillAndRestart();
  shop.Open();
  // Open has just turned the banner on by its own move, so it is cleared before the timed one.
  IapRotationManager::DisableCurrentIapRotationBanner();

  Localizer::Initialize(ManagerSystem::GetAssetManager(), Assets::Load<LocalizationSettings>("config/languages"));
  // Reaches 601 seconds, past the ten minutes, but the move is held back until a language has been
  // selected.
  Wait(3);
  CHECK(!Current::UserData()->IapRotationData->ShowIapBanner);
  Localizer::SetSelectedLanguageAsync("en");
  Wait(0.5);
  CHECK(Current::UserData()->IapRotationData->ShowIapBanner);
}

TEST("Saved positions that lie anywhere are brought into range") {
  TestShop shop({.Sections = Format(R"("loe": {{{0}}})", SpringSale(0, 2))});
  // Covers a negative remainder, a position past the end, and both limits of int, where a step or
  // a change of sign would overflow.
  for (const int position : {INT_MIN, -7, 99, INT_MAX}) {
    IapRotationData& saved = *Current::UserData()->IapRotationData;
    saved.IapListingCategoryGroupRotationIndex = saved.ClampedIapRotationListIndex = position;
    saved.RotationIndexByShopListingCategoryGroup = {{"Sales", position}, {"Highlights", position}};
    saved.RotationIndexByShopListingCategory = {{"Spring", position}, {"Featured", position}};
    // Spring's row joins the two that the shop has without a sale.
    CHECK(shop->GetIapRotationManager()->GetShopTopRowOffersByListingCategory().Count() == 3);
    CHECK(GetFeatured(shop) != "none");
  }
}

TEST("A sale that the server lists while it isn't running has no row, and doesn't stop the rotation") {
  TestShop shop;
  const auto listing = MakeShared<StoreIapListing>(IapStoreListingType::Outlet, List<Shared<IapListingEntry>>());
  listing->_iapListingEntries.Add(MakeShared<IapListingEntry>("toys"));
  Current::Section(&ConfigQ::_iapConfiguration)->_storeIapListings.Add(listing);
  // These are the same two steps as in a shop without the extra listing.
  for (const char* next : {":hats", "Featured:toys"}) {
    shop->GetIapRotationManager()->OnBeforeFirstStateEnter();
    CHECK(GetFeatured(shop) == next);
  }
}

TEST("A sale that is sold out doesn't stop the rotation") {
  TestShop shop({.Sections = Format(R"("loe": {{{0}}})", SpringSale(0, 2))});
  CHECK(GetFeatured(shop) == "Spring:farm_sale");
  // This one pack covers both of Spring's offers, so the feature falls back to the rotation, which
  // then passes over the hats and goes on to the toys.
  shop.Buy("pair");
  CHECK(GetFeatured(shop) == "Featured:castle");
  shop->GetIapRotationManager()->OnBeforeFirstStateEnter();
  CHECK(GetFeatured(shop) == ":toys");
}

}  // namespace Corvane::World::SalesTest
