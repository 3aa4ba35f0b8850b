/*
 * Checks the rules by which packs are sold: which variant a price group gets, how store ids are
 * put together, when an offer's timer runs, and how the shop's sale rows get packs and texts.
 * Packs that refer to each other are loaded from baked content, the shop from the starter set, and
 * single offers from inline JSON. Some tests change state outside their own objects, namely the
 * store group and the localizer, so the order of their checks matters.
 */
#include "engine/core/Clock.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/shop/IapConfig.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopListingCategoryConfig.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/platform/plugins/Publishing.h"
#include "native/Phone.h"
#include "tests/support/BakedContent.h"
#include "tests/support/StarterSet.h"
#include "tests/support/Texts.h"

using namespace Testing;

TEST("A pack's variants share its offer, and a price group gets the main pack's variant") {
  // The packs refer to each other in circles: the offer names "farm" as its main pack, "farm"
  // names "tier" as its second tier, and "tier" points back to "farm" for the full price. Both get
  // the same offer through "pack".
  const BakedContent content({
      {"offer.json", R"({"is": "IapOfferLocalData", "mainPack": "farm"})"},
      {"pack.json", R"({"is": "WorldIapPack", "iapOfferLocalData": "offer"})"},
      {"farm.json", R"({"from": "pack", "suffixId": "farm", "tier2Pack": "tier",
         "abTestBGroupPack": {"from": "pack", "suffixId": "farm_b"}})"},
      {"tier.json", R"({"from": "pack", "suffixId": "farm_2", "fullPricePack": "farm"})"},
      {"all.json", R"({"is": "WorldIapPacksGroup", "storeIapPrefix": "game", "iapPacks": ["farm", "tier"]})"},
  });
  const Ref<WorldIapPack> farm = Assets::Load<WorldIapPack>("farm");
  const Ref<WorldIapPack> tier = Assets::Load<WorldIapPack>("tier");
  CHECK((tier->IsTierPack() && !farm->IsTierPack()));
  // A pack without a full-price pack of its own answers with itself, so callers needn't handle
  // null here.
  CHECK((tier->GetFullPricePack() == farm && farm->GetFullPricePack() == farm));

  // "tier" is asked, but the variant for B is set on "farm", the main pack of the shared offer, so
  // B gives "farm_b". A, no group and the small "b" keep "tier" itself. C has no variant and gives
  // null.
  const std::pair<Text, Text> soldToGroup[] = {{nullptr, "farm_2"}, {"", "farm_2"},  {"A", "farm_2"},
                                               {"b", "farm_2"},     {"B", "farm_b"}, {"C", nullptr}};
  for (const auto& [group, suffix] : soldToGroup) {
    // The variable starts with a pack in it, so that the case of C shows it being cleared.
    Ref<WorldIapPack> sold = farm;
    CHECK(tier->TryGetAbTestPackForGroup(group, sold) == !suffix.IsNull());
    CHECK((sold ? sold->SuffixId : nullptr) == suffix);
  }

  const Ref<WorldIapPacksGroup> all = Assets::Load<WorldIapPacksGroup>("all");
  CHECK(all->IapIdToSuffix(nullptr).IsNull());
  // An id is the group's prefix, a dot and the pack's suffix, as in "game.farm_2". Looking up an
  // id with another prefix gives null, although "farm" itself exists.
  all->CreateIDsForIapPacks();
  CHECK(all->IapIdToSuffix("game.farm_2") == "farm_2");
  CHECK(all->IapIdToSuffix("other.farm").IsNull());
  // The id of the main pack is reached from the tier pack through the offer that both share.
  CHECK(tier->_iapOfferLocalData->GetMainId() == "game.farm");
}

TEST("Bundles and collections get big tiles") {
  // An empty list and null both count as no bundle, while a single entry is enough for a big tile
  // even if nothing is filled in. A collection needs no bundle at all.
  const std::pair<std::string, TileType> cases[] = {{R"("bundlePacks": [])", TileType::Small},
                                                    {R"("bundlePacks": null)", TileType::Small},
                                                    {R"("bundlePacks": [{}])", TileType::Big},
                                                    {R"("isCollection": true)", TileType::Big}};
  for (const auto& [fields, tile] : cases) {
    CHECK(ReadAsset<IapOfferLocalData>(R"({"is": "IapOfferLocalData", )" + fields + "}")->GetTileType() == tile);
  }
}

