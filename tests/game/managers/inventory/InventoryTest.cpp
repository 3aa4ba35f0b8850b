/*
 * Checks what the inventory makes available and why: purchases, gifts, codes, rentals and videos
 * can each give an item, and an item stays as long as one source still holds it. GetAvailable
 * lists the ids as one text, which makes the sources comparable at a glance. Rentals, badges and
 * the wardrobe queue are kept in the user's data, and the tests read them there after acting
 * through the inventory.
 */
#include "engine/core/Clock.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/unlocks/GiftDefinition.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"
#include "tests/support/TestShop.h"

namespace Corvane::World::InventoryTest {

using namespace Testing;

// The last entry is used so that the option also comes last in its group's list, which the pack
// test relies on.
Ref<CharacterOption> AnyOption() {
  return CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog()->GetEntries().Last();
}

TEST("What a gift, a code or another pack has given outlasts a start and a refund") {
  TestShop shop;
  shop->GetDailyGiftsManager()->ClaimNextGift();
  shop.GetInventory()->OnItemsAwarded({"crown"});
  shop.KillAndRestart();
  CHECK(shop.GetAvailable() == "Beach Moon crown cap");

  shop.Open();
  shop.Buy("hats");
  shop.Buy("farm");
  Receive("_OnIapRefundReceived", "test.hats");
  // The pack "hats" holds tractor, crown and cap. After its refund the tractor stays through
  // "farm", the crown through the code and the cap through the gift. Refunding "farm" then takes
  // away Farm and the tractor.
  CHECK(shop.GetAvailable() == "Farm Beach Moon tractor crown cap");
  CHECK(shop.GetInventory()->GetItemStatus(Text("crown")).ShowNotificationBadge);
  Receive("_OnIapRefundReceived", "test.farm");
  CHECK(shop.GetAvailable() == "Beach Moon crown cap");
  // An item that is taken back must lose its badge too, while the crown above keeps its own.
  CHECK(!shop.GetInventory()->GetItemStatus(Text("tractor")).ShowNotificationBadge);
}

TEST("What was bought stays, though a gift that is still to come holds it too") {
  TestShop shop;
  // The cap is also in the first daily gift, which is unclaimed here. The start must not withhold
  // it on that account.
  shop.Buy("hats");
  shop.KillAndRestart();
  CHECK(shop.GetAvailable() == "Beach Moon tractor crown cap");
}

TEST("A map is rented for ten minutes from its last video, anything else for the session") {
  TestShop shop;
  const auto isRented = [&](const char* id) { return shop.GetInventory()->GetItemStatus(Text(id)).IsRented; };
  int changes = 0;
  const Connection counting = shop.GetInventory()->OnInventoryChanged.Add([&] { ++changes; });

  // With the Farm rented again below there are four rentals but three change events, so a repeated
  // rental need not raise one.
  for (const char* id : {"Farm", "kite", "kite"}) shop.GetInventory()->RentItem(shop.GetEntry(id));
  shop.Pause(170);
  shop.GetInventory()->RentItem(shop.GetEntry("Farm"));
  CHECK(Current::UserData()->_adRentedScenes["Farm"]->RentedSections == 2);
  CHECK((isRented("kite") && changes == 3));
  // The 170 seconds away kept the session, and these 190 end it. That takes the kite back and
  // raises one more change.
  shop.Pause(190);
  CHECK((!isRented("kite") && changes == 4));

  shop.GetInventory()->RentItem(shop.GetEntry("kite"));
  shop.Restart();
  CHECK(!isRented("kite"));
  // The Farm was last rented before the pause of 190 seconds, so 190 + 400 = 590 is still within
  // the 600, and 20 more pass it.
  Clock::Sleep(400);
  CHECK((isRented("Farm") && !shop.GetInventory()->CleanupExpiredScenes()));
  Clock::Sleep(20);
  // The rental counts as over before the cleanup has run. The cleanup returns whether it found
  // anything to remove.
  CHECK((!isRented("Farm") && shop.GetInventory()->CleanupExpiredScenes()));

  Clock::Sleep(1e8);  // while the tablet's date is wrong
  shop.GetInventory()->RentItem(shop.GetEntry("Farm"));
  // The rental now begins in the future. It must count as expired, or the map would stay rented
  // for years.
  Clock::Sleep(-1e8);
  CHECK((!isRented("Farm") && shop.GetInventory()->CleanupExpiredScenes()));
  // The Farm is entered once however often it was rented, and the kite, which isn't a map, not at
  // all.
  CHECK(Current::UserData()->_haveBeenRentedScenes.Count() == 1);
  CHECK(shop.GetAvailable() == "Beach Moon");
}

TEST("Videos give character slots up to the remote limit") {
  TestShop shop({.Sections = R"("adCharacterSlotsConfiguration": {"maxCharacterSlotsForRewardedVideos": 2})"});
  for (int video = 0; video < 3; ++video) shop.GetInventory()->AddCharacterSlotFromRewardedVideo();
  CHECK(Current::UserData()->RewardedVideoCharacterSlots == 2);
}

TEST("Builder and creator clear only their own badges, and a notification hides the new badge") {
  TestShop shop;
  const Shared<InventoryManager> inventory = shop.GetInventory();
  const Text color = CatalogIndex::Instance()->GetBuilder().GetColorOptionCatalog()->GetAllEntryIds().First();
  // The copy shares its entries with the user's data, so the checks below see later changes
  // through it.
  const IdSet badges = Current::UserData()->NotificationBadgeIds;
  inventory->OnItemsAwarded({"Farm", "kite", color, AnyOption()->GetId(), "unknown"});

  // The kite and the color belong to the builder and the option to the creator. The map and the id
  // found in no catalog are left by both.
  inventory->ClearAllNotificationBadges(NotificationClearMode::Builder);
  CHECK(badges.Keys().Items() == std::vector<std::string>{"Farm", *AnyOption()->GetId(), "unknown"});
  inventory->ClearAllNotificationBadges(NotificationClearMode::CharacterCustomization);
  CHECK(badges.Keys().Items() == std::vector<std::string>{"Farm", "unknown"});

  const Ref<CatalogEntry> farm = shop.GetEntry("Farm");
  Current::UserData()->NewBadgeIds.Set("Farm", true);
  // The new badge is set but hidden while the notification badge is there, and it shows once that
  // one is cleared.
  CHECK(!inventory->GetItemStatus(farm).ShowNewBadge);
  inventory->ClearNotificationBadge(farm);
  CHECK(inventory->GetItemStatus(farm).ShowNewBadge);
  inventory->ClearNewBadge(farm);
  CHECK(!inventory->GetItemStatus(farm).ShowNewBadge);
}

TEST("An option is listed in its group, leads to the first pack that still sells it, and as a gift to the wardrobe") {
  TestShop shop;
  const Shared<InventoryManager> inventory = shop.GetInventory();
  const Ref<CharacterOption> option = AnyOption();
  CHECK(!IapUtils::GetIsPremiumOption(option));
  for (const char* suffix : {"castle", "toys"}) {
    const auto rewards = IapPacks::FindBySuffix(suffix)->_iapOfferLocalData->_packRewardsCatalog;
    // This edits the pack's reward list in place after the inventory has read it, so
    // RecalculateItems has to follow before the option counts as sold.
    FieldOf<List<Ref<CatalogEntry>>>(*rewards, "entries").Add(option);
  }
  inventory->RecalculateItems();
  CHECK((IapUtils::GetIsPremiumOption(option) && !inventory->GetItemStatus(option).IsAvailable));
  CHECK(inventory->GetCharacterCustomizationGroupIdToOptions()[*option->GetGroup()->GetId()].Last() == option);
  shop.Buy("castle");
  // Both packs hold the option. With "castle" owned, the answer moves on to the next pack that can
  // still be bought.
  CHECK(inventory->WhatIapContainsThisCharacterOption(option)->SuffixId == "toys");

  for (const char* json : {R"({"is": "GiftDefinition", "skipGiftMachine": true})", R"({"is": "GiftDefinition"})"}) {
    // Also checked on the second pass, which shows that the gift with skipGiftMachine left the
    // flag alone.
    CHECK(!Current::UserData()->NewDailyGiftWardrobeAvailable);
    const auto gift = ReadAsset<GiftDefinition>(json);
    FieldOf<List<Ref<CatalogEntry>>>(*gift, "giftRewards").AddRange({shop.GetEntry("kite"), option});
    inventory->OnGiftClaimed(gift);
  }
  CHECK(Current::UserData()->NewDailyGiftWardrobeAvailable);
  // Two gifts held the option, yet it is queued once. The kite was in both and isn't queued, as it
  // is nothing to wear.
  CHECK(Current::UserData()->ClaimedDailyGiftWardrobeQueue.Items() == std::vector<Text>{option->GetId()});
}

}  // namespace Corvane::World::InventoryTest
