/*
 * Runs the game's plug-ins against the desktop's phone and checks their answers, the events they
 * raise and the files they leave. A test restarts the phone with the settings it needs, starts the
 * plug-ins where it wants them in the scene, and then lets time pass with Step, Wait or played
 * lines, since many answers arrive in a later frame. What the phone has stored outlives a restart
 * within a test, and several tests restart it just to see what is remembered. Errors that a test
 * provokes are collected with ExpectError.
 */
#include <chrono>
#include <thread>

#include "engine/device/Files.h"
#include "engine/device/Machine.h"
#include "engine/run/MainLoop.h"
#include "engine/scene/Scene.h"
#include "game/log/CvLog.h"
#include "game/platform/plugins/AdPlugin.h"
#include "game/platform/plugins/AntiAddictionPlugin.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/plugins/BigQueryPlugin.h"
#include "game/platform/plugins/CompliancePlugin.h"
#include "game/platform/plugins/CrossPromoPlugin.h"
#include "game/platform/plugins/DeepLinkPlugin.h"
#include "game/platform/plugins/DialogsPlugin.h"
#include "game/platform/plugins/DisplayObstructionsPlugin.h"
#include "game/platform/plugins/EmailPlugin.h"
#include "game/platform/plugins/GameCenterPlugin.h"
#include "game/platform/plugins/GridPlugin.h"
#include "game/platform/plugins/LoadingScreenPlugin.h"
#include "game/platform/plugins/LocalNotificationPlugin.h"
#include "game/platform/plugins/NewsPlugin.h"
#include "game/platform/plugins/PermissionPlugin.h"
#include "game/platform/plugins/Publishing.h"
#include "game/platform/plugins/StorePlugin.h"
#include "game/platform/plugins/UserSupportPlugin.h"
#include "game/platform/plugins/VideoAdPlugin.h"
#include "game/platform/plugins/VideoGalleryPlugin.h"
#include "tests/native/desktop/DesktopStage.h"
#include "tests/support/BakedContent.h"

namespace Native {

using namespace Testing;
using namespace Corvane::Enterprise;
using Corvane::CvLog;

namespace {

// Looks in the current scene, so the plug-ins must have been started before.
template <class T>
Ref<T> ThePlugin() {
  return Scene::FindComponent<T>();
}

// A file that can't be read counts as empty, which lets a test wait for one that isn't written
// yet.
std::string ReadPhoneFile(const char* name) { return TryReadFile(DesktopPhone::GetFolder() / name).value_or(""); }

/// Notes the pauses that the scene hears of.
class PauseDiary : public Component {
 public:
  // The ad test adds the plug-ins' events to this same text, so their order relative to the pauses
  // shows.
  std::string Heard;

 protected:
  void ApplicationPaused(bool isPaused) override { Heard += isPaused ? "paused;" : "resumed;"; }