TEST("China's Android stores have their own videos and no parental gate, but the usual packs") {
  const auto config = ReadAsset<IapConfig>(R"({"is": "IapConfig",
    "worldIapPacksGroup": {"storeIapPrefix": "world"}, "chinaWorldIapPacksGroup": {"storeIapPrefix": "china"}})");
  const auto offer = ReadAsset<IapOfferLocalData>(R"({"is": "IapOfferLocalData",
    "videoAssetPath": "world", "chineseVideoAssetPath": "china"})");
  CHECK(FeatureFlags().IsParentalGateEnabled());
  CHECK(offer->GetVideoAssetPath() == "world");

  // The checks above have already asked about the store, so Publishing is reset before the phone
  // starts to give another answer.
  Publishing::Reset();
  Native::Phone::Get().GetActivity()->DefineConstant("getStoreGroup", "chinageneral");
  CHECK(!FeatureFlags().IsParentalGateEnabled());
  CHECK(offer->GetVideoAssetPath() == "china");
  // The config does have a group of packs for China, but this getter doesn't choose it.
  CHECK(config->GetIapPacksGroup()->StoreIapPrefix == "world");
}

TEST("An offer's timer runs strictly between its start and its end") {
  // The offer lasts two days, so it ends 48 hours after its start. With a start at 0 or at -48 the
  // present moment falls exactly on one of the two bounds, and neither counts as running.
  const struct {
    double StartInHours;
    bool IsValid;
  } cases[] = {{1, false}, {0, false}, {-1, true}, {-47, true}, {-48, false}, {-50, false}};

  for (const auto& [start, isValid] : cases) {
    const IapOfferData offer = {._offerStartDate = Clock::GetUtcNow().AddHours(start), ._offerDurationInDays = 2};
    TimeSpan remaining;
    CHECK_MESSAGE(offer.IsTimerStillValid(remaining) == isValid, start);
    // The remaining time is worked out even when the timer isn't valid: 49 hours before the start,
    // -2 after the end. Comparing exactly needs the clock to read the same here as when the start
    // was set.
    CHECK(remaining.GetTotalHours() == 48 + start);
  }
}

TEST("The server fills a sale with packs, unless it has its own; its texts follow the language") {
  const Ref<IapShopListingCategoryConfig> shop = PublishStarterSet()->GetIapShopListingCategoryConfig();
  const Ref<IapShopSpecialSaleListingCategory> sale = shop->GetSpecialSaleEventListingCategories().First();
  const List<Shared<IapListingEntry>> packs = {MakeShared<IapListingEntry>("dress_up_sale")};

  CHECK(sale->TrySetIapListingEntries(packs));
  CHECK(sale->GetIapListingEntries().First()->_iapSuffix == "dress_up_sale");
  // A row that already has entries returns false and keeps them, so the server's packs never
  // replace authored ones here.
  CHECK(!shop->GetWelcomeOffer()->TrySetIapListingEntries(packs));
  CHECK(shop->GetWelcomeOffer()->GetIapListingEntries().First()->_iapSuffix == "starter_bundle_sale");

  // This has to come before the first StartLocalizer, since the texts are available from then on.
  CHECK_THROWS_WITH_AS(sale->GetBannerText(), "Initialize not called yet", InvalidOperationError);
  StartLocalizer("en");
  CHECK(sale->GetBannerText() == "Sale");
  // The sale object stays the same across the change of language, so it must not hold on to the
  // text it gave in English.
  StartLocalizer("es");
  CHECK(sale->GetIapShopListingTypeTitleText() == "Rebajas de primavera");
  CHECK(sale->GetBannerText() == "Rebajas");
  CHECK(sale->GetCoverPageTitle() == "¡Estamos de rebajas!");

  Ref<IapShopListingCategory> row;
  const Ref<IapShopRotationListingCategoryGroup> sales = shop->GetRotationListingCategoryGroups().First();
  REQUIRE(sales->TryGetIapShopListingCategoryById("SpringSale", row));
  CHECK(row == sale);
  // An id outside this group returns false, and the row found just before is cleared.
  CHECK(!(sales->TryGetIapShopListingCategoryById("Featured", row) || row));
}
