/*
 * Follows a purchase from the start of buying through the store's messages to the reward, its
 * badge, the announcement and the confirmation, also for bundles, pending payments, restored
 * purchases and the subscription. Store messages enter through Receive and the shop's helpers, and
 * TakeTold reads what the phone was told; a confirmation there must not come before the grant.
 * Restarts in mid-scenario show what was saved. The tests that begin with "As shipped" run over
 * the game's own packs and gifts instead, and check that contents, prices and related offers agree
 * with each other.
 */
#include <map>

#include "engine/assets/Assets.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterSlotsCatalog.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/shop/IapConfig.h"
#include "game/data/unlocks/GiftDefinition.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/gifts/LimitedTimeGiftManager.h"
#include "game/managers/progression/AbTestManager.h"
#include "game/managers/progression/GradualReleaseManager.h"
#include "game/managers/progression/ProgressionManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerDefinitions.h"
#include "game/platform/preferences/Preferences.h"
#include "game/screens/facepaint/FacePaintCatalog.h"
#include "game/serialization/StoreRecords.h"
#include "native/desktop/PhoneSettings.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"
#include "tests/support/TestShop.h"

namespace Corvane::World::BuyingTest {

using namespace Testing;

TEST("A bought map is usable, has its badge and is saved before the store hears of it") {
  TestShop shop;
  CHECK(shop.GetAvailable() == "Beach Moon");
  CHECK(!shop.GetPurchases()->IsPaidUser());

  std::string savedAtConfirmation;
  // The handler reads the stored text at the moment the store is told, so a save that came later
  // would show up as a missing farm. In that order, a game that ended between the two steps would
  // leave a purchase the store holds as finished and the player without the map.
  Native::Phone::Get().Provide("getPurchaseManagerWrapper").Define("confirmPurchaseProcessed", [&](const Text&) {
    savedAtConfirmation = *shop->GetPreferences()->GetString(PersistentDataManager::LocalUserDataKey, "");
  });
  shop.Buy("farm_sale");

  // The sale is saved under farm, the pack it stands in for, while the announcement names
  // farm_sale itself. That is why buying farm is refused below.
  CHECK(savedAtConfirmation.find(R"("cNCIS":{"farm":true})") != std::string::npos);
  CHECK(shop.Shown == "farm_sale ");
  CHECK(shop.GetAvailable() == "Farm Beach Moon tractor");
  CHECK(Current::UserData()->ProgressionData->NewPurchasedMaps.Keys().Items() == std::vector<std::string>{"Farm"});
  CHECK_THROWS_WITH(shop.Buy("farm"), "Can't start buying, IapPack farm was already purchased.");

  shop.KillAndRestart();
  CHECK(shop.GetAvailable() == "Farm Beach Moon tractor");  // the tractor is also in a pack that isn't owned
  CHECK(shop.GetInventory()->GetItemStatus(Text("Farm")).ShowNotificationBadge);
  CHECK(shop.GetPurchases()->IsPaidUser());
  // Ownership comes from the save and is there at once, but after a restart nothing can be bought
  // until the store has sent its data.
  CHECK_THROWS_WITH(shop.Buy("toys"),
                    "Can't start buying, IapPack toys is not available! Use IsIapPackAvailable first.");
}

TEST("A purchase waits for a screen that can say so, and is granted once however often it is delivered") {
  const char* suffix = nullptr;
  SUBCASE("a pack") { suffix = "farm"; }
  SUBCASE("a bundle") { suffix = "trio"; }
  TestShop shop;
  shop.GetPurchases()->StartBuying(IapPacks::FindBySuffix(suffix), "shop");
  shop.CompletePurchase(suffix);
  // A subscriber with two null callbacks can't announce anything, so the purchase is neither
  // granted nor confirmed, and the store may deliver it again.
  shop.GetPurchases()->SubscribeToUiActions(nullptr, nullptr);
  CHECK(shop.GetAvailable() == "Beach Moon");
  CHECK(TakeTold("confirm") == "");

  shop.Reopen();
  // A second delivery of the same purchase while the first still waits; coming to the front grants
  // them as one.
  shop.CompletePurchase(suffix);
  shop.ComeToFront();
  CHECK(shop.GetAvailable().starts_with("Farm"));
  CHECK(TakeTold("confirm") != "");

  shop.KillAndRestart();
  shop.Open();
  shop.ComeToFront();
  // A delivery after the grant is confirmed again, so that the store can let go of it, but adds no
  // second announcement. The count stays at 1, also for the trio, which holds three packs.
  shop.CompletePurchase(suffix);
  CHECK(TakeTold("confirm") != "");
  CHECK(shop.Shown == std::string(suffix) + " ");
  CHECK(Current::UserData()->ProgressionData->IapCountAvailableForSegmentProgressionUse == 1);
}

TEST("What was paid for is given and announced as itself, whatever the shelves sell by then") {
  const char* sections = nullptr;
  SUBCASE("its own sale") {
    // A start of 0 and the largest 64-bit integer as the end keep the sale running whatever the
    // test's clock says.
    sections = R"("loe": {"specialSaleEventConfiguration": [{"eventId": "Spring", "sT": 0, "eT": 9223372036854775807,
      "iapListingEntries": [{"_iapSuffix": "farm_sale"}]}]})";
  }
  SUBCASE("the mega bundle around it") {
    sections = R"("megaBundleConfiguration": {"megaBundleIapPackSuffix": "all"})";
  }
  SUBCASE("only the subscription") {
    sections = R"("subscriptionAbTestConfiguration": {"subscriptionAbTestType": "C"})";
  }
  TestShop shop({.Sections = sections});
  // By now farm's place is taken by its sale, by the mega bundle, or by nothing at all, depending
  // on the subcase. The payment names farm, and the grant and the announcement have to go by that.
  shop.Buy("farm");
  CHECK(shop.Shown == "farm ");
  CHECK(shop.GetAvailable() == "Farm Beach Moon tractor");
  CHECK(TakeTold("confirm") != "");
}

