/*
 * Adds a glide to ordinary gravity. Letting the prop go in open air, in its plane state, starts
 * the glide; from then on Update moves it along a decaying path in place of the inherited fall. A
 * new drag, a change of state or the edge of the flying bounds ends it. During the glide the
 * default ray is switched off, so whoever ends it must also see that the ray comes back on.
 */
#include "game/places/play-hall/PaperPlaneComponent.h"

#include "engine/core/Clock.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/drops/RaycastSystem.h"
#include "game/Gameplay/looks/FacingDirectionComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

void PaperPlaneComponent::OnInit(Shared<SavedProp> savedProp) {
  GravityComponent::OnInit(savedProp);
  const Ref<MovableComponent> movable = GetProp()->GetMovableComponent();
  UntilDespawn(movable->OnDragEnded.Add(this, &PaperPlaneComponent::OnDragEnded));
  UntilDespawn(movable->OnDragBegan.Add(this, &PaperPlaneComponent::OnDragBegan));
  UntilDespawn(movable->OnPropMoveEnded.Add(this, &PaperPlaneComponent::OnMoveEnded));
  UntilDespawn(_stateMachineComponent->OnStateChanged.Add(this, &PaperPlaneComponent::OnStateChanged));

  // Must be set before HandleStateChange below, which may call EnableFalling and so use it.
  _defaultRaycastSource = GetAttachPointsToSources().First().RaycastSources.First();
  _alwaysFalseCondition = MakeShared<AlwaysFalseCondition>();
  // The event tells of later changes alone, so the state at the start is applied by hand.
  HandleStateChange(_stateMachineComponent->GetCurrentStateIndex());

  // A preview of a character that holds it has no ground.
  const Ref<PropParent> ground = GetGameplaySession()->GetGroundSurface();
  // Measured once; the flying bounds don't follow a ground that changes later.
  if (ground) _groundSurfaceBounds = ground->RequireComponent<Collider>()->GetBounds();
}

void PaperPlaneComponent::EnableFalling() { _defaultRaycastSource->SetCondition(nullptr); }

void PaperPlaneComponent::DisableFalling() { _defaultRaycastSource->SetCondition(_alwaysFalseCondition); }

// With a ground from x = -10 to 10, the plane may fly from -8.7 to 8.7, at a height of 2.2 or more
// and with no upper limit. The map must also leave x unchanged, which it doesn't where it pushes
// the prop out of a locked part.
bool PaperPlaneComponent::IsWithinFlyingBounds(Vector3 position) const {
  return position.x >= _groundSurfaceBounds.GetMin().x + WallOffset &&
         position.x <= _groundSurfaceBounds.GetMax().x - WallOffset && position.y >= FloorOffset &&
         GetGameplaySession()->GetMap()->KeepOutOfLockedPart(position.x) == position.x;
}

// Folding

void PaperPlaneComponent::HandleStateChange(int stateMachineIndex) {
  _propInPlaneState = stateMachineIndex == _glidingStateIndex;
  // Entering the plane state doesn't switch the ray off, as an unthrown plane still has to land on
  // surfaces.
  if (!_propInPlaneState) EnableFalling();
}

void PaperPlaneComponent::OnStateChanged(Ref<StateComponent> state) {
  HandleStateChange(_stateMachineComponent->GetStateIndex(state));
  if (!_isGliding) return;
  StopGliding();  // else it would fly off by itself once it is folded again
  FallToSurfaceFromPoint(true);
}

// In the hand

bool PaperPlaneComponent::IsWithinAnotherProp() const {
  const auto below = GetGameplaySession()->GetRaycastSystem()->Raycast({_defaultRaycastSource});
  return below && !below->RaycastTarget->GetProp()->GetMapComponent() &&
         below->RaycastTarget->GetCollider()->Contains(_defaultRaycastSource->GetTransform()->GetPosition());
}

