#pragma once

// The group that the server assigns in each A/B test: a letter from "A" to "D"; absent or empty is none.
// A player keeps the first group that was applied (see game/data/saved/AbTestData.h).

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// "B" starts with the cover page.
struct CoverPageAbTestConfiguration {
  Text _coverPageGroup = "A";

  template <class Json>
  void Members(Json& json) {
    json("coverPageGroup", _coverPageGroup);
  }
};

/// "A" is offered single packs, "C" the subscription, "B" both.
struct SubscriptionAbTestConfiguration {
  Text _subscriptionAbTestType = "A";

  template <class Json>
  void Members(Json& json) {
    json("subscriptionAbTestType", _subscriptionAbTestType);
  }
};

/// "A" has no progression, "B" the slow one, "C" the fast one.
struct ProgressionAbTestConfiguration {
  Text _progressionAbTestType = "A";

  template <class Json>
  void Members(Json& json) {
    json("progressionAbTestType", _progressionAbTestType);
  }
};

/// "B" and "C" get their own variant of every pack. No group of this test sees sales.
struct IapPricesAbTestConfiguration {
  Text _iapPricesAbTestType;

  template <class Json>
  void Members(Json& json) {
    json("iapPricesAbTestType", _iapPricesAbTestType);
  }
};

/// "B" and "C" are offered bundles inside locations.
struct BundlesInSceneAbTestConfiguration {
  Text _bundlesInSceneAbTestType = "A";

  template <class Json>
  void Members(Json& json) {
    json("bundlesInSceneAbTestType", _bundlesInSceneAbTestType);
  }
};

/// A test that has ended: its group is given to no player any more.
struct IapExposureAbTestConfiguration {
  Text _iapExposureTest;

  template <class Json>
  void Members(Json& json) {
    json("iapExposureTest", _iapExposureTest);
  }
};

}  // namespace Corvane::World
