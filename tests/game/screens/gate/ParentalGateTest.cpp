#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/screens/shop/OfferActions.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestPhone.h"
#include "tests/support/TestShop.h"

namespace ParentalGateTest {

using namespace Testing;

struct Gate : TestGame {
  using TestGame::TestGame;

  void Open() {
    GetFront()->QueueParentalGateStateChange([this](Ref<WorldIapPack>, Text from) { Passed += *from; });
    Settle();
  }
  void Type(std::string_view digits) {
    for (const char digit : digits) Tap(std::string("Key") + digit);
  }

  std::string Passed;
};

TEST("the years at both ends pass exactly, and the opener hears of it once") {
  Gate gate;  // in 2026, for ages from 16 to 120
  const std::pair<const char*, bool> years[] = {
      {"2009", true}, {"2010", false}, {"1905", true}, {"1904", false}, {"0000", false}};
  for (const auto& [year, passes] : years) {
    CAPTURE(year);
    gate.Passed.clear();
    gate.Open();
    gate.Type(year);
    Wait(1);
    CHECK(gate.Passed == (passes ? "StartupState" : ""));
    CHECK(gate.GetFrontName() == (passes ? "StartupState" : "ParentalGateState"));
    gate.Show(SceneSM::Dialog4::DefaultState);
  }
}

TEST("after a wrong year the keys rest until the keypad is empty; a digit can be taken back") {
  Gate gate;
  gate.Open();
  gate.Type("2020");
  gate.Tap("KeyDelete");
  gate.Tap("KeyDelete");
  gate.Type("00");
  Wait(1);
  CHECK(gate.Passed == "");

  gate.Type("12");
  gate.Tap("KeyDelete");
  gate.Type("980");
  CHECK(gate.Passed == "StartupState");
}

TEST("the year can be typed on a keyboard") {
  Gate gate;
  gate.Open();
  InputFeed::TypeText("198");
  InputFeed::PressKey(Key::Backspace);
  Step();
  InputFeed::TypeText("x85");
  Step();
  CHECK(gate.Passed == "StartupState");
}

TEST("each way of closing is reported as what it was, and lets nobody through") {
  Gate gate;
  PostedEvents events;
  const std::pair<std::function<void()>, const char*> ways[] = {
      {[&] { gate.Tap("GateClose"); }, R"("p1":"StartupState","p2":"None","p5":"xButton")"},
      {[&] { gate.PressBack(); }, R"("p5":"backButton")"}};
  for (const auto& [close, reported] : ways) {
    gate.Open();
    close();
    gate.Settle();
    CHECK(events.Take().find(reported) != std::string::npos);
    CHECK(gate.GetFrontName() == "StartupState");
  }
  CHECK(gate.Passed == "");
}

TEST("the gate of a purchase shows the price, and whether it is paid once") {
  TestShop shop;
  for (const auto& [suffix, price, view] :
       {std::tuple("farm", "4.99", "Pack"), {"trio", "9.99", "Bundle"}, {"club", "2.99", "Club"}}) {
    OfferActions::Buy(shop.GetFront(), IapPacks::FindBySuffix(suffix));
    shop.Settle();
    CHECK(Scene::Find("Tag/Price")->GetComponent<Label>()->GetText().find(price) != std::string::npos);
    for (const std::string name : {"Pack", "Bundle", "Club"})
      CHECK(bool(Scene::Find("Offer/" + name)) == (name == view));
    CHECK(bool(Scene::Find("Once")) != bool(Scene::Find("Offer/Club")));
    shop.Show(SceneSM::Dialog4::DefaultState);
  }
}

TEST("behind the gate nothing is bought that has come, or left the shop, while the year was entered") {
  TestShop shop;
  TakeTold("startBuying");
  const auto pass = [&](const std::function<void()>& meanwhile) {
    OfferActions::Buy(shop.GetFront(), IapPacks::FindBySuffix("farm"));
    shop.Settle();
    meanwhile();
    for (const char digit : {'1', '9', '8', '4'}) shop.Tap(std::string("Key") + digit);
    shop.Settle();
    CHECK(TakeTold("startBuying") == "");
    return shop.GetFrontName();
  };
  CHECK(pass([] { Receive("_OnStoreDataLoad", "[]"); }) == "PopupState");
  shop.Reopen();
  CHECK(pass([&] { shop.GetPurchases()->TryToUnlockRewardsForIapSuffix("farm", false); }) == "StartupState");
}

TEST("the Chinese edition has no gate") {
  Gate gate({.StoreGroup = "chinageneral"});
  gate.Open();
  CHECK(gate.Passed == "StartupState");
  CHECK(gate.GetFrontName() == "StartupState");
}

}  // namespace ParentalGateTest
