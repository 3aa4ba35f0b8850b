/*
 * Plays through visits to the shop and checks its rows, scrolling, reports, purchases and notices.
 * Row data is boiled down to short strings, so that one comparison covers content, order and ends
 * together. A test first sets what the visit depends on, such as the subscription group, the
 * insets or the store, then calls Enter and acts through TestShopScreen. Events are taken between
 * steps, so that a check sees only what came since the last one.
 */
#include "engine/audio/AudioMixer.h"
#include "engine/ui/Image.h"
#include "game/analytics/events/ShopRecords.h"
#include "game/data/config/FeatureFlags.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/screens/shop/rows/IapShopTopRowPacksRow.h"

#include "tests/game/screens/shop/TestShopScreen.h"
#include "tests/support/RemoteConfiguration.h"

namespace Testing::ShopScreenTest {

using Shop = TestShopScreen;

/// A word for each row; "<" marks one that is first, ">" one that is last.
std::string DescribeTopRow() {
  std::string words;
  const auto add = [&](const std::string& word, bool isFirst, bool isLast) {
    words += (isFirst ? "<" : "") + word + (isLast ? ">" : "");
  };
  // Each row is tried against every known type, and one that fits none adds nothing. A first club
  // row, a divider and a last gifts row give "<club|gifts>".
  for (const auto& row : Shop::GetTopRow()->GetRows()) {
    if (row.As<IapShopTopScrollerDividerRowData>()) words += "|";
    if (auto gifts = row.As<IapShopScrollerDailyGiftsRowData>()) add("gifts", gifts->RowIndex == 0, gifts->IsLastRow);
    if (auto club = row.As<IapShopTopRowSubscriptionRowData>()) add("club", club->IsFirst, club->IsLast);
    if (auto sale = row.As<IapShopTopRowSpecialSaleEventRowData>()) add("sale", sale->IsFirstRow, sale->IsLastRow);
    if (auto boxes = row.As<IapShopTopRowPacksRowData>()) add("boxes", boxes->IsFirstRow, boxes->IsLastRow);
  }
  return words;
}

std::string DescribeCategories() {
  std::string words;
  // Each category becomes one pair of brackets with its packs in order, so two categories read
  // like "(farm castle)(toys)". Other kinds of rows leave no trace here.
  for (const auto& row : Shop::GetList()->GetRows()) {
    if (auto category = row.As<IapShopCategoryRowData>())
      words += Format("({0})", Shop::SuffixesOf(category->IapOfferDataList));
    if (row.As<IapShopScrollerGiftCodesAndRestoreRowData>()) words += "codes";
    if (row.As<IapShopScrollerNoOffersRowData>()) words += "nothing";
  }
  return words;
}

std::string PlaceOf(const Shared<IapOfferData>& offer) {
  // The position is kept in the offer itself and must have been set by a list before this is
  // called.
  const IapListPositionData place = *offer->_iapListPositionData;
  return Format("{0} in {1}-{2} of {3} {4}{5}", place.X, place.CategoryStartX, place.CategoryEndX, place.XMax,
                place.ShopCategory, place.IsTopRow ? " top" : "");
}

ListingCategoryOffers Feature(const Shop& shop, const char* category, const List<Text>& suffixes) {
  ListingCategoryOffers packs{Assets::Load<IapShopListingCategory>(Format("catalogs/shop/{0}", category)), {}};
  // The packs keep the order of the suffixes, on which the expected places depend.
  for (const Text& suffix : suffixes) packs.Offers.Add(shop.GetOffer(suffix));
  return packs;
}

TEST("The top row puts the gift first while it can be claimed, and marks its ends") {
  struct Case {
    bool IsGiftDue, HasGifts, HasClub, HasOffers;
    const char* Rows;
  };
  Shop shop;
  shop.Enter();
  const List<ListingCategoryOffers> featured = {Feature(shop, "ultimate-bundle", {"trio", "pair"}),
                                                Feature(shop, "featured", {"farm", "hats", "toys"})};

  // Cases with a gift due come first, because the first case without one claims it and nothing
  // here gives it back.
  for (const Case& row : {Case{true, true, true, true, "<gifts|club|sale|boxes>"},
                          {true, true, true, false, "<gifts|club>"},
                          {true, false, true, true, "club|sale|boxes>"},
                          {false, true, false, true, "<sale|boxes>|gifts>"},
                          {false, true, false, false, "<gifts>"},
                          {false, true, true, false, "<club|gifts>"},
                          {false, true, true, true, "<club|sale|boxes>|gifts>"}}) {
    const auto gifts = shop->GetDailyGiftsManager();
    FeatureFlags::Instance()->SetIsDailyGiftsEnabled(row.HasGifts);
    if (!row.IsGiftDue && gifts->IsClaimableGiftAvailable()) {
      gifts->ClaimNextGift();
      // Claiming doesn't move the gifts during the same visit, not even over a reload. Only
      // leaving and entering again puts them behind the offers.
      shop.Reload();
      CHECK(DescribeTopRow().starts_with("<gifts"));  // the next visit begins with what is for sale
      shop.GoBack();
      shop.Enter();
    }
    // Group B is offered the club and group A isn't. The group and the gifts flag are set before
    // UpdatePacks, so that the rows described next reflect all three.
    shop.SetSubscriptionGroup(row.HasClub ? "B" : "A");
    shop.GetTopRow()->UpdatePacks(row.HasOffers ? featured : List<ListingCategoryOffers>());
    CHECK(DescribeTopRow() == row.Rows);
  }

  // The two packs of the ultimate bundle share place 1, so the three featured ones take 2 to 4 and
  // hats, the second of them, is at 3. The main store's row counts its six packs from 0 to 5.
  CHECK(PlaceOf(featured[0].Offers[0]) == "1 in 1-1 of 4 UltimateBundle top");
  CHECK(PlaceOf(featured[1].Offers[1]) == "3 in 2-4 of 4 Featured top");
  CHECK(PlaceOf(shop.FindTile(shop.GetRow(1), "castle")->GetIapOfferData()) == "1 in 0-5 of 5 MainStore");
  CHECK(Scene::Find("Board/Place"));  // the ultimate bundle has a cell of its own kind
}

TEST("A featured category's title stays in the middle of the screen as far as its cell lets it") {
  Shop shop;
  shop.SetSubscriptionGroup("A");
  shop.Enter();
  shop.GetTopRow()->UpdatePacks({Feature(shop, "featured", {"farm", "trio", "hats", "toys"}),
                                 Feature(shop, "new-in-game", {"trio", "pair", "castle"})});
  const Ref<RecyclingList> list = shop.GetTopRow()->GetScroller();
  // The cell with four packs must be 2116 long, since the scroll positions tried below are chosen
  // for that length.
  REQUIRE(list->GetScrollPositionOf(3) - list->GetScrollPositionOf(2) == 100 + 3 * 460 + 636);

  const auto look = [&](float position) {
    shop.Scroll(list, position);
    const Ref<RectTransform> cell = list->FindCellView(2)->GetRectTransform();
    const auto sign = cell->Find("Sign").As<RectTransform>();
    // The first number is the title's distance from the middle of the list, 0 when centred. The
    // second compares the title's right end with half the cell's width and shows when it has
    // reached its limit.
    return std::pair(sign->GetPosition().x - shop.GetList()->GetTransform()->GetPosition().x,
                     sign->GetAnchoredPosition().x + sign->GetSize().x / 2 - cell->GetSize().x / 2);
  };
  CHECK(std::abs(look(900).first) < 0.01f);
  CHECK(std::abs(look(1700).first) < 0.01f);
  // By now the end of the cell has come so far in that the title can't stay centred and stops at
  // its limit.
  CHECK(look(2700).second == doctest::Approx(80).epsilon(0.01));
}

TEST("A finger moves a row or the list, never both, and a row keeps its place out of sight") {
  Shop shop;
  shop.Enter();
  const Ref<RecyclingList> list = shop.GetList()->GetScroller();
  shop.ScrollToFirstCategory();

  // The beginning of the movement decides: 40 sideways against 10 upright gives the drag to the
  // row, and the list stays at 640 although the finger then travels far upwards.
  shop.Drag({0.8f, 0.6f}, {-40, 10}, {0.4f, 0.9f});
  const float left = shop.GetRow(1)->GetScrollPosition();
  CHECK(left > 400);
  CHECK(list->GetScrollPosition() == 640);

  shop.Drag({0.8f, 0.5f}, {-40, 40}, {0.2f, 0.7f});  // a tie is upright
  CHECK(shop.GetRow(1)->GetScrollPosition() == left);
  CHECK(list->GetScrollPosition() > 700);

  // The row under the finger is put away on the way, and the drag goes on.
  shop.Scroll(list, 1200);
  shop.Drag({0.5f, 0.9f}, {0, 40}, {0.5f, 1.8f});
  // The first category's cell has been given up, yet the list must still follow the finger: 0.9 of
  // a height of 960 adds 864 to 1200, which makes 2064 unless the range ends earlier.
  CHECK(!list->FindCellView(1));
  CHECK(list->GetScrollPosition() ==
        doctest::Approx(std::min(1200 + 0.9f * 960, list->GetScrollRange())).epsilon(0.05));
  // A row that was never moved starts at 0, so it must not take over the place of a row scrolled
  // before it.
  CHECK(shop.GetRow(3)->GetScrollPosition() == 0);
  shop.ScrollToFirstCategory();
  CHECK(shop.GetRow(1)->GetScrollPosition() == left);

  // A reload, unlike scrolling out of sight, forgets the places of the list and of its rows.
  shop.Reload();
  CHECK(list->GetScrollPosition() == 0);
  CHECK(shop.GetRow(1)->GetScrollPosition() == 0);
  CHECK(shop.GetFrontName() == "IapShopState");
}

TEST("Long scrolling piles up no tiles, and the back button is whole again at the top") {
  Shop shop;
  shop.Enter();
  const Ref<RecyclingList> list = shop.GetList()->GetScroller();
  const auto roam = [&] {
    // Each round goes down the list and back to the top, and runs every row present to its far end
    // and back, so that tiles are both taken and returned. Inactive tiles are counted too, as
    // unused ones would pile up unseen.
    for (const float position : {640.0f, 5000.0f, 0.0f}) {
      shop.Scroll(list, position);
      for (const auto row : shop.GetList()->GetComponentsInChildren<IapShopNestedScroller>()) {
        for (const float along : {1500.0f, 9000.0f, 0.0f}) shop.Scroll(row->GetScroller(), along);
      }
    }
    return Scene::FindComponents<IapPackView>(Inactive::Include).Count();
  };
  // The first round only fills the stock of tiles and isn't counted; the two after it must agree.
  roam();
  const int tiles = roam();
  CHECK(roam() == tiles);
  CHECK(tiles < 32 + 12);

  const auto back = Scene::Find("ShopBack")->GetTransform().As<RectTransform>();
  shop.Scroll(list, 1000);
  // The button moves away with the list once that has passed 600: 1000 gives 400 and 700 gives
  // 100.
  CHECK(back->GetAnchoredPosition().y == 400);
  shop.Scroll(list, 700);
  CHECK(back->GetAnchoredPosition().y == 100);
  shop.Scroll(list, 0);
  // This pulls the list down beyond its beginning. After it has sprung back, the button must be at
  // 0 again and not keep an offset.
  shop.Drag({0.5f, 0.8f}, {0, -40}, {0.5f, 0.2f});
  Wait(1);
  CHECK(back->GetAnchoredPosition().y == doctest::Approx(0));

  shop.GoBack();
  // Leaving must remove the tiles kept for reuse as well, not just those in sight.
  CHECK(Scene::FindComponents<IapPackView>(Inactive::Include).IsEmpty());
}

TEST("An offer is reported once when all of its picture is seen, with the listing of its own row") {
  Shop shop;
  shop.SetSubscriptionGroup("B");
  shop.Enter();
  CHECK(shop.TakeEvents() == "");

  shop.ScrollToFirstCategory();
  // Only three packs are reported, although the row has more: toys and trio follow when the row is
  // scrolled and their pictures are fully in view.
  const std::string seen = shop.TakeEvents();
  CHECK(seen ==
        "item-show IapShopState test.farm in MainStore\nitem-show IapShopState test.castle in MainStore\n"
        "item-show IapShopState test.hats in MainStore\n");
  shop.Scroll(shop.GetList()->GetScroller(), 0);
  shop.ScrollToFirstCategory();
  // Seeing the same packs again during one visit adds nothing.
  CHECK(shop.TakeEvents() == "");
  shop.Scroll(shop.GetRow(1), 640);
  CHECK(shop.TakeEvents() ==
        "item-show IapShopState test.toys in MainStore\nitem-show IapShopState test.trio in MainStore\n");

  shop.Scroll(shop.GetList()->GetScroller(), 1320);
  // Castle was reported before under MainStore, but counts anew here, since a pack is tracked per
  // listing.
  CHECK(shop.TakeEvents() ==
        "item-show IapShopState test.castle in MainStoreFeatured\nitem-show IapShopState test.toys in "
        "MainStoreFeatured\n");
  shop.Reload();
  shop.ScrollToFirstCategory();
  // A reload starts the count afresh, so the very same reports come again.
  CHECK(shop.TakeEvents() == seen);

  // Staying at the bottom isn't reported twice. Only the way up to 1500 and down again gives the
  // second report.
  for (const float position : {9000.0f, 9000.0f, 1500.0f, 9000.0f})
    shop.Scroll(shop.GetList()->GetScroller(), position);
  CHECK(shop.TakeEvents("iap-store") == "scroll-to-bottom\nscroll-to-bottom\n");
}

TEST("A pack is bought through the gate and leaves the lists; the visit's end tells what was touched") {
  Shop shop;
  shop.Enter();
  CHECK(shop.TakeEvents("iap-store") == "screen-enter test non-paying\n");
  CHECK(DescribeCategories() == "(farm castle hats toys trio pair)(castle toys)(farm castle hats toys trio pair)");

  shop.SetIsOnline(false);
  // The shop needs about a second to notice a change of the network, so the test waits after each
  // switch.
  Wait(1.1);
  shop.Events.Take();
  shop.Press("toys", "Buy");
  CHECK(shop.GetFrontName() == "NoInternetState");
  // The press is reported even though the missing network stops the purchase.
  CHECK(shop.TakeEvents() == "item-click IapShopState test.toys in MainStoreFeatured\n");
  shop.GoBack();
  shop.SetIsOnline(true);
  Wait(1.1);

  shop.Press("toys", "Details");
  CHECK(shop.GetFrontName() == "IapPackDetailedState");
  CHECK(shop.TakeEvents().starts_with("item-enter-offer IapShopState test.toys in MainStoreFeatured\n"));
  shop.GoBack();

  shop.Press("toys", "Window");
  shop.Pay("toys");
  CHECK(shop.GetFrontName() == "IapPurchaseConfirmState");
  CHECK(shop.TakeEvents().find("item-complete IapShopState test.toys") != std::string::npos);
  shop.GoBack();
  // The kite comes with the toys pack, so its presence shows that the content was really handed
  // over.
  CHECK(shop.GetAvailable().find("kite") != std::string::npos);
  CHECK(DescribeCategories().find("toys") == std::string::npos);
  // A press without an offer is refused with an exception and not ignored.
  CHECK_THROWS_WITH(Scene::FindComponent<IapShopState>()->OnIapPackBuyButtonPressed(nullptr), "No IapOfferData set");

  shop.Events.Take();
  shop.Tap("ShopBack");
  shop.Settle();
  const std::string exit = shop.Events.Take();
  int touches = 0;
  // Each search starts one character after the last match, so no match is counted twice, and npos
  // ends the loop. The three matches agree with the three presses on toys: Buy, Details and
  // Window.
  for (size_t at = 0; (at = exit.find("test.toys", at + 1)) != exit.npos;) ++touches;
  CHECK(touches == 3);
  CHECK(shop.GetFrontName() == "WorldMapState");
}

TEST("The gift code's button is there while codes are taken, and needs the network") {
  Shop shop;
  shop.Enter();
  CHECK(!DescribeCategories().ends_with("codes"));
  // Replacing zero characters inserts the two settings in front of an existing key. That key must
  // be present, or replace throws for a position out of range.
  ReceiveConfiguration(std::string(*shop.Phone.Configuration)
                           .replace(shop.Phone.Configuration->find("\"sIts"), 0, R"("cUL": 5, "rCE": true, )"));
  shop->GetGameBackendConfigurationManager()->TryToApplyFreshBackendConfiguration();
  // The list takes up the new configuration when it is built again.
  shop.Reload();
  for (const bool isOnline : {false, true}) {
    shop.SetIsOnline(isOnline);
    Wait(1.1);
    shop.Scroll(shop.GetList()->GetScroller(), 9000);
    CHECK(!Scene::Find("Buttons/Restore"));
    shop.Tap("Buttons/GiftCode");
    shop.Settle();
    // The button itself stays usable offline and is reported either way; only the screen behind it
    // depends on the network.
    CHECK(shop.GetFrontName() == (isOnline ? "GiftCodeInputState" : "NoInternetState"));
    CHECK(shop.TakeEvents("gift-code").starts_with("tap"));
    shop.GoBack();
  }
}

TEST("The rows for restoring work, although no list of this store asks for them") {
  Shop shop;
  shop.Enter();
  // The first flag asks for the restore button, the second for the gift code's, as the checks
  // below show.
  const auto data = MakeShared<IapShopScrollerGiftCodesAndRestoreRowData>(true, false);
  data->SetTopEdgeColor(Color::Red);
  const Ref<Transform> screen = shop.GetList()->GetTransform();
  const Ref<SceneObject> ownRow = Build(R"({ "components": [{ "is": "Image" },
      { "is": "IapShopScrollerRestorePurchasesRow", "backgroundImage": "#" }] })");
  // This row has an Image on its own object as its background, which must take the edge colour
  // from the data.
  ownRow->GetComponent<IapShopScrollerRowBase>()->SetData(data);
  CHECK(ownRow->GetComponent<Image>()->GetColor() == Color::Red);

  Instantiate(Assets::Load<IapShopScrollerRowBase>("screens/shop/rows/gift-codes"), screen)->SetData(data);
  Step(2);
  CHECK(!Scene::Find("Buttons/GiftCode"));
  // The flag is raised first, so that its being cleared proves that the restore button did its
  // work.
  Current::UserData()->DidStartBuyingAtLeastOnce = true;
  shop.Tap("Buttons/Restore");
  shop.Settle();
  CHECK(!Current::UserData()->DidStartBuyingAtLeastOnce);
}

