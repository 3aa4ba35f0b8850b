#pragma once

#include "engine/json/JsonRecord.h"
#include "game/serialization/GameWallOffers.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// A place in a unit of the wall.
struct GameWallLayoutItem {
  Text Id;
  int Index = 0;

  template <class Json>
  void Members(Json& json) {
    json("id", Id)("i", Index);
  }
};

/// A block of the wall, and the kinds of offers that fill it, the preferred first.
struct GameWallLayoutUnit {
  MEMBER_ENUM(UnitType, VIDEO, ICONS, BANNER);
  MEMBER_ENUM(PriorityPlan, RANDOM, NATIVE_AD, AD, CP, MINI_GAME, APP);

  Text UnitTypeData;                       // names a UnitType
  List<Text> PriorityPlansData = nullptr;  // names of offer types; unknown ones stay
  int MaxPositions = 0;
  List<Shared<GameWallLayoutItem>> GameWallLayoutItems = nullptr;
  GameWallOfferType CurrentPriorityPlanType = GameWallOfferType::NONE;

  template <class Json>
  void Members(Json& json) {
    json("uT", UnitTypeData)("pP", PriorityPlansData)("mPs", MaxPositions)("is", GameWallLayoutItems);
  }
};

/// The server's settings of the game wall.
struct GameWallBEConfig {
  List<Shared<GameWallCrossPromoOffer>> GameWallCrossPromoOffers = nullptr;
  List<Shared<GameWallAppOffer>> GameWallAppOffers = nullptr;
  Text ServingDebugInfo;
  Text ImpressionsUrl;
  bool GameWallEnabled = false;
  bool VideoLockTopPosition = false;
  bool ShowAdLabel = false;
  bool VideoFullWidth = false;
  bool ShowAdBanner = false;
  List<Shared<GameWallLayoutUnit>> GameWallLayoutUnits = nullptr;
  bool RewardEnabled = false;
  int RewardAmount = 0;
  int RewardInterval = 0;  // hours
  bool VideoGalleryEnabled = false;
  bool UseStoreOverlay = false;

  template <class Json>
  void Members(Json& json) {
    json("o", GameWallCrossPromoOffers)("a", GameWallAppOffers)("sDI", ServingDebugInfo)("imsU", ImpressionsUrl);
    json("gWE", GameWallEnabled)("vLTP", VideoLockTopPosition)("sAL", ShowAdLabel)("vFW", VideoFullWidth);
    json("sAb", ShowAdBanner)("l", GameWallLayoutUnits)("rE", RewardEnabled)("rA", RewardAmount);
    json("rIH", RewardInterval)("vGIE", VideoGalleryEnabled)("uSO", UseStoreOverlay);
  }
};

/// Reports where a promoted application was shown.
struct GameWallImpressionData {
  Text Id;  // the offer's number in decimal
  int RowIdx = 0;
  int ColIdx = 0;
  Text Signature;

  static GameWallImpressionData Of(const GameWallCrossPromoOffer& offer, int row, int column) {
    return {std::to_string(offer.OfferId), row, column, offer.Signature};
  }

  template <class Json>
  void Members(Json& json) {
    json("id", Id)("lx", RowIdx)("ly", ColIdx)("s", Signature);
  }
};

/// The virtual currency of a reward.
struct GameWallRewardData {
  int Amount = 0;

  template <class Json>
  void Members(Json& json) {
    json("virtualCurrencyAmount", Amount);
  }
};

}  // namespace Corvane::Enterprise
