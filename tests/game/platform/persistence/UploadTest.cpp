/*
 * Checks the upload of the user's state against a local server: what is sent and in which order,
 * how the server's verdict blocks or frees later uploads, and how an adjustment in the answer
 * reaches the game. Each state is a short text such as "4", so the joined request bodies show at
 * once which ones arrived. The server's answer has to be set before the send that it should meet.
 * A new sender over the same preferences acts as the next run.
 */
#include "engine/core/Format.h"
#include "game/data/saved/WorldUserEntity.h"
#include "game/platform/backend/BackendSettings.h"
#include "game/platform/persistence/BackendStateManager.h"
#include "game/platform/preferences/Preferences.h"
#include "game/platform/util/CryptoUtils.h"
#include "game/platform/util/TimeUtils.h"
#include "tests/support/LocalServer.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise::UploadTest {

using namespace Testing;

// A null Id means that the player isn't known yet. Setting it tells nobody, so the test has to
// raise OnPlayerIdUpdate itself.
struct Account : IPlayerIdProvider {
  Text Id;

  Text GetUniquePlayerId() const override { return Id; }
  bool IsPlayerIdResolved() const override { return !Id.IsNull(); }
};

// The phone's constants lead the sender to this server, so a Backend must exist before StartSender
// is called. It accepts uploads until a test judges otherwise.
struct Backend : LocalServer {
  Backend() {
    const auto activity = Native::Phone::Get().GetActivity();
    activity->DefineConstant("getServerBaseUrl", Text(GetUrl("/rest")));
    activity->DefineConstant("getCommonQueryParamsString", "v=1");
    activity->DefineConstant("getUid", "device");
    Judge(200);
  }

  // Without an account the sender doesn't wait for a player's id and sends straight away.
  Shared<BackendStateManager<World::WorldUserEntity>> StartSender(Shared<Account> account = nullptr) const {
    const auto settings = MakeShared<BackendSettings>(BackendSettings{"magic", "/state"});
    return MakeShared<BackendStateManager<World::WorldUserEntity>>(settings, MakeRemoteConfiguration("{}"), account,
                                                                   MakeShared<Preferences>("game"));
  }

  // The code travels inside the JSON body and is separate from the HTTP status. A test that wants
  // a failed status calls Serve directly.
  void Judge(int code, Shared<World::WorldUserEntity> own = nullptr, Shared<Adjustment> adjustment = nullptr) {
    Serve("/rest/state", {ToJson(BackendUserEntity<World::WorldUserEntity>{own, code, adjustment})});
  }

  /// All so far, when nothing is on its way any more.
  std::string GetBodies() const {
    // The uploads need these steps to arrive before they are read. Requests are never cleared
    // here, so the text grows over a test.
    Step(20);
    std::string bodies;
    for (const Request& request : GetRequests()) bodies += request.Body;
    return bodies;
  }
};

TEST("The state goes out signed when the player is known, and of those that wait only the newest") {
  Backend backend;
  const auto account = MakeShared<Account>();
  const auto sender = backend.StartSender(account);
  // With no id yet both states wait, and "1" takes the place of "0". After the id is known "1" is
  // on its way while "2" and "3" wait, and again the newer one stays: "13".
  sender->SendUserToBackend("0", SendingMode::Normal);
  sender->SendUserToBackend("1", SendingMode::ForcingOverwriteAsNewWithRemote);
  CHECK(backend.GetBodies() == "");

  account->Id = "a&b";
  // Taken right before the event that sends, because the URL and its signature must carry this
  // very time.
  const int64_t time = TimeUtils::GetCurrentTimeMillis();
  account->OnPlayerIdUpdate.Raise();
  sender->SendUserToBackend("2", SendingMode::Normal);
  sender->SendUserToBackend("3", SendingMode::Normal);
  CHECK(backend.GetBodies() == "13");
  // The signature is the SHA-1 of uid, time and "magic" joined together. The ampersand in the
  // player's id is escaped as %26, as it would otherwise start a new parameter.
  CHECK(backend.GetRequests()[0].Target == Format("/rest/state?v=1&s={0}&t={1}&rId=a%26b&fOM=MASTER",
                                                  CryptoUtils::Sha1(Format("device{0}magic", time)), time));
  CHECK_THROWS_AS(sender->PrepareUrl(static_cast<SendingMode>(6), "", ""), OutOfRangeError);
}

TEST("A failed upload doesn't block the next; a rejected one does, until an upload is forced") {
  Backend backend;
  const auto sender = backend.StartSender();
  const auto send = [&](const char* state, SendingMode mode = SendingMode::Normal) {
    sender->SendUserToBackend(state, mode);
    return backend.GetBodies();
  };
  // Three ways to fail: an HTTP error, a body that isn't JSON, and a code of 503 in a readable
  // body. After each the next state still goes out.
  backend.Serve("/rest/state", {"", 500});
  send("1");
  backend.Serve("/rest/state", {"<html>"});
  send("2");
  backend.Judge(503);
  send("3");

  const auto own = MakeShared<World::WorldUserEntity>();
  own->RestoreId = "tablet";
  backend.Judge(409, own);
  send("4");
  // "4" was sent and rejected, so "5" is held back even as Adjusted. The record that came with the
  // rejection is now the restored one.
  CHECK(send("5", SendingMode::Adjusted) == "1234");
  CHECK(sender->GetRestoredUserEntity()->RestoreId == "tablet");
  CHECK(sender->IsFromRemoteDevice());

  backend.Judge(200);
  // The forced state passes the block, and its acceptance lifts it for "7". The missing 5 shows
  // that a held state isn't sent later.
  send("6", SendingMode::ForcingOverwriteAsNew);
  CHECK(send("7") == "123467");
}

TEST("An adjustment waits until the application takes it, and is granted once over all runs") {
  Backend backend;
  const auto coins = MakeShared<BackendRewardPack>(BackendRewardPack{"ITEM", "coins", 5});
  backend.Judge(200, nullptr, MakeShared<Adjustment>(Adjustment{"sorry", {coins}}));
  // This sender has no ApplyAdjustments, so the adjustment has to outlast it in the preferences.
  backend.StartSender()->SendUserToBackend("{}", SendingMode::Normal);
  backend.GetBodies();

  int granted = 0;
  PostedEvents posted;
  // The server repeats the adjustment in each answer, yet the total stays at 5 after the second
  // run and the reward event is posted in the first run alone.
  for (int run = 0; run < 2; ++run) {
    const auto sender = backend.StartSender();
    sender->ApplyAdjustments = [&](const auto& packs) { granted += packs.First()->Amount; };
    sender->SendUserToBackend("{}", SendingMode::Normal);
    backend.GetBodies();
    CHECK(granted == 5);
    const std::string events = posted.Take();
    CHECK(events.find("adjust-failed") != std::string::npos);
    CHECK((events.find("rewards-adjust") != std::string::npos) == (run == 0));
  }
}

}  // namespace Corvane::Enterprise::UploadTest