TEST("The shop confirms whatever was paid for, also what it doesn't list") {
  Shop shop;
  shop.Enter();
  shop.CompletePurchase("farm_sale");  // the sale has ended while it was paid
  shop.Settle();
  CHECK(shop.GetFrontName() == "IapPurchaseConfirmState");
  CHECK(shop.GetAvailable() == "Farm Beach Moon tractor");
  shop.GoBack();

  Current::UserData()->DidStartBuyingAtLeastOnce = true;
  shop.CompletePurchase("all");
  shop.Settle();
  CHECK(shop.GetFrontName() == "IapPurchaseConfirmState");
  // The text has an order of its own and not that of buying: Castle came with the second purchase
  // but stands before Beach.
  CHECK(shop.GetAvailable() == "Farm Castle Beach Moon tractor crown cap kite");
}

TEST("A notch pushes the back button and the beginnings of the rows aside") {
  Shop shop;
  // The insets must be in place before the shop is entered, as it is laid out with them.
  Window::SetSafeAreaInsets({120, 30, 120, 0});
  shop.Enter();
  const auto leftOf = [&](Ref<SceneElement> element) {
    const Vector3 corner = element->GetTransform().As<RectTransform>()->GetWorldCorners()[0];
    return shop.GetFront()->GetCameraStack().First()->WorldToScreenPoint(corner).x;
  };
  CHECK(leftOf(Scene::Find("ShopBack")) > 120);
  CHECK(leftOf(shop.FindTile(shop.GetRow(1), "farm")) > 120);
  // The awning is decoration and still reaches past the screen's edge, so the notch leaves no gap
  // beside it.
  CHECK(leftOf(Scene::Find("Awning")) < 0);
}

