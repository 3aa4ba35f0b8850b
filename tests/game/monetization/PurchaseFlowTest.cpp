/*
 * Drives purchases and subscriptions from the store's messages to the rewards, with a virtual
 * clock and a simulated phone. The fixture builds the managers over shared preferences and
 * configuration, so calling Start again acts as a restart of the app. Tests send store answers,
 * receipts and expiry dates, move the clock, and then compare what the callbacks heard and what
 * the phone was told. The order of these steps is often the point of a test, as a receipt means
 * something else before a purchase than after it.
 */
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "game/monetization/subscriptions/SubscriptionManager.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/plugins/StorePlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise::PurchaseFlowTest {

using namespace Testing;

// A piece of JSON without outer braces, to be spliced into a configuration. Each new configuration
// must name the packs again, or the server would no longer list them.
constexpr const char* ListedPacks = R"("ext":{"sIts":[{"iId":"a.farm","id":"7"},{"iId":"a.gems"},{"iId":"a.club"}]})";

/// The framework alone, with a pack of each kind.
struct Store {
  // The phone must offer its purchase wrapper before Start makes the managers.
  Store() {
    Native::Phone::Get().Provide("getPurchaseManagerWrapper").DefineConstant("isStoreAvailable", true);
    Start();
  }

  /// Makes the managers anew, over what the preferences have kept.
  void Start() {
    const auto group = ReadAsset<IapPacksGroup>(R"({"is": "IapPacksGroup", "storeIapPrefix": "a", "iapPacks": [
      {"suffixId": "farm"}, {"suffixId": "gems", "isConsumable": true, "removeAds": false},
      {"suffixId": "club", "iapType": "Subscription"}]})");
    const Ref<IStorePlugin> plugin = NativePlatformContext::GetStorePlugin();
    const auto dates = MakeShared<SubscriptionRewardScheduler>(Stored, Configuration);
    // Purchases comes first, as the subscriptions are built on it. Heard isn't cleared here, so a
    // restart that activated a subscription a second time would show as another "+".
    Purchases = MakeShared<PurchaseManager<IapPack>>(plugin, Stored, Configuration, group);
    Subscriptions = MakeShared<SubscriptionManager<IapPack>>(dates, Purchases);
    Subscriptions->RegisterSubscriptionActivated([this](const Text& id) { Heard += "+" + *id; });
    Subscriptions->RegisterSubscriptionDeactivated([this](const Text& id) { Heard += "-" + *id; });
  }

  // Answers as the store does, naming all three packs; only the club carries a subscribed flag.
  // Doubled braces are literal ones for Format.
  static void Open(bool isSubscribed = false) {
    Receive("_OnStoreDataLoad", Format(R"([{{"id":"a.farm"}},{{"id":"a.gems"}},{{"id":"a.club","subscribed":{0}}}])",
                                       isSubscribed ? "true" : "false"));
  }

  // Every receipt has the same transaction id, so an old one and a new one look alike. Only a
  // StartBuying before it marks the purchase as new.
  static void Complete(const char* id) {
    Receive("_OnBuyComplete", Format(R"({{"id":"{0}","transactionId":"t"}})", id));
  }

  // Sends a whole configuration: the listed packs, the renewal state and the expiry in Unix
  // milliseconds.
  static void ReportExpiry(DateTime expiry, bool isRenewed = false) {
    ReceiveConfiguration(Format(R"({{{0},"uD":{{"pI":{{"sS":"AUTO_RENEWAL_{1}","sED":{2}}}}}}})", ListedPacks,
                                isRenewed ? "ON" : "OFF", expiry.ToUnixMilliseconds()));
  }

  // Zero days give just a resume, and a negative number sets the clock back.
  static void ResumeAfterDays(double days) {
    Clock::Sleep(days * 24 * 3600);
    LifecycleEventHandler::TriggerOnResumeActions();
  }

  // Looks only among the packs that are for sale, so it fails the test for a consumable that
  // nobody delivers or before the store has answered.
  void StartBuying(const char* id) {
    for (auto valid : Purchases->GetValidPurchasePacks()) {
      if (valid->IapPack->Id != id) continue;
      return Purchases->StartBuying(valid, {"shop"},
                                    [this](auto, PurchaseFinishStatus status) { Heard += ToString(status) + " "; });
    }
    FAIL(id);
  }

  // Empties the record, so each check sees only what came since the last one.
  std::string TakeHeard() { return std::exchange(Heard, ""); }

  Shared<BackendConfigurationManager> Configuration = MakeRemoteConfiguration(Format("{{{0}}}", ListedPacks));
  Shared<Preferences> Stored = MakeShared<Preferences>("store");
  Shared<PurchaseManager<IapPack>> Purchases;
  Shared<SubscriptionManager<IapPack>> Subscriptions;
  std::string Heard;
};

