/*
 * Declares events that are filled by Create or the setters and sent by Post. Sessions and backend
 * configuration errors are Immediate, downloads of configuration and support clicks wait for their
 * group to be active, and the others are sent in any case. Where a slot holds a choice, the event
 * has its own enumeration and a table of texts beside it.
 */
#pragma once

// The events of the framework's own services: sessions, the user's state, configuration, support and errors.

#include "game/platform/events/BqEvent.h"
#include "game/serialization/AnalyticsRecords.h"

namespace Corvane::Enterprise {

// Without slots the macros add no fields, and Create takes no arguments.
BQ_EVENT(SessionFirstRun, "session", "first-run", Immediate);
// Shares its group and event id with the next type; the lines differ in the slots they fill.
BQ_EVENT(SessionNewSessionFirstRun, "session", "new-session", Immediate, Res(Res));
/// P3 is the pause before this session, in whole days.
BQ_EVENT(SessionNewSessionConsecutiveRun, "session", "new-session", Immediate, Res(DeprecatedPreviousSessionDuration),
         P3(P3), P4(GameplayTime));

struct UserStateRestore final : IBqEvent {
  // The number of a member is its index in RestoreTypeValues, so both lists keep one order:
  // RestoredCloud is 4 and gives "restored-cloud".
  enum class RestoreTypeEnum { New, Restored, RestoredRemote, NewRemote, RestoredCloud, NewCloud };
  static constexpr std::array RestoreTypeValues{"new",        "restored",       "restored-remote",
                                                "new-remote", "restored-cloud", "new-cloud"};

  BQ_MEMBERS(UserStateRestore, "user-state", "restore", Always, P2Choice(RestoreType), P4(FirstCreatedTimestamp));
};

BQ_EVENT(AdjustInfoAdjustFailed, "adjust-info", "adjust-failed", Always, DataText(Data));
BQ_EVENT(AdjustInfoRewardsAdjust, "adjust-info", "rewards-adjust", Always, DataText(Data));

// Doesn't depend on the active groups, which themselves come from the configuration that may have
// failed here.
BQ_EVENT(BackendConfigApplyError, "backend-config", "apply-error", Immediate, P1(Type), P2(ErrorString));
BQ_EVENT(BackendConfigParseError, "backend-config", "parse-error", Immediate, P1(Type), P2(ErrorString));

// P5 holds the reason here but the checksum in the success event, so it must be read together with
// the event id.
BQ_EVENT(CdnConfigError, "cdn-config", "error", OnDemand, Res(TimeToDownload), P1(ItemType), P2(RequestedResourceUrl),
         P5(ReasonForFailure));
BQ_EVENT(CdnConfigSuccess, "cdn-config", "success", OnDemand, Res(TimeToDownload), P1(ItemType),
         P2(RequestedResourceUrl), P5(Sha256sum));

struct AppFeaturesPrivacyPolicyClick final : IBqEvent {
  // Paired by position with ScreenIdValues: Settings is 5 and gives "settings". Insert a new
  // member at the same place in both.
  enum class ScreenIdEnum { AgeGate, LevelTree, ConsentTool, SettingsConsent, ConsentSettings, Settings, Subscription };
  static constexpr std::array ScreenIdValues{"age-gate",         "level-tree", "consent-tool", "settings-consent",
                                             "consent-settings", "settings",   "subscription"};

  BQ_MEMBERS(AppFeaturesPrivacyPolicyClick, "app-features", "privacy-policy-click", Always, P2Choice(ScreenId));
};

BQ_EVENT(AppFeaturesSupportClick, "app-features", "support-click", OnDemand, P2(CurrentScreenId));

BQ_EVENT(GameFeaturesLogIn, "game-features", "log-in", Always, P1(GamingNetworkId));
BQ_EVENT(GameFeaturesLogOut, "game-features", "log-out", Always, P1(GamingNetworkId));

// The field has the same name as its record type; the slot writes the type with the word struct,
// so that the field doesn't hide it.
BQ_EVENT(ErrorError, "error", "error", Always, Data(ErrorData));

}  // namespace Corvane::Enterprise
