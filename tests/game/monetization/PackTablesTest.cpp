/*
 * Checks how the packs of the game, the store and the server are read and brought together. Store
 * answers arrive as messages to a phone object, server answers as configurations, and each fills a
 * table that tells its listeners the new packs. FindValid then joins both tables with the game's
 * own group. The last test goes the other way, from the game's packs to the request that the store
 * gets.
 */
#include "engine/json/Json.h"
#include "game/monetization/purchases/PurchasePack.h"
#include "game/platform/plugins/StorePlugin.h"
#include "game/serialization/CommonBackendConfiguration.h"
#include "game/util/CollectionUtils.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace Corvane::Enterprise::PackTablesTest {

using namespace Testing;

/// Both tables with their sources. Its listener notes the ids of each call as "[a,b]".
struct Shop {
  // The message is sent by object name, so it needs the Phone object below; REQUIRE ends the test
  // if the send fails.
  void StoreAnswers(const std::string& json) { REQUIRE(Scene::Send("Phone", "_OnStoreDataLoad", json)); }

  auto Listener() {
    return [this](const auto& packs) {
      Heard += "[" + CollectionUtils::CollectionToCommaDelimitedString(packs.Keys()) + "]";
    };
  }

  // Phone and Configuration come before the tables, whose initializers use them.
  Ref<SceneObject> Phone = Build(R"({"name": "Phone", "components": [{"is": "StorePlugin"}]})");
  Shared<BackendConfigurationManager> Configuration = MakeRemoteConfiguration();
  StoreIapPackManager Store{Phone->GetComponent<StorePlugin>()};
  BackendIapPackManager Backend{Configuration};
  std::string Heard;
};

// The ids must be created before use: the prefix "game" and the suffix "farm" give "game.farm".
Ref<IapPacksGroup> MakeGroup(std::string_view json) {
  const auto group = ReadAsset<IapPacksGroup>(json);
  group->CreateIDsForIapPacks();
  return group;
}

TEST("The store's table is ready after any answer, and tells of packs that came or went") {
  Shop shop;
  // Not called yet, since the table isn't ready; compare the second listener at the end of this
  // test.
  shop.Store.RegisterAndTriggerStoreIapPackChangeDelegate(shop.Listener());
  CHECK(!shop.Store.GetReady());

  // An unreadable answer makes the table ready but changes no pack, so nobody is told.
  shop.StoreAnswers("not JSON");
  CHECK(shop.Store.GetReady());
  CHECK(shop.Heard == "");

  // The null and the entry without an id are passed over, and of the two farms the later one wins,
  // with price 2.
  shop.StoreAnswers(R"([{"id":"farm","price":1}, null, {"price":3}, {"id":"zoo"}, {"id":"farm","price":2}])");
  CHECK(shop.Store.GetPack("farm")->Price == 2);
  CHECK((!shop.Store.GetPack("park") && !shop.Store.GetPack(nullptr)));

  // The middle answer still leaves park alone in the table, so three answers make only two calls.
  for (const char* json : {R"([{"id":"park"}])", R"([{"id":"park"},{"id":7}])", "[]"}) shop.StoreAnswers(json);
  CHECK(shop.Heard == "[farm,zoo][park][]");

  // The table is ready now, so this listener is called at once, even with no packs.
  shop.Store.RegisterAndTriggerStoreIapPackChangeDelegate(shop.Listener());
  CHECK(shop.Heard == "[farm,zoo][park][][]");
}

TEST("The server's table answers a listener at once, but is ready only once it has had packs") {
  Shop shop;
  shop.Backend.RegisterAndTriggerBackendIapPackChangeDelegate(shop.Listener());
  // None of these changes the empty table, so the only call is the one at registration.
  for (const char* json : {"{}", R"({"ext":{}})", R"({"ext":{"sIts":[]}})"}) ReceiveConfiguration(json);
  CHECK(!shop.Backend.GetReady());
  CHECK(shop.Heard == "[]");

  ReceiveConfiguration(R"({"ext":{"sIts":[{"iId":"farm","id":"17"}]}})");
  // Losing all packs is told to the listener but doesn't take readiness back.
  ReceiveConfiguration("{}");
  CHECK(shop.Backend.GetReady());
  CHECK(shop.Heard == "[][farm][]");
}

TEST("Only packs that the game, the server and the store all know are sold, in the game's order") {
  const Ref<IapPacksGroup> group = MakeGroup(R"({"is": "IapPacksGroup", "StoreIapPrefix": "game", "IapPacks": [
    {"is": "IapPack", "SuffixId": "zoo"}, {"is": "IapPack", "SuffixId": "park"},
    {"is": "IapPack", "SuffixId": "sea"}, {"is": "IapPack", "SuffixId": "farm"}]})");
  Shop shop;
  // Zoo and farm are in all three. Park is missing from the server, sea from the store, and moon
  // from the game.
  shop.StoreAnswers(R"([{"id":"game.farm"}, {"id":"game.park"}, {"id":"game.zoo"}, {"id":"game.moon"}])");
  ReceiveConfiguration(
      R"({"ext":{"sIts":[{"iId":"game.moon"}, {"iId":"game.farm"}, {"iId":"game.sea"}, {"iId":"game.zoo"}]}})");

  const auto valid = PurchasePack<IapPack>::FindValid(*group, shop.Backend, shop.Store);
  REQUIRE(valid.Count() == 2);
  CHECK((valid[0]->IapPack == group->GetIapPackByIdSuffix("zoo")));
  CHECK((valid[1]->IapPack == group->GetIapPackById("game.farm")));
  CHECK((valid[1]->StoreIapPack->Id == "game.farm" && valid[1]->BackendIapPack->Id == "game.farm"));
  // This lookup wants the whole id; a bare suffix finds nothing.
  CHECK(!group->GetIapPackById("farm"));
}

TEST("The store is asked for a subscription as such, even when it is marked consumable") {
  const Ref<IapPacksGroup> group = MakeGroup(R"({"is": "IapPacksGroup", "StoreIapPrefix": "", "IapPacks": [
    {"is": "IapPack", "SuffixId": "farm"},
    {"is": "IapPack", "SuffixId": "coins", "IsConsumable": true, "RemoveAds": false},
    {"is": "IapPack", "SuffixId": "club", "IsConsumable": true, "IapType": "Subscription"}]})");
  List<StoreLoadingIapPack> request;
  // In the result, t is 1 for an ordinary pack, 0 for a consumable and 2 for a subscription, which
  // wins over the consumable mark of club. RemoveAds is true unless the pack says otherwise.
  for (const Ref<IapPack>& pack : group->GetIapPacks()) request.Add(StoreLoadingIapPack::Of(*pack));
  CHECK(ToJson(request) ==
        R"([{"id":"farm","t":1,"rA":true},{"id":"coins","t":0,"rA":false},{"id":"club","t":2,"rA":true}])");
}

}  // namespace Corvane::Enterprise::PackTablesTest
