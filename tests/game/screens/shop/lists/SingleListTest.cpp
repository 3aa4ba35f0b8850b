/*
 * Checks how the shop's single list turns packs by category into rows, and how it scrolls, jumps
 * and reports. Shop puts the list on a plain screen and hands it two callbacks: one writes the
 * category at the top into Told, the other collects offers seen for the first time in Seen. The
 * tests feed packs through UpdatePacks and compare the string from Describe(), in which the place
 * of a part is also the row's place in the list. The later checks use those places as row numbers.
 */
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/lists/IapShopPacksScroller.h"
#include "tests/game/screens/shop/TestShopScreen.h"
#include "tests/support/RemoteConfiguration.h"

namespace Testing::SingleListTest {

/// The single list on a screen of its own.
struct Shop : TestShopScreen {
  Shop() : TestShopScreen({.HasWelcomeOffers = true}) {
    const Ref<SceneObject> screen =
        Build(R"({ "from": "screens/common/plain", "children": [{ "name": "Canvas", "children": [
      { "add": true, "name": "List", "from": "templates/widgets/list", "components": [
        { "add": true, "is": "IapShopPacksScroller", "scroller": "#", "defaultBottomPadding": 30 }] }] }] })");
    Step();
    List = screen->GetComponentInChildren<IapShopPacksScroller>();
    List->Initialize(
        Resources, screen->GetTransform(), screen->GetComponentInChildren<Camera>(),
        [this](Ref<IapShopCategory> category) { Told += *category->GetId() + " "; }, Map->GetAssetLoader());
    List->OnIapFirstSeen.Add([this](const Shared<IapOfferData>& offer) { Seen.Add(offer); }).Keep();
  }

  Engine::List<Shared<IapOfferData>> GetOffers(const Engine::List<Text>& suffixes) const {
    // Add can be called on a const list, so const guards only the variable here and not what the
    // list holds.
    const Engine::List<Shared<IapOfferData>> offers;
    for (const Text& suffix : suffixes) offers.Add(GetOffer(suffix));
    return offers;
  }

  /// Big offers are marked by "!".
  std::string Describe() const {
    // A row of a type that is not asked for below leaves no mark. Whether a pack row is big is
    // read from its first offer alone, so such a row must hold at least one offer.
    std::string words;
    for (const auto& row : List->GetRows()) {
      if (row.As<IapShopTopScrollerDividerRowData>()) words += "|";
      if (row.As<IapShopScrollerDailyGiftsRowData>()) words += "gifts";
      if (row.As<IapShopScrollerGiftCodesAndRestoreRowData>()) words += "codes";
      if (row.As<IapShopScrollerNoOffersRowData>()) words += "nothing";
      if (row.As<IapShopScrollerSpecialSaleEventRowData>()) words += "sale";
      if (const auto packs = row.As<IapShopScrollerPackRowData>()) {
        const auto offers = packs->IapOfferDataList;
        words += Format("({0}{1})", SuffixesOf(offers), offers[0]->_tileType == TileType::Big ? "!" : "");
      }
    }
    return words;
  }

  const Ref<IapShopUiResources> Resources =
      ReadAsset<IapShopUiResources>(R"({ "from": "screens/shop/resources", "iapScrollerSmallPackRowHeight": 612 })");
  const Ref<IapShopCategory> Places = Assets::Load<IapShopCategory>("catalogs/shop/tabs/places");
  const Ref<IapShopCategory> Sale = ReadAsset<IapShopCategory>(
      R"({ "is": "IapShopSpecialSaleCategory", "id": "Welcome", "backgroundColor": "#FFE28A", "iapScrollerRowHeight": 520 })");
  Ref<IapShopPacksScroller> List;
  std::string Told;
  Engine::List<Shared<IapOfferData>> Seen;
};

