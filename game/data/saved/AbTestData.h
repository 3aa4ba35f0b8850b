#pragma once

// The player's group in each A/B test. What follows from a group is written with it, but never read back.

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Whether the group is exactly one of these letters.
inline bool IsAbGroupAmong(const Text& group, std::string_view letters) {
  return group && group->size() == 1 && letters.find(group->front()) != letters.npos;
}

/// The test of how much that is for sale is shown.
struct SharedAbTestData {
  Text _iapExposureAbTestType;

  bool GetIapExposureAbTestIsPartiallyLockedSceneEnabled() const {
    return IsAbGroupAmong(_iapExposureAbTestType, "CD");
  }
  bool GetIapExposureAbTestAreBundlesInLockedScenesEnabled() const {
    return IsAbGroupAmong(_iapExposureAbTestType, "BD");
  }
  bool GetIapExposureAbTestAreIapsInCharacterCreatorUiEnabled() const {
    return IsAbGroupAmong(_iapExposureAbTestType, "BD");
  }
  bool IsPartOfAnyGroup() const { return IsAbGroupAmong(_iapExposureAbTestType, "ABCD"); }

  template <class Json>
  void Members(Json& json) {
    json.WriteOnly("IapExposureAbTestIsPartiallyLockedSceneEnabled",
                   GetIapExposureAbTestIsPartiallyLockedSceneEnabled());
    json.WriteOnly("IapExposureAbTestAreBundlesInLockedScenesEnabled",
                   GetIapExposureAbTestAreBundlesInLockedScenesEnabled());
    json.WriteOnly("IapExposureAbTestAreIapsInCharacterCreatorUiEnabled",
                   GetIapExposureAbTestAreIapsInCharacterCreatorUiEnabled());
    json.WriteOnly("IsPartOfAnyGroup", IsPartOfAnyGroup());
    json("iapExp", _iapExposureAbTestType);
  }
};

/// The test of bundles that are offered inside locations.
struct BundlesInScenesAbTestData {
  Text _bundlesInScenesAbTestType;

  bool IsBGroup() const { return IsAbGroupAmong(_bundlesInScenesAbTestType, "B"); }
  bool IsCGroup() const { return IsAbGroupAmong(_bundlesInScenesAbTestType, "C"); }
  bool IsAbTestActive() const { return IsAbGroupAmong(_bundlesInScenesAbTestType, "BC"); }

  template <class Json>
  void Members(Json& json) {
    json.WriteOnly("IsBGroup", IsBGroup());
    json.WriteOnly("IsCGroup", IsCGroup());
    json.WriteOnly("IsAbTestActive", IsAbTestActive());
    json("bISATT", _bundlesInScenesAbTestType);
  }
};

/// The test of the subscription against single packs.
struct SubscriptionAbTestData {
  Text _subscriptionAbTestType;

  bool GetShowSubscription() const { return IsAbGroupAmong(_subscriptionAbTestType, "BC"); }
  bool GetShowIaps() const { return IsAbGroupAmong(_subscriptionAbTestType, "AB"); }

  template <class Json>
  void Members(Json& json) {
    json.WriteOnly("ShowSubscription", GetShowSubscription());
    json.WriteOnly("ShowIaps", GetShowIaps());
    json("sATT", _subscriptionAbTestType);
  }
};

/// The test of how fast content is unlocked.
struct ProgressionAbTestData {
  Text _progressionAbTestType;

  bool GetNoProgression() const { return IsAbGroupAmong(_progressionAbTestType, "A"); }
  bool IsSlowProgression() const { return IsAbGroupAmong(_progressionAbTestType, "B"); }
  bool IsFastProgression() const { return IsAbGroupAmong(_progressionAbTestType, "C"); }

  template <class Json>
  void Members(Json& json) {
    json.WriteOnly("NoProgression", GetNoProgression());
    json.WriteOnly("IsSlowProgression", IsSlowProgression());
    json.WriteOnly("IsFastProgression", IsFastProgression());
    json("pATT", _progressionAbTestType);
  }
};

/// The test of prices: the group picks the variant of every pack.
struct IapPricesTestData {
  Text _iapPricesAbTestType;

  bool IsPartOfIapPricesAbTest() const { return !_iapPricesAbTestType.IsNullOrEmpty(); }

  template <class Json>
  void Members(Json& json) {
    json.WriteOnly("IsPartOfIapPricesAbTest", IsPartOfIapPricesAbTest());
    json("iPATT", _iapPricesAbTestType);
  }
};

/// The test of the cover page at the start.
struct CoverPageData {
  Text _coverPageAbTestType;

  bool GetShowCoverPage() const { return IsAbGroupAmong(_coverPageAbTestType, "B"); }

  template <class Json>
  void Members(Json& json) {
    json("cPABT", _coverPageAbTestType);
    json.WriteOnly("ShowCoverPage", GetShowCoverPage());
  }
};

}  // namespace Corvane::World
