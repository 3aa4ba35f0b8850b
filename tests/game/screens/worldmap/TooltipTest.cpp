/*
 * Drives the world map's banner through gift, subscription, sale and pack by claiming, tapping and
 * buying, and judges it mostly by the events that it posts. One fixture holds the game, the
 * recorded events and the data with which the shop was last opened. Taking the events empties the
 * record, so each check covers just the time since the one before, and the calls of a test must
 * stay in order.
 */
#include "engine/device/Window.h"
#include "game/data/shop/IapShopCategory.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/screens/worldmap/TooltipUiController.h"
#include "game/screens/worldmap/WorldMapState.h"
#include "tests/support/TestOffers.h"

namespace TooltipTest {

using namespace Testing;

/// The real map over the tests' packs. A blank screen stands for the shop.
struct MapWithOffers : TestShop {
  PostedEvents Events;
  Shared<IapShopStateData> Asked;  // of the shop, when it was last opened

  explicit MapWithOffers(const char* group, bool hasSale = false)
      : TestShop(
            {.Sections = Format(R"("subscriptionAbTestConfiguration": {{"subscriptionAbTestType": "{0}"}})", group),
             .HasWelcomeOffers = hasSale}) {
    // The tests' packs borrow the pictures of a shipped offer. This has to happen before the map
    // is shown below.
    const auto shipped = Assets::Load<IapOfferLocalData>("catalogs/packs/dress-up-offer");
    for (const Ref<WorldIapPack> pack : IapPacks::GetAll())
      pack->_iapOfferLocalData->_iapOfferSpriteData = shipped->_iapOfferSpriteData;
    ReplaceByBlank(SceneSM::Dialog::IapShopState);
    Show(SceneSM::Base::WorldMapState);
  }

  /// What is told of the banner in the next second and a half.
  std::string Watch() {
    Wait(1.5);
    return TestOffers::Summarize(Events.Take(), "shop-banner");
  }
  void VisitShopBy(const char* button) {
    Tap(button);
    Settle();
    // Stops the test here if the tap led elsewhere, before the data of a wrong screen is read.
    REQUIRE(GetFrontName() == "IapShopState");
    // Read while the shop is still in front, since the next line leaves it.
    Asked = GetFront()->GetStateData<IapShopStateData>();
    PressBack();
    Settle();
  }
};

TEST("the banner offers the day's gift, then the subscription, then a pack, and each leads to its part of the shop") {
  MapWithOffers town("B");
  CHECK(town.Watch() == "show DailyGift DailyGift\n");
  town->GetDailyGiftsManager()->ClaimNextGift();
  town.VisitShopBy("GiftBanner");
  CHECK(town.Asked->SectionOfShopToJumpTo == ShopSection::DailyGifts);
  CHECK(town.Asked->EntryPointName == "map-tooltip");
  CHECK(town.Watch() == "click DailyGift DailyGift\nshow Subscription Subscription\n");

  town.VisitShopBy("ClubBanner");
  CHECK(town.Asked->SectionOfShopToJumpTo == ShopSection::Subscription);
  // The subscription posts its click under another name than the banner's. This also empties the
  // record, so the next Watch starts from here.
  CHECK(TestOffers::Summarize(town.Events.Take(), "subscription-banner") == "click\n");
  CHECK(town.Watch() == "show IapPack test.castle\n");

  SUBCASE("by the banner") {
    town.VisitShopBy("PackBanner");
    CHECK(town.Asked->SectionOfShopToJumpTo == ShopSection::Packs);
    CHECK(town.Asked->ShopCategoryToJumpTo == Assets::Load<IapShopCategory>("catalogs/shop/tabs/featured"));
    CHECK(town.Watch() == "click IapPack test.castle\n");
  }
  SUBCASE("by the shop's button") {
    town.VisitShopBy("Safe/Shop");
    // The button names no category, whereas the pack's banner asks for the featured one.
    CHECK(!town.Asked->ShopCategoryToJumpTo);
    CHECK(town.Watch() == "");
  }
  // Runs after either subcase: once the shop has been visited, the banner is folded to nothing.
  CHECK(Scene::Find("Tooltip/Look")->GetTransform()->GetLocalScale().x == 0);
}

TEST("a running sale has a banner of its own, and a member gets none but the gift's") {
  MapWithOffers town("A", /*hasSale=*/true);
  town->GetDailyGiftsManager()->ClaimNextGift();
  SUBCASE("sale") {
    CHECK(town.Watch() == "show SpecialSaleEvent Welcome\n");
    town.VisitShopBy("SaleBanner");
    CHECK(town.Watch() == "click SpecialSaleEvent Welcome\n");
  }
  SUBCASE("member") {
    town.Buy("club");
    CHECK(town.Watch() == "");
  }
}

TEST("the squarer the screen, the larger the banner") {
  MapWithOffers town("B");
  const auto banner = Scene::Find("Tooltip")->GetComponent<TooltipUiController>();
  // With a height of 900 the ratios are 1, about 1.78 and about 2.67, and the scale falls from 1.5
  // over 1.45 to 1.4.
  for (const auto& [width, scale] : {std::pair(900, 1.5), {1600, 1.45}, {2400, 1.4}}) {
    Window::SetSize(width, 900);
    // The banner is asked to show after each resize, and the scale is read at once, without a
    // frame between.
    banner->TryShow(TooltipManager::Type::DailyGift);
    CHECK(Scene::Find("Tooltip/Look/Content")->GetTransform()->GetLocalScale().x == doctest::Approx(scale));
  }
}

}  // namespace TooltipTest