TEST("Purchases that the player didn't start here are announced once as restored") {
  TestShop shop;
  // Neither payment has a StartBuying before it in this run, which is what marks it as restored.
  shop.CompletePurchase("toys");
  shop.CompletePurchase("castle");
  PostedEvents events;
  shop.ComeToFront();

  CHECK(shop.Shown == "restored ");
  CHECK(shop.GetAvailable() == "Castle Beach Moon kite");
  // The record is JSON inside a JSON string, so its quotes are escaped in the posted text, and in
  // this raw literal the backslashes are part of what is searched for.
  CHECK(events.Take().find(R"(\"storeListingType\":\"RestorePurchase\")") != std::string::npos);
  // Keyed by the bare time, the second purchase would overwrite the first and its money would be
  // lost from the count.
  CHECK(Current::UserData()->ProgressionData->MoneySpentByTimeOfPurchase.Count() == 2);  // in one tick of the clock
}

TEST("A pending purchase keeps parental mode and its mark until the store decides") {
  TestShop shop;
  const Ref<WorldIapPack> toys = IapPacks::FindBySuffix("toys");
  shop.ComeToFront();
  // The failure has to come first: it leaves the toys unowned, so they can be bought in the second
  // round, while a completed purchase would make StartBuying refuse them.
  for (const auto& [receiver, message] :
       {std::pair("_OnBuyFail", R"({"test.toys":"CANCELED"})"), std::pair("_OnBuyComplete", R"({"id":"test.toys"})")}) {
    shop.GetPurchases()->StartBuying(toys, "shop");
    // Reset in each round, so that the single refresh counted below is the one caused by the
    // pending message.
    shop.Refreshes = 0;
    Receive("_OnBuyPending", R"({"id":"test.toys"})");
    CHECK(shop.GetPurchases()->IsIapPurchasePendingConfirmation(toys));
    CHECK(shop.Refreshes == 1);
    CHECK(TakeTold("ParentalMode") == "onEnterParentalMode()");

    Receive(receiver, message);
    CHECK(!shop.GetPurchases()->IsIapPurchasePendingConfirmation(toys));
    CHECK(TakeTold("ParentalMode").starts_with("onExitParentalMode()"));
  }

  // At a start the store tells of one that has waited since an earlier run.
  const Ref<WorldIapPack> farm = IapPacks::FindBySuffix("farm");
  // Nothing was started in this run, and the message names the sale, yet the mark must show on
  // farm, since both stand for the same offer. The failure, also told of the sale, takes it off
  // again.
  Receive("_OnBuyPending", R"({"id":"test.farm_sale"})");
  CHECK(shop.GetPurchases()->IsIapPurchasePendingConfirmation(farm));
  Receive("_OnBuyFail", R"({"test.farm_sale":"CANCELED"})");
  CHECK(!shop.GetPurchases()->IsIapPurchasePendingConfirmation(farm));
}

