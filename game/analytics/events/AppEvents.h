/*
 * Declares one type for each event, giving its category, its action, a mode such as Always,
 * Immediate or OnDemand, and the values it carries in numbered slots. Slots are named explicitly
 * and may leave gaps, as where P5 follows P1. Where a slot allows only fixed choices, the event is
 * written out as a struct that pairs an enum with a list of texts.
 */
#pragma once

// The events of the application around the game: settings, dialogs for parents, tutorials, downloads and tests.

#include "game/platform/events/BqEvent.h"

namespace Corvane::World {

BQ_EVENT(SettingsResetDecision, "settings", "reset-decision", Always, Res(TimeSinceFirstStartAppMs), P1(CloseType));

struct SettingsSettingsChangeMusicAndSound final : IBqEvent {
  enum class SettingsTypeEnum { Music, Sounds };
  // In the order of the enum: Music is 0 and gives "music". The two must be changed together.
  static constexpr std::array SettingsTypeValues{"music", "sounds"};

  // On is 0, so a bool must not be cast to it: true would become 1, which is Off.
  enum class NewSettingEnum { On, Off };
  static constexpr std::array NewSettingValues{"on", "off"};

  BQ_MEMBERS(SettingsSettingsChangeMusicAndSound, "settings", "settings-change", Always, P1Choice(SettingsType),
             P2Choice(NewSetting));
};

struct SettingsSettingsClick final : IBqEvent {
  enum class LinkTypeEnum {
    EULA,
    Contact,
    RestorePurchases,
    PrivacyPolicy,
    Website,
    ThirdParty,
    Privo,
    ManageSubscription
  };
  // The array takes its size from the texts, so the compiler doesn't notice one that is missing or
  // out of place. ManageSubscription is 7 and needs the eighth text.
  static constexpr std::array LinkTypeValues{
      "EULA",        "contact", "restore-purchases",  "privacy-policy", "website",
      "third-party", "privo",   "manage-subscription"};

  BQ_MEMBERS(SettingsSettingsClick, "settings", "settings-click", Always, P1Choice(LinkType));
};

BQ_EVENT(RateThisAppClick, "rate-this-app", "click", Always, P1(Action), P5(StarRating));
BQ_EVENT(RateThisAppShow, "rate-this-app", "show", Always, Res(TimeSinceFirstStartAppMs), P1(ScreenId));

BQ_EVENT(PrivacyPolicyLinkClick, "privacy-policy", "link-click", Always, P1(ScreenId));

BQ_EVENT(ParentalGateClose, "parental-gate", "close", Always, P1(ScreenId), P2(ItemId), P5(CloseAction));

/// The year that was entered at the parental gate, and whether it passed: "true" or "false".
BQ_EVENT(AddonPopupComplete, "addon-popup", "complete", OnDemand, P1(ScreenId), P3(Input), P5(Complete));

BQ_EVENT(TutorialComplete, "tutorial", "complete", Immediate, Res(TimeSinceFirstStartAppMs), P1(ActionId));
BQ_EVENT(TutorialShow, "tutorial", "show", Immediate, Res(TimeSinceFirstStartAppMs), P1(ActionId));

// The three download events carry the content's id alone, which is what ties a start to its finish
// or failure.
BQ_EVENT(DownloadActivityDownloadFailed, "download-activity", "download-failed", Always, P1(ContentId));
BQ_EVENT(DownloadActivityDownloadFinish, "download-activity", "download-finish", Always, P1(ContentId));
BQ_EVENT(DownloadActivityDownloadStarted, "download-activity", "download-started", Always, P1(ContentId));

BQ_EVENT(AbTestConfigError, "ab-test", "config-error", Always, P1(ReportingId), P2(ErrorId));

}  // namespace Corvane::World
