/*
 * Plays a game's shopping in the desktop's store over several runs that share one persistent
 * folder. Each Shopper starts a run with its own settings, gathers in Heard what the store tells
 * the game, and buys one pack at a time. A purchase that was not confirmed, or a refund that was
 * not heard, must turn up in the next run's Heard, so the tests build one Shopper after another.
 */
#include <regex>
#include <set>

#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "engine/json/JsonValue.h"
#include "game/platform/plugins/AdPlugin.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/plugins/StorePlugin.h"
#include "game/platform/preferences/Preferences.h"
#include "tests/native/desktop/DesktopStage.h"

namespace Native {

using namespace Testing;
using namespace Corvane::Enterprise;

namespace {

/// A run of a game that sells a farm, which removes the ads, and coins, which are used up.
struct Shopper {
  DesktopPhone& Desktop;
  Ref<IStorePlugin> Store;
  std::string Heard;
  std::string StoreData;
  std::vector<std::string> Transactions;

  explicit Shopper(std::string_view settings) : Desktop(RestartOnDesktop(settings)) {
    StartPlugins();
    Store = NativePlatformContext::GetStorePlugin();
    Store->OnStoreDataLoad.Add([this](const Text& json) { StoreData = *json; }).Keep();
    Store->OnBuyPending.Add([this](const Text& json) { Heard += "pending " + *json; }).Keep();
    Store->OnBuyFail.Add([this](const Text& json) { Heard += "failed " + *json; }).Keep();
    Store->OnIapRefundReceived.Add([this](const Text& id) { Heard += "refunded " + *id; }).Keep();
    Store->OnBuyComplete
        .Add([this](const Text& json) {
          Heard += "bought " + JsonValue::Parse(*json).At("id").AsString();
          Transactions.push_back(JsonValue::Parse(*json).At("transactionId").AsString());
        })
        .Keep();
    Store->StartLoadingStoreData(
        R"([{"id":"farm","t":1,"rA":true},{"id":"coins","t":0,"rA":false},{"id":"club","t":2,"rA":false}])");
    // The answers come with this frame, among them what an earlier run left open, so Heard can be
    // filled before anything is bought.
    Step();
  }

  std::string Buy(const char* id) {
    Heard.clear();
    Store->StartBuying(id, "", "{}");
    // The answer must not come from within StartBuying; it arrives with the step.
    CHECK(Heard == "");
    Step();
    return Heard;
  }
};

}  // namespace

TEST("The store lists the game's packs with the prices of the settings") {
  const char* settings =
      R"({"price":2,"priceFormat":"{0:F2} kr","purchase":"Succeed","packs":{"coins":{"isListed":false},"club":{"price":5,"introductoryPrice":0.5}}})";
  {
    Shopper first(settings);
    CHECK(first.Buy("coins") == R"(failed {"coins":"FAILURE"})");
    CHECK(first.Buy("club") == "bought club");
  }
  // The farm takes the general price 2 and the club its own 5, while the unlisted coins are
  // missing. The club is subscribed although its purchase was never confirmed.
  CHECK(
      Shopper(settings).StoreData ==
      R"([{"id":"farm","formattedPrice":"2.00 kr","subscribed":false,"price":2},{"id":"club","formattedPrice":"5.00 kr",)"
      R"("subscribed":true,"price":5,"formattedIntroductoryPrice":"0.50 kr","introductoryPrice":0.5}])");
}

TEST("A purchase ends as the settings say, and what is open comes back at the next start") {
  struct Case {
    const char* First;
    const char* AtOnce;
    const char* Second;
    const char* AfterRestart;
  };
  // In the first row the farm is paid for but never confirmed, so the second run delivers it
  // again, and "Fail" leaves the paid order alone. A pending purchase is settled by the settings
  // of the second run: "Ask" ends it as bought, "Fail" as failed, and "Pending" leaves it open.
  const Case cases[] = {
      {"Succeed", "bought farm", "Fail", "bought farm"},
      {"Cancel", R"(failed {"farm":"CANCELED"})", "Succeed", ""},
      {"Fail", R"(failed {"farm":"FAILURE"})", "Succeed", ""},
      {"AfterRestart", "", "Ask", "bought farm"},
      {"Pending", R"(pending {"id":"farm"})", "Pending", R"(pending {"id":"farm"})"},
      {"Pending", R"(pending {"id":"farm"})", "Ask", "bought farm"},
      {"Pending", R"(pending {"id":"farm"})", "Fail", R"(failed {"farm":"FAILURE"})"},
  };
  auto settings = [](std::string outcome) { return R"({"purchase":")" + outcome + "\"}"; };
  for (const Case& row : cases) {
    CAPTURE(settings(row.First) + settings(row.Second));
    // The run must end before the folder goes, or its last writes would land in the folder of the
    // next row.
    Frame::Reset();
    std::filesystem::remove_all(DesktopPhone::GetFolder());
    CHECK(Shopper(settings(row.First)).Buy("farm") == row.AtOnce);
    CHECK(Shopper(settings(row.Second)).Heard == row.AfterRestart);
  }
}

