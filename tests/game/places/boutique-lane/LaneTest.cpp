#include "game/Gameplay/camera/SplineContainer.h"
#include "game/Gameplay/characters/wardrobe/EquipWardrobeItemComponent.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "tests/game/screens/locks/Resort.h"

namespace LaneTest {

using namespace Testing;

constexpr const char* SunnyShop = "Scene-SunnyShop-Background";

void Own(Resort& resort, const Text& suffix) {
  resort->GetGamePurchaseManager()->UnlockRewardsForIap(IapPacks::FindBySuffix(suffix), false, true);
}

float GetLaneWidth(const Resort& resort) { return resort.GetMap()->GetCameraDragComponent()->GetContentWidth(); }

TEST("owning one shop splits the bundle at once, and for good") {
  Resort resort;
  resort.Enter(Resort::Lane);
  CHECK(resort.Shows("BoutiquesDoor"));
  CHECK(!resort.Shows("SunnyDoor"));
  CHECK(GetLaneWidth(resort) == doctest::Approx(28));

  resort->GetGamePurchaseManager()->StartBuying(IapPacks::FindBySuffix("sunny_shop"), "shop");
  resort.CompletePurchase("sunny_shop");
  resort.Click("BoughtOk");
  CHECK(!resort.Shows("BoutiquesDoor"));
  CHECK(!resort.Shows("SunnyDoor/Lock"));
  CHECK(resort.Shows("StreetDoor/Lock"));
  CHECK(GetLaneWidth(resort) == doctest::Approx(29.5));

  // The sun shines before, between and beyond the shops.
  std::string ways;
  for (const auto& way : Scene::Find("SunPath")->GetComponent<SplineContainer>()->Splines)
    ways += Format("{0:F1}-{1:F1} ", way[0].Position.x, way[1].Position.x);
  CHECK(ways == "0.0-5.5 11.5-13.0 19.0-29.5 ");

  resort.Leave();
  Own(resort, "lane_bundle");
  resort.Restart();
  resort.ShowFirstScreen();
  resort.Enter(Resort::Lane);
  CHECK(resort.Shows("SunnyDoor"));
  CHECK(!resort.Shows("BoutiquesDoor"));
}

/// On the floor of the place that is open, in its usual colour unless another is named.
Ref<PropComponent> PutDown(const Resort& resort, const Text& id, Guid color = {}) {
  const Ref<PropComponent> prop = resort.GetSession()->GetPropLifeTimeUtils()->Spawn(Town::GetEntry(id));
  if (color != Guid()) prop->GetTag<PropColorComponent>()->SetColorVariation(color);
  prop->GetTransform()->SetPosition({8, 0, 0});
  prop->GetGravityComponent()->FallToSurfaceFromPoint(false);
  return prop;
}

/// What lies on the lane's ground, without what is there on the first visit.
std::string ListBrought(const Resort& resort) {
  std::string brought;
  for (const auto prop : resort.GetMap()->GetProp()->GetChildren()) {
    const std::string id = prop->GetId().ToString();
    if (id == "Ball" || id.starts_with("Folded")) brought += (brought.empty() ? "" : " ") + id;
  }
  return brought;
}

TEST("what was taken into the bundle's place comes out when the bundle splits, and no kill loses it") {
  Resort resort;
  resort.Enter("Scene-BothBoutiques-Background");
  PutDown(resort, "Ball");
  PutDown(resort, "FoldedTshirt");  // the shop has two such
  // The shop's own stripes are gone, and others lie there.
  const Guid coral = Scene::Find("FoldedTshirt")->GetComponent<PropColorComponent>()->GetColorVariation();
  const Ref<PropComponent> stripes = Scene::Find("FoldedStripes")->GetComponent<PropComponent>();
  resort.GetSession()->GetPropLifeTimeUtils()->Despawn(stripes);
  PutDown(resort, "FoldedStripes", coral);
  // A mannequin wears what it didn't at first.
  const Ref<SceneObject> mannequin = Scene::Find("BigMannequin");
  mannequin->GetComponent<EquipWardrobeItemComponent>()->EquipWardrobeItem(PutDown(resort, "FoldedRaincoat", coral));
  resort.Leave();
  CHECK(resort.GetSession()->GetMapID() == Resort::Lane);
  CHECK(ListBrought(resort) == "");

  // The dress that fell off the mannequin is the shop's own.
  const std::string brought = "FoldedRaincoat FoldedStripes Ball FoldedTshirt";
  SUBCASE("in the lane") {
    resort->GetGamePurchaseManager()->StartBuying(IapPacks::FindBySuffix("sunny_shop"), "shop");
    resort.CompletePurchase("sunny_shop");
    resort.Click("BoughtOk");
  }
  SUBCASE("elsewhere") {
    resort.Leave();
    Own(resort, "sunny_shop");
    resort.Enter(Resort::Lane);
  }
  CHECK(resort.GetSession()->GetMapID() == Resort::Lane);
  CHECK(ListBrought(resort) == brought);
  CHECK(Scene::Find("FoldedRaincoat")->GetComponent<PropColorComponent>()->GetColorVariation() == coral);

  resort->GetPersistentDataManager()->Save();
  resort.KillAndRestart();
  resort.ShowFirstScreen();
  resort.Enter(Resort::Lane);
  CHECK(ListBrought(resort) == brought);

  // Only once.
  resort.Leave();
  resort.Enter(Resort::Lane);
  CHECK(ListBrought(resort) == brought);
}

TEST("the bundle stays one building before the store has answered, and when it is bought") {
  SUBCASE("no store") {
    Town town;
    town.Enter(Resort::Lane);
    CHECK(Resort::Shows("BoutiquesDoor/Lock"));
  }
  SUBCASE("bought") {
    Resort resort;
    Own(resort, "lane_bundle");
    resort.Restart();
    resort.ShowFirstScreen();
    resort.LetStoreAnswer();
    resort.Enter(Resort::Lane);
    CHECK(resort.Shows("BoutiquesDoor"));
    CHECK(!resort.Shows("BoutiquesDoor/Lock"));
  }
}

TEST("a bundle that the store no longer sells falls apart") {
  Resort resort;
  Receive("_OnStoreDataLoad", Format(R"([{{"id":"{0}","price":2}}])", IapPacks::FindBySuffix("sunny_shop")->Id));
  resort.Enter(Resort::Lane);
  CHECK(resort.Shows("SunnyDoor/Lock"));
}

TEST("a locked shop offers only the club in the shipped group, never a video, and is saved on the way to the lane") {
  Resort resort(Resort::Options{.Group = "B"});
  resort.Enter(SunnyShop);
  CHECK(resort.Shows("Counter/Club/Subscribe"));
  for (const char* absent : {"Locked/Packs", "Locked/Cards", "Locked/Veil", "Row/Watch"}) CHECK(!resort.Shows(absent));

  resort.Leave();
  CHECK(resort.GetSession()->GetMapID() == Resort::Lane);
  CHECK(Current::UserData()->SavedGamePerMap.ContainsKey(SunnyShop));
}

TEST("what the tray's offer asks for follows when the tray has gone") {
  const struct {
    const char* Button;
    bool IsOnline;
    const char* Screen;
  } cases[] = {
      {"Buy", true, "ParentalGateState"}, {"Buy", false, "NoInternetState"}, {"Details", true, "IapPackDetailedState"}};
  for (const auto& expected : cases) {
    SUBCASE(expected.Screen) {
      Resort resort;
      resort.Enter(SunnyShop);
      resort.GetLocation()->OpenCharacterTray();
      resort.Settle();
      resort.SetIsOnline(expected.IsOnline);
      Wait(1.1);
      resort.Click(Format("Offer/SmallBox/Footer/{0}", expected.Button));
      CHECK(resort.GetFrontName() == expected.Screen);
      CHECK(!resort.Shows("Offer/SmallBox"));

      resort.PressBack();
      resort.Settle();
      CHECK(resort.GetFrontName() == "GameplayState");
    }
  }
}

}  // namespace LaneTest
