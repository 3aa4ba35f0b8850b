#pragma once

// The group that the server assigns in each A/B test: a letter from "A" to "D"; absent or empty is none.

#include "engine/json/JsonRecord.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

struct CoverPageAbTestConfiguration {
  Text _coverPageGroup = "A";

  template <class Json>
  void Members(Json& json) {
    json("coverPageGroup", _coverPageGroup);
  }
};

struct SubscriptionAbTestConfiguration {
  Text _subscriptionAbTestType = "A";

  template <class Json>
  void Members(Json& json) {
    json("subscriptionAbTestType", _subscriptionAbTestType);
  }
};

struct ProgressionAbTestConfiguration {
  Text _progressionAbTestType = "A";

  template <class Json>
  void Members(Json& json) {
    json("progressionAbTestType", _progressionAbTestType);
  }
};

struct IapPricesAbTestConfiguration {
  Text _iapPricesAbTestType;

  template <class Json>
  void Members(Json& json) {
    json("iapPricesAbTestType", _iapPricesAbTestType);
  }
};

struct BundlesInSceneAbTestConfiguration {
  Text _bundlesInSceneAbTestType = "A";

  template <class Json>
  void Members(Json& json) {
    json("bundlesInSceneAbTestType", _bundlesInSceneAbTestType);
  }
};

struct IapExposureAbTestConfiguration {
  Text _iapExposureTest;

  template <class Json>
  void Members(Json& json) {
    json("iapExposureTest", _iapExposureTest);
  }
};

}  // namespace Corvane::World
