/*
 * Declares analytics events as types, each with a group, an event name and the slots that its
 * values go into. Related events put the same kind of value in the same slot, so that they can be
 * compared. Where a slot takes a choice, an enum lists the options and an array holds their texts
 * in the same order.
 */
#pragma once

// The framework's events of ads, promotion, banners and master pop-ups.

#include "game/platform/events/BqEvent.h"
#include "game/serialization/AnalyticsRecords.h"

namespace Corvane::Enterprise {

BQ_EVENT(AdsInterstitialOpportunityFail, "ads", "interstitial-opportunity-fail", OnDemand, P1(ScreenTransition),
         P2(FailReason));
BQ_EVENT(AdsInterstitialTransition, "ads", "interstitial-transition", OnDemand, P1(PreviousScreen), P2(CurrentScreen));
BQ_EVENT(AdsVideoOpportunityFail, "ads", "video-opportunity-fail", OnDemand, P1(VideoPosition), P2(FailReason));

// Ready, show and click carry the same two ids, so the steps of one ad can be matched.
BQ_EVENT(DreamAdDreamClick, "dream-ad", "dream-click", OnDemand, P1(PromoId), P2(AdId));
BQ_EVENT(DreamAdDreamReady, "dream-ad", "dream-ready", OnDemand, P1(PromoId), P2(AdId));
BQ_EVENT(DreamAdDreamShow, "dream-ad", "dream-show", OnDemand, P1(PromoId), P2(AdId));

// Row and column go in P3 and P4, the slots that hold whole numbers.
BQ_EVENT(GamewallClick, "gamewall", "click", OnDemand, P1(IconType), P2(ItemId), P3(RowIndex), P4(ColumnIndex));
BQ_EVENT(GamewallImpression, "gamewall", "impression", OnDemand, P1(IconType), P2(ItemId), P3(RowIndex),
         P4(ColumnIndex));

// P1 is unused here; the close event takes it for the way of closing, and the banner type is in P2
// in all three.
BQ_EVENT(NotificationBannerClick, "notification-banner", "click", OnDemand, P2(BannerType));
BQ_EVENT(NotificationBannerShow, "notification-banner", "show", OnDemand, P2(BannerType));

struct NotificationBannerClose final : IBqEvent {
  enum class ClosureTypeEnum { X, Timeout };
  static constexpr std::array ClosureTypeValues{"x", "timeout"};

  BQ_MEMBERS(NotificationBannerClose, "notification-banner", "close", OnDemand, P1Choice(ClosureType), P2(BannerType));
};

enum class PopupIdEnum { Interstitial, AutoNews, RateThisApp, UserSupport, Iap, Liveops, GameSpecific };

/// An event about one master pop-up.
struct IMplEvents : IBqEvent {
  // A new pop-up id needs its text at the same position: Iap is 4, and so is the index of "iap".
  static constexpr std::array PopupIdValues{"interstitial", "autoNews", "rateThisApp", "userSupport",
                                            "iap",          "liveops",  "gameSpecific"};
};

struct MplEventsPopupOpen final : IMplEvents {
  BQ_MEMBERS(MplEventsPopupOpen, "mpl-events", "popup-open", OnDemand, P1Choice(PopupId), P5(ExactPopupId),
             Data(MplData));
};

struct MplEventsPopupResolution final : IMplEvents {
  enum class ResolutionEnum {
    GameCriteria,
    NoFill,
    Offline,
    SceneTransition,
    PaidUser,
    AdsNotEnabled,
    TimeLimit,
    CanOpen,
    NoData,
    AlreadyShowing,
    NotAllowedTransition
  };
  // Eleven texts for eleven enumerators; an entry inserted in only one of the lists would shift
  // the meaning of those after it.
  static constexpr std::array ResolutionValues{
      "gameCriteria", "noFill", "offline",        "sceneTransition",     "paidUser", "adsNotEnabled", "timeLimit",
      "canOpen",      "noData", "alreadyShowing", "notAllowedTransition"};

  BQ_MEMBERS(MplEventsPopupResolution, "mpl-events", "popup-resolution", OnDemand, P1Choice(PopupId),
             P2Choice(Resolution), P5(ExactPopupId), Data(MplData));
};

// Names no single pop-up: P1 is unused, and P5 takes the queue where the other two events have the
// exact id. The resolution stays in P2, as in MplEventsPopupResolution.
struct MplEventsPopupRequest final : IBqEvent {
  enum class ResolutionEnum {
    RequestProcessed,
    PopupAlreadyOpen,
    PopupsDisabled,
    GlobalCooldownActive,
    QueueExhausted
  };
  static constexpr std::array ResolutionValues{"requestProcessed", "popupAlreadyOpen", "popupsDisabled",
                                               "globalCooldownActive", "queueExhausted"};

  BQ_MEMBERS(MplEventsPopupRequest, "mpl-events", "popup-request", OnDemand, P2Choice(Resolution), P5(PopupQueue),
             Data(MplData));
};

}  // namespace Corvane::Enterprise
