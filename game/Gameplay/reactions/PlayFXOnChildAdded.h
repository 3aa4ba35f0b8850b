#pragma once

#include "engine/core/OrderedMap.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Plays an effect for each prop that is put on a surface, until it leaves: a splash, a bobbing, a trampoline's hops.
/// The effect takes the place of the surface's bounce.
///
/// Tracks of these names are bound: "ChildRootTransform", "ChildVfxRoot", "ChildVfxRootTransform", "ChildVfxTransform"
/// (the child's attach point) and "VfxRootTransform" (this prop's).
class PlayFXOnChildAdded : public PropTag {
 public:
  MEMBER_ENUM(TriggerOn, OnChildAdded, OnChildLanded);
  MEMBER_ENUM(TimelineDisableBehaviour, Stop, Pause);
  MEMBER_ENUM(ChildBoundsScalingMode, ScaleWithBoundsY, ScaleWithBoundsX);

  void PlayVFX(Ref<PropComponent> childProp);
  void ReleaseVFX(Ref<PropComponent> childProp);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;

 private:
  struct Effect {
    Ref<TimelineDirector> Director;
    bool IsForRestoring = false;  // such a one is never used again
  };

  void OnChildAdded(Ref<PropComponent> childProp);
  Effect GetVfxPrefabInstance();
  Ref<TimelineDirector> MakeEffect(bool isForRestoring) const;
  void BindTracks(Ref<TimelineDirector> director, Ref<PropComponent> childProp) const;
  float GetScaleFor(Ref<PropComponent> childProp) const;
  void ClearVfxPool();

  Ref<PropParent> _propParent;  // left out: the surface on its own object
  VfxPrefabIdentifier _vfxPrefabIdentifier;
  VfxPrefabIdentifier _defaultVfxPrefabIdentifier;  // for children that are restored
  TriggerOn _triggerOn = TriggerOn::OnChildAdded;
  bool _userSerializedTimelineDirector = false;  // the next two serve instead of the library
  Ref<TimelineDirector> _timelineDirector;
  Ref<TimelineDirector> _defaultTimelineDirector;
  Shared<PropInteractionCondition> _condition;
  TimelineDisableBehaviour _disableBehaviour = TimelineDisableBehaviour::Stop;
  bool _useChildBoundsVfxScaling = false;
  ChildBoundsScalingMode _childBoundsScalingMode = ChildBoundsScalingMode::ScaleWithBoundsX;
  float _boundsScaleMultiplier = 1;
  float _minAllowedScale = 0.5f;
  float _maxAllowedScale = 5;
  bool _overrideCharacterScale = false;
  float _characterScaleOverride = 1;

  OrderedMap<Ref<PropComponent>, Effect> _fxMap;
  List<Ref<TimelineDirector>> _fxPool;

  FIELDS(PropTag, _propParent, _vfxPrefabIdentifier, _defaultVfxPrefabIdentifier, _triggerOn,
         _userSerializedTimelineDirector, _timelineDirector, _defaultTimelineDirector, _condition, _disableBehaviour,
         _useChildBoundsVfxScaling, _childBoundsScalingMode, _boundsScaleMultiplier, _minAllowedScale, _maxAllowedScale,
         _overrideCharacterScale, _characterScaleOverride)
};

}  // namespace Corvane::World