TEST("A refresh that no screen was there for runs when the next one comes") {
  TestShop shop;
  shop.ComeToFront();
  shop.ComeToFront();
  CHECK(shop.Refreshes == 1);

  shop.GetPurchases()->UnsubscribeFromUiActions(false);
  shop.SetIsOnline(false);
  // Long enough for a refresh to have run if one were going to. The count stays at 1 without a
  // subscriber, and the next screen gets the refresh that was held back.
  Wait(1.1);
  CHECK(shop.Refreshes == 1);
  shop.ComeToFront();
  CHECK(shop.Refreshes == 2);
}

TEST("The subscription lends every pack but no gift, and takes them back when it ends") {
  TestShop shop;
  shop.Buy("toys");
  // Cleared here so that the badges checked further down can stem from nothing but the
  // subscription.
  shop.GetInventory()->ClearAllNotificationBadges(NotificationClearMode::All);
  CHECK(IapUtils::GetShouldShowIapTab());
  shop.Buy("club");

  int popups = 0;
  shop->GetGameSubscriptionManager()->SubscribeToPopupAction([&] { ++popups; });
  // The club was bought while nobody had subscribed to the popup, so it has been waiting and is
  // handed over now, once.
  shop->GetGameSubscriptionManager()->HandlePendingPopupAction();
  CHECK(popups == 1);
  CHECK(shop.GetAvailable() == "Farm Castle Beach Moon tractor crown kite");
  // The crown is new on loan and gets a badge; the kite was already owned through the toys and
  // gets none.
  CHECK(shop.GetInventory()->GetItemStatus(Text("crown")).ShowNotificationBadge);
  CHECK(!shop.GetInventory()->GetItemStatus(Text("kite")).ShowNotificationBadge);
  CHECK(shop.GetListed() == "");
  CHECK(!IapUtils::GetShouldShowIapTab());

  shop.CompletePurchase("castle");  // as after a new installation, where the store tells all that was ever paid for

  CHECK(GameSubscriptionManager::GetShowDiscountedSubscription());
  shop.Configure("", Format(R"("uD":{{"pI":{{"nOSP":1,"sS":"AUTO_RENEWAL_OFF","sED":{0}}}}})",
                            Clock::GetUtcNow().AddDays(1).ToUnixMilliseconds()));
  CHECK(!GameSubscriptionManager::GetShowDiscountedSubscription());
  constexpr double Day = 24 * 3600;
  // The named end is 1 day away, yet at 1.4 days the packs are still lent, and 0.2 days later they
  // are not. The subscription thus runs on for a while past its end, and the refunds below arrive
  // within that while.
  shop.Reopen(1.4 * Day);
  CHECK(shop.GetAvailable().starts_with("Farm Castle"));

  SUBCASE("at a resume") { shop.Pause(0.2 * Day); }
  SUBCASE("at a start") { shop.Reopen(0.2 * Day); }
  SUBCASE("by a refund") {
    Receive("_OnIapRefundReceived", "test.club");
    TestShop::LetStoreAnswer();
  }
  SUBCASE("by a refund, although the world was begun anew") {
    // Removes the club from the record of purchases, as in a world begun anew, so the refund can't
    // rely on finding it there.
    Current::UserData()->SerializedCompletedNonConsumableIapSuffixes.Remove("club");
    Receive("_OnIapRefundReceived", "test.club");
    TestShop::LetStoreAnswer();
  }
  // Castle was paid for during the subscription and the kite before it, so both stay. Farm, the
  // tractor and the crown were on loan and go, and the crown's badge goes with it.
  CHECK(shop.GetAvailable() == "Castle Beach Moon kite");
  CHECK(Current::UserData()->NotificationBadgeIds.IsEmpty());
  CHECK(Current::UserData()->ShouldHandleRefund);
}

TEST(
    "A subscription whose payment arrives while the server still names an earlier one's end is given once it doesn't") {
  TestShop shop;
  const auto nameEnd = [&](double daysFromNow) {
    const int64_t end = Clock::GetUtcNow().AddDays(daysFromNow).ToUnixMilliseconds();
    shop.Configure("", Format(R"("uD":{{"pI":{{"sS":"AUTO_RENEWAL_OFF","sED":{0}}}}})", end));
  };
  nameEnd(-3);
  shop.ComeToFront();
  // The server still names an end three days in the past. Granted now, the subscription would
  // count as over at once, so the purchase is left unconfirmed and unowned.
  shop.CompletePurchase("club");
  CHECK(TakeTold("confirm") == "");
  CHECK(!IapPacks::IsOwned(IapPacks::FindBySuffix("club")));

  nameEnd(30);
  // The store delivers nothing new here: the purchase held back above is taken up again because
  // the end now lies in the future.
  shop.ComeToFront();
  CHECK(TakeTold("confirm") != "");
  CHECK(shop.GetAvailable().starts_with("Farm Castle"));
}

