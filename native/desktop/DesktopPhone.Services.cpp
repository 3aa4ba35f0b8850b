/*
 * Answers the game's calls to the phone's services out of Settings, Memory and a few dialogs. The
 * constructor runs the Define methods once; they register handlers, which do their work when the
 * game calls, and what the game must learn later goes back to it through Send. Deleting the user's
 * data takes two steps: AskToClearUserData only leaves a mark in Memory, and ClearUserDataIfAsked
 * acts on it when the phone is destroyed or next constructed.
 */
#include "native/desktop/DesktopPhone.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/device/Addresses.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/device/Machine.h"
#include "engine/device/Paths.h"
#include "engine/device/Window.h"
#include "engine/graphics/GraphicsDevice.h"
#include "engine/json/JsonValue.h"
#include "native/screens/PhoneDialog.h"
#include "native/screens/PhoneLoadingScreen.h"

namespace Native {
namespace {

/// A shipped text of that name, else a file. A missing one is reported, and is absent.
Text ReadConfigurationDocument(const Text& name) {
  // No name means that no document is set, which is no fault and isn't reported.
  if (!name) return nullptr;
  if (Assets::Has(*name)) return Assets::Load<TextAsset>(*name)->GetText();
  if (std::optional<std::string> document = TryReadFile(*name)) return *document;
  Log::Error(Format("The remote configuration {0} can't be read.", name));
  return nullptr;
}

// The size is checked first, so an oversized document is never parsed. Valid JSON alone isn't
// enough: "[]" parses, but is no object and gives false.
bool IsWholeConfiguration(const std::string& document) try {
  return document.size() <= Phone::LargestPayload && JsonValue::Parse(document).IsObject();
} catch (const JsonError&) {
  return false;
}

/// Only what begins so: the user may have chosen a folder that holds other files. What can't be deleted is reported.
void DeleteFiles(const std::filesystem::path& folder, std::initializer_list<std::string_view> beginnings) {
  // Beginnings also catch what is derived from a name: "crashes.log" takes "crashes.log.old"
  // along. Each entry has its own Barrier, so one that can't be deleted doesn't keep the others.
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    const std::string name = entry.path().filename();
    const auto isBeginning = [&](std::string_view beginning) { return name.starts_with(beginning); };
    if (std::ranges::any_of(beginnings, isBeginning)) Barrier([&] { RemoveAll(entry.path()); });
  }
}

}  // namespace

void DesktopPhone::DefineAppFacts() {
  Service& activity = *GetActivity();
  // The table holds pointers to members, not values. A handler looks into Settings at each call,
  // so a script's "phone set" shows in the next answer.
  const std::pair<const char*, std::string PhoneSettings::*> plainFacts[] = {
      {"getAppVersion", &PhoneSettings::AppVersion},       {"getLibraryVersion", &PhoneSettings::AppVersion},
      {"getStoreGroup", &PhoneSettings::StoreGroup},       {"getPublisherId", &PhoneSettings::Publisher},
      {"getAppLanguage", &PhoneSettings::Language},        {"getCountryCode", &PhoneSettings::Country},
      {"getServerBaseUrl", &PhoneSettings::ServerBaseUrl},
  };
  // The pointer is copied into the handler, as the table is gone when the game calls.
  for (const auto& fact : plainFacts)
    activity.Define(fact.first, [this, setting = fact.second] { return Text(Settings.*setting); });
  // Only once, or every resume would follow the link again.
  activity.Define("getInAppEventData", [this] { return Text(std::exchange(Settings.InAppEvent, "")); });

  // With version 1.2, language en and country US this gives "v=1.2&lc=en&cc=US". The two handlers
  // below each hold a copy of it, as this local one ends with the method.
  const auto webQuery = [this] {
    return Format("v={0}&lc={1}&cc={2}", EscapeForAddress(Settings.AppVersion), EscapeForAddress(Settings.Language),
                  EscapeForAddress(Settings.Country));
  };
  activity.Define("getUid", [this] { return GetUid(); });
  activity.Define("getAppLocale", [this] { return Text(Settings.Language + "_" + Settings.Country); });
  activity.Define("getUserAgentName", [this] { return Text("Desktop/" + Settings.AppVersion); });
  activity.Define("getWebQueryParamsString", [webQuery] { return Text(webQuery()); });
  activity.Define("getCommonQueryParamsString",
                  [this, webQuery] { return Text("uid=" + *GetUid() + "&" + webQuery()); });
  activity.DefineConstant("getDisplayObstructionsInfo",
                          R"({"orientation":"landscape","obstructions":[],"safeArea":null})");
  activity.Define("applicationQuit", [] { Application::Quit(); });
  _audio.Define("getDeviceVolume", [this] { return Settings.Volume; });

  OnGameReady
      .Add([this] {
        // Nothing is sent when there are no limits; the game never hears "false" from here.
        if (Settings.HasPlayTimeLimits) SendFlag("_AASEnabled", true);
      })
      .Keep();
}

