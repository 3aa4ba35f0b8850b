#pragma once

#include <optional>

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class ITimelineDirector;
class SnapPoint;

/// Hands out the clothes of claimed daily gifts, one a tap, each in a wrapper. Their queue is the player's, not the
/// machine's.
class GiftMachineComponent : public PropTag {
 public:
  void OnPointerClick();
  /// For a signal of the timeline in which the gifts disappear.
  void OnGiftClaimSignal();
  void UpdateGiftAvailability();
  void Spawn(Ref<PropCatalogEntry> entry);
  void RemoveFirst();
  void TimelineStopped(Shared<ITimelineDirector> player);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  static void RollOut(Ref<PropComponent> package);
  static List<Text> GetQueue();
  /// None for an option that is gone, or has no prop.
  static Ref<PropCatalogEntry> FindPropOfOption(const Text& optionId);

  Ref<SceneObject> _giftsContainer;  // shows while gifts wait
  Ref<SnapPoint> _targetSnapPoint;
  Ref<PropCatalogEntry> _giftPropCatalogEntry;  // of the wrapper, which has a PackingComponent
  Ref<TimelineDirector> _giftsDisappearTimeline;
  Ref<TimelineDirector> _tapTimeline;

  Ref<SceneObject> _giftProp;
  std::optional<bool> _currentGiftAvailableState;
  bool _isClaimingTimelinePlaying = false;

  FIELDS(PropTag, _giftsContainer, _targetSnapPoint, _giftPropCatalogEntry, _giftsDisappearTimeline, _tapTimeline)
};

}  // namespace Corvane::World
