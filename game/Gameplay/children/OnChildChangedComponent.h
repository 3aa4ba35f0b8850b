#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

ENUM(PropParentCallback, OnChildAdded, OnChildLanded, OnChildRemoved);

/// Base of the tags that answer what comes onto a surface and leaves it.
class OnChildChangedComponent : public PropTag {
 public:
  Ref<PropParent> GetPropParent() const { return _propParent; }

 protected:
  OnChildChangedComponent() = default;

  void OnPropInitialized(Shared<SavedProp> savedProp) override;

  virtual void OnChildAdded(Ref<PropComponent> /*child*/) {}
  virtual void OnChildLanded(Ref<PropComponent> /*child*/) {}
  virtual void OnChildRemoved(Ref<PropComponent> /*child*/) {}

 private:
  Ref<PropParent> _propParent;  // left out: that of its object, if there is one

  FIELDS(PropTag, _propParent)
};

/// No finger can take what rests here, nor what rests on that.
class OnChildAddedBlockMoving : public OnChildChangedComponent {
 protected:
  void OnChildAdded(Ref<PropComponent> child) override { SetMovingEnabled(child, false); }
  void OnChildRemoved(Ref<PropComponent> child) override { SetMovingEnabled(child, true); }

 private:
  void SetMovingEnabled(Ref<PropComponent> prop, bool isEnabled) const;

  bool _allowInLevelEditor = false;

  FIELDS(OnChildChangedComponent, _allowInLevelEditor)
};

/// Base of those that change the child at one of the three moments.
class OnChildChangedTransform : public OnChildChangedComponent {
 protected:
  void OnChildAdded(Ref<PropComponent> child) override { ApplyAt(PropParentCallback::OnChildAdded, child); }
  void OnChildLanded(Ref<PropComponent> child) override { ApplyAt(PropParentCallback::OnChildLanded, child); }
  void OnChildRemoved(Ref<PropComponent> child) override { ApplyAt(PropParentCallback::OnChildRemoved, child); }

  virtual void Apply(Ref<PropComponent> child) const = 0;

 private:
  void ApplyAt(PropParentCallback moment, Ref<PropComponent> child) const;

  PropParentCallback _listenCallback = PropParentCallback::OnChildAdded;

  FIELDS(OnChildChangedComponent, _listenCallback)
};

class OnChildChangedTransformRotation : public OnChildChangedTransform {
 protected:
  void Apply(Ref<PropComponent> child) const override;

 private:
  Vector3 _rotation;  // degrees
  bool _useLocal = false;

  FIELDS(OnChildChangedTransform, _rotation, _useLocal)
};

class OnChildChangedTransformScale : public OnChildChangedTransform {
 protected:
  void Apply(Ref<PropComponent> child) const override;

 private:
  Vector3 _scale{1, 1, 1};

  FIELDS(OnChildChangedTransform, _scale)
};

}  // namespace Corvane::World