TEST("Who has bought all that is for sale is offered nothing") {
  TestShop shop;
  // The trio brings farm, castle and hats, which leaves the toys. With those, all counts as owned,
  // although the pair and the other variants were never bought themselves.
  shop.Buy("trio");
  CHECK(!shop.GetInventory()->DoesUserOwnAllIaps());
  shop.Buy("toys");
  CHECK(shop.GetInventory()->DoesUserOwnAllIaps());
  CHECK(!shop->GetGameSubscriptionManager()->CanShowSubscription());

  shop.Restart();
  CHECK(!shop.GetInventory()->DoesUserOwnAllIaps());  // the store hasn't answered
}

TEST("As shipped, every pack that gives something is on the shelves of the desktop's store, and no place is hidden") {
  const auto phoneFile = [](const char* name) { return Assets::Load<TextAsset>(name)->GetText(); };
  TestGame game({.Configuration = phoneFile("phone/server")});
  Native::PhoneSettings settings;
  settings.Change(phoneFile("phone/settings"));
  // Comes before the groups are chosen, because AbTestManager settles them from the configuration
  // that is there when it runs.
  game->GetGameBackendConfigurationManager()->TryToApplyFreshBackendConfiguration();
  AbTestManager::OnBeforeFirstStateEnter();

  // The store's answer is made from the desktop's own settings, so a pack that is missing there
  // has no valid offer and fails below under its suffix.
  List<StoreIapPack> storeData;
  for (const auto& [id, pack] : settings.Packs) storeData.Add({.Id = id, .Price = static_cast<float>(*pack.Price)});
  Receive("_OnStoreDataLoad", ToJson(storeData));

  for (Ref<WorldIapPack> pack : IapPacks::GetAll()) {
    const List<Ref<WorldIapPack>> inside = pack->_iapOfferLocalData->_bundlePacks;
    // A bundle is judged by its first inner pack, any other pack by its own rewards; one that
    // gives nothing needn't be on the shelves.
    if (IapPacks::GetRewards(inside.IsEmpty() ? pack : inside.First()).IsEmpty()) continue;

    Shared<IapOfferData> offer;
    CHECK_MESSAGE(game->GetGamePurchaseManager()->TryGetValidStoreIapOfferData(pack->SuffixId, offer, true),
                  pack->SuffixId);
  }
  for (const Text& id : CatalogIndex::Instance()->GetPropCatalog()->GetAllEntryIds()) {
    CHECK(!game->GetProgressionManager()->IsMapHiddenByProgression(id));
    CHECK(!game->GetGradualReleaseManager()->IsMapHiddenByGradualRelease(id));
  }
}

/// Without what another pack gives too: the place of the bundle that holds both, or costumes that hang in a place.
List<Ref<CatalogEntry>> GetOwnRewards(Ref<WorldIapPack> pack) {
  // Cloned, since the removals below must not reach the list that GetRewards hands out.
  List<Ref<CatalogEntry>> rewards = IapPacks::GetRewards(pack).Clone();
  for (Ref<WorldIapPack> other : IapPacks::GetAll()) {
    // Variants of one offer share their local data and give the same things; without this line a
    // sale would strip its main pack of everything.
    if (other->_iapOfferLocalData == pack->_iapOfferLocalData) continue;
    for (Ref<CatalogEntry> shared : IapPacks::GetRewards(other)) rewards.Remove(shared);
  }
  return rewards;
}

