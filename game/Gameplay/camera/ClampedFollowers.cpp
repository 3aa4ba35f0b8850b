/*
 * Shifts objects by a share of some distance, held within limits: one tag goes by the camera's
 * scroll position, the other by the average place of what hangs on the drag parent. Each stores
 * resting places on its first update in play and reckons from them, so the shifts of successive
 * frames don't add up.
 */
#include "game/Gameplay/camera/ClampedFollowers.h"

#include "engine/math/Math.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

namespace {

bool IsFollowerInPlay(const PropTag& follower) {
  // The map's camera and drag parent are read only after this check, once the map is initialized.
  return follower.GetProp() && !follower.GetProp()->IsDespawning() && follower.GetGameplaySession()->IsMapInitialized();
}

float ScrollPositionOfFollower(const PropTag& follower) {
  return follower.GetGameplaySession()->GetMap()->GetCameraDragComponent()->GetScrollPositionX();
}

}  // namespace

void HorizontalCameraFollowWithClamp::Update() {
  if (!IsFollowerInPlay(*this)) return;

  Vector3 position = _targetTransform->GetPosition();
  if (!_initialXPosition) _initialXPosition = position.x;
  const float offset = (ScrollPositionOfFollower(*this) - *_initialXPosition) * _lerpFactor;
  // From a rest at 2 with the camera at 12 and a factor of 0.5 the offset is 5. A maximum of 3
  // leaves the object at 5.
  position.x = *_initialXPosition + Clamp(offset, _minOffset, _maxOffset);
  _targetTransform->SetPosition(position);
}

void FollowDraggedObjectsWithClamp::Initialize() {
  _initialPositions.clear();
  for (Ref<Transform> target : _targetTransforms) _initialPositions.push_back(target->GetLocalPosition());
}

Vector3 FollowDraggedObjectsWithClamp::GetAverageDraggedObjectsPosition() const {
  // The drag parent doesn't list what hangs on it as its props.
  const Ref<Transform> dragParent = GetGameplaySession()->GetMap()->GetDragParent()->GetTransform();
  const int count = dragParent->GetChildCount();
  // Avoids a division by zero. The pivot's own place means no pull, so the targets return to rest.
  if (count == 0) {
    Vector3 rest = _pivotTransform->GetPosition();
    if (_followCameraIfNothingIsBeingDragged) rest.x = ScrollPositionOfFollower(*this);
    return rest;
  }

  Vector3 sum;
  for (int i = 0; i < count; ++i) sum += dragParent->GetChild(i)->GetPosition();
  return sum / static_cast<float>(count);
}

void FollowDraggedObjectsWithClamp::Update() {
  if (!IsFollowerInPlay(*this)) return;
  if (_initialPositions.empty()) Initialize();

  const Vector3 pull = (GetAverageDraggedObjectsPosition() - _pivotTransform->GetPosition()) * _lerpFactor;
  const Vector3 offset(Clamp(pull.x, _minXOffset, _maxXOffset), Clamp(pull.y, _minYOffset, _maxYOffset), 0);
  for (int i = 0; i < _targetTransforms.Count(); ++i) {
    const Ref<Transform> target = _targetTransforms[i];
    // The rest is turned into world space anew each frame, so a parent that moves takes its target
    // along. After the list of targets grows, Initialize must run again, or at() throws for the
    // new ones.
    target->SetPosition(target->GetParent()->TransformPoint(_initialPositions.at(i)) + offset);
  }
}

REGISTER(HorizontalCameraFollowWithClamp)
REGISTER(FollowDraggedObjectsWithClamp)

}  // namespace Corvane::World
