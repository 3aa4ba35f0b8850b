#pragma once

#include <optional>

#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Camera;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

/// In `Update`, in `LateUpdate`, or only when it is asked.
ENUM(SyncMode, PerFrame, LatePerFrame, Manual);
/// Along the target's axes, or along the world's. Both grow with its scale.
ENUM(OffsetMode, Local, Global);
ENUM(ScaleSyncMethod, DoNotSync, SyncLocalScale, SyncLossyScale, SyncLossyScaleUntilCommonParent);

/// Makes an object follow another that is not its parent. Whoever destroys the target clears it first: following one
/// that is gone is an error.
class SynchronizeTransformComponent : public Component {
 public:
  Ref<Transform> GetTargetTransform() const { return _targetTransform; }
  /// What is moved; none stands for its own.
  Ref<Transform> GetModifyTransform() const { return _modifyTransform; }
  void SetModifyTransform(Ref<Transform> transform) { _modifyTransform = transform; }
  Vector3 GetPositionOffset() const { return _positionOffset; }
  void SetPositionOffset(Vector3 offset) { _positionOffset = offset; }
  Vector3 GetScaleOffset() const { return _scaleOffset; }
  void SetScaleOffset(Vector3 offset) { _scaleOffset = offset; }
  bool GetSyncRotation() const { return _syncRotation; }
  void SetSyncRotation(bool syncRotation) { _syncRotation = syncRotation; }
  SyncMode GetSyncMode() const { return _mode; }
  void SetSyncMode(SyncMode mode) { _mode = mode; }
  /// Each goes before the authored one for as long as it is there.
  void SetOverridePositionOffset(std::optional<Vector3> offset, std::optional<OffsetMode> mode = {});

  /// Follows it from now on, and at once. None stops.
  void SyncWith(Ref<Transform> otherTransform);
  void SyncOnce();

  Vector3 GetNewPosition() const;
  Quaternion GetNewRotation() const;

 protected:
  void Created() override;
  void Update() override;
  void LateUpdate() override;

 private:
  void SyncScale(Ref<Transform> moved) const;

  Ref<Transform> _targetTransform;
  Ref<Transform> _modifyTransform;
  OffsetMode _positionOffsetMode = OffsetMode::Local;
  Vector3 _positionOffset;
  Vector3 _rotationOffset;  // degrees about the world's axes
  Vector3 _scaleOffset;     // added
  bool _syncPosition = true;
  bool _syncRotation = true;
  ScaleSyncMethod _syncScale = ScaleSyncMethod::DoNotSync;
  Ref<Transform> _commonParent;
  bool _syncActiveState = false;  // once it has switched its object off, only SyncOnce or SyncWith bring it back
  SyncMode _mode = SyncMode::LatePerFrame;

  bool _hasTarget = false;
  std::optional<OffsetMode> _overridePositionOffsetMode;
  std::optional<Vector3> _overridePositionOffset;

  FIELDS(Component, _targetTransform, _modifyTransform, _positionOffsetMode, _positionOffset, _rotationOffset,
         _scaleOffset, _syncPosition, _syncRotation, _syncScale, _commonParent, _syncActiveState, _mode)
};

/// Finds a joint below a parent, and lets a synchronizer follow it.
class SynchronizeTransformWithJointComponent : public Component {
 public:
  void SetParent(Ref<Transform> parent) { _parent = parent; }
  /// A child's name, or a path "Body/Arm".
  void SetJoint(const Text& jointName) { _jointName = jointName; }

  void StartSync();
  void StopSync() { GetSynchronizer()->SyncWith(nullptr); }

 protected:
  void Created() override;

 private:
  Ref<SynchronizeTransformComponent> GetSynchronizer() const;

  Text _jointName;
  Ref<Transform> _parent;
  bool _syncOnCreate = true;
  Ref<SynchronizeTransformComponent> _synchronizeTransformComponent;  // unless set, the one on this object

  FIELDS(Component, _jointName, _parent, _syncOnCreate, _synchronizeTransformComponent)
};

/// Keeps a rectangle of the UI over the place on the screen of something in the world.
class SynchronizeRectTransformWithTransformComponent : public Component {
 public:
  /// Nothing moves yet.
  void SyncWith(Ref<Transform> newFollowTransform) { _followTransform = newFollowTransform; }
  void SyncTransform();

 protected:
  void Update() override;
  void LateUpdate() override;

 private:
  Ref<Transform> _followTransform;
  Ref<RectTransform> _modifyTransform;  // unless set, its own
  Ref<Camera> _uiCamera;
  Ref<Camera> _worldCamera;
  SyncMode _mode = SyncMode::LatePerFrame;

  FIELDS(Component, _followTransform, _modifyTransform, _uiCamera, _worldCamera, _mode)
};

}  // namespace Corvane::World
