#pragma once

#include "engine/core/DateTime.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

class GiftDefinition;
class IapShopUiResources;
class TimelineDirectorHelper;

ENUM(ClaimedState, Claimed, Claiming, NextDay, Future);

/// One day on its podium: the gift that was claimed, or a wrapped one. The next day has a countdown.
class GiftDayView : public Component {
 public:
  void Initialize(Ref<IapShopUiResources> uiResources, Ref<GiftDefinition> gift, ClaimedState claimedState,
                  const Shared<AssetLoader>& assetLoader);
  void SetTimerActive(bool isActive) { _timerContainer->SetActive(isActive); }
  void UpdateTimer(TimeSpan remaining);
  void TriggerUnlockTimeline();

 private:
  Ref<Image> _podiumImage;
  Ref<SceneObject> _unclaimedState;
  Ref<Image> _giftImage;
  Ref<SceneObject> _checkmark;
  Ref<SceneObject> _timerContainer;
  Ref<Label> _timerText;
  Ref<TimelineDirectorHelper> _unlockTimeline;

  FIELDS(Component, _podiumImage, _unclaimedState, _giftImage, _checkmark, _timerContainer, _timerText, _unlockTimeline)
};

}  // namespace Corvane::World