// An answer that names no pack counts like no answer: the next resume asks again.
TEST("The store is asked about every pack, again at each resume until it has named some") {
  Store store;
  CHECK(TakeTold("startLoading") ==
        "getPurchaseManagerWrapper.startLoadingStoreDataWithType("
        R"([{"id":"a.farm","t":1,"rA":true},{"id":"a.gems","t":0,"rA":false},{"id":"a.club","t":2,"rA":true}]))");
  store.ResumeAfterDays(0);
  CHECK(TakeTold("startLoading") != "");

  CHECK(store.Purchases->GetValidPurchasePacks().IsEmpty());
  Receive("_OnStoreDataLoad", "[]");
  store.ResumeAfterDays(0);
  CHECK(TakeTold("startLoading") != "");
  store.Open();
  store.ResumeAfterDays(0);
  CHECK(TakeTold("startLoading") == "");
  // Farm and club; the gems are missing because nobody has registered to deliver consumables.
  CHECK(store.Purchases->GetValidPurchasePacks().Count() == 2);
}

TEST("A purchase hears each answer of the store, and none after its last") {
  Store store;
  store.Open();
  PostedEvents events;
  // Joins the ids in this fixed order, whatever order they were posted in.
  const auto eventIds = [&] {
    std::string ids;
    const std::string lines = events.Take();
    for (const char* id : {"item-pending", "item-complete", "item-fail"}) ids += lines.find(id) != lines.npos ? id : "";
    return ids;
  };

  store.StartBuying("a.farm");
  CHECK(TakeTold("startBuying").find(R"("iId":"a.farm")") != std::string::npos);
  // The pending message is understood by its value; the key may be anything.
  Receive("_OnBuyPending", R"({"x":"a.farm"})");
  store.Complete("a.farm");
  // Comes after the final answer, so it must neither reach the callback nor post an event.
  Receive("_OnBuyFail", R"({"a.farm":"FAILURE"})");
  CHECK(store.TakeHeard() == "Pending Success ");
  CHECK(eventIds() == "item-pendingitem-complete");

  // A cancelled purchase has a status of its own, but posts the same event as a failed one.
  for (const auto& [errorId, status] : {std::pair("CANCELED", "Canceled "), std::pair("FAILURE", "Failed ")}) {
    store.StartBuying("a.farm");
    Receive("_OnBuyFail", Format(R"({{"a.farm":"{0}"}})", errorId));
    CHECK(store.TakeHeard() == status);
    CHECK(eventIds() == "item-fail");
  }
}

TEST("A purchase is confirmed once, and only after somebody has rewarded it") {
  Store store;
  store.Open();
  store.Complete("a.farm");
  // The same receipt again, before anybody could reward it, must not queue a second reward.
  store.Complete("a.farm");
  // Registering offers the waiting purchase at once; false means not rewarded, so it goes on
  // waiting.
  store.Purchases->RegisterNonConsumablePurchaseBought([](Ref<IapPack>) { return false; });
  CHECK(TakeTold("confirm") == "");

  int rewards = 0;
  store.Purchases->RegisterNonConsumablePurchaseBought([&](Ref<IapPack>) {
    // The nested call comes while the purchase is still being rewarded. It must not offer it
    // again, or the handler would recurse.
    store.Purchases->HandlePendingPurchaseQueue();  // as a screen does that the reward brings to the front
    return ++rewards > 0;
  });
  store.Purchases->HandlePendingPurchaseQueue();
  CHECK(rewards == 1);
  CHECK(TakeTold("confirm") == "getPurchaseManagerWrapper.confirmPurchaseProcessed(a.farm)");
}

