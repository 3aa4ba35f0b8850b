/*
 * Checks the shop's daily gifts row: first the arithmetic that shares out its podiums, then the
 * row in a running shop as gifts are claimed and days go by. Describe() turns what the scene shows
 * into one string, so a single comparison catches a missing button, a wrong mark or a wrong podium
 * height. Clock::Sleep moves the time on in one jump, and Wait then gives the row time to react.
 */
#include "engine/core/Clock.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/screens/shop/IapShopCategoryTabButton.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/gifts/IapShopScrollerDailyGiftsRow.h"
#include "tests/game/screens/shop/TestShopScreen.h"

namespace Testing::DailyGiftsRowTest {

using Row = IapShopScrollerDailyGiftsRow;

/// "button", or each day's mark with the height of its podium.
std::string Describe() {
  std::string words = Scene::Find("Today/Claim") ? "button" : "";
  for (const Ref<GiftDayView> day : Scene::FindComponents<GiftDayView>()) {
    const auto podium = day->GetTransform()->Find("Podium").As<RectTransform>();
    const bool isChecked = podium->Find("Check")->GetOwner()->IsActive();
    words += Format("({0} {1})", isChecked ? "claimed" : TestShopScreen::Read(day), podium->GetSize().y);
  }
  return words;
}

TEST("Past days fill half of the podiums, or more when few gifts are left") {
  for (const auto& [gifts, shown] : {std::pair<Row::GiftSlots, Row::GiftSlots>{{2, 20}, {2, 5}},
                                     {{10, 20}, {3, 4}},
                                     {{10, 2}, {5, 2}},
                                     {{1, 2}, {1, 2}},
                                     {{4, 0}, {4, 0}}}) {
    // Half of 7 podiums is 3, rounded down, so 10 past and 20 coming gifts give 3 and 4. With only
    // 2 coming, the past ones take the 5 podiums left over, and 3 gifts in sum leave podiums
    // unused.
    CHECK(Row::GetDisplayableClaimedAndUnclaimedGiftSlots(7, gifts.Claimed, gifts.Unclaimed) == shown);
  }
}

TEST("A gift is claimed, the countdown runs, a day later the button is back, and after the last there is neither") {
  TestShopScreen shop;
  shop.Enter();
  CHECK(Describe() == "button");
  CHECK(shop.TakeEvents("daily-gift").starts_with("show cap-gift\n"));

  shop.Tap("Today/Claim");
  shop.Tap("Today/Present");
  CHECK(shop->GetDailyGiftsManager()->GetClaimedGiftCount() == 1);
  Wait(1.2);
  CHECK(Describe() == "(claimed 200)(23h 59m 130)");

  Clock::Sleep(24 * 3600 - 5);
  Wait(1);
  // Of the 24 h, 1.2 s, the slept 86395 s and 1 s more have gone, which leaves 2.8 s, cut to "2s".
  // The next 4 s then carry the row past the end.
  CHECK(Describe() == "(claimed 200)(2s 130)");
  shop.Events.Take();
  Wait(4);
  CHECK(Describe() == "button");
  CHECK(shop.TakeEvents("daily-gift") == "show scarf-gift\n");

  shop.Tap("Today/Present");
  Wait(1.2);
  CHECK(Describe() == "(claimed 200)(claimed 200)");
  CHECK(shop.GetAvailable().ends_with("cap scarf"));
}

TEST("The row is whole again when it was scrolled away in the middle of a movement") {
  TestShopScreen shop;
  shop.Enter();
  const auto awayAndBack = [&] {
    shop.Scroll(shop.GetList()->GetScroller(), 1500);
    shop.Scroll(shop.GetList()->GetScroller(), 0);
  };
  awayAndBack();
  CHECK(Describe() == "button");

  shop.Tap("Today/Claim");
  // Three frames are too few for the claim's movement, for which the test above waits 1.2 s, so
  // the row is scrolled away before it has ended.
  Step(3);
  awayAndBack();
  CHECK(Describe() == "(claimed 200)(23h 59m 130)");
  for (const char* name : {"Days", "Podium/Gift"}) CHECK(Scene::Find(name)->GetTransform()->GetLocalScale().x == 1);
  CHECK(!Scene::Find("Pointer/Shine"));

  Clock::Sleep(24 * 3600);
  shop.Reload();
  CHECK(Describe() == "button");
  CHECK(Scene::Find("Today")->GetTransform()->GetLocalScale().x == 1);
}

TEST("The gifts' tab counts down only between two gifts") {
  TestShopScreen shop;
  const auto resources = Assets::Load<IapShopUiResources>("screens/shop/resources");
  const Ref<IapShopCategory> gifts = resources->GetDailyGiftShopCategory();
  const Ref<IapShopCategoryTabButton> tab = Instantiate(resources->GetCategoryTabButtonPrefab(gifts));
  tab->Initialize(MakeShared<IapShopCategoryTab>(gifts), gifts, shop.Map->GetAssetLoader());
  CHECK(shop.Read(tab) == "");

  // The second claim takes the last gift, so the tab has nothing left to count down to.
  for (const char* countdown : {"23h 59m", ""}) {
    shop->GetDailyGiftsManager()->ClaimNextGift();
    Wait(1.1);
    CHECK(shop.Read(tab) == countdown);
    Clock::Sleep(24 * 3600);
  }
}

}  // namespace Testing::DailyGiftsRowTest
