/*
 * Checks what the shop offers and how it writes it: which variant of a pack a tile shows, at what
 * price and in place of what, when bundles are listed, and how prices and countdowns read. OfferOf
 * and TileOf boil a query down to a short text, so a test can change the remote configuration or
 * buy something and compare the tile before and after. Prices come from the store's data, which
 * the subscription test sends in by hand, while the choice between pack, sale and bundle follows
 * from the configuration and from what is owned.
 */
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "engine/ui/Label.h"
#include "game/analytics/events/ShopRecords.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/managers/purchases/Prices.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"
#include "tests/support/TestShop.h"
#include "tests/support/Texts.h"

namespace Corvane::World::OffersTest {

using namespace Testing;

constexpr const char* FarmOnSale = R"("loe": {"specialSaleEventConfiguration": [{"eventId": "Spring", "sT": 0,
  "eT": 9223372036854775807, "iapListingEntries": [{"_iapSuffix": "farm"}, {"_iapSuffix": "farm_sale"}]}]})";

// The query's own answer is dropped: without an offer the handle stays empty, which TileOf writes
// as none. Tests that reach into the result directly depend on there being one.
Shared<IapOfferData> OfferOf(const TestShop& shop, const char* suffix) {
  Shared<IapOfferData> offer;
  shop.GetPurchases()->TryGetIapOfferData(IapPacks::FindBySuffix(suffix), offer);
  return offer;
}

/// What is sold, for how much, in place of what.
std::string TileOf(const TestShop& shop, const char* suffix) {
  const Shared<IapOfferData> offer = OfferOf(shop, suffix);
  if (!offer) return "none";
  Text price;
  bool isDiscounted;
  IapUtils::GetPriceData(offer, price, isDiscounted);
  // With a discount this gives "farm_sale $2.49 not $4.99", and without one it stops after the
  // first price.
  return *offer->_worldIapPack->SuffixId + " " + *price + (isDiscounted ? " not " + *offer->_formattedPrice : "");
}

TEST("A tile shows the pack, a sale in its place, and the mega bundle in place of both") {
  TestShop shop;
  CHECK(TileOf(shop, "farm") == "farm $4.99");
  // The second price is that of the three packs bought one by one: 3 x 4.99 = 14.97.
  CHECK(TileOf(shop, "trio") == "trio $9.99 not $14.97");
  CHECK(OfferOf(shop, "farm")->_detailedOfferDescriptions.First() == "things (20)");
  CHECK(shop.GetListed() == "farm castle hats toys trio pair");

  shop.Configure(FarmOnSale);
  CHECK(TileOf(shop, "farm") == "farm_sale $2.49 not $4.99");
  // 2.49 instead of 4.99 saves 50.1 percent, and the fraction is rounded up to 51.
  CHECK(OfferOf(shop, "farm")->_discountPercentage == "-51%");
  // While the sale sells farm, neither farm nor farm_sale is left among the main store's offers.
  CHECK(shop.SuffixesOf(shop.GetPurchases()->GetStoreIapOfferData(IapStoreListingType::MainStore, false)) ==
        "castle hats toys trio pair");

  shop.Configure(std::string(FarmOnSale) + R"(, "megaBundleConfiguration": {"megaBundleIapPackSuffix": "all"})");
  CHECK(TileOf(shop, "farm") == "all $11.99 not $16.96");
  CHECK(TileOf(shop, "trio") == "all $11.99 not $16.96");
  CHECK(shop.GetListed() == "pair all");
}

TEST("The price test sells its variants and knows no sales; the subscription's group is sold no packs") {
  SUBCASE("prices") {
    TestShop shop(
        {.Sections = std::string(FarmOnSale) + R"(,"iapPricesAbTestConfiguration":{"iapPricesAbTestType":"B"})"});
    // The sale is configured just as above, but this group sees its own variant at its own price,
    // with no second price beside it.
    CHECK(TileOf(shop, "farm") == "farm_b $5.49");
    CHECK(shop.GetListed() == "farm_b castle hats toys trio pair");
  }
  SUBCASE("subscription") {
    TestShop shop({.Sections = R"("subscriptionAbTestConfiguration": {"subscriptionAbTestType": "C"})"});
    CHECK(shop.GetListed() == "");
    // The list of packs is empty for this group, yet the subscription itself can still be asked
    // for and has its price.
    CHECK(TileOf(shop, "club") == "club $2.99");
  }
}

