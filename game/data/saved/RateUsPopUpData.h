#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Which occasions to ask for a rating have come, and which were used.
struct RateUsPopUpData {
  int PopUpShowCount = 0;
  DateTime LastTimeShown;  // UTC, when it was closed

  bool ShouldShowAfterFreeSceneEntry = false;  // despite its name, set on entering a location that is not free
  bool ShouldShowAfterPurchase = false;

  bool ShownPopUpAfterPurchase = false;
  bool ShownAfterFreeSceneEntry = false;
  bool ShownAfterPurchasedSceneEntry = false;  // over a location that is not free
  bool ShownAfterTwoDays = false;              // active days since the installation, at the last show
  bool ShownAfterFiveDays = false;

  template <class Json>
  void Members(Json& json) {
    json("pUSC", PopUpShowCount)("lTs", LastTimeShown)("sSF", ShouldShowAfterFreeSceneEntry);
    json("sSP", ShouldShowAfterPurchase)("sPAP", ShownPopUpAfterPurchase)("sAF", ShownAfterFreeSceneEntry);
    json("sAP", ShownAfterPurchasedSceneEntry)("sATD", ShownAfterTwoDays)("sAFD", ShownAfterFiveDays);
  }
};

}  // namespace Corvane::World
