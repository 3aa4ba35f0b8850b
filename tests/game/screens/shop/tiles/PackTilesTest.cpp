/*
 * Checks the shop's tiles: their footer, mirroring, timers, pool and films. Most tests enter a
 * whole shop, scroll to a tile and read its texts as one string joined by "|"; others make a tile
 * from its prefab and initialize it directly. For films, Cinema writes small video files, ties
 * them to four offers before the shop is entered, and GetPlaying() names the offers whose players
 * run. The films depend on a switch in the shared configuration, which two tests turn off in
 * mid-run.
 */
#include <fstream>

#include "engine/core/Clock.h"
#include "engine/device/Paths.h"
#include "engine/device/WakeLock.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoEncoder.h"
#include "engine/video/VideoPlayer.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/rows/IapShopScrollerRowBase.h"
#include "game/screens/shop/sale/SpecialSaleEventBannerView.h"
#include "game/screens/shop/tiles/IapPackVideoView.h"
#include "game/screens/shop/tiles/IapPackViewPrefabPool.h"
#include "tests/game/screens/shop/TestShopScreen.h"

namespace Testing::PackTilesTest {

using Shop = TestShopScreen;

Ref<IapShopUiResources> GetResources() { return Assets::Load<IapShopUiResources>("screens/shop/resources"); }

TEST("A tile shows price, offline sign or club, as the player's situation is") {
  struct Case {
    const char* Group;
    bool IsOnline, IsContextual;
    const char* Footer;
  };
  Shop shop;
  const Ref<IapPackView> tile = Instantiate(GetResources()->GetIapMiniPackPrefab());
  // Group C shows the club even when offline, while group B shows it only in a contextual tile
  // with a network. Group A never does, and falls back to the price or the offline sign.
  for (const Case& row : {Case{"B", true, false, "$1.99"},
                          {"C", false, false, "In the Club"},
                          {"A", false, false, "offline"},
                          {"B", false, true, "offline"},
                          {"B", true, true, "In the Club"},
                          {"A", true, true, "$1.99"}}) {
    // The offer is fetched as group A in each case, so that only the player's situation changes
    // between the cases and not the offer.
    shop.SetSubscriptionGroup("A");
    const Shared<IapOfferData> offer = shop.GetOffer("toys");
    shop.SetSubscriptionGroup(row.Group);
    shop.SetIsOnline(row.IsOnline);
    Wait(1.1);
    tile->Initialize(GetResources()->GetIapPackUiResources(), offer, {}, {}, shop.Map->GetAssetLoader(),
                     row.IsContextual);
    Step();

    // The offline sign adds no text of its own to the footer, so its presence is spelled out here.
    CHECK(shop.Read(tile->GetTransform()->Find("Footer")) + (Scene::Find("Price/Offline") ? "offline" : "") ==
          row.Footer);
    for (const char* button : {"Window", "Back", "Footer/Details"}) {
      // The buttons are dead only when the footer is "In the Club", the one text that begins with
      // an I. Offline they still answer.
      CHECK(tile->GetTransform()->Find(button)->GetComponent<ButtonUI>()->GetInteractable() == (row.Footer[0] != 'I'));
    }
  }
  // Reads the tile as the last case left it, so that case has to be one that shows a price.
  CHECK(shop.Read(tile) == "toys|things (20)|7|9|18|$1.99");
}

TEST("A box is mirrored with its badge, and back") {
  Shop shop;
  const Ref<IapPackView> tile = Instantiate(GetResources()->GetIapSmallBoxPackPrefab());
  const auto middleOf = [&](const char* name) {
    const auto corners = tile->GetTransform()->Find(name).As<RectTransform>()->GetWorldCorners();
    // The mean of two opposite corners is the middle whichever way the part is mirrored.
    return (corners[0].x + corners[2].x) / 2;
  };
  const float window = middleOf("Window"), box = middleOf("Frame"), badge = middleOf("Badges");
  tile->SetIapViewFlipped(true);
  // The second call must change nothing. If the method turned the tile round at each call instead
  // of setting a side, the checks below would find it back at the start.
  tile->SetIapViewFlipped(true);
  // With the window's middle at 100 and the box at 130, the mirrored box has to stand at 70, as 70
  // - 100 equals 100 - 130.
  CHECK(middleOf("Frame") - window == doctest::Approx(window - box));
  CHECK(middleOf("Badges") - window == doctest::Approx(window - badge));
  CHECK(tile->GetTransform()->Find("Frame")->GetLocalScale().x == -1);
  tile->SetIapViewFlipped(false);
  CHECK(middleOf("Frame") == box);
  CHECK(middleOf("Badges") == badge);
}

TEST("An offer's own timer runs out on its tile within a second, and a sale's end shows within ten") {
  const int64_t now = Clock::GetUtcNow().ToUnixMilliseconds();
  Shop shop(
      {.Sections = Format(R"("loe": {{"specialSaleEventConfiguration": [{{"eventId": "Spring", "sT": {0}, "eT": {1},
      "iapListingEntries": [{{"_iapSuffix": "farm_sale"}}, {{"_iapSuffix": "hats_sale"}}]}}]}})",
                          now - 1000, now + 65'000)});
  const auto farm = shop.GetConfiguration("farm");
  farm->_isTimerEnabled = true;
  // The date is fixed text, so the test needs a clock that begins at a known moment. With one
  // day's duration the offer ends about 8 s after the start: at 5.5 s the tile says "2s", at 9.1 s
  // the timer is gone.
  farm->_offerStartDate = "2025-12-31T12:00:08.000Z";
  farm->_offerDurationInDays = 1;
  shop.Enter();
  const auto read = [&](const char* suffix) { return shop.Read(shop.FindTile(shop.GetRow(1), suffix)); };
  const auto waitUntil = [&](double second) {
    // Waits only for what is left until that second, counted from `now`, so the time spent on
    // entering the shop does not shift the checks.
    Wait(second - (Clock::GetUtcNow().ToUnixMilliseconds() - now) / 1000.0);
  };

  waitUntil(5.5);
  CHECK(read("farm_sale").ends_with("|$4.99|$2.49|2s"));
  waitUntil(9.1);
  CHECK(read("farm_sale").ends_with("%|$4.99"));

  CHECK(read("hats_sale") == "1 min|hats|things (20)|7|9|18|-26%|$3.99|$2.99");
  // The sale ends 65 s after the start. At 9.1 s there are 55.9 s left, shown as "1 min"; sleeping
  // 57 s leads to 66.1 s, and the wait gives the list its ten seconds to put the plain offer in
  // place.
  Clock::Sleep(57);
  Wait(10.1);
  CHECK(read("hats") == "hats|things (20)|7|9|18|$3.99");
}

