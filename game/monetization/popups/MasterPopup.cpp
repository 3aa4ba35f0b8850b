/*
 * Decides whether a pop-up may open, by sessions, active days, caps and the change of state, and
 * keeps the history that these rules read. Init comes first: it checks the configuration that the
 * rules use unchecked, and loads the history. CheckAndSetConfigurationDefaults then has to run
 * before the conditions are asked and before OnOpen, because neither looks for a new day or
 * version itself. OnOpen and OnClose write the history back.
 */
#include "game/monetization/popups/MasterPopup.h"

#include "engine/json/Json.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/platform/timing/IAppSession.h"
#include "game/platform/timing/IAppTiming.h"
#include "game/platform/util/TimeUtils.h"

namespace Corvane::Enterprise {

void MasterPopup::Init(const IPreferences& preferences) {
  // The id is part of the preference key. Without it, pop-ups would share one history.
  if (!_masterPopupConfiguration || _masterPopupConfiguration->_id.IsNullOrEmpty()) {
    throw Error("_masterPopupConfiguration._id is null or empty.");
  }
  const auto stored = TryFromJson<Shared<MasterPopupData>>(preferences.GetString(GetPrefKey(), nullptr).ToString());
  _masterPopupData = stored ? *stored : MasterPopupData();
}

void MasterPopup::CheckAndSetConfigurationDefaults() {
  if (IsNewDay()) {
    _masterPopupData._dailyShowCount = 0;
    // Session numbers of the day belong to one date. Had the last show been in session 5
    // yesterday, session 1 today would give a difference of -4 and count as cooling; -1 switches
    // that rule off until the next show.
    _masterPopupData._lastShowDailySessionId = -1;
  }
  if (IsNewVersion()) _masterPopupData._sinceAppUpdateShowCount = 0;
}

// Any other date counts as new, so a clock that is set back also begins a day.
bool MasterPopup::IsNewDay() const { return TimeUtils::GetNow().GetDate() != _masterPopupData._lastShowDate; }

bool MasterPopup::ArePopupSessionConditionsSatisfied(const IAppSession& appSession, const IAppTiming& appTiming) const {
  const MasterPopupConfiguration& rules = *_masterPopupConfiguration;
  // Both waits must be over, and the limit itself is enough: 60 seconds are met at second 60.
  return appTiming.GetFirstStartRunningDuration().GetTotalSeconds() >= rules._secondsCooldownAfterCleanInstall &&
         appSession.GetCurrentSessionRunningDuration().GetTotalSeconds() >=
             rules._secondsCooldownAfterStartOfNewSession;
}

bool MasterPopup::ArePopupConditionsSatisfied(const IAppSession& appSession, const IAppTiming& appTiming) const {
  const MasterPopupConfiguration& rules = *_masterPopupConfiguration;
  const MasterPopupData& last = _masterPopupData;
  const int64_t session = appSession.GetSessionId();
  const int64_t sessionOfDay = appSession.GetSessionIdForCurrentDate();
  const int64_t day = appTiming.GetActiveDaysSinceInstall();
  // A cooldown of 0 or less is off. With 3 and a last show in session 10, sessions 10 to 12 are
  // refused and 13 passes, as 3 < 3 is false.
  const auto isCooling = [](int cooldown, int64_t passed) { return cooldown > 0 && passed < cooldown; };
  // A cap of 0 or less is none. A cap of 2 refuses once two shows are counted.
  const auto isCapped = [](int cap, int count) { return cap > 0 && count >= cap; };

  const TimeSpan closed = last._appTotalRunningDurationAtTimeOfLastClose;
  // The seconds count only within the session of the last show, and only if a close was recorded,
  // for which zero stands as none. OnClose stores the same running duration that is read here:
  // closed at 500 with a cooldown of 60, the pop-up is refused until 560.
  if (last._lastShowSessionId == session && closed != TimeSpan::Zero() &&
      (appTiming.GetFirstStartRunningDuration() - closed).GetTotalSeconds() < rules._secondsCooldownAfterLastShow) {
    return false;
  }
  if (last._lastShowSessionId >= 0 &&
      isCooling(rules._globalSessionsCooldownAfterLastShow, session - last._lastShowSessionId)) {
    return false;
  }
  // The first active day is taken as 1, so a cooldown of 2 refuses days 1 and 2 and lets day 3
  // pass.
  if (isCooling(rules._activeDaysCooldownAfterCleanInstall, day - 1)) return false;
  if (last._activeDaysSinceInstallOnLastShow > 0 &&
      isCooling(rules._activeDaysCooldownAfterLastShow, day - last._activeDaysSinceInstallOnLastShow)) {
    return false;
  }
  // Here the number itself is compared, with nothing taken off: a cooldown of 2 refuses session 1
  // of the day and lets session 2 pass.
  if (isCooling(rules._dailySessionsCooldownAfterNewActiveDay, sessionOfDay)) return false;
  if (last._lastShowDailySessionId >= 0 &&
      isCooling(rules._dailySessionsCooldownAfterLastShow, sessionOfDay - last._lastShowDailySessionId)) {
    return false;
  }
  return !isCapped(rules._dailyShowCap, last._dailyShowCount) &&
         !isCapped(rules._lifetimeShowCap, last._lifetimeShowCount) &&
         !isCapped(rules._currentVersionShowCap, last._sinceAppUpdateShowCount);
}

bool MasterPopup::CanOpenOnTransition(const Text& fromStateName, const Text& toStateName,
                                      const StateGroups& stateGroups) const {
  const MasterPopupConfiguration& rules = *_masterPopupConfiguration;
  // A prohibition wins over a permission. With * to * allowed and Shop to * prohibited, the pop-up
  // can open on every change except those that leave Shop.
  return IsTransitionAvailable(fromStateName, toStateName, rules._allowedTransitions, stateGroups) &&
         !IsTransitionAvailable(fromStateName, toStateName, rules._prohibitedTransitions, stateGroups);
}

bool MasterPopup::IsTransitionAvailable(const Text& fromStateName, const Text& toStateName,
                                        const List<Shared<MasterPopupTransition>>& transitions,
                                        const StateGroups& stateGroups) {
  // A rule may name a state, a group that holds it, or * for any. Both sides must match within the
  // same rule.
  const auto matches = [&](const Text& name, const Text& stateName) {
    return name == stateName || name == "*" || IsStatePartOfGroup(stateName, name, stateGroups);
  };
  if (!transitions) return false;
  for (auto transition : transitions) {
    if (transition && matches(transition->_from, fromStateName) && matches(transition->_to, toStateName)) return true;
  }
  return false;
}

bool MasterPopup::IsStatePartOfGroup(const Text& stateName, const Text& groupName, const StateGroups& stateGroups) {
  if (!stateGroups) return false;
  for (auto group : stateGroups) {
    // The first group of that name decides, even if a later one with the same name holds the
    // state.
    if (group && group->_groupName == groupName) return group->IsStatePartOfThisGroup(stateName);
  }
  return false;
}

void MasterPopup::OnOpen(const IAppSession& appSession, const IAppTiming& appTiming, IPreferences& preferences) {
  MasterPopupData& data = _masterPopupData;
  data._lastShowDate = TimeUtils::GetNow().GetDate();
  // The counts are only added to here, and the new date and version are stored beside them. If an
  // old count wasn't cleared before, IsNewDay and IsNewVersion no longer tell that it was old.
  ++data._dailyShowCount;
  ++data._lifetimeShowCount;
  ++data._sinceAppUpdateShowCount;
  data._lastShowAppVersion = VersionUtils::GetAppMajorAndMinor();
  data._lastShowTestGroupId = _masterPopupConfiguration->_testGroupId;
  data._lastShowSessionId = appSession.GetSessionId();
  data._activeDaysSinceInstallOnLastShow = appTiming.GetActiveDaysSinceInstall();
  data._lastShowDailySessionId = appSession.GetSessionIdForCurrentDate();
  Save(preferences);
}

void MasterPopup::OnClose(const IAppTiming& appTiming, IPreferences& preferences) {
  _masterPopupData._appTotalRunningDurationAtTimeOfLastClose = appTiming.GetFirstStartRunningDuration();
  Save(preferences);
}

void MasterPopup::Save(IPreferences& preferences) const {
  preferences.Set(GetPrefKey(), Text(ToJson(_masterPopupData)));
}

bool MasterPopupManagerConfiguration::TryGetMasterPopupById(const Text& popupId, Ref<MasterPopup>& masterPopup) const {
  for (auto popup : _availableMasterPopups) {
    // With two pop-ups of the same id, the first in the list is found. On a miss the reference is
    // cleared, so the caller isn't left with an earlier pop-up.
    if (popup->GetConfiguration()->_id != popupId) continue;
    masterPopup = popup;
    return true;
  }
  masterPopup = nullptr;
  return false;
}

REGISTER(MasterPopup)
REGISTER(MasterPopupManagerConfiguration)

}  // namespace Corvane::Enterprise
