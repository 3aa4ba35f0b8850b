#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class BoxCollider;
}

namespace Corvane::World {

/// Base of the tags that want to know whether an area lies wholly to one side of the view.
class CameraPositionAction : public PropTag {
 public:
  MEMBER_ENUM(TriggerSide, Left, Right);
  /// When switching the tag takes the answer back to false.
  MEMBER_ENUM(EnableChangeBehaviour, TriggerOnDisable, TriggerOnEnable, None);

  /// Unless it is forced, only a change is told.
  void UpdateFromCameraPosition(bool forceTrigger);
  void TriggerInternal(bool enable);

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void Enabled() override { ResetOn(EnableChangeBehaviour::TriggerOnEnable); }
  void Disabled() override { ResetOn(EnableChangeBehaviour::TriggerOnDisable); }
  void LateUpdate() override { UpdateFromCameraPosition(false); }

  virtual void Trigger(bool enable) = 0;

 private:
  void ResetOn(EnableChangeBehaviour change);

  TriggerSide _triggerSide = TriggerSide::Left;
  EnableChangeBehaviour _enableChangeBehaviour = EnableChangeBehaviour::TriggerOnDisable;
  Ref<BoxCollider> _triggerArea;

  bool _internalState = false;

  FIELDS(PropTag, _triggerSide, _enableChangeBehaviour, _triggerArea)
};

/// Hands the answer to the calls that content sets.
class CameraPositionEvent : public CameraPositionAction {
 protected:
  void Trigger(bool enable) override { _event.Raise(enable); }

 private:
  AuthoredEvent<bool> _event;

  FIELDS(CameraPositionAction, _event)
};

}  // namespace Corvane::World