  FIELDS(Component)
};

REGISTER(PauseDiary)

}  // namespace

TEST("The settings give the application's facts, and faulty ones change nothing") {
  PhoneSettings& settings =
      RestartOnDesktop(R"({"language":"ar","country":"EG","publisher":"PMK","volume":0.5})").Settings;
  // The faulty texts begin with a valid change to German; that not even this is applied shows in
  // the Arabic answers below.
  CHECK_THROWS_WITH(settings.Change(R"({"language":"de","langauge":"de"})"), "The phone has no setting \"langauge\".");
  CHECK_THROWS(settings.Change(R"({"language":"de","packs":{"farm":{"prize":1}}})"));
  CHECK_THROWS_WITH(settings.Change(R"({"language":"de","purchase":"Perhaps"})"),
                    R"(The phone's setting "purchase" can't be "Perhaps".)");
  CHECK_THROWS(settings.Change(R"({"priceFormat":"{1}"})"));
  CHECK_THROWS(settings.Change(R"({"permissions":null})"));

  Text uid = AppPlugin::GetUid();
  CHECK(dynamic_cast<DesktopPhone&>(Phone::Get()).Translate("Store") == "المتجر");
  CHECK(AppPlugin::GetAppLocale() == "ar_EG");
  CHECK(AppPlugin::GetFormattedCommonQueryParams() == "uid=" + *uid + "&v=1.2.3&lc=ar&cc=EG");
  CHECK(AudioPlugin::GetDeviceVolume() == 0.5f);
  // The settings above name no store group, so this is the default.
  CHECK(Publishing::GetGroup() == StoreGroup::GooglePlay);
  CHECK(Publishing::GetPublisher() == Publisher::Pinemark);

  Wait(1);
  // An unknown group passes as a setting and throws only when the game asks for it.
  RestartOnDesktop(R"({"storeGroup":"bazaar"})");
  // The uid must be stored, not made anew at each start.
  CHECK(AppPlugin::GetUid() == uid);
  CHECK_THROWS_AS(Publishing::GetGroup(), InvalidOperationError);
}

TEST("The desktop knows the plug-ins' remaining calls by name, arguments and result") {
  RestartOnDesktop(R"({"supportMessage":"Hello","hasPlayTimeLimits":true,"inAppEvent":"shop"})");
  StartPlugins();
  Step();
  // These share one signature and can be called in a row; what matters is that an answer comes,
  // not which.
  for (auto fact :
       {AppPlugin::GetAppVersion, AppPlugin::GetLibraryVersion, AppPlugin::GetUserAgentName, AppPlugin::GetAppLanguage,
        AppPlugin::GetCountryCode, AppPlugin::GetServerBaseUrl, AppPlugin::GetFormattedWebQueryParams}) {
    CHECK_FALSE(fact().IsNullOrEmpty());
  }
  CHECK(ThePlugin<DeepLinkPlugin>()->GetInAppEventData() == "shop");
  CHECK(ThePlugin<DisplayObstructionsPlugin>()->LoadInfo());
  CHECK(ThePlugin<EmailPlugin>()->CanSendEmail(true));
  CHECK(ThePlugin<AntiAddictionPlugin>()->IsAntiAddictionSystemEnabled());
  CHECK(ThePlugin<CompliancePlugin>()->CanShowComplianceSettings());
  CHECK(ThePlugin<StorePlugin>()->IsStoreAvailable());
  CHECK(ThePlugin<StorePlugin>()->IsSubscriptionCenterAvailable());

  auto games = ThePlugin<GameCenterPlugin>();
  // The desktop has no game centre, so each of these is false or null. The inner brackets are
  // needed because doctest can't take apart an expression with ||.
  CHECK_FALSE((games->GetAvailable() || games->IsGameCenterAvailable() || games->IsSignedIn() ||
               games->IsSignOutAvailable() || games->GetPlayerId() || games->GetPlayerDisplayName()));
  games->SignIn();
  games->SignOut();
  // The score is beyond 32 bits, so it would show in the told text if it were cut on the way. The
  // second argument isn't passed on.
  games->SubmitGameScore(1, "unsent", 5'000'000'000);
  CHECK(TakeTold("Score") == "getGameCenter.submitGameScore(1, 5000000000)");
  games->StartOpeningLeaderboard(1, "unsent");
  games->StartOpeningAchievements();
  games->UnlockAchievement(1);
  games->IncrementAchievement(1, 2, 0.5f);

  // The calls that follow without a check have no result to compare; what counts is that the
  // desktop knows them by name and arguments.
  AppPlugin::AdjustmentChanged();
  ThePlugin<AdPlugin>()->SetBannerAdVisible(true);
  ThePlugin<AdPlugin>()->SetBannerAdPosition(1);
  ThePlugin<AntiAddictionPlugin>()->OnStateTransition(AntiAddictionGameTransitionType::NonInterruptibleGameTransition);
  // The enum's value reaches the phone as a number.
  CHECK(TakeTold("Transition") == "onGameTransition(2)");
  ThePlugin<CrossPromoPlugin>()->LoadGameWallIconAds();
  ThePlugin<CrossPromoPlugin>()->ShowGameWallIconAd("ad");
  ThePlugin<LoadingScreenPlugin>()->SetLoadingScreenProgressText("Soon", -1, 0);
  ThePlugin<LocalNotificationPlugin>()->SetReminders("[]");
  ThePlugin<LocalNotificationPlugin>()->ClearNotifications();
  ThePlugin<NewsPlugin>()->InitNews();
  ThePlugin<NewsPlugin>()->OpenAutoNews();
  ThePlugin<NewsPlugin>()->OpenManualNews();
  ThePlugin<NewsPlugin>()->OnManualNewsButtonImpression();
  ThePlugin<VideoGalleryPlugin>()->VideoGalleryEnter("map");
  ThePlugin<VideoGalleryPlugin>()->OpenVideoGallery("https://films.example", "map");
  ThePlugin<VideoGalleryPlugin>()->VideoGalleryExit();

  auto support = ThePlugin<UserSupportPlugin>();
  CHECK((support->IsAvailable() && support->IsMessagePending()));
  support->ShowPendingMessage();
  // Showing the message uses it up.
  CHECK_FALSE(support->IsMessagePending());
  support->ShowCenter();
  AppPlugin::ShowNativeSettings();
  AppPlugin::ShowNativeHtml("eula");
  ThePlugin<StorePlugin>()->OpenSubscriptionCenter("club");
  // No button has been tapped so far, so the panels of the earlier calls are still open. A further
  // call that opens one changes this number.
  CHECK(Scene::FindAll("PhoneYes").Count() == 5);
  AppPlugin::ApplicationQuit();
  CHECK(Application::IsQuitRequested());
}

TEST("The fresh remote configuration comes once the game is ready, and is the next run's cached one") {
  // The settings below refer to these files by name, so they are written before the phone
  // restarts.
  WriteFile(DesktopPhone::GetFolder() / "old.json", R"({"old":1})");
  WriteFile(DesktopPhone::GetFolder() / "new.json", R"({"new":2})");
  // Plays one start of the game and returns the cached configuration, followed by the fresh one if
  // it came. The listener is added before StartSendingMessages, since the fresh one may arrive
  // from then on.
  auto run = [](Reachability network) {
    RestartOnDesktop(R"({"cachedConfiguration":"old.json","freshConfiguration":"new.json"})");
    Machine::PretendReachability(network);
    NativePlatformContext::Init();
    std::string heard = *NativePlatformContext::GetGridPlugin()->LoadGridData();
    // The listener writes into a local, so its connection is held in the same scope and not kept
    // for good.
    Connection fresh = NativePlatformContext::GetGridPlugin()->OnFreshDataDownload.Add(
        [&](const Text& json) { heard += ", " + *json; });
    NativePlatformContext::StartSendingMessages();
    Step();
    return heard;
  };
  CHECK(run(Reachability::None) == R"({"old":1})");
  // The run before had no network and stored nothing, so the old file is still the cached one
  // here.
  CHECK(run(Reachability::LocalNetwork) == R"({"old":1}, {"new":2})");

  WriteFile(DesktopPhone::GetFolder() / "new.json", R"({"cut)");
  // What the last run downloaded now takes precedence over old.json. The broken text is still
  // handed to the game.
  CHECK(run(Reachability::LocalNetwork) == R"({"new":2}, {"cut)");
  // The broken text wasn't stored, so the last whole configuration remains the cached one.
  CHECK(run(Reachability::None) == R"({"new":2})");
}

TEST("Faulty shipped settings are reported, and the game still gets a phone that saves") {
  const BakedContent content(BakedContent::Files{{"phone/settings.txt", R"({"langauge":"de"})"}});
  // Started directly and not through RestartOnDesktop, because the fault lies in the shipped
  // settings file and not in a test's own.
  DesktopPhone::Start("1.2.3");
  ExpectError("langauge");
  // The pointer form gives null for another kind of phone, where a cast to a reference would
  // throw.
  CHECK(dynamic_cast<DesktopPhone*>(&Phone::Get()));
}

TEST("An ad pauses the game around itself, and one that can't show is cancelled") {
  PhoneSettings& settings = RestartOnDesktop(R"({"adSeconds":1})").Settings;
  StartPlugins();
  Ref<PauseDiary> diary = SceneObject::Create("Diary")->AddComponent<PauseDiary>();
  auto videos = ThePlugin<VideoAdPlugin>();
  videos->OnRewardedAdLoaded.Add([=] { diary->Heard += "loaded;"; }).Keep();
  videos->OnRewardedAdClosed.Add([=](const Text& json) { diary->Heard += *json; }).Keep();
  ThePlugin<DialogsPlugin>()->OnNativeDialogCanceled.Add([=] { diary->Heard += "cancelled;"; }).Keep();
  // Plays one ad with the given outcome and returns what was heard, emptying the diary for the
  // next round.
  auto watch = [&](AdOutcome outcome) {
    settings.Ads = outcome;
    videos->LoadRewardedAd();
    videos->ShowRewardedAd();
    // Loading and showing answer nothing from within the calls; their events come in later frames.
    CHECK(diary->Heard == "");
    // Half of the ad's one second, so the next line runs while it is being shown.
    Wait(0.5);
    if (outcome == AdOutcome::Show) PlayLines("pause 00:00:00");  // the game sleeps already, and hears nothing of it
    // Brings the total to 1.5 seconds, past the end of the ad.
    Wait(1);
    return std::exchange(diary->Heard, "");
  };

  // The game has resumed before it hears of the reward.
  CHECK(watch(AdOutcome::Show) ==
        R"(loaded;paused;resumed;{"result":"completed","reward":true,"adProvider":"desktop"})");
  CHECK(watch(AdOutcome::NoFill) == "cancelled;");
  // Here the ad loads and fails only when it is to be shown, so the loaded event comes first; with
  // NoFill it doesn't come at all.
  CHECK(watch(AdOutcome::Drop) == "loaded;cancelled;");
}

TEST("Answers to permissions and consent are remembered") {
  RestartOnDesktop(R"({"permissions":{"Gallery":"Never","Camera":"No","Microphone":"Yes"},"consent":"Ask"})");
  StartPlugins();
  std::string heard;
  ThePlugin<PermissionPlugin>()->OnRequestedPermissionResult.Add([&](const Text& json) { heard += *json; }).Keep();
  ThePlugin<CompliancePlugin>()
      ->OnPreferenceCollectionReady.Add([] { ThePlugin<CompliancePlugin>()->CollectUserCompliancePreferences(); })
      .Keep();
  ThePlugin<CompliancePlugin>()->OnUserCompliancePreferencesCollected.Add([&] { heard += "collected"; }).Keep();
  // The three are asked for without a frame in between, and the results below come in the same
  // order.
  for (const char* id : {"Gallery", "Camera", "Microphone"})
    ThePlugin<PermissionPlugin>()->RequestOptionalPermission(id, false, false);
  // The one tap answers the consent panel, since consent is set to "Ask"; the permissions take
  // their answers from the settings.
  PlayLines("wait 0.1\ntap PhoneYes\nwait 0.1");
  // Never is told as 0, No as 2 and Yes as 1.
  CHECK(heard == R"({"Gallery":0}{"Camera":2}{"Microphone":1}collected)");

  // These settings mention neither the microphone nor consent, so the checks rest on the answers
  // of the first run.
  RestartOnDesktop(R"({"permissions":{"Gallery":"Yes"}})");
  StartPlugins();
  ThePlugin<CompliancePlugin>()
      ->OnPreferenceCollectionReady.Add([] { FAIL_CHECK("Consent was asked for again."); })
      .Keep();
  // Gives the event a frame in which it could wrongly come.
  Step();
  auto permissions = ThePlugin<PermissionPlugin>();
  CHECK(ThePlugin<CompliancePlugin>()->IsCompliant("analytics", ""));
  CHECK(permissions->GetPermissionState("Microphone") == PermissionState::Granted);
  // The first run's "Never" outweighs the new "Yes", so asking in the game can't bring up a
  // request; the way through the system settings then picks up the "Yes".
  permissions->RequestCrucialPermission("Gallery", false, false);
  CHECK(permissions->GetPermissionState("Gallery") == PermissionState::RequestingNotAvailable);
  permissions->RequestPermissionViaSystemSettings("Gallery");
  CHECK(permissions->GetPermissionState("Gallery") == PermissionState::Granted);
}

TEST("Analytics lines, once a parent allows them, and crash reports are written to files; play goes on after both") {
  // The round with "No" leaves no line in the file. The one with "Yes" leaves just the line added
  // after the answer, since earlier ones are dropped and not held back. What follows the loop
  // continues this second round.
  for (const char* consent : {"No", "Yes"}) {
    RestartOnDesktop(R"({"consent":")" + std::string(consent) + "\"}");
    StartPlugins();
    NativePlatformContext::GetBigQueryPlugin()->AddEvents({"before the answer"});
    ThePlugin<CompliancePlugin>()->CollectUserCompliancePreferences();
    NativePlatformContext::GetBigQueryPlugin()->AddEvent(consent);
  }
  NativePlatformContext::GetBigQueryPlugin()->AddEvent(R"({"eid":"one"})");
  // Both must be noted before the error, as the report lists what was known when it happened.
  CvLog::Report.AddMetadata("Cv", "currentMap", "farm");
  CvLog::Report.LeaveBreadcrumb("Tapped the cow");
  // Catches the error and reports it, so the test goes on and can add further lines.
  Barrier([] { throw InvalidOperationError("Moo"); });
  ExpectError("Moo");
  NativePlatformContext::GetBigQueryPlugin()->AddEvents({"two", "three"});

  CHECK(ReadPhoneFile("analytics.log") == "Yes\n{\"eid\":\"one\"}\ntwo\nthree\n");
  std::string crashes = ReadPhoneFile("crashes.log");
  // Just the beginning and the end are compared, because the stack in between depends on the
  // build.
  CHECK(crashes.starts_with("2026-01-01T12:00:00Z Fatal: InvalidOperationError: Moo\n  at "));
  CHECK(crashes.ends_with("  with Cv.currentMap = farm\n  after Tapped the cow\n\n"));

  // The quotes are escaped twice, for C++ and for the script, which looks for "eid":"one" in what
  // was told.
  PlayLines("expect told \"\\\"eid\\\":\\\"one\\\"\"\nexpect told \"dispatchException(InvalidOperationError: Moo\"");
  // The cow appears in a breadcrumb but in no told call, so this shows that an expectation can
  // fail.
  CHECK_THROWS_AS(PlayLines("expect told cow"), ScriptError);
}

TEST("Only web and mail addresses reach the opener, each as one argument that no shell has seen") {
  const std::filesystem::path opener = DesktopPhone::GetFolder() / "opener";
  // Appends the number of its arguments and the first of them to a log beside itself, so an
  // address that was split would show as more than 1.
  WriteFile(opener, "#!/bin/sh\nprintf '%s %s\\n' $# \"$1\" >> \"$0.log\"\n");
  // A file just written needs the right to be executed before it can serve as a program.
  std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
  RestartOnDesktop().Settings.Opener = opener.string();
  StartPlugins();
  std::string expected;
  // The log is only ever appended to, so expected grows along with it, and an address opened in
  // between by mistake would show as well.
  auto expectOpened = [&](const std::string& address) {
    expected += "1 " + address + "\n";
    // The opener is a process of its own and writes when it gets to it, so the log is looked at
    // every 10 ms, for about 30 seconds at most.
    for (int i = 0; i < 3000 && ReadPhoneFile("opener.log").size() < expected.size(); ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    CHECK(ReadPhoneFile("opener.log") == expected);
  };

  // Besides other schemes, paths and options, a web address is refused for a leading space or a
  // line break. That none of them was opened shows in the next log check, which allows a single
  // line.
  for (const char* refused : {"file:///etc/passwd", "--help", "/bin/sh", "javascript:go()", " https://a.example",
                              "https://a.example\nx", ""}) {
    AppPlugin::ResolveAndOpenUrl(refused);
    ExpectError("is no web or mail address");
  }
  // The scheme may be in capitals. A shell would replace or split much of the rest, so it must
  // arrive letter for letter.
  const char* tricky = "HTTPS://a.example/?q=$(echo x) `echo y`; echo 'z' &";
  AppPlugin::ResolveAndOpenUrl(tricky);
  expectOpened(tricky);
  ThePlugin<EmailPlugin>()->StartSendingLogsViaEmail("help@a.example", "Logs&attach=/etc/passwd", "Hi", {"qa_1"});
  // The & and = of the subject are encoded, so they stay part of it and don't begin a field of
  // their own.
  expectOpened("mailto:help@a.example?subject=Logs%26attach%3D%2Fetc%2Fpasswd&body=Hi%0APlease%20attach%20qa_1");

  // The parent is told when there is no browser, and when there is no opener either.
  WriteFile(opener, "#!/bin/sh\nexit 3\n");
  std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
  AppPlugin::ResolveAndOpenUrl("https://a.example");
  // That the opener has ended is noticed in some later frame, so frames are run until the panel
  // appears, 200 of them or about 2 seconds at most.
  for (int frame = 0; frame < 200 && !Scene::Find("PhoneYes"); ++frame) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    Step();
  }
  ExpectError("has opened nothing: it ended with 3");
  // Closes this panel and gives it time to go, so the last tap below can only meet the second
  // failure's.
  PlayLines("wait 0.1\ntap PhoneYes\nwait 0.5");
  // Without the file the start itself fails, so the error is there at once and no frames are
  // needed.
  std::filesystem::remove(opener);
  AppPlugin::ResolveAndOpenUrl("https://a.example");
  ExpectError("can't be started");
  PlayLines("wait 0.1\ntap PhoneYes");
}

}  // namespace Native