// The refund message is the bare id, not JSON. It takes the purchase out of the queue, so the
// handler registered afterwards has nothing to accept.
TEST("A purchase that is refunded while it waits isn't rewarded any more") {
  Store store;
  store.Open();
  store.Complete("a.farm");
  Receive("_OnIapRefundReceived", "a.farm");
  store.Purchases->RegisterNonConsumablePurchaseBought([](Ref<IapPack>) { return true; });
  CHECK(TakeTold("confirm") == "");
}

TEST("A reward that fails keeps its purchase, and holds up no other") {
  Store store;
  store.Open();
  store.Complete("a.farm");
  // The error comes up during registration, since the waiting purchase is offered right there.
  store.Purchases->RegisterNonConsumablePurchaseBought([](Ref<IapPack>) -> bool { throw Error("No room"); });
  ExpectError("No room");
  // The buyer still hears "Success": the payment is done, whatever becomes of the reward.
  store.StartBuying("a.farm");
  store.Complete("a.farm");
  ExpectError("No room");
  CHECK(store.TakeHeard() == "Success ");
  CHECK(TakeTold("confirm") == "");

  // The kept purchase goes to the next handler that accepts it, and is confirmed once.
  store.Purchases->RegisterNonConsumablePurchaseBought([](Ref<IapPack>) { return true; });
  CHECK(TakeTold("confirm") == "getPurchaseManagerWrapper.confirmPurchaseProcessed(a.farm)");
}

TEST("A consumable is for sale only while somebody delivers it") {
  Store store;
  store.Open();
  store.Complete("a.gems");
  CHECK(TakeTold("confirm") == "");

  Text delivered;
  // Assigns the id and returns true if there is one, so that the delivery counts as done.
  store.Purchases->RegisterConsumablePurchaseBought([&](auto valid) { return !!(delivered = valid->IapPack->Id); });
  CHECK(delivered == "a.gems");
  CHECK(TakeTold("confirm") != "");
  // One more than the two of the first test, now that the gems have somebody to deliver them.
  CHECK(store.Purchases->GetValidPurchasePacks().Count() == 3);
}

TEST("Messages that can't be read, or name no pack, are reported and change nothing") {
  Store store;
  store.Open();
  store.Purchases->RegisterNonConsumablePurchaseBought([](Ref<IapPack>) { return true; });
  store.StartBuying("a.farm");
  PostedEvents events;

  for (const char* receiver : {"_OnBuyComplete", "_OnBuyFail", "_OnBuyPending"}) {
    // Cut off in the middle, so it can't be parsed, although the pack's id could be made out.
    Receive(receiver, R"({"id":"a.farm","price":)");
    ExpectError("JsonError");
    Receive(receiver, "null");
  }
  Receive("_OnBuyFail", R"({"a.farm":"BUSY"})");
  ExpectError("Unknown errorId: BUSY");
  store.Complete("a.zoo");
  CHECK(events.Take().find("Iap a.zoo has not been implemented yet?") != std::string::npos);

  // A purchase of the farm is open all the while, so a message taken for its answer would be heard
  // here.
  CHECK(store.Heard == "");
  CHECK(TakeTold("confirm") == "");
}

// The phone is three hours ahead of UTC, so the clock starts at 15:00 on the 8th, local time.
TEST("A subscription lasts through the local day of its expiry, and counts its days up to there") {
  Clock::UseVirtual(DateTime(2026, 3, 8, 12, 0, 0, DateTimeKind::Utc), 1.0 / 60, TimeSpan::FromHours(3));
  Store store;
  store.Open();
  store.Complete("a.club");
  store.Complete("a.club");
  CHECK(store.TakeHeard() == "+a.club");

  // 22:00 UTC on the 11th is 01:00 on the 12th here. Two resumes lead to the 12th at 15:00, past
  // the expiry but within its local day; the third leads to the 13th and ends it.
  store.ReportExpiry(DateTime(2026, 3, 11, 22, 0, 0));  // the 12th here
  store.Start();
  store.Open();
  store.ResumeAfterDays(2);
  store.ResumeAfterDays(2);
  CHECK(store.Subscriptions->IsSubscriptionActive());
  store.ResumeAfterDays(1);
  CHECK(store.TakeHeard() == "-a.club");

  std::string days;
  for (const auto& reward : store.Subscriptions->GetRewardsQueue()) days += std::to_string(reward.Days);
  // No days at the activation, then two and two up to the 12th. The step to the 13th adds none.
  CHECK(days == "022");
}

