/*
 * Checks the page that features one thing at a time: the subscription, a sale or a single offer.
 * Cover opens it with or without a request for the subscription, and Look tells from the parts in
 * the scene which face was chosen. The tests then press and pay, follow the dialogs that open on
 * top, and check whether closing them leads back to the page or on to the map. Events are taken in
 * portions, so each check covers what happened since the one before.
 */
#include "engine/ui/Label.h"
#include "game/screens/shop/CoverPageStateData.h"
#include "game/screens/shop/cover/CoverPageViews.h"
#include "tests/support/TestOffers.h"

namespace CoverPageTest {

using namespace Testing;

struct Cover : TestOffers {
  using TestOffers::TestOffers;

  void Enter(bool showSubscription) {
    Show(SceneSM::Base::CoverPageState, MakeShared<CoverPageStateData>(showSubscription));
  }
  /// Which of its three faces it shows.
  static std::string Look() {
    std::string seen;
    // Island isn't a face of its own: it stands beside the club and the featured box, but not
    // beside a sale.
    for (const char* part : {"Club", "Sale", "Featured/SmallBox", "Featured/BigBox", "Island"}) {
      if (Scene::Find(part)) seen += std::string(seen.empty() ? "" : " ") + part;
    }
    return seen;
  }
};

TEST("the subscription goes before a sale; once it is active the page leaves for the map, once") {
  // With the welcome offers a sale is available as well, so the page really has to choose. The
  // same options without the subscription show the sale.
  Cover cover({.HasWelcomeOffers = true});
  cover.Enter(true);
  CHECK(cover.Look() == "Club Island");
  CHECK(cover.TakeEvents("cover-page") == "screen-enter False\n");

  cover.Tap("Subscribe");
  cover.Settle();
  cover.Pay("club");
  CHECK(cover.GetFrontName() == "SubscriptionActivatedState");
  CHECK(cover.TakeEvents() == "item-complete CoverPageState test.club in CoverPage\n");

  int departures = 0;
  // Layer 0 holds the page itself, which is still there beneath the dialog in front.
  const Ref<BaseState> page = BaseState::Of(cover.GetMachine()->GetLayerState(0));
  const Connection counting = page->TransitionOutStarted.Add([&] { ++departures; });
  cover.GoBack();
  // Leaves time for a second departure, which would raise the count to 2.
  Wait(1);
  CHECK(cover.GetFrontName() == "WorldMapState");
  CHECK(departures == 1);
  CHECK(cover.TakeEvents("cover-page") == "screen-exit False\n");
}

TEST("the featured offer is reported once, opens, is bought, and makes way for the next") {
  Cover cover;
  cover.Enter(false);
  CHECK(cover.Look() == "Featured/SmallBox Island");
  // Which offer is featured isn't fixed here, so the test reads it from the page and uses it from
  // then on.
  const std::string first = cover.GetTileSuffixes();
  cover.Press(first, "Details");
  CHECK(cover.GetFrontName() == "IapPackDetailedState");
  cover.GoBack();
  const std::string events = cover.TakeEvents();
  CHECK(events.starts_with(
      Format("item-show CoverPageState test.{0} in CoverPage\nitem-enter-offer CoverPageState test.{0} in CoverPage\n",
             first)));
  // The last report stands at the very start, so it is also the first: coming back from the
  // details didn't report the offer again.
  CHECK(events.rfind("item-show CoverPageState") == 0);

  cover.Press(first, "Buy");
  cover.Pay(first);
  CHECK(cover.GetFrontName() == "IapPurchaseConfirmState");
  cover.GoBack();
  CHECK(cover.GetFrontName() == "CoverPageState");
  CHECK(cover.GetTiles().Count() == 1);
  // The offer just bought must not stay in the box.
  CHECK(cover.GetTileSuffixes() != first);
  cover.GoBack();
  CHECK(cover.GetFrontName() == "WorldMapState");
}

TEST("after the last purchase the page thanks for it, and leaves for the map") {
  Cover cover;
  // Unlocked directly, without a payment, so that toys is what remains to be bought on the page.
  for (const char* suffix : {"farm", "castle", "hats"})
    cover.GetPurchases()->TryToUnlockRewardsForIapSuffix(suffix, false);
  cover.Enter(false);
  cover.Press("toys", "Buy");
  cover.Pay("toys");
  CHECK(cover.GetFrontName() == "IapPurchaseConfirmState");
  cover.GoBack();
  // With nothing left to sell, closing the confirmation doesn't lead back to the page.
  CHECK(cover.GetFrontName() == "WorldMapState");
}

TEST("a sale brings its discount and its countdown; what it sells is never sold twice") {
  Cover cover({.HasWelcomeOffers = true});
  cover.Enter(false);
  CHECK(cover.Look() == "Sale");
  CHECK(cover.GetTileSuffixes() == "trio_sale");
  const auto banner = cover.GetFront()->GetComponentInChildren<SpecialSaleEventCoverPageCreative>();
  CHECK(banner->GetDiscountText()->GetText() == "Up to 31% off");
  CHECK(!Scene::Find("Sale/Banner/Timer")->GetComponentInChildren<Label>()->GetText().empty());

  // It arrives without the page hearing of it.
  cover.GetPurchases()->UnsubscribeFromUiActions(false);
  cover.GetPurchases()->TryToUnlockRewardsForIapSuffix("trio_sale", false);
  // The tile still offers the bundle, because the page wasn't told. The press has to look at what
  // is owned, and leaves for the map instead of asking for money.
  cover.Press("trio_sale", "Buy");
  CHECK(cover.GetFrontName() == "WorldMapState");
}

TEST("with nothing to feature a dummy stands there, which can't be bought") {
  Cover cover;
  // The store answers with an empty list of products, so no offer can be sold.
  Receive("_OnStoreDataLoad", "[]");
  cover.Enter(false);
  CHECK(cover.GetTileSuffixes() == "");
  // Counting tiles that aren't for sale brings the dummy to light.
  CHECK(cover.GetTileSuffixes(/*forSale=*/false) == "toys");
  cover.Press("toys", "Details");
  CHECK(cover.GetFrontName() == "PopupState");
  CHECK(cover.TakeEvents() ==
        "item-show CoverPageState toys\nitem-enter-offer CoverPageState test.toys in CoverPage\n");
  cover.GoBack();
  // The picture must lead to the same message as the button, and not to a purchase.
  cover.Press("toys", "Window");
  CHECK(cover.GetFrontName() == "PopupState");
}

TEST("a box can be made to show its authored pack without a price, and be itself again") {
  Cover cover;
  cover.Enter(false);
  const auto dummy = cover.GetFront()->GetComponentInChildren<DummyIapPackView>();
  // Swaps the authored pack in. The box then no longer counts as a tile for sale, until Deactivate
  // brings its own offer back.
  dummy->Activate();
  CHECK(Scene::Find("SmallBox/Title")->RequireComponent<Label>()->GetText() == "Dress-Up Friends");
  CHECK(Scene::Find("Window/Dummy"));
  CHECK(cover.GetTiles().IsEmpty());
  dummy->Deactivate();
  CHECK(!Scene::Find("Window/Dummy"));
  CHECK(cover.GetTiles().Count() == 1);
}

}  // namespace CoverPageTest
