#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

struct BaseVideoPlacementConfig;

/// How a rewarded video ended.
ENUM(VideoAdStatus, NativeCancel, NoReward, TimeOut, Success);
ENUM(VideoAdAvailabilityStatus, Available, Unavailable, UnavailableDueToNoFill);
ENUM(VideoButtonStyle, Default, Caru, AdLabel, CaruAdLabel, Last);

/// One place where the game offers videos.
template <class Placement>
struct VideoAdPlacementPosition {
  Placement Id;
  Shared<BaseVideoPlacementConfig> DefaultConfig;
  Text Name;  // in analytics, and the key of its button's label
};

/// What a button that offers a video needs to know.
template <class Placement>
struct VideoAdTypeDescriptor {
  Placement Type{};
  VideoAdAvailabilityStatus Availability = VideoAdAvailabilityStatus::Unavailable;
  Enterprise::VideoButtonStyle VideoButtonStyle = Enterprise::VideoButtonStyle::Default;
};

}  // namespace Corvane::Enterprise
