#pragma once

#include "engine/core/Text.h"
#include "game/data/unlocks/RewardedVideoConfig.h"
#include "game/states/SceneStateMachine.h"
#include "game/states/StateData.h"

namespace Corvane::World {

/// For the dialog that stands behind a rewarded video.
struct RewardedVideoStateData : StateData {
  explicit RewardedVideoStateData(World::VideoAdPlacementId videoAdPlacementId)
      : VideoAdPlacementId(videoAdPlacementId) {}

  World::VideoAdPlacementId VideoAdPlacementId;
};

/// For the dialog that stands behind an interstitial.
struct InterstitialStateData : StateData {
  InterstitialStateData(Text sourceStateName, Text destinationStateName)
      : SourceStateName(std::move(sourceStateName)), DestinationStateName(std::move(destinationStateName)) {}

  Text SourceStateName;
  Text DestinationStateName;
};

}  // namespace Corvane::World