TEST("As shipped, a pack holds what its tile counts, and a bundle costs less than its packs") {
  TestGame game;
  Native::PhoneSettings settings;
  settings.Change(Assets::Load<TextAsset>("phone/settings")->GetText());
  const auto priceOf = [&](Ref<WorldIapPack> pack) { return *settings.Packs[*pack->Id].Price; };

  for (Ref<WorldIapPack> pack : IapPacks::GetAll()) {
    INFO(pack->SuffixId);
    const Ref<IapOfferLocalData> offer = pack->_iapOfferLocalData;
    std::map<OfferContentType, int> held;
    double oneByOne = 0;
    // A single pack is treated as a list of one, so the same loop adds up prices and contents for
    // both kinds.
    for (Ref<WorldIapPack> inner : offer->IsBundle() ? offer->_bundlePacks : List<Ref<WorldIapPack>>{pack}) {
      oneByOne += priceOf(inner);
      const List<Ref<CatalogEntry>> own = GetOwnRewards(inner);
      for (Ref<CatalogEntry> reward : IapPacks::GetRewards(inner)) {
        // A place that another pack gives too isn't counted for this one. Other shared rewards
        // still count, as the tile names them.
        if (IapPacks::IsMap(reward) && !own.Contains(reward)) continue;
        // One entry can open several characters, so it adds its number of slots and not one.
        if (const auto slots = reward.As<CharacterSlotsCatalogEntry>())
          held[OfferContentType::Character] += slots->_numberOfCharacterSlots;
        else if (reward.As<CharacterOption>() || reward.As<FacePaintItemDefinition>() ||
                 reward.As<FashionDesignerCategoryItemDefinition>())
          ++held[OfferContentType::Outfit];
        else
          ++held[IapPacks::IsMap(reward) ? OfferContentType::Narrative : OfferContentType::Furniture];
      }
    }
    if (offer->IsBundle()) CHECK(priceOf(pack) < oneByOne);
    // The lookup creates a 0 for a type that no reward had, so a tile that promises such a type
    // fails. The check runs one way: a type that is held but not named on the tile goes unnoticed.
    for (const ContentInfo& info : offer->_contentInfos) CHECK(held[info._type] == info._amount);
  }
}

TEST("As shipped, what the server lets be sold opens something, and is not offered beside itself") {
  const std::string server = Assets::Load<TextAsset>("phone/server")->GetText();
  TestGame game;
  const Ref<IapConfig> config = ApplicationConfig::Instance()->_iapConfig;
  const auto isAvailable = [&](Ref<CatalogEntry> reward) {
    return game->GetInventoryManager()->GetItemStatus(reward->GetId()).IsAvailable;
  };

  for (Ref<WorldIapPack> pack : IapPacks::GetAll()) {
    const Ref<IapOfferLocalData> offer = pack->_iapOfferLocalData;
    // The closing quote is part of the search, so that an id which is merely the beginning of a
    // longer one isn't taken as named by the server. Sale and price variants are skipped, since
    // the main pack stands for the offer.
    if (pack->IsSubscription() || pack != offer->_mainPack || server.find(*pack->Id + '"') == server.npos) continue;
    INFO(pack->SuffixId);
    // A row for this pack replaces the default list as a whole and doesn't add to it.
    List<Text> related = config->_defaultRelatedIaps;
    for (const auto& row : config->_relatedIaps) {
      if (row->_iapSuffixId == pack->SuffixId) related = row->_relatedIapsSuffixIds;
    }
    CHECK(!related.Contains(pack->SuffixId));
    if (offer->IsBundle()) {
      // Whoever looks at a bundle is already looking at its packs, so none of them may be
      // suggested beside it. Its rewards are left to the rounds of the single packs.
      for (Ref<WorldIapPack> inner : offer->_bundlePacks) CHECK(!related.Contains(inner->SuffixId));
      continue;
    }

    const List<Ref<CatalogEntry>> rewards = GetOwnRewards(pack);
    CHECK(!rewards.IsEmpty());
    // The game is the same for all rounds, so earlier packs are already unlocked here. Things
    // shared with them would be available by now, which is why GetOwnRewards leaves them out.
    CHECK(std::ranges::none_of(rewards.Items(), isAvailable));
    game->GetGamePurchaseManager()->TryToUnlockRewardsForIapSuffix(pack->SuffixId, false);
    CHECK(std::ranges::all_of(rewards.Items(), isAvailable));
  }
}

TEST("As shipped, a gift is something that the creator has, and that no pack sells") {
  TestGame game;
  // Cloned, because the limited-time gifts are added to this list and must not end up in the
  // configuration.
  List<Ref<GiftDefinition>> gifts = ApplicationConfig::Instance()->GetDailyGiftsConfig()->GetGifts().Clone();
  for (const auto& gift : LimitedTimeGiftManager::GetGiftDefinitions()) gifts.Add(gift->GetGiftDefinition());
  for (Ref<GiftDefinition> gift : gifts) {
    INFO(gift->GetId());
    for (Ref<CatalogEntry> reward : gift->GetGiftRewards()) {
      CHECK(reward.As<CharacterOption>());
      for (Ref<WorldIapPack> pack : IapPacks::GetAll()) CHECK(!IapPacks::GetRewards(pack).Contains(reward));
    }
  }
}

}  // namespace Corvane::World::BuyingTest
