/*
 * Checks the page with the details of a pack: a vertical list in which one row is a strip of
 * columns that scrolls sideways, with related offers further down. Details opens it through the
 * map, as the shop's main listing would, and has helpers that add pictures to a pack, name the
 * columns and drag a finger. The tests cover how the columns are chosen and measured, how strip
 * and list share a finger, which events are posted, what closes the page, and how a picture that
 * has to be downloaded takes its place.
 */
#include "engine/device/Files.h"
#include "engine/device/Window.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/analytics/events/ShopRecords.h"
#include "game/presentation/dialogs/IapPackDetailedStateData.h"
#include "game/screens/shop/details/DetailedRowFixerComponent.h"
#include "game/screens/shop/details/IapPackDetailedRows.h"
#include "game/screens/shop/details/IapPackDetailedViews.h"
#include "tests/game/platform/assets/AssetStage.h"
#include "tests/support/LocalServer.h"
#include "tests/support/Templates.h"
#include "tests/support/TestOffers.h"

namespace PackDetailsTest {

using namespace Testing;
using Definition = IapOfferLocalData::DetailedContentDefinition;

struct Details : TestOffers {
  // The listing type given here is what later events name as "MainStore", and the callback counts
  // how often the opener is asked to refresh.
  void Enter(const Text& suffix) {
    Map->QueueDetailedViewStateChange(GetOffer(suffix), IapStoreListingType::MainStore, [this] { ++OpenerRefreshes; });
    Settle();
  }

  /// A "c" adds a picture with a count, an "s" a screenshot, anything else a row without a picture.
  static void GivePictures(const Text& suffix, std::string_view kinds) {
    // This changes the pack itself, so it has to happen before the strip reads the offer, through
    // Enter or UpdateData. "cs" adds two rows, in that order.
    for (const char kind : kinds) {
      const auto row = MakeShared<Definition>();
      if (kind == 'c') row->_contentInfos.Add({});
      if (kind == 'c' || kind == 's') row->_contentSpriteReference = AssetReference::To("art/offers/snow-valley-lodge");
      IapPacks::FindBySuffix(suffix)->_iapOfferLocalData->_detailedContentDefinitions.Add(row);
    }
  }

  Ref<IapPackDetailedInfoRowScroller> GetStrip() const {
    return GetFront()->GetComponentInChildren<IapPackDetailedInfoRowScroller>();
  }
  // The list of the whole page, not the one inside the strip.
  Ref<RecyclingList> GetList() const {
    return GetFront()->GetComponentInChildren<IapPackDetailedScroller>()->GetScroller();
  }
  void ScrollDown() const {
    // The far end, where the related offers are.
    GetList()->SetScrollPosition(GetList()->GetScrollRange());
    Step(2);
  }

  static std::string ColumnsOf(Ref<IapPackDetailedInfoRowScroller> strip) {
    std::string columns;
    for (const auto column : strip->GetColumns()) {
      // The cast gives null for a column of another type, which then goes by the name of its
      // prefab. Picture columns are told apart by whether they have counts.
      const auto creative = column.As<IapPackDetailedViewCreativeData>();
      const std::string name = column->GetPrefab()->GetName();
      columns += (columns.empty() ? "" : " ") + (!creative ? name : creative->HasContentInfos() ? "Things" : "View");
    }
    return columns;
  }

  /// From the middle of the strip, by so much of the screen's height.
  static void Drag(Vector2 by) {
    const Vector2 from = Window::GetSize() * Vector2(0.7f, 0.6f);
    const int finger = InputFeed::PressFinger(from);
    // The finger arrives at i = 10 and rests for the other 40 frames, so it lifts without speed.
    // Both directions are measured by the height, which keeps the angle: on a screen 1000 high,
    // {-0.4, 0.1} moves it by -400 and 100.
    for (int i = 0; i <= 50; ++i) {
      InputFeed::MoveFinger(finger, from + by * Window::GetSize().y * (static_cast<float>(std::min(i, 10)) / 10));
      Step();
    }
    InputFeed::LiftFinger(finger);
    Wait(1);
  }

