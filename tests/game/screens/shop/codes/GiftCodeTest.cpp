/*
 * Runs the gift code dialog against a local server and checks what the screen shows, which events
 * are posted and what the inventory holds afterwards. Counter points the game at the server,
 * applies a configuration and opens the dialog. A test then sets an answer, sends a code and calls
 * Look, which lets the game run on before it names what is in front. Codes that the game knows
 * itself, such as HELLO, are settled without a request.
 */
#include "engine/core/Background.h"
#include "engine/input/Input.h"
#include "engine/ui/controls/InputField.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/monetization/coupons/CouponManager.h"
#include "game/monetization/subscriptions/SubscriptionManager.h"
#include "tests/support/LocalServer.h"
#include "tests/support/TestOffers.h"

namespace GiftCodeTest {

using namespace Testing;

// This is a base and not a member of Counter because bases are constructed in the order in which
// they are listed: the server has to exist before TestGame, whose Prepare step asks it for its
// address. It also outlives the game when both are destroyed.
struct Backend {
  LocalServer Server;
};

/// The shipped game, which may redeem one code of the backend.
struct Counter : Backend, TestGame {
  Counter()
      : TestGame({.Configuration = R"({"cq":{},"ext":{"cUL":1,"rCE":true}})", .Prepare = [this](Native::Phone& phone) {
                    phone.GetActivity()->DefineConstant("getServerBaseUrl", Text(Server.GetUrl("/api")));
                  }}) {
    (*this)->GetGameBackendConfigurationManager()->TryToApplyFreshBackendConfiguration();
    // Comes after the configuration has been applied, so that the dialog starts with it in force.
    Open();
  }

  void Open() { Show(SceneSM::Dialog4::GiftCodeInputState); }
  static Ref<InputField> GetField() { return Scene::Find("CodeField")->RequireComponent<InputField>(); }

  // Takes the inside of the reward array, so several rewards are joined by commas and an empty
  // string makes an empty array. A test that never calls this has a backend that doesn't know the
  // code.
  void Answer(const std::string& rewards, LocalServer::Fault fault = LocalServer::Fault::None) {
    Server.Serve("/api/rest/coupons/v2/users/",
                 {.Body = R"({"responseCode":200,"pRs":[)" + rewards + "]}", .Flaw = fault});
  }
  // Replaces whatever the field holds, including the code that is offered there at first. Tests
  // that are about typing use InputFeed instead.
  void Send(const Text& code) {
    GetField()->SetText(code);
    Tap("Redeem");
  }
  /// The state in front, and the alert or picture that it shows.
  std::string Look() {
    // Looking moves the game on, so a passing part such as "Waiting" has to be checked with
    // Scene::Find before this is called.
    Step(10);
    Settle();
    std::string seen = GetFrontName();
    // Every part that is found is added, so comparing the whole string also proves that the others
    // are absent.
    for (const char* part : {"InvalidCode", "ContentOwned", "NewerVersion", "CodeError", "Waiting", "GivenPack",
                             "GivenPresent", "GivenGift"}) {
      if (Scene::Find(part)) seen += std::string(" ") + part;
    }
    return seen;
  }
  bool Has(const Text& item) const { return (*this)->GetInventoryManager()->GetItemStatus(item).IsAvailable; }
  bool IsCodeUsedUp() const { return !(*this)->GetCouponManager()->CanRedeemCoupons(); }