TEST("A sale that is found to be over while its cell is being filled leaves a sound shop") {
  Shop shop({.HasWelcomeOffers = true});
  shop.SetSubscriptionGroup("B");
  shop.Enter();
  Clock::Sleep(25 * 3600);
  // No frame passes between the clock's jump and this scroll, so the cell is filled from a list
  // that still holds the sale. That is why the sale's tile is found first, and is gone three
  // frames later.
  shop.GetList()->GetScroller()->SetScrollPosition(9000);
  REQUIRE(shop.FindTile(shop.GetRow(3), "trio_sale"));
  Step(3);
  CHECK(!shop.FindTile(shop.GetList(), "trio_sale"));
  CHECK(shop.FindTile(shop.GetRow(1), "trio"));
}

TEST("The map's banner takes its look from the sale") {
  Shop shop;
  const auto banner =
      Instantiate(Assets::Load<Template>("screens/shop/sale-banner"))->GetComponent<SpecialSaleEventBannerView>();
  const auto sale = Assets::Load<IapShopSpecialSaleListingCategory>("catalogs/shop/spring-sale");
  banner->Initialize(sale, shop.Map->GetAssetLoader());
  Step();
  CHECK(shop.Read(banner) == "Sale|Have a look");
  CHECK(banner->GetComponentInChildren<Image>()->GetColor() == sale->GetBackgroundColor());
  for (const Ref<Image> image : banner->GetComponentsInChildren<Image>())
    CHECK_MESSAGE(image->GetSprite(), image->GetName());
}

