#pragma once

// The sections of the remote configuration that switch features and limit rewarded videos.

#include "engine/json/JsonRecord.h"
#include "game/serialization/VideoAdRecords.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Whether play can be recorded.
struct ScreenRecordingConfiguration {
  bool _screenRecordingEnabled = false;

  template <class Json>
  void Members(Json& json) {
    json("_screenRecordingEnabled", _screenRecordingEnabled);
  }
};

/// Whether offers play their videos.
struct VideoPlaybackConfiguration {
  bool _videoPlaybackEnabled = false;

  template <class Json>
  void Members(Json& json) {
    json("videoPlaybackEnabled", _videoPlaybackEnabled);
  }
};

/// Whether the settings show the switch for interest-based recommendations.
struct PersonalizedRecommendationConfiguration {
  bool _enablePersonalizedRecommendationConfiguration = false;

  template <class Json>
  void Members(Json& json) {
    json("ePRC", _enablePersonalizedRecommendationConfiguration);
  }
};

/// Whether the settings show the button that manages the subscription.
struct ManageSubscriptionButtonConfiguration {
  bool _manageSubscriptionButtonEnabled = false;

  template <class Json>
  void Members(Json& json) {
    json("_manageSubscriptionButtonEnabled", _manageSubscriptionButtonEnabled);
  }
};

/// Whether the permission to track may be asked for.
struct PermissionConfiguration {
  bool _attEnabled = false;

  template <class Json>
  void Members(Json& json) {
    json("ae", _attEnabled);
  }
};

/// Whether a rewarded video rents one section of a location, or all of it.
struct AdSceneRentingConfiguration {
  bool _multipleRewardedVideosPerSceneEnabled = false;

  template <class Json>
  void Members(Json& json) {
    json("multipleRewardedVideosPerSceneEnabled", _multipleRewardedVideosPerSceneEnabled);
  }
};

/// How many character slots rewarded videos can unlock.
struct AdCharacterSlotsConfiguration {
  int _maxCharacterSlotsForRewardedVideos = 0;

  template <class Json>
  void Members(Json& json) {
    json("maxCharacterSlotsForRewardedVideos", _maxCharacterSlotsForRewardedVideos);
  }
};

/// The limits of the four placements of rewarded videos.
struct RewardedVideoConfiguration {
  Shared<BaseVideoPlacementConfig> _sceneConfig;
  Shared<BaseVideoPlacementConfig> _characterSlotConfig;
  Shared<BaseVideoPlacementConfig> _characterCustomizationConfig;
  Shared<BaseVideoPlacementConfig> _builderItemConfig;

  template <class Json>
  void Members(Json& json) {
    json("sc", _sceneConfig)("csc", _characterSlotConfig)("ccc", _characterCustomizationConfig);
    json("bic", _builderItemConfig);
  }
};

}  // namespace Corvane::World