// Made at the first call and then kept in Memory, so it survives a restart. ClearUserDataIfAsked
// removes it, and the next call makes another.
Text DesktopPhone::GetUid() {
  // Made from the time, so that it takes nothing from the game's seeded chance and scripts always get the same.
  if (!Memory.Get("uid")) Memory.Set("uid", Guid::FromName(Clock::GetUtcNow().ToString()).ToDigits());
  return Memory.Get("uid");
}

// The game goes along a chain: the activity gives the manager, the manager the display, and the
// display fills in a metrics object that the game has made with "new" of DisplayMetricsClass.
void DesktopPhone::DefineDisplay() {
  const auto manager = MakeShared<Service>("getWindowManager");
  const auto display = MakeShared<Service>("getDefaultDisplay");
  GetActivity()->DefineConstant("getWindowManager", manager);
  manager->DefineConstant("getDefaultDisplay", display);
  // The result is written into the object passed in, not returned. Both axes get the same density,
  // and one in Settings goes before the window's.
  display->Define("getMetrics", [this](const Shared<Service>& metrics) {
    for (const char* field : {"xdpi", "ydpi"})
      metrics->DefineConstant(field, Settings.Density.value_or(Window::GetDensity()));
  });
  ProvideClass(DisplayMetricsClass).Define("new", [] { return MakeShared<Service>(DisplayMetricsClass); });
  ProvideClass(OpenGlInfoClass).Define("GetExtensions", [] { return Text(GraphicsDevice::GetExtensions()); });
}

void DesktopPhone::DefineRemoteConfiguration() {
  // The last whole download goes before the document named in Settings, which serves only until
  // there is one.
  GetActivity()->Define("loadGridData", [this] {
    const Text downloaded = Memory.Get("configuration");
    return downloaded ? downloaded : ReadConfigurationDocument(Settings.CachedConfiguration);
  });
  // Kept under a key of its own, so that a later download doesn't replace the one that the game
  // has found good.
  GetActivity()->Define("keepGoodGridData", [this](const Text& json) { Memory.Set("goodConfiguration", *json); });
  GetActivity()->Define("loadGoodGridData", [this] {
    const Text good = Memory.Get("goodConfiguration");
    return good ? good : ReadConfigurationDocument(Settings.CachedConfiguration);
  });
  OnGameReady.Add(this, &DesktopPhone::DownloadConfiguration).Keep();
}

// Runs when the game is ready, and again at each "phone download" of a script. Offline, or without
// a document, the game is sent nothing.
void DesktopPhone::DownloadConfiguration() {
  if (Machine::IsPretendingOffline()) return;
  const Text document = ReadConfigurationDocument(Settings.FreshConfiguration);
  if (!document) return;

  // A broken one is the game's to report, but must not cost it the good one at the next start.
  if (IsWholeConfiguration(*document)) Memory.Set("configuration", *document);
  Send("_OnFreshGridDataDownload", *document);
}

// The calls need no order: whichever needs the screen first opens it. This also holds after
// "hide", when a late setProgress brings up a new one.
void DesktopPhone::DefineLoadingScreen() {
  Service& screen = Provide("getLoadingScreen");
  screen.Define("setProgress", [this](float progress) { ShowLoadingScreen()->SetProgress(progress); });
  screen.Define("setProgressText", [this](const Text& text, int color, int /*outline*/) {
    ShowLoadingScreen()->SetText(text.ToString(), color);
  });
  screen.Define("showPostLoadingDialog", [this] { ShowPostLoadingDialog(); });
  screen.Define("hide", [this] {
    // The reference is emptied before the screen is destroyed, so ShowLoadingScreen can't hand out
    // the old one. Without a screen, nothing happens.
    if (_loadingScreen) Destroy(std::exchange(_loadingScreen, nullptr)->GetOwner());
  });
}

Ref<PhoneLoadingScreen> DesktopPhone::ShowLoadingScreen() {
  if (!_loadingScreen) _loadingScreen = PhoneScreen::Open<PhoneLoadingScreen>("phone/loading-screen");
  return _loadingScreen;
}

// A second call while the dialog is open returns at once, so the game is told of one closing, not
// two.
Task<> DesktopPhone::ShowPostLoadingDialog() {
  if (_isPostLoadingDialogOpen) co_return;
  // Without hands nobody can answer, so the dialog is given a number of seconds.
  Task<> dialog =
      ShowLoadingScreen()->ShowDialog(HasHands() ? std::nullopt : std::optional(Settings.PostLoadingSeconds));
  // Set only when the dialog has been made. If opening the screen throws, the flag stays false and
  // a later call can try again.
  _isPostLoadingDialogOpen = true;
  co_await dialog;
  _isPostLoadingDialogOpen = false;
  Send("_OnPostLoadingDialogClosed");
}