TEST("A confirmed pack is not sent or sold again, unless it is used up; a refund takes all back") {
  {
    Shopper shopper(R"({"purchase":"Succeed"})");
    CHECK_FALSE(shopper.Store->IsPaidUser());
    CHECK(NativePlatformContext::GetAdPlugin()->GetAdsEnabled());
    // Both farms give the same transaction, since a confirmed farm stays owned. Confirmed coins
    // are used up, so buying them again makes a new transaction.
    for (const char* id : {"farm", "farm", "coins", "coins"}) {
      shopper.Buy(id);
      shopper.Store->ConfirmPurchaseProcessed(id, "");
    }
    REQUIRE(shopper.Transactions.size() == 4);
    CHECK(shopper.Transactions[0] == shopper.Transactions[1]);
    CHECK(shopper.Transactions[2] != shopper.Transactions[3]);
    CHECK(shopper.Store->IsPaidUser());
    CHECK_FALSE(NativePlatformContext::GetAdPlugin()->GetAdsEnabled());
  }
  Shopper next("{}");
  CHECK_FALSE(NativePlatformContext::GetAdPlugin()->GetAdsEnabled());
  CHECK(next.Heard == "");
  next.Store->StartRestoring();
  Step();
  CHECK(next.Heard == "bought farm");
  PlayLines("phone refund farm\nwait 0.1");
  CHECK(next.Heard == "bought farmrefunded farm");
  CHECK(NativePlatformContext::GetAdPlugin()->GetAdsEnabled());
}

TEST("A pack counts as delivered once the world that owns it is on the disk") {
  const std::filesystem::path preferences = DesktopPhone::GetFolder() / "preferences";
  {
    Shopper shopper(R"({"purchase":"Succeed"})");
    // The world can't be saved now, so the confirmation must not be kept either, and the farm
    // comes again in the next run.
    WriteFile(preferences, "a file where the folder belongs");
    shopper.Buy("farm");
    Preferences("game").Set("world", "with a farm");
    shopper.Store->ConfirmPurchaseProcessed("farm", "");
    Step(3);
    ExpectError("Preferences were not saved");
  }
  // The run ends while the folder is still blocked. In the other order its last save could
  // succeed, and the farm would count as delivered.
  Frame::Reset();
  std::filesystem::remove(preferences);
  {
    Shopper next("{}");
    CHECK(next.Heard == "bought farm");
    Preferences("game").Set("world", "with a farm");
    next.Store->ConfirmPurchaseProcessed("farm", "");
  }
  CHECK(Shopper("{}").Heard == "");
}

TEST("A refund that the game didn't live to hear of is told at the next start") {
  {
    Shopper shopper(R"({"purchase":"Succeed"})");
    shopper.Buy("farm");
    shopper.Store->ConfirmPurchaseProcessed("farm", "");
    CHECK(shopper.Desktop.GetStore().Refund("farm"));
  }
  CHECK(Shopper("{}").Heard == "refunded farm");
  // The run before has heard of the refund, so it is not told twice.
  CHECK(Shopper("{}").Heard == "");
}

TEST("The store's orders are read from the copy when they are damaged") {
  { CHECK(Shopper(R"({"purchase":"Succeed"})").Buy("farm") == "bought farm"); }
  const std::filesystem::path memory = DesktopPhone::GetFolder() / "memory.json";
  Frame::Reset();
  // The digest is taken out with its comma, so the file stays valid JSON and only the word "Pa|d"
  // shows the damage.
  std::string damaged = std::regex_replace(ReadFile(memory), std::regex(R"("#digest":"\w+",)"), "");
  damaged.replace(damaged.find("Paid"), 4, "Pa|d");
  WriteFile(memory, damaged);
  CHECK(Shopper("{}").Heard == "bought farm");
}

TEST("Clearing the user's data leaves nothing but what was bought, once the game has saved for the last time") {
  const std::filesystem::path folder = Paths::GetPersistent(), memory = DesktopPhone::GetFolder() / "memory.json";
  const auto listFiles = [&] {
    std::set<std::string> names;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (entry.is_regular_file()) names.insert(entry.path().filename());
    }
    return names;
  };
  // The diary is written by the test alone, as a file that clearing must not touch.
  const std::set<std::string> left = {"diary", "memory.json", "memory.json.copy"};
  {
    Shopper shopper(R"({"purchase":"Succeed"})");
    for (const char* id : {"farm", "coins"}) {
      shopper.Buy(id);
      shopper.Store->ConfirmPurchaseProcessed(id, "");
    }
    CHECK(AppPlugin::GetUid());
    for (const char* name : {"ManagedFiles/picture", "KeptAside/1/world.json", "engine-preferences.json", "diary",
                             "phone/crashes.log", "phone/analytics.log.old", "phone/shared/film.mp4"}) {
      WriteFile(folder / name, "");
    }
    AppPlugin::BeginClearUserDataFlow();
    PlayLines("wait 0.1\ntap PhoneNo");
    CHECK_FALSE(Application::IsQuitRequested());
    AppPlugin::BeginClearUserDataFlow();
    PlayLines("wait 0.1\ntap PhoneYes");
    CHECK(Application::IsQuitRequested());
    Preferences("toys").Set("world", "saved while closing");
  }
  Application::NotifyQuitting();
  // Taken after the last save but before Reset clears the folder, this is what a process killed in
  // between would leave.
  const std::string memoryOfKilled = ReadFile(memory);
  CHECK(listFiles().size() > left.size());
  Frame::Reset();
  CHECK(listFiles() == left);
  CHECK(ReadFile(memory).find("uid") == std::string::npos);

  WriteFile(memory, memoryOfKilled);
  WriteFile(folder / "ManagedFiles/picture", "");
  // The missed clearing is made up for at this start. The farm is delivered anew although it was
  // confirmed before, while the used up coins are not.
  CHECK(Shopper("{}").Heard == "bought farm");
  CHECK(listFiles() == left);

  Preferences("toys").Set("world", "a new one");
  RestartOnDesktop();
  // A clearing that was carried out must not be repeated at the next start, or the new world would
  // be lost.
  CHECK(Preferences("toys").HasKey("world"));
}

}  // namespace Native
