/*
 * Checks the way of a message from the simulated phone to the plugin events of the game. A message
 * names an object, a receiver and a text payload; the plugin's receiver turns the payload into the
 * event's argument, and an EventDiary writes down what listeners get. The first test covers the
 * receivers one by one, while the others cover the waiting before the game is ready, faulty
 * messages, and the flags that plugins remember.
 */
#include "engine/core/Background.h"
#include "engine/core/Format.h"
#include "engine/scene/Scene.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/plugins/AdPlugin.h"
#include "game/platform/plugins/AntiAddictionPlugin.h"
#include "game/platform/plugins/CompliancePlugin.h"
#include "game/platform/plugins/CrossPromoPlugin.h"
#include "game/platform/plugins/DialogsPlugin.h"
#include "game/platform/plugins/DisplayObstructionsPlugin.h"
#include "game/platform/plugins/EmailPlugin.h"
#include "game/platform/plugins/GameCenterPlugin.h"
#include "game/platform/plugins/GridPlugin.h"
#include "game/platform/plugins/ICloudPlugin.h"
#include "game/platform/plugins/LoadingScreenPlugin.h"
#include "game/platform/plugins/LocalNotificationPlugin.h"
#include "game/platform/plugins/NetworkPlugin.h"
#include "game/platform/plugins/NewsPlugin.h"
#include "game/platform/plugins/PermissionPlugin.h"
#include "game/platform/plugins/StorePlugin.h"
#include "game/platform/plugins/UserSupportPlugin.h"
#include "game/platform/plugins/VideoAdPlugin.h"
#include "game/platform/plugins/VideoGalleryPlugin.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise {

using namespace Testing;
using Native::Phone;

namespace {

/// Writes down the events that it listens to, each with its argument and a semicolon.
struct EventDiary {
  std::string Heard;

  template <class Plugin, class Owner, class... Args>
  void Listen(Event<Args...> Owner::*event) {
    // The fold puts the semicolon after the last argument, so an event without arguments still
    // leaves ";", which tells it from one that wasn't raised.
    auto write = [this](const Args&... args) { Heard += (Format("{0}", args) + ... + std::string(";")); };
    ((*Scene::FindComponent<Plugin>()).*event).Add(write).Keep();
  }

  /// What this one event hears of a message.
  template <class Plugin, class Member>
  static std::string Hear(Member event, const char* receiver, const char* payload,
                          const char* object = Phone::MessageObject) {
    // The listener keeps a pointer to this local diary, so the event has to be cleared before the
    // function returns.
    EventDiary diary;
    diary.Listen<Plugin>(event);
    Receive(receiver, payload, object);
    ((*Scene::FindComponent<Plugin>()).*event).Clear();
    return diary.Heard;
  }
};

}  // namespace

// Takes the event's bare name, so that the plugin is written once and not again in the member
// pointer.
#define HEAR(Plugin, event, ...) EventDiary::Hear<Plugin>(&Plugin::event, __VA_ARGS__)

