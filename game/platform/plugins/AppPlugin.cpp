/*
 * Answers the game's questions about the application and the microphone, mostly by calling the
 * phone's activity, and passes on requests such as opening a link or the settings. Six facts are
 * kept in appFacts once there is a usable answer, so later getters skip the call; the user id,
 * base URL and query parameters are fetched anew each time. Reset empties that cache and is hooked
 * to the engine's reset at the end. The audio methods go through the object behind getAudioManager
 * and keep nothing here.
 */
#include "game/platform/plugins/AppPlugin.h"

#include "engine/core/Frame.h"
#include "engine/device/Machine.h"
#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {
namespace {

// The getters are static and have no object to hold their answers, so these last for the whole
// process unless Reset clears them.
struct {
  Text AppVersion;
  Text LibraryVersion;
  Text UserAgentName;
  Text AppLanguage;
  Text AppLocale;
  Text CountryCode;
} appFacts;

Text AskAppFact(std::string_view method) { return AndroidPluginManager::Instance().ActivityCall<Text>(method); }

Text AskWhileBlank(Text& cached, std::string_view method) {
  // A null, empty or all-space answer is returned to the caller but does not count, so the next
  // call asks again; an answer like "1.2" ends the asking.
  if (cached.IsNullOrWhiteSpace()) cached = AskAppFact(method);
  return cached;
}

Text AskWhileAbsent(Text& cached, std::string_view method) {
  // Only null is asked for again: an empty text is kept as the answer, where AskWhileBlank would
  // go back to the phone.
  if (!cached) cached = AskAppFact(method);
  return cached;
}

}  // namespace

Text AppPlugin::GetUid() { return AskAppFact("getUid"); }

Text AppPlugin::GetServerBaseUrl() { return AskAppFact("getServerBaseUrl"); }

Text AppPlugin::GetFormattedCommonQueryParams() { return AskAppFact("getCommonQueryParamsString"); }

Text AppPlugin::GetFormattedWebQueryParams() { return AskAppFact("getWebQueryParamsString"); }

// Asks the engine, not the activity; whatever kind of reachability is not None counts as
// available.
bool AppPlugin::IsNetworkAvailable() { return Machine::GetReachability() != Reachability::None; }

Text AppPlugin::GetAppVersion() { return AskWhileBlank(appFacts.AppVersion, "getAppVersion"); }

Text AppPlugin::GetLibraryVersion() { return AskWhileBlank(appFacts.LibraryVersion, "getLibraryVersion"); }

Text AppPlugin::GetUserAgentName() { return AskWhileBlank(appFacts.UserAgentName, "getUserAgentName"); }

Text AppPlugin::GetAppLanguage() { return AskWhileAbsent(appFacts.AppLanguage, "getAppLanguage"); }

Text AppPlugin::GetAppLocale() { return AskWhileAbsent(appFacts.AppLocale, "getAppLocale"); }

Text AppPlugin::GetCountryCode() { return AskWhileAbsent(appFacts.CountryCode, "getCountryCode"); }

void AppPlugin::ResolveAndOpenUrl(const Text& url) { AndroidPluginManager::Instance().ActivityCall("openUrl", url); }

void AppPlugin::ShowNativeSettings() { AndroidPluginManager::Instance().ActivityCall("showSettingsActivity"); }

void AppPlugin::ShowNativeHtml(const Text& what) {
  AndroidPluginManager::Instance().ActivityCall("showNativeHtml", what);
}

void AppPlugin::ApplicationQuit() { AndroidPluginManager::Instance().ActivityCall("applicationQuit"); }

void AppPlugin::BeginClearUserDataFlow() {
  AndroidPluginManager::Instance().CallAnActivityRef("getUserStateBinding", "clearUserData");
}

void AppPlugin::AdjustmentChanged() { AndroidPluginManager::Instance().ActivityCall("onAdjustmentChange"); }

// Returns the cache to its starting state, so the next call of each cached getter asks the phone
// again.
void AppPlugin::Reset() { appFacts = {}; }

float AudioPlugin::GetDeviceVolume() {
  return AndroidPluginManager::Instance().CallAnActivityRef<float>("getAudioManager", "getDeviceVolume");
}

bool AudioPlugin::IsMicrophoneAvailable() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>("getAudioManager", "isMicrophoneAvailable");
}

int AudioPlugin::GetMicrophoneSampleRate() {
  return AndroidPluginManager::Instance().CallAnActivityRef<int>("getAudioManager", "getMicrophoneSampleRate");
}

void AudioPlugin::AcquireMicrophone() {
  AndroidPluginManager::Instance().CallAnActivityRef("getAudioManager", "acquireMicrophone");
}

bool AudioPlugin::IsMicrophoneAcquired() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>("getAudioManager", "isMicrophoneAcquired");
}

bool AudioPlugin::ResetMicrophoneBuffer() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>("getAudioManager", "resetBuffer");
}

std::vector<float> AudioPlugin::GetMicrophoneData() {
  std::vector<float> samples;
  // The list may be absent; the result is then an empty vector, the same as when there are no
  // samples.
  if (const auto data = AndroidPluginManager::Instance().CallAnActivityRef<List<float>>("getAudioManager", "getData")) {
    for (const float sample : data) samples.push_back(sample);
  }
  return samples;
}

void RateThisAppPlugin::OpenSystemRateThisAppDialog() {
  AndroidPluginManager::Instance().ActivityCall("launchInAppReview");
}

ON_RESET(Engine, &AppPlugin::Reset)

}  // namespace Corvane::Enterprise
