/*
 * Holds what the master pop-up scheduler is told and what it remembers, as plain records that make
 * no decisions themselves. MasterPopupBackendConfiguration is the root of the settings: it joins
 * the common rules with a list of the single pop-ups, and the common rules refer to pop-ups by id.
 * MasterPopupData is kept apart from that tree and has the counts and the last show that caps and
 * cooldowns are measured against. It contains no pop-up id, so whoever stores it must keep track
 * of which pop-up it belongs to.
 */
#pragma once

// The records of the master pop-up scheduler. Those spelled "MasterPopUp" belong to the plain one, in PopUpRecords.h.

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

ENUM(MasterPopupType, Interstitial, AutoNews, RateThisApp, UserSupport, Iap, Liveops, GameSpecific);

/// Screens that a transition may name together.
struct StateGroup {
  Text _groupName;
  List<Text> _states = nullptr;

  // A group whose list is null contains no screen; the first test keeps Contains from running on a
  // null list.
  bool IsStatePartOfThisGroup(const Text& stateName) const { return _states && _states.Contains(stateName); }

  template <class Json>
  void Members(Json& json) {
    json("groupName", _groupName)("states", _states);
  }
};

/// A change between two screens or groups of screens.
struct MasterPopupTransition {
  Text _from = "";
  Text _to = "";

  template <class Json>
  void Members(Json& json) {
    json("f", _from)("t", _to);
  }
};

/// When one master pop-up may show. A cap or a cooldown below 1 is none.
struct MasterPopupConfiguration {
  MasterPopupType _type = MasterPopupType::Interstitial;
  Text _id;
  Text _testGroupId = "";
  int _secondsCooldownAfterCleanInstall = 0;
  int _secondsCooldownAfterStartOfNewSession = 0;
  int _secondsCooldownAfterLastShow = 0;
  int _globalSessionsCooldownAfterLastShow = 0;
  int _activeDaysCooldownAfterCleanInstall = 0;
  int _activeDaysCooldownAfterLastShow = 0;
  int _dailySessionsCooldownAfterNewActiveDay = 0;
  int _dailySessionsCooldownAfterLastShow = 0;
  int _dailyShowCap = 0;
  int _lifetimeShowCap = 0;
  int _currentVersionShowCap = 0;
  // The default is -1 where the cooldowns above have 0, so an override of 0 can be told from the
  // default.
  int _temporaryGlobalCooldownOverride = -1;
  List<Text> _popupIdQueueChain;  // queued after this one
  List<Shared<MasterPopupTransition>> _allowedTransitions;
  List<Shared<MasterPopupTransition>> _prohibitedTransitions;

  template <class Json>
  void Members(Json& json) {
    // Alone among the keys of this record, "_type" begins with an underscore. Text is matched by
    // it, so it must stay as it is.
    json("_type", _type)("id", _id)("testGroupId", _testGroupId);
    json("secondsCooldownAfterCleanInstall", _secondsCooldownAfterCleanInstall);
    json("secondsCooldownAfterStartOfNewSession", _secondsCooldownAfterStartOfNewSession);
    json("secondsCooldownAfterLastShow", _secondsCooldownAfterLastShow);
    json("globalSessionsCooldownAfterLastShow", _globalSessionsCooldownAfterLastShow);
    json("activeDaysCooldownAfterCleanInstall", _activeDaysCooldownAfterCleanInstall);
    json("activeDaysCooldownAfterLastShow", _activeDaysCooldownAfterLastShow);
    json("dailySessionsCooldownAfterNewActiveDay", _dailySessionsCooldownAfterNewActiveDay);
    json("dailySessionsCooldownAfterLastShow", _dailySessionsCooldownAfterLastShow)("dailyShowCap", _dailyShowCap);
    json("lifetimeShowCap", _lifetimeShowCap)("currentVersionShowCap", _currentVersionShowCap);
    json("temporaryGlobalCooldownOverride", _temporaryGlobalCooldownOverride)("popupIdQueueChain", _popupIdQueueChain);
    json("allowedTransitions", _allowedTransitions)("prohibitedTransitions", _prohibitedTransitions);
  }
};

/// The rules for all master pop-ups together.
struct MasterPopupManagerBackendConfiguration {
  int _globalCooldownBetweenPopups = 15;
  // Ids and not records: an entry has to be matched with the _id of a MasterPopupConfiguration.
  List<Text> _popupIdsByPriority;  // highest first
  List<Shared<StateGroup>> _stateGroups;

  template <class Json>
  void Members(Json& json) {
    json("globalCooldownBetweenPopups", _globalCooldownBetweenPopups)("popupIdsByPriority", _popupIdsByPriority);
    json("stateGroups", _stateGroups);
  }
};

/// The server's settings of the scheduler.
struct MasterPopupBackendConfiguration {
  Shared<MasterPopupManagerBackendConfiguration> _masterPopupManagerBackendConfiguration;
  // Starts as null, so test it before walking it.
  List<Shared<MasterPopupConfiguration>> _masterPopupConfigurations = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("masterPopupManagerBackendConfiguration", _masterPopupManagerBackendConfiguration);
    json("masterPopupConfigurations", _masterPopupConfigurations);
  }
};

/// The stored counters of one master pop-up.
struct MasterPopupData {
  DateTime _lastShowDate;  // local
  TimeSpan _appTotalRunningDurationAtTimeOfLastClose;
  int _dailyShowCount = 0;
  int _lifetimeShowCount = 0;
  int _sinceAppUpdateShowCount = 0;
  // With major and minor alone, 2.3.1 and 2.3.4 count as the same version, while 2.4.0 is a new
  // one.
  Text _lastShowAppVersion = "";  // major and minor
  Text _lastShowTestGroupId = "";
  // Starts at -1, as _lastShowDailySessionId does, so a fresh record does not look like a show in
  // session 0.
  int64_t _lastShowSessionId = -1;
  int _activeDaysSinceInstallOnLastShow = 0;
  int _lastShowDailySessionId = -1;

  template <class Json>
  void Members(Json& json) {
    // Stands before the first date, because it sets how the dates listed after it are handled.
    json.BinaryDates();
    json("dls", _lastShowDate)("tlc", _appTotalRunningDurationAtTimeOfLastClose)("dsc", _dailyShowCount);
    json("lsc", _lifetimeShowCount)("sausc", _sinceAppUpdateShowCount)("lsav", _lastShowAppVersion);
    json("lstgi", _lastShowTestGroupId)("lssi", _lastShowSessionId)("adcls", _activeDaysSinceInstallOnLastShow);
    // Differs by one letter from "lssi" above, which holds the 64-bit session id.
    json("lsdsi", _lastShowDailySessionId);
  }
};

}  // namespace Corvane::Enterprise