TEST("With nothing to sell the shop says why") {
  Shop shop;
  const auto notice = [&] {
    // All notices found are joined, so two shown at once would give something like
    // "OfflineLoading" and fail the check.
    std::string names;
    for (const char* name : {"Offline", "Loading", "SoldOut", "Member"})
      names += Scene::Find(Format("{0}Notice", name)) ? name : "";
    return names;
  };

  SUBCASE("the store hasn't answered") {
    shop.Restart();
    shop.ReplaceByBlank(SceneSM::Base::WorldMapState);
    shop.Show(SceneSM::Base::WorldMapState);
    shop.Enter();
    CHECK(notice() == "Loading");
    shop.SetIsOnline(false);
    Wait(1.1);
    // A lost connection takes precedence over waiting for the store.
    CHECK(notice() == "Offline");
  }
  SUBCASE("the store is never asked, since it takes a subscription itself") {
    // The store group is set before the restart, so that the game starts with it.
    shop.Phone.StoreGroup = "bemobi";
    shop.Restart();
    shop.ReplaceByBlank(SceneSM::Base::WorldMapState);
    shop.Show(SceneSM::Base::WorldMapState);
    shop.SetSubscriptionGroup("B");
    shop.Enter();
    // Group B would normally see the club, but this store leaves only the gifts in the top row.
    CHECK(DescribeTopRow() == "<gifts>");
    CHECK(notice() == "SoldOut");
    CHECK(!shop->GetGameSubscriptionManager()->IsOnOffer());
    CHECK(shop->GetIapRotationManager()->HasNothingLeftToFeature());
  }
  SUBCASE("all is bought") {
    shop.Buy("all");
    shop.Enter();
    CHECK(DescribeCategories() == "nothing");
    CHECK(notice() == "SoldOut");
  }
  SUBCASE("the player subscribes") {
    shop.SetSubscriptionGroup("B");
    shop.Enter();
    CHECK(notice() == "");
    shop.Tap("Subscribe");
    shop.Settle();
    shop.Pay("club");
    CHECK(shop.GetFrontName() == "SubscriptionActivatedState");
    shop.GoBack();
    // Subscribing empties the list just as buying everything does, so only the notice tells the
    // two apart: "Member" here, "SoldOut" there.
    CHECK(DescribeCategories() == "nothing");
    CHECK(DescribeTopRow() == "<gifts>");
    CHECK(notice() == "Member");
  }
}

