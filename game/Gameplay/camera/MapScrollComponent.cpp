/*
 * Plays one camera pan across a map as part of the transition into it. Init stores the path,
 * StartScroll puts the camera at its start and makes the transition longer by the pan's time, and
 * a timer that Update advances then leads to Pan. When the camera arrives, the transition's
 * timeline is played on.
 */
#include "game/Gameplay/camera/MapScrollComponent.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/StateTransitionComponent.h"

namespace Corvane::World {

void MapScrollComponent::Init(float startPos, float endPos, float speed) {
  _isSetUp = true;
  _startPos = startPos;
  _endPos = endPos;
  const Shared<FeatureFlags> flags = FeatureFlags::Instance();
  const bool isTuned = flags && flags->GetOverridePartiallyLockedSceneCameraAnimationSpeed();
  _speed = isTuned ? flags->GetPartiallyLockedSceneCameraAnimationSpeed() : speed;
}

bool MapScrollComponent::CanPlayScrollAnimation() const {
  return _isSetUp && !Current::UserData()->PreviouslyEnteredMapIds.ContainsKey(_session->GetMapID().ToString()) &&
         !_session->IsMapLocked();
}

void MapScrollComponent::StartScroll(Ref<StateTransitionComponent> stateTransition) {
  if (!CanPlayScrollAnimation()) return;

  stateTransition->SetNextTransitionInOverride(_transitionInOverride);
  // From 0 to 30 at 20 units a second, the pan adds 1.5 seconds to the timeline's own length.
  stateTransition->SetTransitionInDurationOverride(
      static_cast<float>(_transitionInOverride->GetPlayer()->GetDuration()) + GetDuration());
  _session->GetWorldCameraAnimator()->SetPositionX(_startPos);
  _delayOver = _animationDelayTimer.OnComplete.Add(this, [this, stateTransition] { Pan(stateTransition); });
  _animationDelayTimer.Start(_delay, false);
}

void MapScrollComponent::Pan(Ref<StateTransitionComponent> stateTransition) {
  const Vector2 from = _session->GetWorldCamera()->GetTransform()->GetPosition();
  // Clamped before the move starts, so that the animation eases into the point where the camera
  // really stops and doesn't run against the limit on its way.
  const Vector2 to(_session->GetMap()->GetCameraDragComponent()->ClampPositionX(_endPos, false), from.y);
  const auto goOn = [stateTransition, transition = _transitionInOverride] {
    // The pan takes time, so the timeline is asked for again at its end and left alone if it is no
    // longer the latest.
    if (stateTransition->IsLatest(transition)) transition->GetPlayer()->Play();
  };
  _session->GetWorldCameraAnimator()->PlayHorizontalAnimation(from, to, GetDuration(), goOn);
}

void MapScrollComponent::Update() { _animationDelayTimer.Update(Clock::GetDeltaTime()); }

REGISTER(MapScrollComponent)

}  // namespace Corvane::World
