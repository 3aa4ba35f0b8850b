#include "engine/device/Window.h"
#include "engine/scene/Template.h"
#include "engine/types/ContentReader.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/RefundManager.h"
#include "tests/game/screens/locks/Resort.h"
#include "tests/support/AuthoredField.h"

namespace LockedPlaceTest {

using namespace Testing;

std::string LockAllWhole() {
  std::string locks;
  for (const auto& pack : Assets::Load<WorldIapPacksGroup>("catalogs/packs")->GetIapPacks()) {
    locks +=
        Format(R"({0}{{"_sceneIapSuffix": "{1}", "_lockConfig": "Full"}})", locks.empty() ? "" : ", ", *pack->SuffixId);
  }
  return R"("sceneLockingConfigurations": {"_lockedSceneIapConfigurations": [)" + locks + "]}";
}

/// In the valley, with the locked part in view.
struct AtTheFarEnd : Resort {
  explicit AtTheFarEnd(const Options& options = Options()) : Resort(options) {
    Current::UserData()->PreviouslyEnteredMapIds.TryAdd(Valley, true);
    Enter(Valley);
    LookAt(57);
  }

  int CountDividers() const {
    return Scene::Find("Locked/Dividers")->GetComponentsInChildren<RectTransform>().Count() - 1;
  }
  bool IsValleySaved() const { return Current::UserData()->SavedGamePerMap.ContainsKey(Valley); }
};

TEST("the test group decides what a locked place offers") {
  const struct {
    const char* Group;
    bool HasPanel, HasOwnCard, HasClub;
    int Shown;
  } cases[] = {{"A", true, false, false, 2}, {"B", false, true, true, 2}, {"C", false, false, true, 1}};
  for (const auto& expected : cases) {
    SUBCASE(expected.Group) {
      AtTheFarEnd resort(Resort::Options{.Group = expected.Group});
      resort.Events.Take();
      resort.GetOverlay()->RefreshIapView();
      CHECK(resort.Shows("Packs/Double/Bundle") == expected.HasPanel);
      CHECK(resort.Shows("Cards/Row/Place") == expected.HasOwnCard);
      CHECK(resort.Shows("Cards/Row/Club") == expected.HasClub);
      CHECK(resort.TakeCount("item-show") == expected.Shown);
    }
  }
}

TEST("only the first visit sweeps from the locked end, and all is kept") {
  Resort resort;
  resort.GetFront()->QueueStateChange(SceneSM::Base::GameplayState,
                                      MakeShared<GameplayStateData>(resort.GetEntry(Resort::Valley)));
  while (!resort.GetLocation()) Step();
  CHECK(resort.GetCameraX() > 45);
  resort.Settle();
  CHECK(resort.GetCameraX() < 9);
  Wait(0.3);
  CHECK(resort.Shows("Buttons/Exit"));
  CHECK(resort.Shows("Buttons/Tray"));
  resort.Leave();
  CHECK(Current::UserData()->SavedGamePerMap.ContainsKey(Resort::Valley));

  resort.GetFront()->QueueStateChange(SceneSM::Base::GameplayState,
                                      MakeShared<GameplayStateData>(resort.GetEntry(Resort::Valley)));
  while (!resort.GetLocation()) Step();
  CHECK(resort.GetCameraX() < 9);
}

TEST("a demo shows instead of the child's own place, and nothing of it is kept until it opens") {
  Resort resort;
  const Ref<PropCatalogEntry> valley = Resort::GetEntry(Resort::Valley);
  FieldOf<AssetReference>(*valley, "_lockedDemoStateTextAssetReference") = valley->GetDefaultStateTextAssetReference();
  const auto isSaved = [] { return Current::UserData()->SavedGamePerMap.ContainsKey(Resort::Valley); };
  resort.Enter(Resort::Valley);
  CHECK(!resort.GetLocation()->SaveGame());
  resort.Leave();
  CHECK(!isSaved());

  resort.Enter(Resort::Valley);
  resort.CompletePurchase("snow_valley");
  resort.Leave();
  CHECK(isSaved());
}

TEST("the veil begins a little beyond the boundary, and puts the buttons away when it fills the view") {
  AtTheFarEnd resort;
  const float half = resort.GetCamera()->GetViewSize().x / 2;
  const struct {
    float Open, Veil;  // from the left edge of the view
    bool AreButtonsAway;
  } cases[] = {{-200, 0, true}, {30, 60, true}, {150, 250, true}, {1500, 1600, false}, {1400, 1500, true}};
  for (const auto& expected : cases) {
    CAPTURE(expected.Open);
    // A swing to the open side just before changes nothing.
    resort.GetMap()->GetCameraDragComponent()->ScrollTo(10);
    Step();
    resort.LookAt(36.7f + half - expected.Open / 100);
    CHECK(std::abs(resort.GetRect("Locked/Veil")->GetOffsetMin().x - expected.Veil) < 1);
    CHECK(resort.GetOverlay()->GetUiCurrentlyHidden() == expected.AreButtonsAway);
    CHECK(resort.GetRect("Locked/Sign")->GetSize().x > 599);
    const bool showsTray = resort.Shows("Buttons/Tray") && resort.GetRect("Buttons/Tray")->GetLocalScale().x > 0.9f;
    CHECK(showsTray != expected.AreButtonsAway);
  }
}

TEST("the sign's buttons keep clear of the screen's own in every shape of window") {
  const auto overlap = [](std::string_view path, std::string_view other) {
    const auto area = [](std::string_view name) {
      const Ref<RectTransform> rect = Resort::GetRect(name);
      return rect->ToWorld(rect->GetRect());
    };
    return Resort::Shows(other) && area(path).Overlaps(area(other));
  };
  for (const auto& [name, group, isWhole] :
       {std::tuple("packs", "A", false), {"the club", "B", false}, {"packs, locked whole", "A", true}}) {
    SUBCASE(name) {
      AtTheFarEnd valley(Resort::Options{.Group = group, .Sections = isWhole ? LockAllWhole() : ""});
      for (const int width : {960, 1280, 1680}) {
        Window::SetSize(width, 720);
        for (const float x : {30, 33, 36, 42, 57}) {
          valley.LookAt(x);
          INFO("in a window ", width, " wide, at ", x);
          for (const char* button : {"Row/Watch", "Row/MorePlaces"}) {
            CHECK(!overlap(button, "Buttons/Exit"));
            CHECK(!overlap(button, "Buttons/Corner"));
          }
        }
      }
    }
  }
}

TEST("a place that is locked on its left is the mirror image") {
  Resort resort;
  const auto valley = Assets::Load<Template>("templates/props/snow-valley");
  ContentReader().ReadFields(*valley->GetComponent<MapComponent>(), JsonValue::Parse(R"({"mapLockedPart": "Left"})"));
  resort.Enter(Resort::Valley);
  CHECK(resort.GetCameraX() > 45);
  CHECK(resort.Shows("Packs/OpenLeft"));
  CHECK(!resort.Shows("Packs/OpenRight"));

  const float half = resort.GetCamera()->GetViewSize().x / 2;
  for (const auto& [open, veil] : {std::pair(30.0f, 60.0f), std::pair(150.0f, 250.0f)}) {
    resort.LookAt(36.7f - half + open / 100);
    CHECK(std::abs(resort.GetRect("Locked/Veil")->GetOffsetMax().x + veil) < 1);
    CHECK(resort.GetRect("Locked/Packs")->GetAnchoredPosition().x == 0);
    CHECK(resort.GetRect("Safe/Buttons")->GetOffsetMin().x == 520);
  }

  // Whoever is carried to the left edge gets no further than the boundary.
  resort.LookAt(50);
  resort.GetSession()->AddActiveDrag(Scene::FindComponents<MovableComponent>().First());
  for (int i = 0; i < 100; ++i) {
    resort.GetMap()->GetCameraDragComponent()->DragScroll(-1, 0);
    Step();
  }
  CHECK(resort.GetCameraX() == doctest::Approx(36.7f + half));
}

TEST("a balloon brings whoever rides in it back out of the locked part") {
  Resort resort;
  resort.Enter("Scene-DinosaurIsland-Background");
  const Ref<PropComponent> balloon = Scene::Find("BasketBalloon")->RequireComponent<PropComponent>();
  const float boundary = resort.GetMap()->GetLockedPartXThreshold();
  balloon->GetTransform()->SetPosition({boundary + 3, 1, 0});
  Wait(3);
  CHECK(balloon->GetTransform()->GetPosition().x > boundary + 1);

  const Ref<PropComponent> rider = Scene::Find("Character - Tilda")->RequireComponent<PropComponent>();
  Scene::Find("BasketBalloon/Inside")->RequireComponent<PropParent>()->ForceAddChildWithoutFalling(rider);
  Wait(3);
  CHECK(balloon->GetTransform()->GetPosition().x < boundary + 0.1f);
}

TEST("each whole video opens a section, and half a video nothing") {
  AtTheFarEnd valley;
  CHECK(valley.CountDividers() == 1);
  valley.Click("Row/Watch");
  valley.EndVideo(false);
  CHECK(valley.GetMap()->IsPositionXInLockedPart(40));

  valley.Click("Row/Watch");
  valley.EndVideo(true);
  CHECK(!valley.GetMap()->IsPositionXInLockedPart(40));
  CHECK(valley.GetMap()->IsPositionXInLockedPart(50));
  CHECK(valley.GetCameraX() == doctest::Approx(47));
  CHECK(valley.CountDividers() == 0);
  CHECK(valley.GetSession()->GetTouchManager()->IsEnabled());

  // The screen is in front when this reward comes.
  valley->GetGameVideoAdManager()->SetDeveloperMenuForceAutoCompleteAllAds(true);
  valley.Click("Row/Watch");
  CHECK(!valley.GetSession()->IsMapLocked());
  CHECK(valley.GetSession()->GetTouchManager()->IsEnabled());
  Wait(1.3);
  CHECK(!valley.Shows("Overlay/Locked"));
  valley.Leave();
  CHECK(valley.IsValleySaved());

  valley.Pause(11 * 60);
  valley.Enter(Resort::Valley);
  CHECK(valley.GetMap()->IsPositionXInLockedPart(40));
}

TEST("a subscription that arrives as its gate closes is announced, and the place takes fingers afterwards") {
  AtTheFarEnd resort(Resort::Options{.Group = "B"});
  resort.Click("Subscribe");
  for (const char* key : {"Key1", "Key9", "Key8", "Key4"}) resort.Tap(key);
  while (!resort.GetMachine()->IsAnyStateCurrentlyQueued()) Step();
  resort.CompletePurchase("club");
  CHECK(resort.GetFrontName() == "SubscriptionActivatedState");
  resort.PressBack();
  resort.Settle();
  CHECK(resort.GetFrontName() == "GameplayState");
  CHECK(resort.GetSession()->GetTouchManager()->IsEnabled());
}

TEST("a place that is locked whole has a way out, and a video opens its first section") {
  AtTheFarEnd valley(Resort::Options{.Sections = LockAllWhole()});
  CHECK(valley.GetMap()->IsPositionXInLockedPart(5));
  CHECK(valley.Shows("Buttons/Exit"));
  CHECK(!valley.Shows("Buttons/Tray"));
  CHECK(!valley.Shows("Safe/Panel"));
  CHECK(valley.CountDividers() == 2);

  valley.Click("Row/Watch");
  valley.EndVideo(true);
  CHECK(!valley.GetMap()->IsPositionXInLockedPart(5));
  CHECK(valley.GetCameraX() == doctest::Approx(36.7));
  valley.LookAt(10);
  CHECK(valley.Shows("Buttons/Tray"));
  CHECK(valley.Shows("Safe/Panel"));
}

TEST("buying the pack or its bundle asks the gate, then the store, and frees the ground") {
  for (const auto& [tile, suffix] : {std::pair("Small", "snow_valley"), std::pair("Bundle", "starter_bundle")}) {
    SUBCASE(tile) {
      AtTheFarEnd valley;
      const std::string buy = Format("Double/{0}/Footer/Buy", tile);
      const Text sold = (tile[0] == 'S' ? valley.GetOverlay()->GetIapOfferData()
                                        : valley.GetOverlay()->GetContainingBundleOfferData())
                            ->_worldIapPack->SuffixId;
      CHECK(sold->starts_with(suffix));
      TakeTold();
      valley.Click(buy);
      CHECK(TakeTold("startBuying") == "");
      valley.PassGate();
      CHECK(TakeTold("startBuying").find(suffix) != std::string::npos);
      CHECK(valley.GetSession()->IsMapLocked());

      valley.CompletePurchase(sold);
      CHECK(!valley.GetMap()->IsPositionXInLockedPart(50));
      CHECK(valley.TakeCount(R"("iap-item","eid":"item-complete")") == 1);
      CHECK(Current::UserData()->RateUsPopUpData->ShouldShowAfterPurchase);
      if (valley.Shows(buy)) valley.Click(buy);  // while it fades
      CHECK(valley.GetFrontName() == "GameplayState");

      Wait(1.3);
      valley->GetGamePurchaseManager()->TryRefreshIapUi(true);
      CHECK(!valley.Shows("Overlay/Locked"));
      CHECK(valley.GetRect("Safe/Buttons")->GetOffsetMax().x == 0);
      valley.Leave();
      CHECK(valley.IsValleySaved());
    }
  }
}

TEST("offline, neither the gate nor the store is asked") {
  AtTheFarEnd valley(Resort::Options{.Group = "B"});
  valley.SetIsOnline(false);
  Wait(1.1);
  TakeTold();
  for (const char* button : {"Row/Place/Window", "Row/Club/Subscribe"}) {
    valley.Click(button);
    CHECK(valley.GetFrontName() == "NoInternetState");
    valley.PressBack();
    valley.Settle();
  }
  CHECK(TakeTold("startBuying") == "");
}

TEST("a pack bought on its own page opens the place when that is in front again") {
  AtTheFarEnd valley;
  valley.Click("Packs/OpenRight");
  REQUIRE(valley.GetFrontName() == "IapPackDetailedState");
  valley.Click("Own/Footer/Buy");
  valley.PassGate();
  valley.CompletePurchase("snow_valley");
  valley.Click("BoughtOk");
  REQUIRE(valley.GetFrontName() == "GameplayState");
  CHECK(!valley.GetSession()->IsMapLocked());
  Wait(1.3);
  CHECK(!valley.Shows("Overlay/Locked"));
}

TEST("another pack is thanked for in a locked place, which stays locked") {
  AtTheFarEnd valley;
  valley->GetGamePurchaseManager()->StartBuying(IapPacks::FindBySuffix("space_suits"), "shop");
  valley.CompletePurchase("space_suits");
  CHECK(valley.GetSession()->IsMapLocked());
  REQUIRE(valley.GetFrontName() == "IapPurchaseConfirmState");
  valley.Click("BoughtOk");
  Wait(0.5);
  CHECK(valley.Shows("Buttons/Exit"));
  CHECK(valley.GetSession()->GetTouchManager()->IsEnabled());
}

TEST("a place that nobody has touched leaves nothing behind when it is taken back") {
  Resort resort;
  const IdSet owned = Current::UserData()->SerializedCompletedNonConsumableIapSuffixes;
  IdSet places;
  for (const Ref<WorldIapPack> pack : IapPacks::GetAll()) {
    owned.Set(IapPacks::GetMainSuffix(pack), true);
    for (const std::string& place : IapPacks::GetMapIds(pack)) places.Set(place, true);
  }
  resort->GetInventoryManager()->RecalculateItems();
  REQUIRE(places.Count() > 7);
  for (const std::string& place : places.Keys()) {
    resort.Enter(place);
    Wait(2);
  }
  resort.Enter(Town::Home);
  resort.Leave();

  owned.Clear();
  resort->GetInventoryManager()->RecalculateItems();
  resort->GetRefundManager()->SetShouldHandleRefund();
  resort->GetRefundManager()->TryHandleRefunds();
  std::string left;
  for (const auto& holder : Current::UserData()->PropsThatNeedRespawning)
    left += *holder->PersistentSavedProp->PropCatalogEntryId + " ";
  CHECK(left == "");
  for (const std::string& place : places.Keys()) CHECK(!Current::UserData()->FindSavedGame(place));
}

TEST("a place that asks for it is loaded anew when it opens") {
  AtTheFarEnd valley;
  ContentReader().ReadFields(*valley.GetEntry(Resort::Valley),
                             JsonValue::Parse(R"({"forceReloadDefaultStateAfterMapUnlock": true})"));
  const Ref<MapComponent> before = valley.GetMap();
  const int props = before->GetProp()->GetChildren().Count();
  const Ref<PropComponent> visitor =
      before->GetCharacterTray()->GetCharacterTrayComponent()->GetCharacterSurface()->GetChildren().First();
  const Text visitorId = visitor->GetId();
  before->GetGroundSurface()->ForceAddChild(visitor, {5, -4, 0}, false);
  valley.Click("Double/Small/Footer/Buy");
  valley.PassGate();
  valley.CompletePurchase("snow_valley");
  Wait(1.3);
  CHECK(!before);
  CHECK(valley.GetMap()->GetProp()->GetChildren().Count() == props);
  CHECK(valley.GetSession()->IsCharacterLoaded(visitorId));
  valley.Leave();
  CHECK(valley.IsValleySaved());
}

}  // namespace LockedPlaceTest
