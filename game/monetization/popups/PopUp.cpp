/*
 * Decides whether a pop-up may be prepared or shown, and keeps the counters behind that. Init must
 * run first, as the rules and counters use the session and preferences it sets. CanShow takes the
 * first refusal that FindRefusal meets and, if there is none, may go on to the transitions.
 * OnPopUpShow and OnPopUpClose update and save what the rules read. Counts of an old day or
 * version stay until the next show, so the caps ask for a new day or version too.
 */
#include "game/monetization/popups/PopUp.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/json/Json.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/platform/timing/IAppSession.h"

namespace Corvane::Enterprise {

void PopUp::Init(Shared<IAppSession> appSession, Shared<IPreferences> preferences) {
  _appSession = std::move(appSession);
  _preferences = std::move(preferences);
  _remoteConfig = nullptr;

  const auto stored = TryFromJson<Shared<PopUpPrefs>>(_preferences->GetString(GetPrefKey(), "").ToString());
  _prefs = stored ? *stored : PopUpPrefs();
  // It may have been open when the last run ended.
  _prefs.LastClosedSessionTime = std::min(_prefs.LastClosedSessionTime, GetSessionTime());
  // A close time from an earlier session was measured on that session's clock and means nothing on
  // this one, so it is cleared.
  ResetSessionParameters();
}

// The rules

bool PopUp::Refuse(std::string& failReason, std::string_view reason) {
  // Appends to what the caller already has: "a" becomes "a_daily-cap". The result is false in
  // every case, so that a rule can return it directly.
  if (!failReason.empty()) failReason += '_';
  failReason += reason;
  return false;
}

bool PopUp::CanShow(std::string& failReason) const {
  const char* refusal = FindRefusal();
  return !refusal || Refuse(failReason, refusal);
}

bool PopUp::CanShow(const List<Text>& from, const List<Text>& to, std::string& failReason) const {
  if (!CanShow(failReason)) return false;

  const PopUpBEConfig& rules = GetConfig();
  // With no transitions listed, every change is allowed, and the prohibited ones aren't looked at
  // either.
  if (rules.Transitions.IsNullOrEmpty()) return true;
  if (!IsTransitionInRule(rules.ProhibitedTransitions, from, to) && IsTransitionInRule(rules.Transitions, from, to)) {
    return true;
  }
  return Refuse(failReason, "transition-disabled");
}

bool PopUp::CanPrepare() const {
  // Session silence and caps are left out, so a pop-up that may be prepared can still be refused
  // by CanShow.
  return !IsFirstStartSilence() && GetSessionTime().GetTotalSeconds() >= GetConfig().PrepareSessionSilenceDuration &&
         !IsTooSoonAfterClose(GetConfig().PrepareLastShowSilenceDuration);
}

const char* PopUp::FindRefusal() const {
  // The order decides which reason is reported when several rules refuse.
  if (IsFirstStartSilence()) return "first-start-silence";
  if (IsSessionSilence()) return "session-silence";
  if (GetSessionTime().GetTotalSeconds() < GetConfig().ShowSessionSilenceDuration) return "session-time-silence";
  if (IsTooSoonAfterClose(GetConfig().ShowLastShowSilenceDuration)) return "last-show-time";
  return FindCap();
}

const char* PopUp::FindCap() const {
  const auto isReached = [](int count, int cap) { return cap > 0 && count >= cap; };
  // With a cap of 2 and two shows yesterday, the count is still 2 this morning. IsNewDay keeps it
  // from refusing.
  if (isReached(_prefs.TodayShowCount, GetConfig().DailyCap) && !IsNewDay()) return "daily-cap";
  if (isReached(_prefs.TotalShowCount, GetConfig().FirstStartCap)) return "first-start-cap";
  if (isReached(_prefs.SinceAppUpdateShowCount, GetConfig().AppUpdateCap) && !IsNewVersion()) return "app-update-cap";
  return nullptr;
}

bool PopUp::IsFirstStartSilence() const {
  const int seconds = GetConfig().FirstStartSilenceDuration;
  const int sessions = GetConfig().FirstStartSilenceSessionCount;
  if (seconds < 0 && sessions < 0) return false;
  // A negative limit drops its half of the rule; otherwise both must hold. With 60 seconds and 3
  // sessions, only the first minute of sessions below 3 is silent: second 61 of session 1 passes.
  return (seconds < 0 || GetSessionTime().GetTotalSeconds() <= seconds) &&
         (sessions < 0 || _appSession->GetSessionId() < sessions);
}

bool PopUp::IsSessionSilence() const {
  if (_prefs.LastShowSessionID < 0) return false;
  // A session number below the stored one counts as no session passed. With a silence of 2 and a
  // show in session 7, sessions 7 and 8 are refused and 9 passes; 0 refuses nothing.
  const int64_t sessionsSince = std::max<int64_t>(_appSession->GetSessionId() - _prefs.LastShowSessionID, 0);
  return sessionsSince < GetConfig().LastShowSilenceSessionCount;
}

/// The time of the close is a mark where it is zero (none in this session) or the largest (it is open).
bool PopUp::IsTooSoonAfterClose(int seconds) const {
  const TimeSpan closed = _prefs.LastClosedSessionTime;
  if (closed <= TimeSpan::Zero()) return false;
  // An open pop-up is refused whatever the seconds. Otherwise, closed at 100 with 30 seconds, it
  // is refused until 130.
  return closed == TimeSpan::MaxValue() || (GetSessionTime() - closed).GetTotalSeconds() < seconds;
}

bool PopUp::IsTransitionInRule(const List<Shared<PopUpTransition>>& rules, const List<Text>& from,
                               const List<Text>& to) {
  if (!rules) return false;

  // The lists hold several names for one side, and a rule needs to match just one of them.
  const auto matches = [](const Text& side, const List<Text>& names) { return side == "*" || names.Contains(side); };
  for (const auto rule : rules) {
    if (rule && matches(rule->From, from) && matches(rule->To, to)) return true;
  }
  return false;
}

// The counters

void PopUp::OnPopUpShow() {
  // Comes before the increments, so that the first show of a day leaves a count of 1. The day is
  // stored along with it, or each later show would clear the count again.
  if (IsNewDay()) {
    _prefs.LastShowDay = GetToday();
    _prefs.TodayShowCount = 0;
  }
  if (IsNewVersion()) {
    _prefs.LastShowAppVersion = VersionUtils::GetAppMajorAndMinor();
    _prefs.SinceAppUpdateShowCount = 0;
  }
  ++_prefs.TodayShowCount;
  ++_prefs.SinceAppUpdateShowCount;
  ++_prefs.TotalShowCount;
  _prefs.LastShowSessionID = _appSession->GetSessionId();
  // Marks the pop-up as open until OnPopUpClose puts the real time here.
  _prefs.LastClosedSessionTime = TimeSpan::MaxValue();
  SavePrefs();
}

void PopUp::OnPopUpClose() {
  _prefs.LastClosedSessionTime = GetSessionTime();
  // If another session began while the pop-up was open, the time just set is cleared again, and no
  // wait follows the close.
  ResetSessionParameters();
  SavePrefs();
}

void PopUp::ResetSessionParameters() {
  if (_prefs.LastShowSessionID == _appSession->GetSessionId() || _prefs.LastClosedSessionTime <= TimeSpan::Zero())
    return;

  _prefs.LastClosedSessionTime = TimeSpan::Zero();
  SavePrefs();
}

void PopUp::SavePrefs() const { _preferences->Set(GetPrefKey(), Text(ToJson(_prefs))); }

TimeSpan PopUp::GetSessionTime() const { return _appSession->GetCurrentSessionRunningDuration(); }

// The day turns at local midnight, not at that of UTC.
DateTime PopUp::GetToday() { return Clock::GetUtcNow().ToLocalTime().GetDate(); }

REGISTER(PopUp)

}  // namespace Corvane::Enterprise
