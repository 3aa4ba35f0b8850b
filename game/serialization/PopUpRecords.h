#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// A change between two screens or groups of screens; "*" is any.
struct PopUpTransition {
  Text From = "";
  Text To = "";

  template <class Json>
  void Members(Json& json) {
    json("f", From)("t", To);
  }
};

/// When one pop-up may prepare and show. Durations are in seconds; a cap below 1 is none.
struct PopUpBEConfig {
  Text Id;
  int FirstStartSilenceDuration = -1;      // negative is off
  int FirstStartSilenceSessionCount = -1;  // negative is off
  int ShowSessionSilenceDuration = 0;      // from the start of a session
  int ShowLastShowSilenceDuration = 0;     // from its last close
  int DailyCap = 0;                        // by the local calendar
  int FirstStartCap = 0;                   // in total
  int AppUpdateCap = 0;                    // for each major and minor version
  int LastShowSilenceSessionCount = 0;
  int PrepareSessionSilenceDuration = 0;                // until its content may be loaded, from the start of a session
  int PrepareLastShowSilenceDuration = 0;               // until its content may be loaded, from its last close
  List<Shared<PopUpTransition>> Transitions;            // empty allows all
  List<Shared<PopUpTransition>> ProhibitedTransitions;  // count only when some are allowed

  template <class Json>
  void Members(Json& json) {
    json("id", Id)("fSSD", FirstStartSilenceDuration)("fSSSC", FirstStartSilenceSessionCount);
    json("sSSD", ShowSessionSilenceDuration)("sLSSD", ShowLastShowSilenceDuration)("dC", DailyCap);
    json("fSC", FirstStartCap)("aUC", AppUpdateCap)("lSSSC", LastShowSilenceSessionCount);
    json("pSSD", PrepareSessionSilenceDuration)("pLSSD", PrepareLastShowSilenceDuration)("sTSIds", Transitions);
    json("pSTSIds", ProhibitedTransitions);
  }
};

/// Screens that a transition may name together.
struct PopUpTransitionStateGroup {
  Text GroupName = "";
  List<Text> StateNames;

  template <class Json>
  void Members(Json& json) {
    json("gN", GroupName)("sNs", StateNames);
  }
};

/// The rules for all pop-ups together.
struct MasterPopUpBEConfig {
  int StartSessionPopUpCountLimit = 3;  // within the window at the start of a session
  int StartSessionTimeWindowDurationSeconds = 10;
  int MidSessionCooldownDurationSeconds = 15;  // between two pop-ups after that window
  List<Shared<PopUpTransitionStateGroup>> TransitionStateGroups;

  template <class Json>
  void Members(Json& json) {
    json("sL", StartSessionPopUpCountLimit)("sSWD", StartSessionTimeWindowDurationSeconds);
    json("mSWD", MidSessionCooldownDurationSeconds)("tSGs", TransitionStateGroups);
  }
};

/// The stored counters of one pop-up.
struct PopUpPrefs {
  int TodayShowCount = 0;
  DateTime LastShowDay;  // local midnight
  int SinceAppUpdateShowCount = 0;
  Text LastShowAppVersion = "";  // major and minor
  int TotalShowCount = 0;
  int64_t LastShowSessionID = -1;
  TimeSpan LastClosedSessionTime;  // the largest span while it is showing

  template <class Json>
  void Members(Json& json) {
    json.BinaryDates();
    json("tSC", TodayShowCount)("lSD", LastShowDay)("sAUS", SinceAppUpdateShowCount)("lSAV", LastShowAppVersion);
    json("ttSC", TotalShowCount)("lSSI", LastShowSessionID)("lST", LastClosedSessionTime);
  }
};

/// The stored counters of all pop-ups in this session.
struct MasterPopUpPrefs {
  int OpenedPopUpCount = 0;
  TimeSpan MidSessionTimeWindowStartTime;  // the session's time at the last close; zero for none

  template <class Json>
  void Members(Json& json) {
    json("oPUC", OpenedPopUpCount)("mSTW", MidSessionTimeWindowStartTime);
  }
};

}  // namespace Corvane::Enterprise