void DesktopPhone::DefinePages() {
  Service& activity = *GetActivity();
  // The handlers copy this, and it translates at the time of the call, so a change of language in
  // Settings takes effect at once.
  const auto tell = [this](const char* title, const char* notice) {
    PhoneDialog::Tell(Translate(title), Translate(notice));
  };
  const auto showSettings = [tell] { tell("Settings", "On a phone, its settings for the game open here."); };
  activity.Define("showSettingsActivity", showSettings);
  activity.Define("openAppInfoDialog", showSettings);
  activity.Define("showNativeHtml",
                  [tell](const Text& /*page*/) { tell("For parents", "On a phone, this page opens here."); });
  // The answer is dropped, and the game is sent nothing.
  activity.Define("launchInAppReview",
                  [this] { PhoneDialog::Ask(Translate("Review"), Translate("Do you like the game?")); });
  Provide("getUserStateBinding").Define("clearUserData", [this] { AskToClearUserData(); });

  Service& support = Provide("getUserSupportBinding");
  support.DefineConstant("isAvailable", true);
  support.Define("isMessagePending", [this] { return !Settings.SupportMessage.IsNull(); });
  support.Define("showCenter", [tell] { tell("Support", "On a phone, the support centre opens here."); });
  support.Define("showPendingMessage", [this] {
    if (!Settings.SupportMessage) return;
    // The message is taken out of Settings as it is shown, so it appears once and isMessagePending
    // then answers false. The flag tells the game the same without being asked.
    PhoneDialog::Tell(Translate("Support"), *std::exchange(Settings.SupportMessage, nullptr));
    SendFlag("_OnUserSupportMessagePendingChange", false);
  });
}

Task<> DesktopPhone::AskToClearUserData() {
  const Task<bool> question = PhoneDialog::Ask(
      Translate("Delete my data"),
      Translate("Delete everything that was played and made, and close the game?\nYour purchases will be restored."));
  // On a no, nothing has been changed yet.
  if (!co_await question) co_return;

  // Not yet: the game saves once more as it closes.
  Memory.Set("clearsUserData", "true");
  // The mark reaches the disk with WriteNow, and the destructor then does the deleting. If the
  // process is killed in between, the constructor of the next start finds the mark and does it.
  Application::Quit();
}

void DesktopPhone::ClearUserDataIfAsked() {
  if (!Memory.Get("clearsUserData")) return;
  // Forgotten whatever happens next. On the disk the order stays until all is done, as this may be killed.
  Memory.Remove("clearsUserData");
  Memory.Remove("uid");
  _store.ForgetConfirmations();

  // Closing writes what is left, so it must come before the deleting, or the files would be back
  // afterwards.
  _preferences.Close();
  // The file of Memory is not in the list: it also holds what must outlast the clearing, such as
  // orders.
  DeleteFiles(GetFolder(), {"preferences", "analytics.log", "crashes.log", "shared"});
  DeleteFiles(Paths::GetPersistent(), {"ManagedFiles", "KeptAside", "VideoRecordingTempFolder", "CvAppLog_", "heatmap_",
                                       "qa_", "engine-preferences.json"});
  Memory.WriteNow();
}

/// What a desktop has no counterpart of: it says so when asked, and takes the other calls without a word.
void DesktopPhone::DefineAbsentServices() {
  Service& activity = *GetActivity();
  for (const char* method :
       {"onAdjustmentChange", "clearReminders", "onExitVideoGallery", "onEnterParentalMode", "onExitParentalMode"}) {
    // The types given to Accept are those of the arguments the game passes; a method that gains an
    // argument needs its type here too.
    activity.Accept<>(method);
  }
  activity.Accept<Text>("setReminders");
  activity.Accept<Text>("onEnterVideoGallery");
  activity.Accept<int>("onGameTransition");

  Service& authentication = Provide("getAuthentication");
  for (const char* method : {"isAvailable", "isSignedIn", "isSignOutSupported"})
    authentication.DefineConstant(method, false);
  for (const char* method : {"getPlayerId", "getPlayerDisplayName"}) authentication.DefineConstant(method, Text());
  for (const char* method : {"signIn", "signOut"}) authentication.Accept<>(method);

  Service& gameCenter = Provide("getGameCenter");
  gameCenter.DefineConstant("isAvailable", false);
  gameCenter.Accept<int, int64_t>("submitGameScore");
  gameCenter.Accept<int>("openLeaderboard");
  gameCenter.Accept<>("openAchievements");
  gameCenter.Accept<int>("unlockAchievement");
  gameCenter.Accept<int, int, float>("setAchievementSteps");

  // The same name is asked for repeatedly here and in the loop below, which counts on Provide
  // giving the same service each time.
  Provide("getHubMapPlugin").Accept<>("loadGameWallIconAds");
  Provide("getHubMapPlugin").Accept<Text>("showGameWallIconAd");
  for (const char* method : {"initNews", "openManualNews", "openAutoNews", "onManualNewsButtonImpression"}) {
    Provide("getPromoNewsManager").Accept<>(method);
  }
}

}  // namespace Native