TEST("A bundle is listed in the first tier that costs no more than what is missing of it") {
  TestShop shop;
  // An empty text stands for no bundle, so that both outcomes can be compared in the same way.
  const auto cheapestWith = [&](const char* suffix) {
    Ref<WorldIapPack> bundle;
    return shop.GetPurchases()->TryGetCheapestBundleForIap(IapPacks::FindBySuffix(suffix), bundle) ? bundle->SuffixId
                                                                                                   : "";
  };
  const auto relatedTo = [&](const char* suffix) {
    return shop.SuffixesOf(shop.GetPurchases()->GetIapOfferDataForRelatedIaps(suffix));
  };
  CHECK(cheapestWith("farm") == "pair");
  CHECK(cheapestWith("toys") == "");
  CHECK(relatedTo("farm_sale") == "hats");
  CHECK(relatedTo("trio") == "farm castle hats");

  shop.Buy("castle");
  // Without castle, farm and hats are missing from the trio, worth 2 x 4.99 = 9.98. The first tier
  // costs 9.99 and is a cent too dear, so trio_1 at 7.99 takes its place; its tile still compares
  // with the full 14.97.
  CHECK(shop.GetListed() == "farm hats toys trio_1 pair");
  CHECK(TileOf(shop, "trio_1") == "trio_1 $7.99 not $14.97");
  CHECK(relatedTo("trio") == "farm hats toys");

  shop.Buy("hats");
  // Now farm alone is missing, and no bundle is to be had for its 4.99 or less, so buying the
  // single pack is all that is left.
  CHECK(shop.GetListed() == "farm toys");
  CHECK(cheapestWith("farm") == "");
}

TEST("A computed price is written as the store writes its own") {
  // The written pattern alone is ambiguous: 1.250 has three decimals in the KWD row, while the
  // dots of 1.500.000 group digits, so PatternPrice has to settle which it is. A price without a
  // grouping mark, such as ¥600, gives a sum without one, ¥1800, and an empty pattern leaves the
  // bare number.
  const struct {
    const char* Pattern;
    float PatternPrice;
    float Sum;
    const char* Written;
  } cases[] = {
      {"$4.99", 4.99f, 14.97f, "$14.97"},
      {"4,99 €", 4.99f, 14.97f, "14,97 €"},
      {"R$ 1.234,56", 1234.56f, 2469.5f, "R$ 2.469,50"},
      {"¥1,200", 1200, 3600, "¥3,600"},
      {"¥600", 600, 1800, "¥1800"},
      {"Rp 1.500.000", 1500000, 3000000, "Rp 3.000.000"},
      {"KWD 1.250", 1.25f, 3.75f, "KWD 3.750"},
      {"1\u00A0299,00\u00A0Kč", 1299, 2598, "2\u00A0598,00\u00A0Kč"},
      {"Rs. 99.00", 99, 198, "Rs. 198.00"},
      {"", 0, 14.97f, "14.97"},
  };
  for (const auto& row : cases) {
    CHECK(Prices::FormatPriceWithGivenFormattedPricePattern(row.Pattern, row.PatternPrice, row.Sum) == row.Written);
  }
  // 3.00 off 9.99 is 30.03 percent, rounded up to 31. An original price of 0 yields 0, with no
  // division by it.
  CHECK(Prices::GetDiscountPercentage(9.99f, 6.99f) == 31);
  CHECK(Prices::GetDiscountPercentage(0, 1) == 0);
}

TEST("A remote configuration with doubled, missing and unknown packs leaves every query working") {
  TestShop shop;
  // Of the two rows for farm the first wins, and its badge type is checked below. The toys are
  // listed but have no offer configuration, and zoo is no known pack, so farm and hats remain, the
  // latter as its sale.
  shop.Configure(R"(
    "iapConfiguration": {
      "_iapOfferConfigurations": [{"_iapSuffixId": "farm", "_offerBadgeType": 1}, {"_iapSuffixId": "farm"}, {}, null,
        {"_iapSuffixId": "hats"}, {"_iapSuffixId": "castle"}, {"_iapSuffixId": "zoo"}],
      "_storeIapListings": [null, {"_iapStoreListingType": 1}, {"_iapStoreListingType": 0, "_iapListingEntries": [
        {"_iapSuffix": "zoo"}, {}, null, {"_iapSuffix": "toys"}, {"_iapSuffix": "farm"}, {"_iapSuffix": "hats"}]}] },
    "iapRotationConfiguration": {"amountOfIapsInRotation": 0},
    "megaBundleConfiguration": {"megaBundleIapPackSuffix": "zoo"},
    "sceneLockingConfigurations": {},
    "loe": {"gradualReleaseConfiguration": [null, {}, {"lockedIapsSuffixes": [null, "zoo"]}],
      "specialSaleEventConfiguration": [null, {}, {"eventId": "Fixed", "eT": 9999999999999},
        {"eventId": "Spring", "eT": 9999999999999, "iapListingEntries": [null, {"_iapSuffix": "zoo"}, {"_iapSuffix": "hats_sale"}]},
        {"eventId": "Spring", "eT": 9999999999999}]})");

  const auto askEverything = [&] {
    CHECK(shop.GetListed() == "farm hats_sale");
    CHECK(OfferOf(shop, "farm")->_offerBadgeType == OfferBadgeType::New);
    CHECK(shop.GetPurchases()->GetDummyIapOfferData()->_title == "toys");
    CHECK(!shop.GetInventory()->DoesUserOwnAllIaps());
    // An amount of 0 in the rotation still has to give one offer in the top row, at each of three
    // starts in a row.
    for (int step = 0; step < 3; ++step) {
      CHECK(shop->GetIapRotationManager()->GetShopTopRowOffersByListingCategory().Count() == 1);
      shop->GetIapRotationManager()->OnBeforeFirstStateEnter();
    }
  };
  askEverything();
  for (const char* once : {"A second offer configuration of farm", "An offer configuration without a suffix",
                           "Cannot set the IapListingEntries for Fixed which has Iap Pack List defined locally",
                           "no offer configuration of toys"}) {
    ExpectError(once);
  }
  shop.Reopen();
  askEverything();
  // Everything was asked twice, with a reopening in between, and still there are four errors: each
  // fault is reported once and not by every query that meets it.
  CHECK(TakeErrors().size() == 4);
}