  PostedEvents Events;
};

// Both rewards can be checked by the same item, since the pack makes CompanionMagicWand available
// too.
constexpr const char* Pack = R"({"t":"IAP","v":"dress_up"})";
constexpr const char* Wand = R"({"t":"ITEM","v":"CompanionMagicWand"})";

TEST("every answer to a gift code has its own outcome on the screen and in the events") {
  struct Case {
    std::optional<std::string> Rewards;  // absent: the backend doesn't know the code
    const char* Seen;
    const char* Event;
    // Also tells whether the code counts against the limit: an answer that grants nothing leaves
    // it untouched.
    bool GivesWand = false;
  };
  // One usable reward is enough: coins, which can't be granted here, don't spoil the wand beside
  // them. Without a usable one, something already owned is reported before something unknown, and
  // an empty list is an error of its own. A pack may be named by its suffix or by its full store
  // identifier.
  const Case cases[] = {
      {std::nullopt, "GiftCodeInputState InvalidCode", "redeem ABC1 invalid Gift code does not exist\n"},
      {R"({"t":"ITEM","v":"Ball"},{"t":"IAP","v":"unknown"})", "GiftCodeInputState ContentOwned",
       "redeem ABC1 invalid Content already owned\n"},
      {R"({"t":"ITEM","v":"unknown"},{"t":"IAP","v":"unknown"},{"t":"COINS","v":"gold"})",
       "GiftCodeInputState NewerVersion", "redeem ABC1 unavailable Gift codes currently unavailable\n"},
      {Wand, "GiftCodeClaimedState GivenPresent", "redeem ABC1 valid\n", true},
      {Pack, "GiftCodeClaimedState GivenPack", "redeem ABC1 valid\n", true},
      {R"({"t":"IAP","v":"com.corvane.klwworld.dress_up"})", "GiftCodeClaimedState GivenPack", "redeem ABC1 valid\n",
       true},
      {R"({"t":"COINS","v":"gold"},)" + std::string(Wand), "GiftCodeClaimedState GivenPresent", "redeem ABC1 valid\n",
       true},
      {"", "GiftCodeInputState CodeError", "redeem ABC1 unavailable Gift codes currently unavailable\n"}};
  for (const Case& row : cases) {
    // The answers serve as names, which have to differ for doctest to run each as a subcase. Every
    // run has a new game, as one success would use up the limit for the next row.
    SUBCASE(row.Rewards.value_or("unknown code").c_str()) {
      Counter counter;
      if (row.Rewards) counter.Answer(*row.Rewards);
      // The spaces and the small letters are deliberate: the request below must hold "ABC1".
      counter.Send(" abc1 ");
      CHECK(counter.Look() == row.Seen);
      CHECK(TestOffers::Summarize(counter.Events.Take(), "gift-code") == row.Event);
      CHECK(counter.Server.GetRequests().at(0).Body == R"({"id":"ABC1"})");
      CHECK(counter.IsCodeUsedUp() == row.GivesWand);
      // What was granted has to be saved, not just held in memory.
      counter.KillAndRestart();
      CHECK(counter.Has("CompanionMagicWand") == row.GivesWand);
    }
  }
}

TEST("nothing is sent for an empty code, without a network, or beyond the limit") {
  Counter counter;
  counter.Send("");
  CHECK(counter.Look() == "GiftCodeInputState InvalidCode");
  counter.GetField()->BeginEditing();
  // Typing takes the complaint away, so the state stands alone in the next look.
  InputFeed::TypeText("x");
  CHECK(counter.Look() == "GiftCodeInputState");

  counter.SetIsOnline(false);
  // Gives the game time to notice the change of network before the code is sent.
  Wait(1.1);
  counter.Send("abc");
  CHECK(counter.Look() == "NoInternetState");
  // The empty code may have left events of its own in front, so only the end is compared.
  CHECK(TestOffers::Summarize(counter.Events.Take(), "gift-code").ends_with("redeem ABC unavailable No internet\n"));
  CHECK(counter.Server.GetRequests().empty());

  counter.SetIsOnline(true);
  Wait(1.1);
  counter.Answer(Wand);
  // Both rounds have the same answer waiting. The first uses up the limit, so the second is
  // refused before a request is made, which is why the count below stays at 1.
  for (const char* seen : {"GiftCodeClaimedState GivenPresent", "GiftCodeInputState CodeError"}) {
    counter.Open();
    counter.Send("abc");
    CHECK(counter.Look() == seen);
  }
  CHECK(counter.Server.GetRequests().size() == 1);
}

TEST("the field holds the first code that is unclaimed; Enter claims it, once") {
  Counter counter;
  CHECK(counter.GetField()->GetText() == "HELLO");
  CHECK(!counter.Has("CompanionTeddy"));
  // The key stays down during the frames of Look, so holding it must not count as a second press.
  InputFeed::PressKey(Key::Enter);
  CHECK(counter.Look() == "GiftCodeClaimedState GivenGift");
  InputFeed::ReleaseKey(Key::Enter);
  CHECK(counter.Has("CompanionTeddy"));

  counter.Open();
  CHECK(counter.GetField()->GetText() == "SNOWFLAKE");
  const Vector3 rest = counter.GetField()->GetTransform()->GetPosition();
  // Matches HELLO in spite of its small letters. That one has been claimed above, so the field
  // shakes and nothing is sent.
  counter.Send("hello");
  Wait(0.05);
  CHECK(counter.GetField()->GetTransform()->GetPosition().x > rest.x + 0.1f);
  counter.Tap("Redeem");  // no second shake from the middle of the first
  Wait(1);
  // A second shake that took the shifted place for its start would leave the field beside where it
  // was.
  CHECK(counter.GetField()->GetTransform()->GetPosition().x == doctest::Approx(rest.x));
  CHECK(counter.Look() == "GiftCodeInputState ContentOwned");
  CHECK(counter.Server.GetRequests().empty());
}

TEST("a typed code, but no space, takes the place of the one that is there, and of one that was refused") {
  Counter counter;
  // The first round types over the code that was offered, the second over "abc", which has just
  // been refused.
  for (const char* code : {"abc", "xyz"}) {
    InputFeed::TypeText(code);
    Step();
    CHECK(counter.GetField()->GetText() == code);
    InputFeed::PressKey(Key::Enter);
    Step();
    // Released before the next round, which needs a new press.
    InputFeed::ReleaseKey(Key::Enter);
    CHECK(counter.Look() == "GiftCodeInputState InvalidCode");
  }

  counter.Open();
  InputFeed::TypeText(" ");
  Step();
  // The space is added to the offered code instead of replacing it.
  CHECK(counter.GetField()->GetText() == "HELLO ");
}

TEST("while a code is on its way the dialog says so and can be closed; what comes later is granted and shown") {
  Counter counter;
  counter.Answer(std::string(R"({"t":"ITEM","v":"CompanionTeddy"},)") + Pack);
  // Kept because the dialog is no longer in front once it has been closed, while its actions are
  // still called on it.
  const Ref<BaseState> dialog = counter.GetFront();
  counter.GetField()->SetText("abc");
  // Called directly, as the button is gone after the first press and couldn't be tapped again. The
  // second call must not send a second request.
  for (int press = 0; press < 2; ++press) StateAction("GiftCodeInputState", "OnRedeemPressed").Invoke(dialog, nullptr);
  CHECK(Scene::Find("Waiting"));
  CHECK(!Scene::Find("Redeem"));

  StateAction("GiftCodeInputState", "Exit").Invoke(dialog, nullptr);
  // The item comes first in the answer, yet the pack is what is shown; both are granted.
  CHECK(counter.Look() == "GiftCodeClaimedState GivenPack");
  CHECK(counter.Server.GetRequests().size() == 1);
  CHECK(counter.Has("CompanionTeddy"));
  CHECK(counter.Has("CompanionMagicWand"));
  CHECK(counter.IsCodeUsedUp());
  CHECK(TestOffers::Summarize(counter.Events.Take(), "gift-code") == "redeem ABC valid\n");
}

TEST("a code that is entered again while it is on its way is sent once, and the dialog that is open hears of it") {
  Counter counter;
  counter.Answer(Pack);
  // Holds the answer back until Release, so that the first dialog can close and a second one can
  // send the same code while the first request is still open.
  Background::Hold();
  counter.Send("abc");
  StateAction("GiftCodeInputState", "Exit").Invoke(counter.GetFront(), nullptr);
  counter.Settle();
  counter.Open();
  counter.Send("abc");
  Background::Release();
  CHECK(counter.Look() == "GiftCodeClaimedState GivenPack");
  CHECK(counter.Server.GetRequests().size() == 1);
}

TEST("what the club lends when a code for it comes is the family's own, also when the club has ended") {
  Counter counter;
  counter.Answer(std::string(R"({"t":"ITEM","v":"SnowCoat"},)") + Pack);
  // The club has to become active between the sending and the answer, so that the rewards are
  // already available as a loan when they arrive.
  Background::Hold();
  counter.Send("abc");
  counter.CompletePurchase("club");
  Background::Release();
  counter.Look();
  // The code was accepted, and not refused as content that the family already owns.
  CHECK(counter.IsCodeUsedUp());

  // Takes the loan away, so what remains below was granted by the code itself.
  counter->GetSubscriptionManager()->DeactivateSubscription();
  CHECK(counter.Has("CompanionMagicWand"));
  CHECK(counter.Has("SnowCoat"));
}

}  // namespace GiftCodeTest
