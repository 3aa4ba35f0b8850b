#pragma once

// The events of the buttons that offer a rewarded video.

#include "engine/json/JsonRecord.h"
#include "game/platform/events/BqEvent.h"

namespace Corvane::World {

/// What a video is offered for.
struct VideoDescriptionData {
  Text SceneId;
  Text ItemId;

  template <class Json>
  void Members(Json& json) {
    json("sceneId", SceneId)("itemId", ItemId);
  }
};

/// Why a video gave no reward.
struct FailVideoOffersData {
  enum class FailReasonEnum { NoReward, NativeCancel, EngineTimeout };
  static constexpr std::array FailReasonValues{"no-reward", "native-cancel", "engine-timeout"};

  Text Providerld;                                            // with a small L, as the reports know it
  FailReasonEnum FailReasonValue = FailReasonEnum::NoReward;  // written, but never read back

  Text GetFailReason() const { return ChooseEventText(FailReasonValues, static_cast<int>(FailReasonValue)); }

  template <class Json>
  void Members(Json& json) {
    json.WriteOnly("failReason", GetFailReason())("providerld", Providerld);
  }
};

BQ_EVENT(VideoOffersClick, "video-offers", "click", OnDemand, P1(OfferType), P2(OfferGroupType), P5(EntryScreen),
         Data(VideoDescriptionData));
BQ_EVENT(VideoOffersComplete, "video-offers", "complete", Always, P1(OfferType), P2(OfferGroupType), P5(EntryScreen),
         Data(VideoDescriptionData));
BQ_EVENT(VideoOffersFail, "video-offers", "fail", OnDemand, P1(OfferType), P2(OfferGroupType), P5(EntryScreen),
         Data(FailVideoOffersData));
BQ_EVENT(VideoOffersNoFill, "video-offers", "no-fill", OnDemand, P1(OfferType), P2(OfferGroupType), P5(EntryScreen),
         Data(VideoDescriptionData));
/// The time is in whole seconds.
BQ_EVENT(VideoOffersNoFillLoaded, "video-offers", "no-fill-loaded", OnDemand, P1(OfferType), P2(OfferGroupType),
         P3(SpinnerTime), P5(EntryScreen), Data(VideoDescriptionData));
BQ_EVENT(VideoOffersShow, "video-offers", "show", OnDemand, P1(OfferType), P2(OfferGroupType), P5(EntryScreen),
         Data(VideoDescriptionData));

BQ_EVENT(NoVideoOffersNoInternet, "no-video-offers", "no-internet", OnDemand, P1(OfferType), P2(OfferGroupType),
         P5(EntryScreen));
BQ_EVENT(NoVideoOffersShow, "no-video-offers", "show", OnDemand, P1(OfferType), P2(OfferGroupType), P5(EntryScreen));

}  // namespace Corvane::World