TEST("An offer is shown as a discount until its timer ends, which its description names; its price stays") {
  TestShop shop;
  shop.Configure(R"("iapConfiguration": {"_iapOfferConfigurations": [{"_iapSuffixId": "trio",
    "_isTimerEnabled": true, "_offerStartDate": "2026-01-01T09:30:00.000Z", "_offerDurationInDays": 1}]})");
  CHECK(TileOf(shop, "trio") == "trio $9.99 not $14.97");
  const auto description = IapAnalyticsUtils::GetIapDescriptionData(OfferOf(shop, "trio"), IapStoreListingType::Build);
  CHECK(description->DiscountedPrice == 9.99f);
  CHECK(Format("{0} {1} {2}", description->OfferStartDate, description->TileType, description->StoreListingType) ==
        "01/01/2026 09:30:00 Big Build");

  // A full day outlasts the offer's one day wherever in it the clock stood. The price of 9.99
  // stays, and the comparison with 14.97 goes.
  Clock::Sleep(24 * 3600);
  CHECK(TileOf(shop, "trio") == "trio $9.99");
}

TEST("Countdowns name their two largest units") {
  // The units are localized texts, so the localizer has to run before any countdown is formatted.
  StartLocalizer();
  constexpr int Hour = 3600;
  // The brief form drops a smaller unit that is zero, the long one keeps it: 88200 seconds are
  // "1d" and "1d 0h". What doesn't fit is cut and not rounded, so 3659 seconds read "1h" and 59
  // seconds are "0 min" without seconds.
  const std::tuple<int, const char*, const char*> cases[] = {
      {24 * Hour + 1800, "1d", "1d 0h"}, {50 * Hour, "2d 2h", "2d 2h"}, {Hour + 59, "1h", "1h 0m"},
      {Hour + 60, "1h 1m", "1h 1m"},     {61, "1m 1s", "1 min"},        {59, "59s", "0 min"},
  };
  for (const auto& [seconds, brief, withoutSeconds] : cases) {
    CHECK(IapUtils::GetFormattedCountdownText(TimeSpan::FromSeconds(seconds)) == brief);
    CHECK(IapUtils::GetLongFormattedCountdownWithoutSecondsText(TimeSpan::FromSeconds(seconds)) == withoutSeconds);
  }
}

TEST("The subscription's price is introductory until the server knows of an earlier one") {
  TestShop shop;
  // A template with nothing but a label is enough, since the texts are set and read without a
  // screen around them.
  const auto makeLabel = [] { return Build(R"({"components": [{"is": "Label"}]})")->GetComponent<Label>(); };
  const Ref<Label> monthly = makeLabel();
  const Ref<Label> later = makeLabel();
  const auto texts = [&] {
    IapUtils::SetSubscriptionPriceTexts(monthly, later, true);
    return Format("{0}|{1}", monthly->GetText(), later->GetText());
  };

  Receive("_OnStoreDataLoad",
          R"([{"id":"test.club","formattedPrice":"3\u00A0€","formattedIntroductoryPrice":"1\u00A0€"}])");
  CHECK(texts() == "First month 1\u00A0€ instead of 3 €|Then 3 € a month");
  Receive("_OnStoreDataLoad", R"([{"id":"test.club","formattedPrice":"3\u00A0€"}])");
  // With no introductory price there is nothing to say about later months, so the second label is
  // emptied and doesn't keep its old text.
  CHECK(texts() == "3 € a month|");
  shop.Configure("", R"("uD": {"pI": {"nOSP": 1}})");
  CHECK(texts() == "3 € a month|");
  Receive("_OnStoreDataLoad", "[]");
  // Once the store names no price for the club, both labels are cleared, so that no outdated price
  // stays on show.
  CHECK(texts() == "|");
}

}  // namespace Corvane::World::OffersTest
