/*
 * Makes objects follow others, all by way of SyncWith and SyncOnce or, on the UI, SyncTransform.
 * The sync mode decides whether Update, LateUpdate or only an outside call does the copying. The
 * joint component moves nothing itself: it looks a joint up by name and hands it to a
 * synchronizer, which then follows it. The UI component stands apart and goes through two cameras,
 * because its rectangle and its target are seen by different ones.
 */
#include "game/util/SynchronizeTransformComponent.h"

#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"
#include "game/util/VectorExtensions.h"

namespace Corvane::World {

// Going through SyncWith sets _hasTarget for a target that came from the fields. One given by an
// earlier SyncWith is stored in the same field, so it is kept.
void SynchronizeTransformComponent::Created() { SyncWith(_targetTransform); }

void SynchronizeTransformComponent::Update() {
  if (_mode == SyncMode::PerFrame) SyncOnce();
}

void SynchronizeTransformComponent::LateUpdate() {
  if (_mode == SyncMode::LatePerFrame) SyncOnce();
}

void SynchronizeTransformComponent::SetOverridePositionOffset(std::optional<Vector3> offset,
                                                              std::optional<OffsetMode> mode) {
  // Both are replaced on every call: an offset given without a mode clears an earlier mode
  // override, and two empty values bring back the authored settings. The change shows at the next
  // sync.
  _overridePositionOffset = offset;
  _overridePositionOffsetMode = mode;
}

void SynchronizeTransformComponent::SyncWith(Ref<Transform> otherTransform) {
  _targetTransform = otherTransform;
  // Remembered apart from the reference, so that SyncOnce can tell having no target, which it
  // skips quietly, from a target that has since been destroyed, which throws.
  _hasTarget = otherTransform != nullptr;
  SyncOnce();
}

void SynchronizeTransformComponent::SyncOnce() {
  if (!_hasTarget) return;
  if (!_targetTransform) {
    throw InvalidOperationError(GetName() + " wants to follow targetTransform which is already destroyed");
  }

  const Ref<Transform> moved = _modifyTransform ? _modifyTransform : GetTransform();
  if (_syncActiveState) {
    const bool isActive = _targetTransform->GetOwner()->IsActiveInHierarchy();
    if (isActive != moved->GetOwner()->IsActiveInHierarchy()) GetOwner()->SetActive(isActive);
    // Nothing is moved while the target is inactive. Position, rotation and scale catch up in the
    // call that finds it active again.
    if (!isActive) return;
  }

  if (_syncPosition) moved->SetPosition(GetNewPosition());
  if (_syncRotation) moved->SetRotation(GetNewRotation());
  SyncScale(moved);
}

void SynchronizeTransformComponent::SyncScale(Ref<Transform> moved) const {
  switch (_syncScale) {
    case ScaleSyncMethod::DoNotSync:
      return;
    case ScaleSyncMethod::SyncLocalScale:
      return moved->SetLocalScale(_targetTransform->GetLocalScale() + _scaleOffset);
    case ScaleSyncMethod::SyncLossyScale:
      // The world scale is written as a local one, so the two sizes match only where the moved
      // object's own parents are unscaled.
      return moved->SetLocalScale(_targetTransform->GetWorldScale() + _scaleOffset);
    case ScaleSyncMethod::SyncLossyScaleUntilCommonParent:
      // While the parent pops in from nothing, the target's share of its scale can't be told.
      const Vector3 common = _commonParent->GetWorldScale();
      if (common.x == 0 || common.y == 0 || common.z == 0) return;
      // Dividing takes out the scale that both inherit: a target at world scale 6 under a common
      // parent at 2 gives 3, plus the offset.
      return moved->SetLocalScale(_targetTransform->GetWorldScale() / common + _scaleOffset);
  }
}

Vector3 SynchronizeTransformComponent::GetNewPosition() const {
  // Offset and mode fall back separately, so an override of the offset alone is still read in the
  // authored mode.
  const Vector3 offset = _overridePositionOffset.value_or(_positionOffset);
  switch (_overridePositionOffsetMode.value_or(_positionOffsetMode)) {
    case OffsetMode::Local:
      return _targetTransform->TransformPoint(offset);
    case OffsetMode::Global:
      // Scaled but not turned: with a target at scale 2, an offset of (1, 0, 0) lands 2 along the
      // world's x axis, whichever way the target faces.
      return _targetTransform->GetPosition() + offset * _targetTransform->GetWorldScale();
  }
  throw OutOfRangeError();
}

Quaternion SynchronizeTransformComponent::GetNewRotation() const {
  const Quaternion rotation = _targetTransform->GetRotation();
  // The offset has to stand on the left to turn about the world's axes; with the factors swapped
  // it would turn about the target's own.
  return _rotationOffset == Vector3() ? rotation : FromEuler(_rotationOffset) * rotation;
}

// With a joint

void SynchronizeTransformWithJointComponent::Created() {
  // StartSync throws without a parent or a joint name, so _syncOnCreate must be off where these
  // are set later.
  if (_syncOnCreate) StartSync();
}

Ref<SynchronizeTransformComponent> SynchronizeTransformWithJointComponent::GetSynchronizer() const {
  return _synchronizeTransformComponent ? _synchronizeTransformComponent
                                        : RequireComponent<SynchronizeTransformComponent>();
}

void SynchronizeTransformWithJointComponent::StartSync() {
  // The checks and the search come before the synchronizer is touched, so after a failure it goes
  // on following what it did.
  const auto refuse = [this](const std::string& reason) { throw ArgumentError(reason + " Object: " + GetName()); };
  if (!_parent) refuse("_parent is not set. It should be linked or set dynamically.");
  if (_jointName.IsNullOrEmpty()) refuse("_jointName is not set. It should be set in the inspector or dynamically.");

  const Ref<Transform> joint = _parent->Find(*_jointName);
  if (!joint) throw ArgumentError("Joint not found: " + *_jointName);
  GetSynchronizer()->SyncWith(joint);
}

// On the UI

void SynchronizeRectTransformWithTransformComponent::Update() {
  if (_mode == SyncMode::PerFrame) SyncTransform();
}

void SynchronizeRectTransformWithTransformComponent::LateUpdate() {
  if (_mode == SyncMode::LatePerFrame) SyncTransform();
}

void SynchronizeRectTransformWithTransformComponent::SyncTransform() {
  const Ref<Transform> moved = _modifyTransform ? Ref<Transform>(_modifyTransform) : GetTransform();
  // From the world to the screen by one camera, and from there into the UI's space by the other.
  // Both cameras and the followed transform must be set before the first sync.
  moved->SetPosition(_uiCamera->ScreenToWorldPoint(_worldCamera->WorldToScreenPoint(_followTransform->GetPosition())));
  // The conversion also brings a depth along. Clearing the local z afterwards puts the rectangle
  // back into its parent's plane.
  moved->SetLocalPosition(VectorExtensions::WithZ(moved->GetLocalPosition(), 0));
}

REGISTER(SynchronizeTransformComponent, &SynchronizeTransformComponent::SyncOnce)
REGISTER(SynchronizeTransformWithJointComponent, &SynchronizeTransformWithJointComponent::StartSync,
         &SynchronizeTransformWithJointComponent::StopSync)
REGISTER(SynchronizeRectTransformWithTransformComponent)

}  // namespace Corvane::World