TEST("A pool keeps so many tiles, and can be used after it was disposed") {
  TestGame game;
  const Ref<Transform> shelf = SceneObject::Create("Shelf")->GetTransform();
  const auto pool = MakeShared<MultiPrefabPool<IapPackView>>(shelf, 2);
  pool->AddPool("card", GetResources()->GetIapMiniPackPrefab());
  // The type is checked before the second argument matters, so null is enough to bring out these
  // messages.
  CHECK_THROWS_WITH(pool->AddPool("card", nullptr), "Pool with given prefab type already exists!");
  CHECK_THROWS_WITH(pool->Get("box"), "Can't get prefab without initialized pool!");
  CHECK_THROWS_WITH(pool->Release("box", nullptr), "Pool with the given prefab was not found!");

  const Ref<IapPackView> tiles[] = {pool->Get("card"), pool->Get("card"), pool->Get("card")};
  for (const Ref<IapPackView>& tile : tiles) pool->Release("card", tile);
  CHECK_THROWS_AS(pool->Release("card", tiles[0]), InvalidOperationError);
  Step();
  // Three tiles came back but the limit is 2, so one was destroyed. The frame before the count
  // lets that take effect.
  CHECK(shelf->GetChildCount() == 2);

  const Ref<IapPackView> out = pool->Get("card");
  // Dispose destroys the tile that lies idle but not the one that is lent out, so the shelf goes
  // from two children to one and `out` lives on. A second call must do no harm.
  pool->Dispose();
  pool->Dispose();
  Step();
  CHECK(shelf->GetChildCount() == 1);
  CHECK(out);
  // A tile comes out of the pool inactive, so whoever takes it has to switch it on, as the test of
  // the layouts does.
  CHECK(!pool->Get("card")->GetOwner()->IsActive());
}

