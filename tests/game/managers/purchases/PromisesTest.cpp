/*
 * Plays one script of store and server messages from eight different starting points, and after
 * each message compares which places the player has and which screens of thanks have opened. A
 * Family lives through the whole script, so what one answer grants or takes away is the starting
 * state for the next. Each round sets up its moment, receives the answer, goes back to the map and
 * only then looks. The listener gathers screen names in _read until TakeRead empties it.
 */
#include "engine/core/Clock.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "tests/game/screens/locks/Resort.h"
#include "tests/support/RemoteConfiguration.h"

namespace PromisesTest {

using namespace Testing;

constexpr double Day = 24 * 3600;

/// A player with a phone whose store and server say what a test wants, whenever it wants.
struct Family : Resort {
  Family() {
    Current::UserData()->DidStartBuyingAtLeastOnce = true;
    ListenToDialogs();
  }

  // Listens to the machine that is running now, so it has to be called again after Restart, as the
  // moment "at the start" does.
  void ListenToDialogs() {
    _entered = GetMachine()->OnAfterStateEnter.Add([this](auto, Shared<SceneStateMachine::State> state) {
      for (const char* thanks : {"IapPurchaseConfirmState", "SubscriptionActivatedState"}) {
        if (state->GetName() == thanks) _read += std::string(_read.empty() ? "" : " ") + thanks;
      }
    });
  }

  /// The server names the last paid day of the club, so many days from now.
  void NameEnd(double days, bool isRenewed) {
    // Begins with the configuration kept at construction, so a second call replaces the earlier
    // end date instead of adding another "uD" section.
    std::string document = _configuration;
    // The section goes right behind the first brace and ends with a comma, so the document must
    // have at least one member to follow it.
    document.insert(document.find('{') + 1,
                    Format(R"("uD": {{"pI": {{"sS": "AUTO_RENEWAL_{0}", "sED": {1}}}}},)", isRenewed ? "ON" : "OFF",
                           Clock::GetUtcNow().AddDays(days).ToUnixMilliseconds()));
    Phone.Configuration = document;
    ReceiveConfiguration(document);
  }

  /// Back to the map from wherever the player is, past all that opens on the way.
  void GoToMap() {
    if (GetFrontName() == "StartupState") ShowFirstScreen();
    Settle();
    // Only the map ends this loop, so whatever a moment or an answer opens must give way to
    // presses of back.
    while (GetFrontName() != "WorldMapState") {
      PressBack();
      Settle();
    }
  }

  // Gives an empty string for neither place, the plain name for one, and "DreamCastle and more"
  // for both, which tells the club's grant from the single purchase.
  std::string Has() const {
    std::string places;
    for (const char* place : {"DreamCastle", "SnowValley"}) {
      const Text id = Format("Scene-{0}-Background", place);
      if ((*this)->GetInventoryManager()->GetItemStatus(id).IsAvailable) places += places.empty() ? place : " and more";
    }
    return places;
  }
  std::string TakeRead() { return std::exchange(_read, ""); }

 private:
  // Copied before the constructor's body runs, and so before NameEnd can change the phone's
  // document.
  const std::string _configuration = *Phone.Configuration;
  std::string _read;
  Connection _entered;
};

TEST("what was paid for is there, and what has ended is gone, once, wherever the player is when the phone says so") {
  const struct {
    const char* Name;
    std::function<void(Family&)> Begin;
  } moments[] = {
      {"on the map", [](Family&) {}},
      {"in the shop", [](Family& family) { family.Show(SceneSM::Dialog::IapShopState); }},
      {"over a dialog", [](Family& family) { family.Show(SceneSM::Dialog::SettingsState); }},
      {"in a place", [](Family& family) { family.Enter(Town::Salon); }},
      {"in a locked place", [](Family& family) { family.Enter(Resort::Valley); }},
      {"in the creator",
       [](Family& family) {
         family.Show(SceneSM::Dialog2::CharacterCustomizationState,
                     MakeShared<CharacterCustomizationStateData>(nullptr, "New", true));
       }},
      {"in the builder",
       [](Family& family) {
         family->GetFtueManager()->FinishBuilderTutorial();
         family.Enter("Scene-OwnHouse-Background");
         family.GetLocation()->OpenBuilder();
         family.Settle();
       }},
      {"at the start",
       [](Family& family) {
         // The answer is then said before GoToMap shows the first screen.
         family.Restart();
         family.ListenToDialogs();
         family.LetStoreAnswer();
       }},
  };

  const std::string thanks = "IapPurchaseConfirmState", welcome = "SubscriptionActivatedState";
  const std::string castle = "DreamCastle", all = "DreamCastle and more";
  const auto refund = [](const char* suffix) { Receive("_OnIapRefundReceived", *IapPacks::FindBySuffix(suffix)->Id); };
  // Has and Reads are empty where they are left out: no place, no thanks. The days add up over the
  // rows. The club is first named to end on day 30, and on day 32 it still holds because it
  // renews. The next end is day 60, then marked as cancelled, and 30 days later, on day 62, the
  // club is gone. A new month brings it back with a second welcome, but after the refund the same
  // message gives nothing.
  const struct {
    const char* Says;
    std::function<void(Family&)> Say;
    std::string Has, Reads;
  } answers[] = {
      {"a payment is pending",
       [](Family&) { Receive("_OnBuyPending", R"({"id":"com.corvane.klwworld.dream_castle"})"); }},
      {"it is paid", [](Family& family) { family.CompletePurchase("dream_castle"); }, castle, thanks},
      {"the same again", [](Family& family) { family.CompletePurchase("dream_castle"); }, castle},
      {"nothing", [](Family&) { Receive("_OnStoreDataLoad", "[]"); }, castle},
      {"its prices again", [](Family& family) { family.LetStoreAnswer(); }, castle},
      {"a refund", [&](Family&) { refund("dream_castle"); }},
      {"the club is paid", [](Family& family) { family.CompletePurchase("club"); }, all, welcome},
      {"until when", [](Family& family) { family.NameEnd(30, true); }, all},
      {"nothing at the end of the month", [](Family& family) { family.Pause(32 * Day); }, all},
      {"that it is renewed", [](Family& family) { family.NameEnd(28, true); }, all},
      {"that it is cancelled", [](Family& family) { family.NameEnd(28, false); }, all},
      {"nothing when that has come", [](Family& family) { family.Pause(30 * Day); }},
      {"that a month follows after all", [](Family& family) { family.NameEnd(30, true); }, all, welcome},
      {"a refund of the club",
       [&](Family& family) {
         refund("club");
         family.LetStoreAnswer();
       }},
      {"the month that was refunded", [](Family& family) { family.NameEnd(30, true); }},
  };

  for (const auto& moment : moments) {
    SUBCASE(moment.Name) {
      Family family;
      for (const auto& answer : answers) {
        CAPTURE(answer.Says);
        // The last round ended on the map, so the moment is set up again before each answer.
        moment.Begin(family);
        answer.Say(family);
        // Screens that open on the way back count too, so both checks come after the walk.
        family.GoToMap();
        CHECK(family.Has() == answer.Has);
        CHECK(family.TakeRead() == answer.Reads);
      }
    }
  }
}

}  // namespace PromisesTest
