/*
 * Walks the list in order and returns a copy of the first match, so of two entries with the same
 * id the later one is never found.
 */
#include "game/data/unlocks/RewardedVideoConfig.h"

#include "engine/core/Format.h"

namespace Corvane::World {

RewardedVideoData RewardedVideoConfig::GetRewardedVideoData(VideoAdPlacementId id) const {
  for (const RewardedVideoData& data : _rewardedVideoData) {
    if (data._videoAdPlacementId == id) return data;
  }
  throw Error(Format("Can't find RewardedVideoData for placement id: {0}", id));
}

REGISTER(RewardedVideoData)
REGISTER(RewardedVideoConfig)

}  // namespace Corvane::World
