/*
 * Shows the state of the framework's services on cards and offers actions that change it. Started
 * takes the services from FrameworkRoot, which must come first, and fills the cards that change
 * seldom. Update redraws the session, times, user and permissions each frame, while the
 * configuration and addresses are redrawn when a download is reported. The actions go to the
 * services and leave the cards to these two paths.
 */
#include "game/showroom/FrameworkDesk.h"

#include "engine/core/Clock.h"
#include "engine/scene/Scene.h"
#include "game/data/saved/WorldUserEntity.h"
#include "game/platform/compliance/AntiAddictionManager.h"
#include "game/platform/compliance/UserSupportManager.h"
#include "game/platform/hardware/DeviceManager.h"
#include "game/platform/permissions/GamePermissions.h"
#include "game/platform/persistence/PersistenceManager.h"
#include "game/platform/timing/AppSession.h"
#include "game/platform/timing/AppTiming.h"
#include "game/platform/urls/UrlManager.h"
#include "game/serialization/CommonBackendConfiguration.h"
#include "game/shell/util/CollectionUtils.h"

namespace Corvane::Showroom {
namespace {

/// "3:01", and "1:03:01" from an hour on.
std::string AsStopwatch(TimeSpan span) {
  // Whole hours are taken from the ticks and not limited to a day: 25 hours give "25:00:00".
  const int64_t hours = span.GetTicks() / TimeSpan::TicksPerHour;
  if (hours == 0) return Format("{0}:{1:D2}", span.GetMinutes(), span.GetSeconds());
  return Format("{0}:{1:D2}:{2:D2}", hours, span.GetMinutes(), span.GetSeconds());
}

// Shows the time as it is given, in UTC and not in the device's zone. All parts but the year are
// padded to two digits, so 7:09 is shown as 07:09.
std::string AsDayAndMinute(DateTime utc) {
  return Format("{0}-{1:D2}-{2:D2} {3:D2}:{4:D2}", utc.GetYear(), utc.GetMonth(), utc.GetDay(), utc.GetHour(),
                utc.GetMinute());
}

}  // namespace

void FrameworkDesk::Started() {
  _root = FrameworkRoot::Start();
  _root->PlayTimeLimits->DoAntiAddictionCheck("Lobby", "Framework");
  _downloaded = _root->Configuration->OnNewConfigurationDownload.Add(this, &FrameworkDesk::CountDownload);
  // The starting point for CountDownload, which tells good downloads from broken ones by comparing
  // with it. Downloads before this are not counted.
  _shownConfiguration = _root->GetLastConfiguration();
  ShowConfiguration();
  ShowAddresses();
  ShowDevice();
}

// These four cards are read anew each frame, so an action needs no redraw of its own.
void FrameworkDesk::Update() {
  ShowSession();
  ShowTimes();
  ShowUser();
  ShowPermissions();
}

void FrameworkDesk::CountDownload() {
  // Stores the newest configuration and keeps the one shown until now for the comparison.
  const auto before = std::exchange(_shownConfiguration, _root->GetLastConfiguration());
  // An unchanged configuration means that the download brought nothing usable. With A shown, a
  // download that leaves B counts as good; if the next one leaves B again, it counts as broken.
  // The conditional picks the counter itself, so the increment lands in the member.
  ++(_shownConfiguration == before ? _brokenDownloads : _goodDownloads);
  ShowConfiguration();
  // The UrlManager is made with the configuration manager, so its addresses may differ after a
  // download.
  ShowAddresses();
}

void FrameworkDesk::ShowSession() {
  const Enterprise::AppSession& session = *_root->Session;
  _session->Show(Format("Session {0}", session.GetSessionId()),
                 {"Running for " + AsStopwatch(session.GetCurrentSessionRunningDuration()),
                  Format("Number {0} of this day", session.GetSessionIdForCurrentDate()),
                  "The last one ran " + AsStopwatch(session.GetPreviousSessionDuration()),
                  "The pause between was " + AsStopwatch(session.GetPauseDuration())});
}

// Three spans side by side: all active time, this run, and the time since the app's last update.
// On the first start a sentence stands in for the date.
void FrameworkDesk::ShowTimes() {
  const Enterprise::AppTiming& timing = *_root->Timing;
  _times->Show(
      "Played " + AsStopwatch(timing.GetActiveDuration()),
      {"In this run " + AsStopwatch(timing.GetRunningTime(Enterprise::AppTiming::SinceStartId)),
       "In this version " + AsStopwatch(timing.GetRunningTime(Enterprise::AppTiming::SinceAppUpdateId)),
       Format("Active days: {0}", timing.GetActiveDaysSinceInstall()),
       timing.IsFirstStart() ? "This is the first start" : "Since " + AsDayAndMinute(timing.GetFirstStartTime())});
}

// The user entity is used unchecked, so the persistence must hold one before the first Update. Its
// timestamps are Unix milliseconds. The minutes are those stored in the entity and may lag behind
// the played time on the other card.
void FrameworkDesk::ShowUser() {
  const World::WorldUserEntity& user = *_root->Persistence->GetUserEntity();
  _user->Show("User " + _root->Persistence->GetCurrentUserId(),
              {"Made " + AsDayAndMinute(DateTime::FromUnixMilliseconds(user.FirstCreatedTimestamp)),
               "Saved " + AsDayAndMinute(DateTime::FromUnixMilliseconds(user.LastSaveTimestamp)),
               Format("Minutes at that save: {0}", user.MinutesSpentInApp),
               Format("Currency accounts: {0}", user.CurrencyAccountsById ? user.CurrencyAccountsById.Count() : 0)});
}

void FrameworkDesk::ShowConfiguration() {
  // The download counts come first and are shown even when there is no configuration. The list is
  // a const handle, so lines can still be added below.
  const List<std::string> lines = {Format("Downloads: {0} good, {1} broken", _goodDownloads, _brokenDownloads)};
  if (!_shownConfiguration) return _configuration->Show("No configuration", lines);

  const Enterprise::CommonBackendConfiguration& held = *_shownConfiguration;
  // Each part of a configuration may be absent, and then its line is left out, which moves the
  // following ones up.
  if (held.Ud) lines.Add(Format("Country: {0}", held.Ud->CountryCode));
  if (held.Ext) lines.Add(Format("Gift codes allowed: {0}", held.Ext->CouponCountRedeemLimit));
  if (held.ActiveBqEventGroups) {
    lines.Add("Events: " + Enterprise::CollectionUtils::CollectionToDelimitedString(held.ActiveBqEventGroups, ", "));
  }
  // One good download since Started is enough for "Fresh", and later broken ones don't take it
  // back. Until then the configuration is the one that was held at the start.
  _configuration->Show(_goodDownloads > 0 ? "Fresh configuration" : "Held configuration", lines);
}

void FrameworkDesk::ShowPermissions() {
  const auto allowed = [](bool isGranted) { return isGranted ? "allowed" : "not allowed"; };
  // Reads the stored flag directly from the preferences; if it was never written, the default
  // false means not collected.
  const bool wereAsked = _root->Preferences->GetBool("ComplianceManager.InitialCollected", false);
  _permissions->Show("Parents", {Format("Microphone: {0}", allowed(_root->Microphone->IsMicrophonePermissionGranted())),
                                 Format("Gallery: {0}", allowed(_root->Gallery->IsGalleryPermissionGranted())),
                                 wereAsked ? "Consents are collected" : "No consents collected",
                                 _root->Support->IsMessagePending() ? "Support has written" : "No word from support"});
}

void FrameworkDesk::ShowDevice() {
  const Enterprise::DeviceInfo& info = *_root->Device->GetDeviceInfo();
  // A density of 0 or less counts as unknown, and then the text ends after the pixels.
  const std::string density = info._screenDpi > 0 ? Format(", {0:F0} dpi", info._screenDpi) : "";
  _device->Show("Device", {Format("{0} x {1} pixels{2}", info._screenWidth, info._screenHeight, density),
                           Format("{0} processors, {1:N0} MB", info._processors.Count(), info._totalMemory),
                           info._socName, info._graphicsDeviceName});
}

// Reads the addresses at each call and keeps none, so a call after a download shows the current
// ones.
void FrameworkDesk::ShowAddresses() {
  const Enterprise::UrlManager& urls = *_root->Urls;
  _addresses->Show("Addresses", {urls.GetEula(), urls.GetPrivacyPolicy(), urls.GetGameSupport()});
}

// Plays a whole pause within one call: the scene is told of the pause, the time passes, and then
// it is told of the return. The sleep must stay between the two, or the pause would have no
// length.
void FrameworkDesk::Pause(float seconds) {
  Scene::TellPaused(true);
  Clock::Sleep(seconds);
  Scene::TellPaused(false);
}

// Writes to disk only; the user card shows the new save time at its next redraw.
void FrameworkDesk::SaveUser() { _root->Persistence->Save(Enterprise::PersistenceType::Disk); }

void FrameworkDesk::SendConfiguration() { FrameworkRoot::SendConfiguration(_freshConfiguration->GetText()); }

void FrameworkDesk::SendBrokenConfiguration() {
  const std::string& whole = _freshConfiguration->GetText();
  // Sends the first half of the text, rounded down: 50 of 101 characters. A JSON object cut there
  // lacks its closing brace and can't be parsed, which lets the desk show how a broken download is
  // handled.
  FrameworkRoot::SendConfiguration(whole.substr(0, whole.size() / 2));
}

void FrameworkDesk::AskForMicrophone() { _root->Microphone->CheckOrRequestMicrophonePermission(); }

void FrameworkDesk::AskForGallery() { _root->Gallery->CheckOrRequestGalleryPermission(); }

void FrameworkDesk::OpenSupport() {
  // A waiting message goes first; the support center opens only when there is none.
  _root->Support->IsMessagePending() ? _root->Support->ShowPendingMessage() : _root->Support->ShowCenter("showroom");
}

REGISTER(FrameworkDesk, &FrameworkDesk::Pause, &FrameworkDesk::SaveUser, &FrameworkDesk::SendConfiguration,
         &FrameworkDesk::SendBrokenConfiguration, &FrameworkDesk::AskForMicrophone, &FrameworkDesk::AskForGallery,
         &FrameworkDesk::OpenSupport)

}  // namespace Corvane::Showroom
