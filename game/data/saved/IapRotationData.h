#pragma once

#include "engine/json/JsonRecord.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

/// Which offers of the shop are featured now.
struct IapRotationData {
  bool ShowIapBanner = true;
  int ClampedIapRotationListIndex = -1;
  int IapListingCategoryGroupRotationIndex = -1;
  OrderedMap<std::string, int> RotationIndexByShopListingCategoryGroup;
  OrderedMap<std::string, int> RotationIndexByShopListingCategory;
  float IapRotationTrackedTime = 0;  // seconds of play towards the next step

  /// For when the groups are no longer those that the indexes were made for.
  void ResetIapRotationData() {
    IapListingCategoryGroupRotationIndex = -1;
    RotationIndexByShopListingCategoryGroup = {};
    RotationIndexByShopListingCategory = {};
  }

  template <class Json>
  void Members(Json& json) {
    json("sNIB", ShowIapBanner)("cIRI", ClampedIapRotationListIndex)("iLCR", IapListingCategoryGroupRotationIndex);
    json("rIBCG", RotationIndexByShopListingCategoryGroup)("rIBC", RotationIndexByShopListingCategory);
    json("irTT", IapRotationTrackedTime);
  }
};

}  // namespace Corvane::World