TEST("The radio is silent in the shop, and comes back also when the shop is taken away") {
  Shop shop;
  const auto radio = [] { return Assets::Load<AudioMixer>("sounds/mixer/mixer")->GetFloat("RadioGroupVolume"); };
  shop.Enter();
  CHECK(radio() == -100);
  // Another state takes the shop's place without GoBack, so the volume must be restored on this
  // way out too.
  shop.Show(SceneSM::Dialog::DefaultState);
  CHECK(radio() == 0);
}

TEST("The shop leaves for the state that it was told, and a section to jump to moves nothing") {
  Shop shop;
  shop.ReplaceByBlank(SceneSM::Dialog::SettingsState);
  const auto data = MakeShared<IapShopStateData>("test", nullptr, SceneSM::Dialog::SettingsState,
                                                 MakeShared<IapShopStateData>("back"));
  data->SectionOfShopToJumpTo = ShopSection::Packs;
  shop.Enter(data);
  Wait(1.2);
  // The request is used up even though the list stays at the top, so it can't take effect later.
  CHECK(data->SectionOfShopToJumpTo == ShopSection::None);
  CHECK(shop.GetList()->GetScroller()->GetScrollPosition() == 0);

  shop.GoBack();
  CHECK(shop.GetFrontName() == "SettingsState");
  // The state that follows receives the very object that was given as exit data, not one made
  // anew.
  CHECK(shop.GetFront()->GetStateData() == data->ExitStateData);
}

}  // namespace Testing::ShopScreenTest
