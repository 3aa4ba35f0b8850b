/*
 * Checks the subscription page from its price to the thanks, its answers when prices or the
 * network are lacking, and the price badge on the shop's tab. The page is driven by taps, and the
 * name of the front state tells where each tap led. The badge is built alone from a small
 * template, with a subclass of the overlay that lets the test say whether the tab is active.
 */
#include "engine/ui/Label.h"
#include "game/screens/shop/SubscriptionPageStateData.h"
#include "game/screens/shop/subscription/SubscriptionOverlay.h"
#include "tests/support/Templates.h"
#include "tests/support/TestOffers.h"

namespace SubscriptionPageTest {

using namespace Testing;

// Replaces the question about the active tab by a plain field. It is registered because the
// badge's template creates it by its name.
class TabOverlay : public SubscriptionOverlay {
 public:
  bool IsTabActive = false;

 protected:
  bool GetIsIapTabActive() const override { return IsTabActive; }

  FIELDS(SubscriptionOverlay)
};
REGISTER(TabOverlay)

TEST("the page subscribes through the gate, thanks, and closes with the thanks") {
  for (const std::optional listing : {std::optional(IapStoreListingType::MiniStoreBuilder), {}}) {
    // doctest runs the test again for each subcase and tells those on one line apart by name, so
    // the two turns of the loop need different names.
    SUBCASE(listing ? "from a listing" : "from a location") {
      TestOffers shop;
      shop.Show(SceneSM::Dialog3::SubscriptionPageState, MakeShared<SubscriptionPageStateData>(listing));
      CHECK(Scene::Find("FirstPrice")->RequireComponent<Label>()->GetText().find("$2.99") != std::string::npos);
      shop.Tap("Terms");
      shop.Settle();
      CHECK(shop.GetFrontName() == "PopupState");
      shop.GoBack();

      shop.Tap("Subscribe");
      shop.Settle();
      shop.Pay("club");
      CHECK(shop.GetFrontName() == "SubscriptionActivatedState");
      CHECK(shop.TakeEvents() ==
            std::string("item-complete SubscriptionPageState test.club") + (listing ? " in MiniStoreBuilder\n" : "\n"));
      shop.Tap("ActivatedOk");
      shop.Settle();
      CHECK(shop.GetFrontName() == "WorldMapState");
    }
  }
}

TEST("without prices or a network the page says so, and a pack that arrives waits for another screen") {
  TestOffers shop;
  shop.Show(SceneSM::Dialog3::SubscriptionPageState, MakeShared<SubscriptionPageStateData>());
  shop.GetPurchases()->StartBuying(IapPacks::FindBySuffix("toys"), "shop");
  shop.CompletePurchase("toys");
  // The purchase is complete, but the pack is not handed over while the subscription page is in
  // front.
  CHECK(!IapPacks::IsOwned(IapPacks::FindBySuffix("toys")));

  // The new store data has a price for "farm" alone, so the page loses its price, and Subscribe
  // leads to a popup instead of a purchase.
  Receive("_OnStoreDataLoad", R"([{"id":"test.farm","price":1}])");
  CHECK(!Scene::Find("FirstPrice"));
  shop.Tap("Subscribe");
  shop.Settle();
  CHECK(shop.GetFrontName() == "PopupState");
  shop.GoBack();

  shop.Open();
  CHECK(Scene::Find("FirstPrice"));
  shop.SetIsOnline(false);
  Wait(1.1);
  shop.Tap("Subscribe");
  shop.Settle();
  CHECK(shop.GetFrontName() == "NoInternetState");
}

TEST("the price badge shows on the tab of offers, for the groups that are offered a subscription they lack") {
  for (const auto& [group, isOffered] : {std::pair("A", false), {"B", true}, {"C", true}, {"D", false}}) {
    SUBCASE(group) {
      // Doubled braces come out of Format as single ones; only {0} is filled in.
      TestShop shop(
          {.Sections = Format(R"("subscriptionAbTestConfiguration": {{"subscriptionAbTestType": "{0}"}})", group)});
      const Ref<SceneObject> badge =
          Build(R"({"components": [{"is": "Label"}, {"is": "TabOverlay", "monthlyPriceLabel": "#"}]})");
      const Ref<TabOverlay> overlay = badge->RequireComponent<TabOverlay>();
      overlay->HandleStatePurchasableDataUpdated();
      CHECK(!badge->IsActive());
      // The price is written while the badge is still hidden, so it is already right when the
      // badge appears.
      CHECK(badge->RequireComponent<Label>()->GetText().find("$2.99") != std::string::npos);

      overlay->IsTabActive = true;
      // Setting the field tells nobody, so the overlay has to be asked to look again.
      overlay->UpdateVisibility();
      CHECK(badge->IsActive() == isOffered);
      shop.Buy("club");
      overlay->UpdateVisibility();
      CHECK(!badge->IsActive());
    }
  }
}

}  // namespace SubscriptionPageTest