/// Farm and hats have a film, castle a broken one, and that of the toys is missing.
struct Cinema : Shop {
  Cinema() {
    const std::filesystem::path folder = Paths::GetPersistent();
    std::filesystem::create_directories(folder);
    VideoEncoder encoder(folder / "film.mp4", {.Width = 64, .Height = 48});
    for (const int time : {0, 500'000, 1'000'000}) encoder.AddPicture(Pixels::Filled(64, 48, Color::Red), time);
    encoder.Finish();
    // The stream is a temporary that closes at the end of the statement, so the file is complete
    // before a player opens it.
    std::ofstream(folder / "broken.mp4") << "no film";

    for (const auto& [suffix, file] :
         {std::pair("farm", "film"), {"castle", "broken"}, {"hats", "film"}, {"toys", "missing"}}) {
      IapPacks::FindBySuffix(suffix)->_iapOfferLocalData->_videoAssetPath = (folder / file).string() + ".mp4";
      GetConfiguration(suffix)->_showVideo = true;
    }
    // The paths, the switch and the group are set before Enter, so they are in place when the shop
    // makes its tiles.
    SwitchFilms(true);
    SetSubscriptionGroup("B");
    Enter();
  }

  static void SwitchFilms(bool isOn) {
    Current::Section(&World::ConfigQ::_videoPlaybackConfiguration)->_videoPlaybackEnabled = isOn;
  }
  static std::string GetPlaying() {
    // The pause gives players time to start or stop. Two films at once would give a longer string,
    // so comparing with "hats" also proves that no other one plays.
    Wait(0.3);
    std::string suffixes;
    for (const Ref<VideoPlayer> player : Scene::FindComponents<VideoPlayer>(Inactive::Include)) {
      // A player that runs must sit inside a tile with an offer, as both are used unchecked. The
      // subscription's film has no such tile, so its test looks at the player itself.
      if (player->IsPlaying())
        suffixes += *player->GetComponentInParent<IapPackView>()->GetIapOfferData()->_worldIapPack->SuffixId;
    }
    return suffixes;
  }
};

TEST("The film nearest to the middle plays, and no other; a dialog and a pause stop it") {
  Cinema shop;
  CHECK(shop.GetPlaying() == "");
  shop.ScrollToFirstCategory();
  shop.Scroll(shop.GetRow(1), 250);
  CHECK(shop.GetPlaying() == "hats");

  // The purchase dialog covers the shop, so the film stops, and it has to go on by itself once the
  // dialog is closed.
  shop.Press("hats", "Buy");
  CHECK(shop.GetPlaying() == "");
  shop.GoBack();
  CHECK(shop.GetPlaying() == "hats");

  Scene::TellPaused(true);
  CHECK(shop.GetPlaying() == "");
  Scene::TellPaused(false);
  CHECK(shop.GetPlaying() == "hats");

  shop.Scroll(shop.GetList()->GetScroller(), 0);
  CHECK(shop.GetPlaying() == "");
}

TEST("The music comes back when the shop is left in the middle of a film") {
  Cinema shop;
  const Ref<WorldAudioManager> audio = PresentationSystem::Instance()->GetWorldAudioManager();
  shop.ScrollToFirstCategory();
  shop.Scroll(shop.GetRow(1), 250);
  // This also waits for the film to start; without it the music might be on merely because nothing
  // has begun yet.
  REQUIRE(shop.GetPlaying() == "hats");
  CHECK(!audio->GetMusicEnabled());
  shop.GoBack();
  CHECK(audio->GetMusicEnabled());
  CHECK(!WakeLock::IsAnyOn());
}

TEST("Every layout of tile shows its offer, can be counted as seen, and plays the film if it is made for one") {
  Cinema shop;
  const auto pool = MakeShared<IapPackViewPrefabPool>(GetResources(), shop.GetList()->GetTransform(), 1);
  using enum IapPackPrefabType;
  for (const auto type : {Mini, FullWidth, SmallBox, BigBox, MiniVideo, FullWidthVideo, SmallBoxVideo, BigBoxVideo}) {
    const std::string layout(ToString(type));
    INFO(layout);
    const Ref<IapPackView> tile = pool->Get(type);
    tile->GetOwner()->SetActive(true);
    tile->Initialize(GetResources()->GetIapPackUiResources(), shop.GetOffer("hats"), {}, {}, shop.Map->GetAssetLoader(),
                     false);
    // Only layouts whose name ends in "Video" have a player. Since the string must be exactly
    // "hats", it also shows that the tile released in the turn before is no longer playing.
    CHECK(shop.GetPlaying() == (layout.ends_with("Video") ? "hats" : ""));
    CHECK(shop.Read(tile).find("hats") != std::string::npos);
    CHECK(shop.Read(tile->GetTransform()->Find("Footer")) == "$3.99");
    CHECK(tile->GetAnalyticsVisibilityRect());
    if (const auto video = tile.As<IapPackVideoView>()) CHECK(video->GetVisibilityRect());
    pool->Release(type, tile);
  }
}

TEST("A film that is broken or missing leaves the picture") {
  Cinema shop;
  shop.ScrollToFirstCategory();
  for (const auto& [suffix, position] : {std::pair("castle", 0.0f), {"toys", 700.0f}}) {
    shop.Scroll(shop.GetRow(1), position);
    CHECK(shop.GetPlaying() == "");
    const auto tile = shop.FindTile(shop.GetRow(1), suffix).As<IapPackVideoView>();
    // The tile counts as playing because it was chosen, although GetPlaying() finds no running
    // player. The film's surface stays off, so the still picture is what one sees.
    CHECK(tile->IsPlaying());
    CHECK(!tile->GetTransform()->Find("Window/Film/Video/Picture")->GetComponent<Graphic>()->IsActiveAndEnabled());
    CHECK(shop.TakeEvents("no-video-show") == Format("error IapShopState test.{0}\n", suffix));
  }
}

TEST("The subscription's film takes the still picture's place while its row is in sight") {
  Cinema shop;
  shop.GoBack();
  const auto row =
      Build(Format(R"({{ "from": "screens/shop/rows/subscription", "children": [{{ "name": "Club", "children": [
      {{ "name": "Window", "components": [{{ "is": "SubscriptionVideo", "videoPath": "{0}" }}] }}] }}] }})",
                   (Paths::GetPersistent() / "film.mp4").string()))
          ->GetComponent<IapShopScrollerRowBase>();
  const auto look = [&] {
    Wait(0.3);
    const bool isPlaying = row->GetComponentInChildren<VideoPlayer>(Inactive::Include)->IsPlaying();
    // Film and still picture must take turns: if both showed, the string would be "filmstill" and
    // match none of the checks.
    return Format("{0}{1}", isPlaying ? "film" : "",
                  Scene::Find("Window/Still") || Scene::Find("Panel/Still") ? "still" : "");
  };
  row->SetData(MakeShared<IapShopTopRowSubscriptionRowData>(true, true));
  row->OnScrollerUpdate(true);
  CHECK(look() == "film");
  row->OnScrollerUpdate(false);
  CHECK(look() == "still");
  row->OnScrollerUpdate(true);
  CHECK(look() == "film");

  shop.SwitchFilms(false);
  row->SetData(MakeShared<IapShopTopRowSubscriptionRowData>(true, true));
  shop.Pause();
  CHECK(look() == "still");
}

TEST("A tile goes back to its own pool although films were switched off meanwhile") {
  Cinema shop;
  shop.ScrollToFirstCategory();
  shop.Scroll(shop.GetTopRow()->GetScroller(), 1600);
  REQUIRE(shop.GetList()->GetComponentsInChildren<IapPackVideoView>().Count() >= 6);
  shop.SwitchFilms(false);
  // A tile has to be released under the type it was taken with. If that were worked out anew from
  // the switch, video tiles would land among the plain ones and turn up again after the reload.
  shop.Reload();
  shop.Scroll(shop.GetTopRow()->GetScroller(), 1600);
  CHECK(shop.GetList()->GetComponentsInChildren<IapPackVideoView>().IsEmpty());
}

}  // namespace Testing::PackTilesTest
