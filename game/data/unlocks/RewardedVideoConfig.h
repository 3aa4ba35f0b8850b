#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

ENUM(VideoAdPlacementId, None, Scene, CharacterSlot, CharacterCustomization, BuilderItem);

/// The labels that the analytics events of one placement carry.
struct RewardedVideoData : Record {
  VideoAdPlacementId _videoAdPlacementId = VideoAdPlacementId::None;
  Text _offerType;
  Text _offerGroupType;

  FIELDS(Record, _videoAdPlacementId, _offerType, _offerGroupType)
};

/// The placements of rewarded videos.
class RewardedVideoConfig : public Asset {
 public:
  /// Throws for a placement that isn't listed.
  RewardedVideoData GetRewardedVideoData(VideoAdPlacementId id) const;

 private:
  List<RewardedVideoData> _rewardedVideoData;

  FIELDS(Asset, _rewardedVideoData)
};

}  // namespace Corvane::World
