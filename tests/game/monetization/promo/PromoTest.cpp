#include "engine/device/Paths.h"
#include "game/monetization/promo/CrossPromoManager.h"
#include "game/monetization/promo/MiniGame.h"
#include "game/monetization/promo/TrackingService.h"
#include "game/platform/cdn/DownloadManager.h"
#include "game/platform/preferences/Preferences.h"
#include "tests/support/LocalServer.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace Corvane::Enterprise::PromoTest {

using namespace Testing;

Shared<GameWallCrossPromoOffer> Promoted(const Text& id, bool isIconReady = true, bool isInstalled = false) {
  const auto offer = MakeShared<GameWallCrossPromoOffer>();
  offer->AppId = id;
  offer->IsIconReady = isIconReady;
  offer->IsCrossPromoAppInstalled = isInstalled;
  return offer;
}

Shared<GameWallBEConfig> Wall(const std::vector<std::pair<int, List<Text>>>& units) {
  const auto wall = MakeShared<GameWallBEConfig>();
  wall->GameWallLayoutUnits = List<Shared<GameWallLayoutUnit>>();
  for (const auto& [positions, plan] : units) {
    wall->GameWallLayoutUnits.Add(MakeShared<GameWallLayoutUnit>(GameWallLayoutUnit{"ICONS", plan, positions}));
  }
  return wall;
}

std::string IdsOf(const Shared<PromoOfferRepository>& repository) {
  std::string ids;
  for (auto offer : repository->GetGameWallOffers()) ids += (ids.empty() ? "" : " ") + *offer->GetId();
  return ids;
}

TEST("The wall is laid out by its plans, the same each time") {
  const auto games = ReadAsset<MiniGameGroup>(R"({"is": "MiniGameGroup", "miniGameList": [{"id": "maze"}]})");
  const auto ad = MakeShared<GameWallAd>();
  ad->OfferId = "ad";
  const struct {
    std::vector<std::pair<int, List<Text>>> Units;
    bool HasExtras;
    std::optional<int> HubSlot;
    std::string Ids;
  } cases[] = {
      {{{4, {"CP", "MINI_GAME"}}}, true, {}, "a b reward video_gallery"},
      {{{9, {"CP"}}}, true, {}, "a b"},
      {{{1, {"RANDOM", "cp", "APP"}}, {0, {"CP"}}, {9, {"AD", "MINI_GAME", "CP"}}}, false, {}, "mine ad maze a b"},
      {{{1, {"CP"}}, {9, {"CP", "AD"}}}, false, -1, "a b hub ad"},
      {{{9, {"CP", "AD", "APP", "MINI_GAME"}}}, false, 30, "a b ad mine maze hub"},
      {{{9, {"CP", "AD", "HUB"}}}, false, 0, "a b ad hub"},
      {{}, true, 0, "maze hub"},
  };
  for (const auto& each : cases) {
    const auto wall = Wall(each.Units);
    wall->GameWallCrossPromoOffers = {Promoted("a"), Promoted("blank", false), Promoted("mine", true, true),
                                      Promoted("b")};
    wall->RewardEnabled = wall->VideoGalleryEnabled = each.HasExtras;
    const auto repository = MakeShared<PromoOfferRepository>(PromoOfferRepository::Sources{
        wall, games->GetMiniGameList(), {ad}, each.HubSlot.has_value(), each.HubSlot.value_or(-1)});
    for (int time = 0; time < 2; ++time) {
      repository->RegenerateGameWallOffers();
      CHECK(IdsOf(repository) == each.Ids);
    }
  }

  ReadAsset(R"({"is": "MiniGameGroup", "miniGameList": [{"id": "maze"}, {"id": "maze"}]})");
  ExpectError("Mini Game with id maze is declared multiple times");
}

TEST("An offer comes onto the wall when its icon is there; what can't be fetched is noted") {
  LocalServer server;
  server.Serve("/a", {"icon"});
  const auto wall = Wall({{9, {"CP"}}});
  wall->GameWallCrossPromoOffers = {Promoted("a", false), Promoted("b", false)};
  const auto repository = MakeShared<PromoOfferRepository>(PromoOfferRepository::Sources{wall});
  const auto downloads = MakeShared<DownloadManager>(Paths::GetPersistent(), MakeShared<Preferences>("game"), nullptr);
  const auto promo = MakeShared<CrossPromoManager>(repository, downloads);
  const auto banners = MakeShared<NotificationBannerManager>(downloads);
  std::string updated;
  const auto listening = promo->OnOfferUpdated.Add([&](const auto& offer) { updated += *offer->GetId(); });

  for (auto offer : wall->GameWallCrossPromoOffers) {
    offer->IconUrlVal = server.GetUrl("/" + *offer->AppId);
    promo->CacheOfferIconAsync(offer);
    banners->DownloadFileAsync(offer->IconUrlVal);
  }
  Step(20);
  CHECK(IdsOf(repository) == "a");
  CHECK(updated == "a");
  CHECK(promo->GetOfferIconRetryList().First()->GetId() == "b");
  CHECK(banners->GetDownloadFileRetryUrls().Clone().Items() == std::vector<Text>{server.GetUrl("/b")});
}

TEST("Impressions of promoted applications are posted once; those that come meanwhile wait") {
  LocalServer server;
  const auto tracking = MakeShared<TrackingService>();
  const auto see = [&](Shared<PromoOffer> offer) {
    tracking->BatchImpression(MakeShared<PromoOfferEventData>(PromoOfferEventData{offer, 1, 2}));
  };
  const auto offer = Promoted("a");
  offer->OfferId = 7;
  offer->Signature = "signed";

  see(offer);
  tracking->FlushImpressions(server.GetUrl("/seen"));
  see(MakeShared<GameWallHub>());
  Step(5);
  CHECK(tracking->GetSentImpressions().Count() == 1);
  CHECK(tracking->GetBatchedImpressions().Count() == 1);

  tracking->FlushImpressions(server.GetUrl("/seen"));
  TrackingService::TrackClick(server.GetUrl("/click"));
  Step(5);
  CHECK(tracking->GetSentImpressions().Count() == 2);
  REQUIRE(server.GetRequests().size() == 2);
  CHECK(server.GetRequests()[0].Body == R"([{"id":"7","lx":1,"ly":2,"s":"signed"}])");
  CHECK(server.GetRequests()[1].Target == "/click");
}

}  // namespace Corvane::Enterprise::PromoTest
