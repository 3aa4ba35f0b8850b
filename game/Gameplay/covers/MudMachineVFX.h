#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/data/characters/BodyTypeConfiguration.h"

namespace Corvane::World {

class CharacterBodyHeightOption;
class ITimelineDirector;
class SynchronizeTransformComponent;
class SynchronizeTransformWithJointComponent;
class VfxCatalogEntry;
class VfxDecorator;

struct SynchronizeTransformComponentConfigPair : Record {
  Ref<World::SynchronizeTransformComponent> SynchronizeTransformComponent;
  World::SynchronizeTransformComponentConfig SynchronizeTransformComponentConfig;

  FIELDS(Record, SynchronizeTransformComponent, SynchronizeTransformComponentConfig)
};

/// How the parts of an effect are moved and sized to fit one height of body.
struct SynchronizeTransformComponentConfigPairByBodyType : Record {
  Ref<CharacterBodyHeightOption> CategoryOption;
  List<SynchronizeTransformComponentConfigPair> SynchronizeTransformComponentConfig;

  FIELDS(Record, CategoryOption, SynchronizeTransformComponentConfig)
};

/// On the root of an effect that sticks to a prop. Its parts follow the prop's joints.
class MudMachineVFX : public Component {
 public:
  Ref<VfxCatalogEntry> GetVfxCatalogEntry() const { return _vfxCatalogEntry; }

  /// Again for the same prop, it appears anew.
  void InitializeWithProp(Shared<GameplaySession> session, Ref<PropComponent> prop, bool triggeredByUser);
  /// Its object is destroyed at the end.
  void StartDisappear();
  /// Takes it off the prop at once.
  void Remove();
  /// It has been removed; its object lives on to the end of the frame.
  bool IsGone() const { return _isGone; }

 protected:
  void Created() override;
  void Destroyed() override;

 private:
  void ApplyBodyHeightOffsets();
  void FollowMask();
  void Appear(Ref<TimelineDirector> timeline);
  void HandleAppeared(Shared<ITimelineDirector> player);

  // Left out in content, these two are all at and below its object.
  List<Ref<SynchronizeTransformWithJointComponent>> _synchronizeTransformWithJointComponents;
  List<Ref<VfxDecorator>> _vfxDecorators;
  List<SynchronizeTransformComponentConfigPairByBodyType> _synchronizeTransformWithJointComponentsConfigOverrides;
  Ref<TimelineDirector> _applyTimeline;  // plays once, when the object is made
  Ref<TimelineDirector> _appearTimeline;
  Ref<TimelineDirector> _userTriggeredAppearAddonsTimeline;
  Ref<TimelineDirector> _disappearTimeline;
  Ref<VfxCatalogEntry> _vfxCatalogEntry;
  Ref<MaskedBehaviour> _maskedBehaviour;
  Ref<MaskedBehaviour> _nestedMaskBehaviour;
  bool _autoDisappearAfterAppear = false;
  Ref<LightingBehaviour> _lightingBehaviour;

  List<Shared<ITimelineDirector>> _pendingPlayers;
  std::vector<Connection> _appeared;
  Connection _disappeared;
  Ref<PropComponent> _propComponent;
  bool _isDisappearing = false;
  bool _isGone = false;

  FIELDS(Component, _synchronizeTransformWithJointComponents, _vfxDecorators,
         _synchronizeTransformWithJointComponentsConfigOverrides, _applyTimeline, _appearTimeline,
         _userTriggeredAppearAddonsTimeline, _disappearTimeline, _vfxCatalogEntry, _maskedBehaviour,
         _nestedMaskBehaviour, _autoDisappearAfterAppear, _lightingBehaviour)
};

}  // namespace Corvane::World
