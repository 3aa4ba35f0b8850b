#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Which offers of the shop are featured now.
struct IapRotationData {
  bool ShowIapBanner = true;                      // on the world map; off from its use until the next step
  int ClampedIapRotationListIndex = -1;           // among the packs of the default rotation
  int IapListingCategoryGroupRotationIndex = -1;  // among the valid groups
  OrderedMap<std::string, int> RotationIndexByShopListingCategoryGroup;  // the category that its row starts with
  OrderedMap<std::string, int> RotationIndexByShopListingCategory;       // its featured pack
  float IapRotationTrackedTime = 0;                                      // seconds of play towards the next step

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