TEST("A subscription's date ends it only once it is known to stand") {
  // Each row names only what differs from a subscription that renews itself. A cancelled one ends
  // on its date. Otherwise a renewal may have moved the date, so it lasts until the server names
  // the old date again, and even then if the store reports it as subscribed.
  const struct {
    const char* Name;
    bool IsRenewed = true, IsNamedAgain = false, IsSubscribed = false, Lasts = false;
  } cases[] = {{.Name = "cancelled", .IsRenewed = false},
               {.Name = "nothing heard since", .Lasts = true},
               {.Name = "named again", .IsNamedAgain = true},
               {.Name = "the store knows better", .IsNamedAgain = true, .IsSubscribed = true, .Lasts = true}};
  for (const auto& row : cases) {
    SUBCASE(row.Name) {
      Store store;
      store.Open();
      store.Complete("a.club");
      const DateTime end = Clock::GetUtcNow().AddDays(1);
      store.ReportExpiry(end, row.IsRenewed);
      // Two days past the date, so only the row's own facts decide.
      store.ResumeAfterDays(3);
      store.Start();  // the configuration is the one that was kept
      store.Open(row.IsSubscribed);
      if (row.IsNamedAgain) store.ReportExpiry(end, row.IsRenewed);
      CHECK(store.Subscriptions->IsSubscriptionActive() == row.Lasts);
    }
  }
}

TEST("A subscription that has run out comes back with days that follow after all, but not after a refund") {
  Store store;
  store.Open();
  store.StartBuying("a.club");
  store.Complete("a.club");
  store.ReportExpiry(Clock::GetUtcNow().AddDays(-9));  // of an earlier one, heard too late to be forgotten
  const DateTime end = Clock::GetUtcNow().AddDays(9);
  // The newer date replaces the one nine days ago before any resume, so no "-" is heard. The "+"
  // comes before "Success": the subscription is active by the time the buyer hears.
  store.ReportExpiry(end, true);
  CHECK(store.TakeHeard() == "+a.clubSuccess ");

  store.ResumeAfterDays(30);  // a child sets the clock
  // At day 30 the end on day 9 is past, and the server naming it again makes it final.
  store.ReportExpiry(end, true);
  CHECK(store.TakeHeard() == "-a.club");
  // Nine days lie ahead once more, so the same subscription comes back without a new receipt.
  store.ResumeAfterDays(-30);
  CHECK(store.TakeHeard() == "+a.club");

  // Ended by hand, as after a refund: the same date, still nine days off, must not revive it.
  store.Subscriptions->DeactivateSubscription();
  store.ReportExpiry(end, true);
  store.ResumeAfterDays(0);
  CHECK(store.TakeHeard() == "-a.club");
}