  int OpenerRefreshes = 0;
};

TEST("the strip has its columns in order; on a tablet the words stand above it") {
  struct Case {
    const char* Suffix;
    const char* Pictures;
    const char* Columns;
    bool IsTablet = false;
  };
  // The order doesn't follow the data: in "cs" the screenshot comes second but its View stands
  // before the Things. A row without a picture adds no column, and toys then falls back on its
  // Image.
  const Case cases[] = {{"toys", "-", "Words Image"},
                        {"toys", "cs", "Words View Things"},
                        {"trio", "scs", "Words View View Contents Things"},
                        {"trio", "c", "Words View Contents Things"},
                        {"toys", "s", "View", true}};
  for (const Case& row : cases) {
    SUBCASE(row.Columns) {
      // Set before the game starts, so that the page is laid out for a tablet from the beginning.
      if (row.IsTablet) Window::SetSize(1500, 1000);
      Details details;
      details.GivePictures(row.Suffix, row.Pictures);
      details.Enter(row.Suffix);
      CHECK(details.ColumnsOf(details.GetStrip()) == row.Columns);
      // On a tablet the words have a cell of their own in the list, which makes three instead of
      // two.
      CHECK(details.GetList()->GetNumberOfCells() == (row.IsTablet ? 3 : 2));
    }
  }
}

TEST("columns are measured from their data") {
  // No field is given, so the measures are the defaults of the class.
  const auto usual = ReadAsset<IapPackDetailedUiResources>(R"({"is": "IapPackDetailedUiResources"})");
  const auto widthOf = [&](Vector2 size, List<ContentInfo> infos) {
    const auto picture = Sprite::Create(Texture::GetStandIn(), Rect::FromMinMax({0, 0}, size));
    return IapPackDetailedViewCreativeData(usual, infos, picture, {}).GetWidth();
  };
  // The large picture is shrunk, to 720 with a count and to 800 without. The small one keeps its
  // 300 when alone, but a count widens its column to 600.
  CHECK(widthOf({1000, 1000}, {ContentInfo()}) == doctest::Approx(720));
  CHECK(widthOf({1000, 1000}, nullptr) == doctest::Approx(800));
  CHECK(widthOf({300, 200}, {ContentInfo()}) == doctest::Approx(600));
  CHECK(widthOf({300, 200}, nullptr) == doctest::Approx(300));
}

TEST("a card is fitted around its picture, or without counters to the picture's shape") {
  Details details;
  details.GivePictures("toys", "c");  // 800 by 480, shown 340 high
  details.Enter("toys");
  const auto card = details.GetFront()->GetComponentInChildren<DetailedRowFixerComponent>();
  // The picture is shown 340 high, so it is 800 * 340 / 480 = 566.7 wide, and 50 around it make
  // 616.7. The second argument is a lower bound: 100 has no effect, while 900 wins in the next
  // check.
  CHECK(card->GetWidth(240, 100) == doctest::Approx(800.0 * 340 / 480 + 50));
  CHECK(card->GetWidth(240, 900) == 900);

  Scene::Find("Ground/Counts")->SetActive(false);
  card->FixSizes(240, 900);
  // Without counters the height of 240 and the picture's shape decide: 240 * 800 / 480 = 400. The
  // lower bound of 900 no longer holds, and the ground behind the picture becomes transparent.
  CHECK(card->RequireComponent<RectTransform>()->GetSize().x == doctest::Approx(400));
  CHECK(card->GetBackgroundColor().A == 0);
}

TEST("a bundle lists its packs in as many columns as they need") {
  Details details;
  details.Enter("all");
  const Ref<RecyclingList> strip = details.GetStrip()->GetScroller();
  for (const auto& [suffix, tiles] : {std::pair("trio", 3), {"pair", 2}}) {
    // The same strip gets another bundle each time, so tiles of the one before must not stay
    // behind.
    details.GetStrip()->UpdateData(details.GetOffer(suffix));
    // The list has views just for what is near, so the columns with the packs must be brought into
    // sight before they are counted.
    strip->JumpToDataIndex(2);
    Step(2);
    CHECK(strip->GetComponentsInChildren<IapCreativeTitleTile>().Count() == tiles);
    // A column holds two tiles, rounded up: three packs need (3 + 1) / 2 = 2 columns, and two need
    // (2 + 1) / 2 = 1.
    CHECK(strip->GetComponentsInChildren<BundleInfoViewColumn>().Count() == (tiles + 1) / 2);
  }
}

TEST("the strip glides to its end once, unless a finger takes it; how far it came is told at the exit") {
  Details details;
  // Three screenshots give the strip something to glide over.
  details.GivePictures("farm", "sss");
  details.Enter("farm");
  const Ref<RecyclingList> strip = details.GetStrip()->GetScroller();
  // The glide doesn't start at once: after one second the strip still rests, and after seven it
  // has moved.
  Wait(1);
  CHECK(strip->GetScrollPosition() == 0);
  Wait(6);
  CHECK(strip->GetScrollPosition() > 0);

  SUBCASE("left alone") {
    Wait(60);
    CHECK(strip->GetNormalizedScrollPosition() == doctest::Approx(1));
    // Moves the strip back from its end. The exit still reports 100, so it tells the farthest
    // point and not the last one.
    details.Drag({0.5f, 0});
    details.GoBack();
    CHECK(details.Events.Take().find(R"("p3":100)") != std::string::npos);
  }
  SUBCASE("dragged") {
    // Mostly sideways, so the strip takes the finger and the list must not move, in spite of the
    // slant.
    details.Drag({-0.4f, 0.1f});
    const float position = strip->GetScrollPosition();
    CHECK(details.GetList()->GetScrollPosition() == 0);

    // It stays through a drag of the list, and a dialog that has everything rebuilt.
    details.Drag({-0.05f, 0.2f});
    const float listPosition = details.GetList()->GetScrollPosition();
    CHECK(listPosition > 100);
    // Opens a dialog over the details, and going back has the page rebuilt. Both positions have to
    // be restored then.
    details.Press("farm", "Buy");
    details.GoBack();
    // Long enough for a glide that wrongly started again to show.
    Wait(3);
    CHECK(strip->GetScrollPosition() == doctest::Approx(position));
    CHECK(details.GetList()->GetScrollPosition() == doctest::Approx(listPosition));
  }
}

TEST("other offers are reported once, when they are wholly seen, and open in place of this one") {
  Details details;
  details.Enter("farm");
  // The related offers are still out of sight, so opening the page reports none of them.
  CHECK(details.TakeEvents() == "");
  details.ScrollDown();
  // Going up and down again brings the offers into sight a second time, which must not report them
  // twice.
  details.GetList()->SetScrollPosition(0);
  Step(2);
  details.ScrollDown();
  CHECK(details.TakeEvents() ==
        "item-show IapPackDetailedState test.pair in DetailedViewCheaperInBundle\n"
        "item-show IapPackDetailedState test.hats in DetailedViewOftenBoughtTogether\n");
  const IapListPositionData place = *details.GetTiles().Last()->GetIapOfferData()->_iapListPositionData;
  // The two categories share one count of places that starts at 0: pair has place 0, and hats has
  // place 1, which is at once the start and the end of its category and the last of all.
  CHECK(Format("{0} in {1}-{2} of {3}", place.X, place.CategoryStartX, place.CategoryEndX, place.XMax) ==
        "1 in 1-1 of 1");

  // The event for hats also names farm, the pack it was opened from. It comes before the exit of
  // farm, which is reported when that page has already made way.
  details.Press("hats", "Details");
  CHECK(details.TakeEvents() ==
        "item-enter-offer IapPackDetailedState test.hats test.farm in DetailedViewOftenBoughtTogether\n"
        "item-exit-offer WorldMapState test.farm AnotherIapOpened\n");
  details.Tap("DetailsClose");
  details.Settle();
  CHECK(details.TakeEvents() == "item-exit-offer IapPackDetailedState test.hats TransparentPartTapped\n");
  // Closing doesn't lead back to farm, whose details were replaced and not covered.
  CHECK(details.GetFrontName() == "WorldMapState");
}

TEST("what is bought from the details is confirmed, and only its own purchase closes them") {
  Details details;
  details.Enter("farm");

  SUBCASE("the pack itself") {
    details.Press("farm", "Buy");
    details.Pay("farm");
    CHECK(details.GetFrontName() == "IapPurchaseConfirmState");
    details.GoBack();
    CHECK(details.GetFrontName() == "WorldMapState");
    CHECK(details.OpenerRefreshes == 2);
    CHECK(details.TakeEvents() ==
          "item-click IapPackDetailedState test.farm in MainStore\n"
          "item-complete IapPackDetailedState test.farm in MainStore\n"
          "item-exit-offer WorldMapState test.farm IapPurchased\n");
  }
  SUBCASE("the pack, and then a look at a related one") {
    details.Press("farm", "Buy");
    details.Pay("farm");
    // Pressed on the confirmation, which lies over the details of the pack just bought.
    details.Press("hats", "Details");
    // Time for the purchase to close the details of farm. It must not take those of hats with it.
    Wait(1);
    REQUIRE(details.GetFrontName() == "IapPackDetailedState");
    CHECK(details.GetTileSuffixes().starts_with("hats"));
    details.Tap("DetailsClose");
    details.Settle();
    CHECK(details.GetFrontName() == "WorldMapState");
  }
  SUBCASE("its bundle, after which its button leads out") {
    details.Press("pair", "Buy");
    details.Pay("pair");
    details.GoBack();
    // The bundle was bought, not the pack that the page is about, so the page stays open.
    CHECK(details.GetFrontName() == "IapPackDetailedState");
    CHECK(details.GetTileSuffixes().find("pair") == std::string::npos);
    // Farm came with the bundle, so its button no longer sells but leaves for the map.
    details.Press("farm", "Buy");
    CHECK(details.GetFrontName() == "WorldMapState");
  }
  SUBCASE("a restore") {
    // Nobody pressed a button for this purchase, so it is shown as restored and no event may name
    // the listing.
    details.CompletePurchase("toys");
    details.Settle();
    CHECK(Scene::Find("Restored"));
    details.GoBack();
    CHECK(details.GetFrontName() == "IapPackDetailedState");
    CHECK(details.TakeEvents().find("MainStore") == std::string::npos);
  }
  SUBCASE("without a network") {
    details.SetIsOnline(false);
    Wait(1.1);
    details.Press("farm", "Buy");
    CHECK(details.GetFrontName() == "NoInternetState");
    // The click is reported although the purchase can't begin.
    CHECK(details.TakeEvents() == "item-click IapPackDetailedState test.farm in MainStore\n");
  }
}

TEST("a picture that must be downloaded has a placeholder until it is there") {
  Details details;
  details.Enter("toys");
  const auto resources = Assets::Load<IapPackDetailedUiResources>("screens/shop/details/resources");
  const Ref<IapPackDetailedInfoRowScroller> strip = details.GetStrip();
  const Shared<IapOfferData> offer = details.GetOffer("toys");

  LocalServer server;
  const char* picture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"/>)";
  // The kite belongs to a bundle that has to be downloaded, while the tile can be loaded at once
  // and stands in for it.
  AssetStage stage({{"views/kite.svg", picture},
                    {"tile.svg", picture},
                    {"downloads.json", R"({"storageKey": "v1", "references": {"views/kite": ["views"]}})"}},
                   MakeShared<DlcUrlProviderCdnDefault>(server.GetUrl("/cdn"), ""));
  // Must come before Initialize, so that the strip already works with the staged assets.
  ManagerSystem::SetAssetManager(stage.Manager);
  strip->Initialize(resources, stage.NewLoader());
  offer->_iapOfferSpriteData = MakeShared<IapOfferSpriteData>();
  offer->_iapOfferSpriteData->_creativeTextureReference = AssetReference::To("tile");
  // Adds a row without a picture, which then gets one that exists only as a download.
  details.GivePictures("toys", "-");
  offer->_worldIapPack->_iapOfferLocalData->_detailedContentDefinitions.First()->_contentSpriteDlcReference =
      DlcReference::To("views/kite");

  const auto show = [&] {
    strip->UpdateData(offer);
    // Checked straight after the update, before the download can end: the placeholder and the tile
    // stand there together.
    CHECK(details.ColumnsOf(strip) == "Words Loading Image");
    Wait(1);
    return details.TakeEvents("download-activity");
  };
  // The server has nothing to serve yet, so the download fails and the placeholder stays.
  CHECK(show() == "download-started test.toys\ndownload-failed test.toys\n");
  CHECK(details.ColumnsOf(strip) == "Words Loading Image");

  const std::string hash = stage.Manager->GetAssetCatalog()->GetAssetBundleHash("views");
  // A bundle is asked for by its hash, below the storage key "v1", so the file is served under
  // that very path.
  server.Serve("/cdn/v1/" + hash, {ReadFile(stage.Content.GetFolders().Output / "Server/v1" / hash)});
  // Updating the strip again is what starts another attempt after the failure.
  CHECK(show() == "download-started test.toys\ndownload-finish test.toys\n");
  // The picture replaces the placeholder and the tile that stood in for it.
  CHECK(details.ColumnsOf(strip) == "Words View");
}

}  // namespace PackDetailsTest