TEST("The single list pairs small offers, and makes one without a partner big") {
  struct Case {
    List<Text> Places, Sale;
    bool IsGiftDue;
    const char* Group;
    const char* Rows;
  };
  Shop shop;
  // Only neighbours are paired, and the order is kept. In the second case "farm" stands before
  // "pair", which is big by itself, so "farm" finds no partner and becomes big too, while "hats"
  // and "toys" share a row. A gift that is due puts the gifts' row on top; otherwise it goes below
  // the packs.
  for (const Case& row :
       {Case{{"farm", "castle", "hats", "pair"}, {}, true, "A", "gifts|(farm castle)(hats!)(pair!)"},
        {{"farm", "pair", "hats", "toys"}, {"castle"}, true, "B", "gifts|(farm!)(pair!)(hats toys)|sale(castle!)"},
        {{"toys"}, {}, false, "A", "(toys!)|gifts"},
        {{}, {}, false, "A", "gifts|nothing"},
        {{}, {}, false, "B", "gifts"}}) {
    const auto gifts = shop->GetDailyGiftsManager();
    // One shop serves the whole table and a claim is not taken back, so the cases with a gift due
    // have to come before those without.
    if (!row.IsGiftDue && gifts->IsClaimableGiftAvailable()) gifts->ClaimNextGift();
    shop.SetSubscriptionGroup(row.Group);
    const IapShopPacksScroller::PacksByCategory packs;
    if (!row.Places.IsEmpty()) packs.Set(shop.Places, shop.GetOffers(row.Places));
    if (!row.Sale.IsEmpty()) packs.Set(shop.Sale, shop.GetOffers(row.Sale));
    shop.List->UpdatePacks(packs);
    CHECK(shop.Describe() == row.Rows);
    // 30 is the defaultBottomPadding given in the template above; group B gets 280 instead.
    CHECK(shop.List->GetScroller()->GetPadding().y == (row.Group[0] == 'B' ? 280 : 30));
  }

  // A length of 0 makes replace() insert the two settings in front of the key that is found. Were
  // that key absent, find() would return npos and replace() would throw.
  ReceiveConfiguration(std::string(*shop.Phone.Configuration)
                           .replace(shop.Phone.Configuration->find("\"sIts"), 0, R"("cUL": 5, "rCE": true, )"));
  shop->GetGameBackendConfigurationManager()->TryToApplyFreshBackendConfiguration();
  shop.List->UpdatePacks({{shop.Places, shop.GetOffers({"toys"})}});
  CHECK(shop.Describe() == "(toys!)|gifts|codes");

  shop.Buy("club");
  // For a club member a category that holds only the dummy offer counts as empty, and the rows for
  // gifts and codes are gone as well.
  shop.List->UpdatePacks({{shop.Places, {shop.GetPurchases()->GetDummyIapOfferData()}}});
  CHECK(shop.Describe() == "nothing");
}

TEST("The single list blends its rows' colours, jumps, and tells the category at its top and the rows that were seen") {
  Shop shop;
  shop.SetSubscriptionGroup("A");
  Color top, bottom;
  // Before the first UpdatePacks there is no row whose edges could be asked for, so the call
  // reports failure.
  CHECK(!shop.List->TryGetTopAndBottomRowEdgeColors(top, bottom));
  const auto onSale = shop.GetOffers({"hats", "toys", "pair", "all"});
  shop.List->UpdatePacks({{shop.Places, shop.GetOffers({"farm", "castle"})}, {shop.Sale, onSale}});
  REQUIRE(shop.Describe() == "gifts|(farm castle)|sale(hats toys)(pair!)(all!)");
  Step(2);

  const auto rows = shop.List->GetRows();
  // The rows are 0 gifts, 1 divider, 2 farm and castle, 3 divider, 4 sale, 5 hats and toys, 6
  // pair, 7 all. Row 1 therefore blends from the gifts' colour into that of the sale.
  CHECK(rows[1]->GetTopEdgeColor() == rows[0]->GetBottomEdgeColor());
  CHECK(rows[1]->GetBottomEdgeColor() == shop.Sale->GetBackgroundColor());
  REQUIRE(shop.List->TryGetTopAndBottomRowEdgeColors(top, bottom));
  CHECK(top != bottom);
  CHECK(bottom == shop.Resources->GetScrollerBackgroundColor());

  const Ref<RecyclingList> list = shop.List->GetScroller();
  shop.Scroll(list, list->GetScrollPositionOf(1) + 10);
  CHECK(shop.Told == "DailyGifts Welcome ");
  CHECK(shop.SuffixesOf(shop.Seen) == "farm castle");
  CHECK(shop.Read(list->FindCellView(4)) == "23h 59m");

  CHECK(!shop.List->TryJumpToCategory(shop.Places, false));  // no row answers for it
  CHECK(shop.List->TryJumpToIapOffer(onSale[1]));
  // The jump to the offer is still under way, so another one is refused. The list then comes to
  // rest at row 5, where "toys" is, undisturbed by the refused call.
  CHECK(!shop.List->TryJumpToCategory(shop.Sale, false));
  Wait(1.1);
  CHECK(list->GetScrollPosition() == list->GetScrollPositionOf(5));

  CHECK(shop.List->TryJumpToCategory(shop.Sale, true));
  Wait(1.1);
  // A jump to the sale aims 57.5 past the start of row 3, the divider ahead of it, and not at the
  // sale's own row 4.
  CHECK(list->GetScrollPosition() == doctest::Approx(list->GetScrollPositionOf(3) + 115 / 2.0));
  CHECK(shop.List->TryJumpToCategory(shop.Resources->GetDailyGiftShopCategory(), false));
  // With false as the second argument the jump is made at once, so no wait is needed before the
  // position is read.
  CHECK(list->GetScrollPosition() == 0);
  CHECK(!shop.List->IsAnimating());
}

}  // namespace Testing::SingleListTest