TEST("Every message of the phone raises its event") {
  StartPlugins();
  CHECK(HEAR(AdPlugin, OnAdsEnabledChanged, "_OnAdsEnabled", "true") == "True;");
  // Spaces around the number and a plus sign are accepted.
  CHECK(HEAR(AdPlugin, OnBannerAdHeightChanged, "_SetBannerAdHeight", " +50 ") == "50;");
  CHECK(HEAR(AdPlugin, OnBannerAdWidthChanged, "_SetBannerAdWidth", "-320") == "-320;");
  CHECK(HEAR(AdPlugin, OnOfflineBannerAdClicked, "_OnOfflineBannerAdClicked", "x") == "x;");
  // The receiver's name alone decides the value here: loaded gives True and closed gives False,
  // whatever the payload says.
  CHECK(HEAR(AdPlugin, OnInterstitialAdStatusChanged, "_OnInterstitialAdLoaded", "false") == "True;");
  CHECK(HEAR(AdPlugin, OnInterstitialAdStatusChanged, "_OnInterstitialAdClosed", "true") == "False;");
  CHECK(HEAR(CompliancePlugin, OnPreferenceCollectionReady, "_OnCompliancePreferenceCollectionReady", "") == ";");
  CHECK(HEAR(CompliancePlugin, OnUserCompliancePreferencesCollected, "_OnUserCompliancePreferencesCollected", "") ==
        ";");
  CHECK(HEAR(CrossPromoPlugin, OnWelcomeScreenOpened, "_OnWelcomeScreenOpened", "") == ";");
  CHECK(HEAR(CrossPromoPlugin, OnWelcomeScreenClosed, "_OnWelcomeScreenClosed", "x") == "x;");
  CHECK(HEAR(CrossPromoPlugin, OnAppInstalled, "_OnAppInstalled", "x") == "x;");
  // This receiver and the next have no leading underscore, and with one the message is refused, as
  // a later test checks.
  CHECK(HEAR(CrossPromoPlugin, OnGameWallAdsLoaded, "OnGameWallIconAdsLoaded", "x") == "x;");
  CHECK(HEAR(CrossPromoPlugin, OnGameWallAdClosed, "OnGameWallIconAdClosed", "x") == "x;");
  CHECK(HEAR(DialogsPlugin, OnNativeDialogCanceled, "_NativeDialogCancelled", "") == ";");
  CHECK(HEAR(DisplayObstructionsPlugin, OnInfoChanged, "_OnDisplayObstructionsInfoChange", "x") == "x;");
  CHECK(HEAR(EmailPlugin, OnRequestToShowIosExceptionEmail, "_RequestToShowExceptionEmail", "") == ";");
  CHECK(HEAR(GameCenterPlugin, OnSigninStatusChanged, "_OnSignIn", "") == "True;");
  CHECK(HEAR(GameCenterPlugin, OnSigninStatusChanged, "_OnSignOut", "true") == "False;");
  CHECK(HEAR(GridPlugin, OnFreshDataDownload, "_OnFreshGridDataDownload", "x") == "x;");
  CHECK(HEAR(ICloudPlugin, OniOSiCloudValueChanged, "_ObservedICloudValueChanged", "x") == "x;");
  CHECK(HEAR(LoadingScreenPlugin, OnPostLoadingDialogClosed, "_OnPostLoadingDialogClosed", "") == ";");
  CHECK(HEAR(LocalNotificationPlugin, OnNotificationStart, "_SetPushNotificationStart", "x") == "x;");
  CHECK(HEAR(NetworkPlugin, OnInternetReachabilityChange, "_OnInternetReachabilityChange", "true") == "True;");
  // The news messages are addressed to an object of their own instead of the default one.
  CHECK(HEAR(NewsPlugin, OnAutoNewsReady, "SetNewsReady", "true", "PromoNewsPlugin") == "True;");
  CHECK(HEAR(NewsPlugin, OnManualNewsButtonUpdate, "UpdateManualNewsButton", "x", "PromoNewsPlugin") == "x;");
  // Only the word counts as a flag, so "1" is read as False.
  CHECK(HEAR(NewsPlugin, OnNewsClosed, "SetNewsClosed", "1", "PromoNewsPlugin") == "False;");
  CHECK(HEAR(NewsPlugin, OnManualNewsReady, "SetManualNewsReady", "true", "PromoNewsPlugin") == "True;");
  CHECK(HEAR(PermissionPlugin, OnRequestedPermissionResult, "_OnPermissionRequestResult", "x") == "x;");
  CHECK(HEAR(StorePlugin, OnStoreDataLoad, "_OnStoreDataLoad", "x") == "x;");
  CHECK(HEAR(StorePlugin, OnBuyPending, "_OnBuyPending", "x") == "x;");
  CHECK(HEAR(StorePlugin, OnBuyComplete, "_OnBuyComplete", "x") == "x;");
  CHECK(HEAR(StorePlugin, OnBuyFail, "_OnBuyFail", "x") == "x;");
  // The comparison is by case: "True" is not "true" and gives False.
  CHECK(HEAR(StorePlugin, OnPaidUserStatusChanged, "_OnPaidUserStatusChanged", "True") == "False;");
  CHECK(HEAR(StorePlugin, OnIapRefundReceived, "_OnIapRefundReceived", "x") == "x;");
  CHECK(HEAR(UserSupportPlugin, OnUserSupportMessagePendingChange, "_OnUserSupportMessagePendingChange", "true") ==
        "True;");
  CHECK(HEAR(VideoAdPlugin, OnRewardedAdLoaded, "_OnRewardedAdLoaded", "") == ";");
  CHECK(HEAR(VideoAdPlugin, OnRewardedAdClosed, "_OnRewardedAdClosed", "x") == "x;");
  CHECK(HEAR(VideoGalleryPlugin, OnStatusChanged, "_SetVideoGalleryReady", "true") == "True;");
  CHECK(HEAR(VideoGalleryPlugin, OnFullScreenVideoClose, "_OnFullscreenVideoClose", "x") == "x;");
}

#undef HEAR