TEST("A refund may be of a month that has passed: it ends the subscription when the store says so, and no sooner") {
  Store store;
  store.Open();
  store.Complete("a.club");
  // Discards the earlier requests, so that the next check sees only the one made by
  // AskAfterRefund.
  TakeTold("startLoading");
  store.Subscriptions->AskAfterRefund();
  CHECK(TakeTold("startLoading") != "");
  // A first "subscribed" isn't believed, so the store is asked once more; the second one settles
  // the question.
  store.Open(/*isSubscribed=*/true);  // may have been on its way since before the refund
  CHECK(TakeTold("startLoading") != "");
  store.Open(/*isSubscribed=*/true);
  store.Open();  // from another country, perhaps: nothing was asked
  CHECK(TakeTold("startLoading") == "");
  CHECK(store.Subscriptions->IsSubscriptionActive());

  store.Subscriptions->AskAfterRefund();
  store.Open(/*isSubscribed=*/true);
  // Here the second answer is "not subscribed", and since the question is still open, it ends the
  // subscription.
  store.Open();
  CHECK(!store.Subscriptions->IsSubscriptionActive());
  store.Complete("a.club");

  store.Subscriptions->AskAfterRefund();
  store.Start();  // before the answer
  // The open question outlives the restart. An answer without packs doesn't settle it, but the
  // next one, which names the club as not subscribed, does.
  Receive("_OnStoreDataLoad", "[]");
  CHECK(store.Subscriptions->IsSubscriptionActive());
  store.Open();
  CHECK(!store.Subscriptions->IsSubscriptionActive());
}

TEST("A subscription without a date never ends, and an unreadable record is none") {
  Store store;
  store.Open();
  store.Complete("a.club");
  // The Unix epoch, which is sent as 0, counts as having no date.
  store.ReportExpiry(DateTime::UnixEpoch());
  store.ResumeAfterDays(400);
  CHECK(store.Subscriptions->IsSubscriptionActive());

  // The record is read when the managers are made, so the damage must be in place before Start.
  store.Stored->Set(SubscriptionRewardScheduler::SubscriptionPreferencesKey, "{");
  store.Start();
  CHECK(!store.Subscriptions->IsSubscriptionActive());
  ExpectError("JsonError");
}

TEST("A subscription that is bought again outlives the old one's date, which the server may still name") {
  Store store;
  store.Open();
  const DateTime past = Clock::GetUtcNow().AddDays(-30);
  // The date is known before the receipt, and no purchase was started, so the receipt belongs to
  // the subscription that ran out.
  store.ReportExpiry(past);
  store.Complete("a.club");  // an old receipt
  CHECK(!store.Subscriptions->IsSubscriptionActive());

  store.StartBuying("a.club");
  // A cancelled attempt must leave no trace, or the old receipt after it would pass for a new
  // purchase.
  Receive("_OnBuyFail", R"({"a.club":"CANCELED"})");
  store.Complete("a.club");  // that receipt again
  CHECK(!store.Subscriptions->IsSubscriptionActive());

  store.StartBuying("a.club");
  SUBCASE("and paid at once") { store.Complete("a.club"); }
  SUBCASE("and paid the next day") {
    Receive("_OnBuyPending", R"({"id":"a.club"})");
    // The purchase is still open over this restart, so its receipt the next day counts as new.
    store.Start();
    store.Open();
    store.Complete("a.club");
  }
  CHECK(store.Subscriptions->IsSubscriptionActive());
  store.Start();
  store.Open();
  // The server still names the old subscription's date, which must not end the new one, even after
  // a restart and a resume.
  store.ReportExpiry(past);
  store.ResumeAfterDays(1);
  CHECK(store.Subscriptions->IsSubscriptionActive());

  // A later date than the old one does belong to the new subscription, and ends it a day later.
  store.ReportExpiry(Clock::GetUtcNow());
  store.ResumeAfterDays(1);
  CHECK(!store.Subscriptions->IsSubscriptionActive());
}

TEST("A subscription that was bought while the clock was a year ahead ends like any other") {
  Store store;
  store.Open();
  const DateTime end = Clock::GetUtcNow().AddDays(30);
  store.ResumeAfterDays(365);
  store.StartBuying("a.club");
  store.Complete("a.club");
  // At this point the date lies 335 days before the purchase, so it looks like one of an earlier
  // subscription. Once the clock is right again, the same date is 30 days ahead and must be taken
  // as the new one's, so that day 32 ends it.
  store.ReportExpiry(end);
  store.ResumeAfterDays(-365);
  store.ReportExpiry(end);
  CHECK(store.Subscriptions->IsSubscriptionActive());
  store.ResumeAfterDays(32);
  CHECK(!store.Subscriptions->IsSubscriptionActive());
}

}  // namespace Corvane::Enterprise::PurchaseFlowTest
