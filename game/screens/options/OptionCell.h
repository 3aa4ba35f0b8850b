#pragma once

#include "engine/scene/Component.h"
#include "game/data/unlocks/RewardedVideoConfig.h"

namespace Corvane::World {

class CatalogEntry;
class WatchAdButtonUi;

/// What every cell of a list of options can show: the badge of what is new, and on what is locked the video that rents
/// it, or a lock while there is none.
class OptionCell : public Component {
 public:
  void SetNotificationBadgeVisibility(bool visible);

 protected:
  void Created() override;
  void Disabled() override;

  /// None for an option that may be used.
  void ShowLock(Ref<CatalogEntry> lockedOption, VideoAdPlacementId placement = VideoAdPlacementId::BuilderItem);
  /// The video has rented an option, perhaps another than the cell shows by now.
  virtual void HandleOptionRented() = 0;

  /// Designers see what is free and what is sold.
  void UpdateLevelEditorLabels(Ref<CatalogEntry> option);
  void SetLevelEditorLabelVisibility(bool showFreeLabel, bool showPaidLabel);

 private:
  void OnRewardedVideoCompleted(bool success, Ref<CatalogEntry> rented);

  Ref<SceneObject> _notificationBadge;
  Ref<SceneObject> _levelEditorFreeLabel;
  Ref<SceneObject> _levelEditorPaidLabel;
  Ref<WatchAdButtonUi> _watchAdButton;
  Ref<SceneObject> _watchAdButtonAnimationRoot;
  Ref<SceneObject> _lockImage;

  FIELDS(Component, _notificationBadge, _levelEditorFreeLabel, _levelEditorPaidLabel, _watchAdButton,
         _watchAdButtonAnimationRoot, _lockImage)
};

}  // namespace Corvane::World
