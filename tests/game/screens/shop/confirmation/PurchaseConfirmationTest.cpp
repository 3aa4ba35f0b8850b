/*
 * Checks the page that follows a purchase or a restore: what it shows, what it leaves behind in
 * the user data for later, and where its related offers lead. Confirmed buys a pack and opens the
 * page over the map with a callback that counts refreshes. The last test needs no page, as it
 * calls the search for a pack's location directly.
 */
#include "engine/ui/RectTransform.h"
#include "game/platform/localization/Localizer.h"
#include "game/screens/shop/confirmation/IapPurchaseConfirmState.h"
#include "tests/support/TestOffers.h"

namespace PurchaseConfirmationTest {

using namespace Testing;

struct Confirmed : TestOffers {
  /// Absent for a restore.
  void Confirm(const Text& suffix) {
    // An empty suffix leaves the offer null, which is how the page tells a restore from a
    // purchase.
    const Shared<IapOfferData> offer = suffix ? GetOffer(suffix) : nullptr;
    if (suffix) Buy(suffix);
    // The callback holds this object, so the page must not call it after the object is gone.
    Show(SceneSM::Dialog4::IapPurchaseConfirmState,
         MakeShared<IapPurchaseConfirmStateData>(offer, Map, [this] { ++OpenerRefreshes; }));
  }

  // Never set back, so the check for 2 below covers the restore and the purchase together.
  int OpenerRefreshes = 0;
};

TEST("a restore only says so; a purchase shows its pack, and is left for the map and the stars to follow up") {
  Confirmed shop;
  shop.Confirm({});
  CHECK(Scene::Find("Restored"));
  CHECK(!Scene::Find("Bought"));
  CHECK(!Current::UserData()->RateUsPopUpData->ShouldShowAfterPurchase);
  shop.Tap("RestoredOk");
  shop.Settle();
  CHECK(shop.GetFrontName() == "WorldMapState");

  shop.Buy("hats");  // the farm's only related offer
  shop.Confirm("farm");
  CHECK(shop.OpenerRefreshes == 2);
  CHECK(shop.GetTileSuffixes(/*forSale=*/false) == "farm");
  CHECK(Current::UserData()->NewlyBoughtScene == "Farm");
  CHECK(Current::UserData()->RateUsPopUpData->ShouldShowAfterPurchase);

  // Farm and hats are bought already, so castle is the last offer related to toys and the page has
  // none left to show.
  shop.Buy("castle");
  shop.Confirm("toys");
  CHECK(Current::UserData()->NewlyBoughtScene == "Farm");
  CHECK(!Scene::Find("Related"));
  shop.Tap("CloseArea");
  shop.Settle();
  CHECK(shop.GetFrontName() == "WorldMapState");
}

TEST("related offers fit their place, and lead to their details or to the gate") {
  Confirmed shop;
  shop.Confirm("toys");
  REQUIRE(shop.GetTileSuffixes() == "farm castle hats");
  // Tiles and panel have different parents, so their edges can only be compared in world space.
  const auto worldRectOf = [](Ref<SceneElement> element) {
    const auto rectangle = element->RequireComponent<RectTransform>();
    return rectangle->ToWorld(rectangle->GetRect());
  };
  const Rect panel = worldRectOf(Scene::Find("Related"));
  CHECK(worldRectOf(shop.GetTiles().First()).X >= panel.X);
  CHECK(worldRectOf(shop.GetTiles().Last()).GetXMax() <= panel.GetXMax());
  CHECK(worldRectOf(Scene::Find("Related/Offers")).Y >= panel.Y);
  // Drops the events of opening the page, so that each subcase sees its own.
  shop.TakeEvents();

  SUBCASE("details") {
    shop.Press("castle", "Details");
    CHECK(shop.GetFrontName() == "IapPackDetailedState");
    CHECK(shop.TakeEvents().starts_with("item-enter-offer IapPurchaseConfirmState test.castle in PurchaseConfirmed\n"));
    // Going back leads to the map: the details have taken the place of the page.
    shop.GoBack();
    CHECK(shop.GetFrontName() == "WorldMapState");
  }
  SUBCASE("buying") {
    shop.Press("hats", "Buy");
    CHECK(shop.GetFrontName() == "ParentalGateState");
    CHECK(shop.TakeEvents() ==
          "item-click IapPurchaseConfirmState test.hats in IapPurchaseConfirmedRepeatedPurchase\n");
  }
  SUBCASE("without an offer") {
    // An argument that isn't an offer has to end in this error and not in a purchase.
    CHECK_THROWS_WITH(StateAction("IapPurchaseConfirmState", "OnIapPackBuyButtonPressed").Invoke(shop.GetFront(), 7),
                      "No IapOfferData set");
  }
}

TEST("in Arabic, where the whole page is turned round, related offers can be read") {
  Confirmed shop;
  Localizer::SetSelectedLanguageAsync("ar");
  Step(3);
  shop.Confirm("toys");
  // A page turned round by a negative scale would mirror its words as well. A second turn makes it
  // positive again: -1 times -1 is 1.
  CHECK(Scene::Find("Related/Offers")->GetTransform()->GetWorldScale().x > 0);
}

TEST("the location to celebrate is the first that isn't being played, also in bundles that hold each other") {
  TestShop shop;
  // The second argument is the location being played. An empty result means that nothing was
  // found.
  const auto find = [](const char* suffix, const Text& played) {
    Text sceneId;
    IapPurchaseConfirmState::TryGetSceneIdFromIapPack(IapPacks::FindBySuffix(suffix), played, sceneId);
    return sceneId.ToString();
  };
  CHECK(find("trio", {}) == "Farm");
  CHECK(find("trio", "Farm") == "Castle");
  // The pack has no other location to offer than the one being played.
  CHECK(find("farm", "Farm") == "");
  CHECK(find("no such pack", {}) == "");

  // The bundle now holds itself in first place, so a search that didn't remember where it had been
  // would never end. It must still reach Farm behind that entry, and must also stop when Farm is
  // ruled out.
  IapPacks::FindBySuffix("pair")->_iapOfferLocalData->_bundlePacks.Insert(0, IapPacks::FindBySuffix("pair"));
  CHECK(find("pair", {}) == "Farm");
  CHECK(find("pair", "Farm") == "");
}

}  // namespace PurchaseConfirmationTest