void PaperPlaneComponent::OnDragBegan() {
  if (!_propInPlaneState) return;
  StopGliding();
  EnableFalling();  // caught in flight, it must find surfaces again
}

void PaperPlaneComponent::OnDragEnded() {
  if (!_propInPlaneState) return;
  GetProp()->StopSpawnVfx();
  const Vector3 position = GetTransform()->GetPosition();
  if (!IsWithinFlyingBounds(position) || IsWithinAnotherProp()) return;

  GetGameplaySession()->GetGroundSurface()->ForceAddChild(GetProp(), position, /*animate=*/false);
  // Comes before the drop looks for a surface, which would otherwise put the plane down on
  // whatever is below.
  DisableFalling();
  _isGliding = true;
  _glideStartTimeSeconds = Clock::GetTime();
  DrawAt(RenderFollowTarget::BeforeDragged);
}

// Finding no surface, the drop has begun a fall to the ground, which waits while it glides: so it is saved as lying
// there. But that fall must not slide sideways, against the glide.
void PaperPlaneComponent::OnMoveEnded() {
  if (!_isGliding || !IsFallingDown()) return;
  // Keeps the landing height that the fall has already chosen and replaces its x with the plane's
  // own.
  FallToFixedPosition({GetTransform()->GetPosition().x, GetLandPositionY(), 0}, true, true);
}

// In the air

void PaperPlaneComponent::Update() {
  if (!GetProp() || GetProp()->IsDespawning() || GetProp()->GetMovableComponent()->IsDragActive()) return;
  // One of the two moves the prop in a frame, not both. Skipping the inherited update is what
  // holds back the fall that has already begun.
  _propInPlaneState&& _isGliding ? Glide() : GravityComponent::Update();
}

void PaperPlaneComponent::Glide() {
  constexpr float firstTilt = 25;
  constexpr float tiltDecay = 0.3f;

  const float seconds = Clock::GetTime() - _glideStartTimeSeconds;
  // The tilt is 25 degrees at the start, 7.5 after one second and 2.25 after two.
  SetTilt(firstTilt * std::pow(tiltDecay, seconds));

  const auto direction = static_cast<float>(_facingDirectionComponent->GetCurrentFacingDirection());
  // Both rates shrink with the time since release: by default 500 becomes 480 after a second, and
  // -200 becomes -150, so the sinking slows down. The facing direction is read each frame, so a
  // turn in flight changes the course.
  const Vector3 rate(_glideSpeed * std::pow(_speedDecay, seconds) * direction,
                     _glideGravity * std::pow(_gravityDecay, seconds), 0);
  const Vector3 position = GetTransform()->GetPosition() + rate * Clock::GetDeltaTime() * Clock::GetDeltaTime();
  GetTransform()->SetPosition(position);
  if (IsWithinFlyingBounds(position)) return;

  // The ray must be on again before the fall is started, or it would find no surface. The position
  // was already applied, so the plane may be one step outside the bounds here.
  StopGliding();
  EnableFalling();
  FallToSurfaceFromPoint(true);
}

// Does no harm when nothing glides. It leaves the ray as it is: a caller that wants the prop to
// land must call EnableFalling too.
void PaperPlaneComponent::StopGliding() {
  _isGliding = false;
  SetTilt(0);
  DrawAt(RenderFollowTarget::BackFace);
}

void PaperPlaneComponent::SetTilt(float degrees) {
  const Ref<Transform> wings = _planeSpriteRenderer->GetTransform();
  // Vector2 keeps the x and y angles, so that the z angle alone changes.
  wings->SetLocalEulerAngles({Vector2(wings->GetLocalEulerAngles()), degrees});
}

void PaperPlaneComponent::DrawAt(RenderFollowTarget layer) {
  _relativeRendererSortOrderComponent->SetFollowTarget(layer);
  GetGameplaySession()->RequestSortingOrderUpdate();
}

REGISTER(PaperPlaneComponent)

}  // namespace Corvane::World
