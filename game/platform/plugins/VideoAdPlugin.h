#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Videos that the user watches for a reward.
class IVideoAdPlugin {
 public:
  Event<> OnRewardedAdLoaded;
  /// With the result as JSON.
  Event<Text> OnRewardedAdClosed;

  virtual ~IVideoAdPlugin() = default;

  virtual void LoadRewardedAd() = 0;
  virtual void ShowRewardedAd() = 0;
};

/// IVideoAdPlugin on the phone.
class VideoAdPlugin : public Component, public IVideoAdPlugin {
 public:
  void LoadRewardedAd() override;
  void ShowRewardedAd() override;

 private:
  // The phone's messages.
  void _OnRewardedAdLoaded();
  void _OnRewardedAdClosed(const Text& json);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
