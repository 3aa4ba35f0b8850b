#pragma once

#include "engine/core/Enum.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

ENUM(StoreGroup, None, AppStore, GooglePlay, GooglePlayPc, GooglePlayAuto, Flexion, ChinaAndroid, Amazon, Bemobi,
     Gameloft, Huawei, AmazonKids, ChinaAppStore, AppleArcade);
ENUM(Publisher, Corvane, Lunaris, Brookfen, Ostrel, Pinemark);

/// Through which store and by whom this build is published. The phone is asked until it gives a usable answer.
class Publishing {
 public:
  /// Throws InvalidOperationError when the phone names an unknown store; so do all questions about the group.
  static StoreGroup GetGroup();
  /// An unknown one is Corvane.
  static Publisher GetPublisher();

  static bool IsSubscriptionBasedGroup();
  static bool IsCustomBuild();
  static bool IsChina();
  static bool IsStoreGroupAnyOf(const List<StoreGroup>& storeGroups);

  static void Reset();

 private:
  static std::optional<StoreGroup> _group;
  static std::optional<Publisher> _publisher;
};

}  // namespace Corvane::Enterprise