TEST("Messages wait until the game is ready, never come in the frame of their sending, and outlast a scene") {
  NativePlatformContext::Init();
  // A second call must not build a second interface object, which the count below checks.
  NativePlatformContext::Init();
  CHECK(Scene::FindAll("NativePlatformBinding/NativeInterface").Count() == 1);
  CHECK(TakeTold() == "");

  EventDiary diary;
  diary.Listen<StorePlugin>(&StorePlugin::OnBuyFail);
  Phone::Get().Send("_OnBuyFail", "first");
  Phone::Get().Send("_OnBuyFail", "second");
  // Neither frames nor the end of the scene may deliver or lose the two messages; they wait for
  // StartSendingMessages.
  Step(3);
  Scene::Close();
  CHECK(diary.Heard == "");

  NativePlatformContext::StartSendingMessages();
  // The posted function runs within the next frame, so "third" is sent while that frame is under
  // way and is heard one frame later, after the two that were waiting.
  Post([] { Phone::Get().Send("_OnBuyFail", "third"); });
  Step();
  CHECK(diary.Heard == "first;second;");
  Step();
  CHECK(diary.Heard == "first;second;third;");
}

TEST("Wrong, unknown and oversized messages are reported and change nothing") {
  StartPlugins();
  // The payload is no number, yet no error is expected, since without a listener it isn't parsed.
  Receive("_SetBannerAdHeight", "unread while nobody listens");
  EventDiary diary;
  diary.Listen<AdPlugin>(&AdPlugin::OnBannerAdHeightChanged);
  diary.Listen<StorePlugin>(&StorePlugin::OnBuyComplete);
  // Sets the flag to true, so that a change by one of the faulty messages below would be seen.
  Receive("_OnAdsEnabled", "true");

  Receive("_SetBannerAdHeight", "12a");
  ExpectError("\"12a\" in place of an integer");
  Receive("_OnBuyComplete", "{}", "PromoNewsPlugin");
  ExpectError("Nothing on \"PromoNewsPlugin\" receives");
  Receive("_OnGameWallIconAdClosed", "x");
  ExpectError("_OnGameWallIconAdClosed");
  // One character over the limit. Had it been read as a flag, it would have turned the ads off.
  Receive("_OnAdsEnabled", std::string(Phone::LargestPayload + 1, 'x'));
  ExpectError("too large");
  // This name and the next are not messages of any plugin, so they are reported as unknown and
  // nothing is called.
  Receive("SetEnabled", "false");
  ExpectError("SetEnabled");
  Receive("SetAsLastSibling", "");
  ExpectError("SetAsLastSibling");

  CHECK(NativePlatformContext::GetAdPlugin()->GetAdsEnabled());
  Receive("_SetBannerAdHeight", "12");
  // The one valid message still gets through, and the diary holds nothing of the faulty ones.
  CHECK(diary.Heard == "12;");
}

TEST("A flag is asked of the phone once, unless a message has told it, whatever its listeners do") {
  StartPlugins();
  Phone::Get().Provide("getAdManager").DefineConstant("isAdsEnabled", true);
  Ref<IAdPlugin> ads = NativePlatformContext::GetAdPlugin();
  CHECK(ads->GetAdsEnabled());
  CHECK(ads->GetAdsEnabled());
  // The message comes before anyone asks for this flag, so the getter below answers from it
  // without a call to the phone.
  Receive("_OnPaidUserStatusChanged", "true");
  CHECK(NativePlatformContext::GetStorePlugin()->IsPaidUser());
  // The log is narrowed to calls with ".is": two reads of the ads flag made one call, and the paid
  // flag made none.
  CHECK(TakeTold(".is") == "getAdManager.isAdsEnabled()");

  Connection broken = ads->OnAdsEnabledChanged.Add([](bool) { throw Error("Broken listener"); });
  // Asked beforehand, so a remembered false is there for the message to replace.
  CHECK_FALSE(NativePlatformContext::GetAntiAddictionPlugin()->IsAntiAddictionSystemEnabled());
  // Sent without a step, so both messages are delivered together and the second has to survive the
  // listener's error in the first. The capital letter makes this flag false.
  Phone::Get().Send("_OnAdsEnabled", "True");
  Receive("_AASEnabled", "true");
  ExpectError("Broken listener");
  // The plugin has taken the new value although its listener threw.
  CHECK_FALSE(ads->GetAdsEnabled());
  CHECK(NativePlatformContext::GetAntiAddictionPlugin()->IsAntiAddictionSystemEnabled());
}

}  // namespace Corvane::Enterprise
