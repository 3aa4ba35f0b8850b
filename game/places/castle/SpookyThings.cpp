/*
 * Makes castle props react to drags, landings, touches and parent changes. The four classes are
 * independent: they share no state and never call each other. The bat, the painting's eyes and the
 * pumpkin head subscribe once in OnPropInitialized and hold those connections through
 * UntilDespawn. The bat and the pumpkin then act only inside their handlers, while the eyes merely
 * note the touched point there and do their moving in LateUpdate. The armour pose subscribes to
 * nothing and passes a number and a trigger on to its animator when called.
 */
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

/// Flies while it is carried, and hangs or perches where it lands.
class BatBehaviour : public PropTag {
  void OnPropInitialized(Shared<SavedProp>) override {
    // Picking the bat up enters the flying state at once. It is left again only through
    // HandlePropLanded.
    UntilDespawn(GetProp()->GetMovableComponent()->OnDragBegan.Add(
        this, [this] { _stateMachineComponent->EnterState(_dragStartedState); }));
    UntilDespawn(GetGameEventBus()->OnPropLanded.Add(this, &BatBehaviour::HandlePropLanded));
  }

  // The bus reports the landing of other props too, so all but the bat's own are ignored.
  void HandlePropLanded(Ref<PropComponent> prop) {
    if (prop == GetProp()) _stateMachineComponent->EnterState(GetStateOn(*prop->GetParentSurface()));
  }

  // The order matters for a levitating surface that belongs to a character: Levitate is checked
  // first, so the bat goes on flying there instead of hanging.
  Ref<StateComponent> GetStateOn(const PropParent& surface) const {
    if (surface.GetVisualType() == ParentVisualType::Hanger) return _batLandedOnHangingSurfaceState;
    if (surface.GetVisualType() == ParentVisualType::Levitate) return _dragStartedState;
    if (surface.GetProp()->GetCharacterPropComponent()) return _batLandedOnHangingSurfaceState;
    return _batLandedOnDefaultSurfaceState;
  }

  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _dragStartedState;
  Ref<StateComponent> _batLandedOnDefaultSurfaceState;
  Ref<StateComponent> _batLandedOnHangingSurfaceState;

  FIELDS(PropTag, _stateMachineComponent, _dragStartedState, _batLandedOnDefaultSurfaceState,
         _batLandedOnHangingSurfaceState)
};

/// One pose of a suit of armour, which has several of these.
class KnightPoseController : public Component {
 public:
  // Only stores the number in the animator. TriggerPoseChange is a separate call and sends no
  // number itself, so the pose has to be set before the change is triggered.
  void SetKnightPoseIndex() { _animator->SetInteger(KnightPoseHash, _poseIndex); }
  void TriggerPoseChange() { _animator->SetTrigger(ChangePoseHash); }

 private:
  static constexpr int KnightPoseHash = AnimatorHash("KnightPose");
  static constexpr int ChangePoseHash = AnimatorHash("ChangePose");

  Ref<Animator> _animator;
  int _poseIndex = 0;

  FIELDS(Component, _animator, _poseIndex)
};

/// Follow the fingers, and rest when there have been none for a while.
class PaintingEyes : public PropTag {
  void OnPropInitialized(Shared<SavedProp>) override {
    // Until the first touch the eyes aim at where they already are, so they don't jump off towards
    // some default point.
    _lookAtPosition = GetTransform()->GetPosition();
    _touches = GetGameplaySession()->GetTouchManager();
    // A press counts like a move, so a tap without any dragging also draws the gaze.
    UntilDespawn(_touches->OnPointerDown.Add(this, &PaintingEyes::HandlePointerMove));
    UntilDespawn(_touches->OnPointerMove.Add(this, &PaintingEyes::HandlePointerMove));
  }

  void HandlePointerMove(Ref<PlayerTouchManager>, Shared<TouchEventData> touch) {
    _lookAtPosition = touch->GetCurrentWorldPosition();
  }

  void LateUpdate() override {
    if (!_touches) return;  // the place is being left

    // Worked out anew each frame from the parent, so the eyes keep their place in a painting that
    // is itself moved.
    const Vector2 rest = GetTransform()->GetParent()->TransformPoint(_restingLocalPosition);
    const bool isTouched = _touches->GetActiveTouchesCount() > 0;
    // A finger that is held still keeps the timer at 0 as well. With _timeToRest at 3, the gaze
    // returns once three seconds have passed without a finger down.
    _timeSinceLastMove = isTouched ? 0 : _timeSinceLastMove + Clock::GetDeltaTime();
    if (_timeSinceLastMove >= _timeToRest) _lookAtPosition = rest;

    const Vector3 position = GetTransform()->GetPosition();
    // The gaze leaves its resting place by at most the radius: with 0.2, a touch five units to the
    // right gives a target 0.2 to the right.
    const Vector2 target = rest + ClampMagnitude(_lookAtPosition - rest, _movementRadius);
    // The speed shrinks with the distance left, so the eyes slow down as they arrive. With a
    // radius of 0.2, a follow speed of 1 and 0.1 to go, it is 0.5 units per second. The radius is
    // a divisor and has to be set above 0.
    const float speed = glm::distance(target, Vector2(position)) / _movementRadius * _followSpeed;
    GetTransform()->SetPosition(
        Vector3(MoveTowards(Vector2(position), target, speed * Clock::GetDeltaTime()), position.z));
  }

  float _movementRadius = 0;
  float _timeToRest = 3;  // seconds
  Vector3 _restingLocalPosition;
  float _followSpeed = 1;

  Ref<PlayerTouchManager> _touches;
  Vector2 _lookAtPosition;
  float _timeSinceLastMove = 0;

  FIELDS(PropTag, _movementRadius, _timeToRest, _restingLocalPosition, _followSpeed)
};

/// Glows as the scarecrow's head.
class PumpkinHeadBehaviour : public PropTag {
  void OnPropInitialized(Shared<SavedProp>) override {
    UntilDespawn(GetProp()->OnParentChanged.Add(this, [this](Ref<PropParent> surface) {
      // The surface is null when the prop has no parent, and the glow then goes out. Catalogue
      // entries are compared, so every scarecrow of that entry will do.
      _glowVfx->SetActive(surface && surface->GetProp()->GetPropCatalogEntry() == _scareCrowCatalogEntry);
    }));
  }

  Ref<SceneObject> _glowVfx;
  Ref<PropCatalogEntry> _scareCrowCatalogEntry;

  FIELDS(PropTag, _glowVfx, _scareCrowCatalogEntry)
};

REGISTER(BatBehaviour)
REGISTER(KnightPoseController, &KnightPoseController::SetKnightPoseIndex, &KnightPoseController::TriggerPoseChange)
REGISTER(PaintingEyes)
REGISTER(PumpkinHeadBehaviour)

}  // namespace Corvane::World
