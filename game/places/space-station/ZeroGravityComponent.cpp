#include "game/places/space-station/ZeroGravityComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/destroyers/TrashcanComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/drops/RaycastTarget.h"
#include "game/Gameplay/landing/Handles.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/Gameplay/spawners/TimedSpawnerComponent.h"
#include "game/Gameplay/surfaces/SnapContainer.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/SavedProp.h"
#include "game/places/space-station/ZeroGravityButton.h"

namespace Corvane::World {

void ZeroGravityComponent::OnPropInitialized(Shared<SavedProp> savedProp) {
  UntilDespawn(_floatParent->OnChildAdded.Add(this, &ZeroGravityComponent::OnFloatSurfaceChildAdded));
  UntilDespawn(_floatParent->OnChildRemoved.Add(this, &ZeroGravityComponent::OnFloatSurfaceChildRemoved));
  UntilDespawn(GetGameEventBus()->OnBeforeGamePlayStateExitSave.Add(this, &ZeroGravityComponent::OnSceneExit));
  _floatParent->SetCustomSortingOrderComparison([](Ref<PropComponent> first, Ref<PropComponent> second) {
    const auto timeOf = [](Ref<PropComponent> prop) {
      return prop->GetMovableComponent() ? prop->GetMovableComponent()->GetLastPositionChange() : DateTime();
    };
    return timeOf(first) < timeOf(second) ? -1 : timeOf(second) < timeOf(first) ? 1 : 0;
  });
  _isZeroGravityEnabled = savedProp && savedProp->ZeroGravityActive;
}

void ZeroGravityComponent::OnPropLoaded() {
  _floatParentCollider->SetEnabled(_isZeroGravityEnabled);
  for (const Ref<Collider>& collider : _randomSnapContainerFallColliders) collider->SetEnabled(false);
  SetCollidersToDisable(!_isZeroGravityEnabled);
  _groundY = _groundSurfaceCollider->GetBounds().Extents.y;
  if (_isZeroGravityEnabled) LevitateChildren(_map);
}

// What still rises arrives at once: all children are saved after this, where they are.
void ZeroGravityComponent::OnSave(Shared<SavedProp> savedProp) {
  savedProp->ZeroGravityActive = _isZeroGravityEnabled;
  for (const auto& [prop, data] : _floatingProps) {
    if (!data->IsStarting) continue;
    data->IsStarting = false;
    prop->GetTransform()->SetPosition(data->FloatPosition);
  }
}

bool ZeroGravityComponent::IsUnfinished() const {
  const auto floating = _floatingProps.Values();
  return std::ranges::any_of(floating.Items(), [](const Shared<FloatData>& data) { return data->IsStarting; });
}

void ZeroGravityComponent::SetCollidersToDisable(bool isEnabled) const {
  for (const Ref<Collider>& collider : _collidersToDisable) collider->SetEnabled(isEnabled);
}

// The switch

void ZeroGravityComponent::OnZeroGravityButtonPressed() {
  _isZeroGravityEnabled ? TurnOffZeroGravity() : TurnOnZeroGravity();
}

void ZeroGravityComponent::TurnOnZeroGravity() {
  _isZeroGravityEnabled = true;
  _floatParentCollider->SetEnabled(true);
  SetCollidersToDisable(false);
  _shouldFloatUp = true;
  LevitateChildren(_map);
  _shouldFloatUp = false;
}

void ZeroGravityComponent::TurnOffZeroGravity() {
  _isZeroGravityEnabled = false;
  _floatParentCollider->SetEnabled(false);
  for (const Ref<Collider>& collider : _disabledColliders) {
    if (collider) collider->SetEnabled(true);
  }
  _disabledColliders.Clear();

  for (const Ref<Collider>& collider : _randomSnapContainerFallColliders) collider->SetEnabled(true);
  for (Ref<PropComponent> prop : _floatParent->GetChildren().Backwards()) {
    FallStraightDown(
        prop, [&](Ref<PropComponent> target) { return target == _map; }, Mover::Game);
  }
  for (const Ref<Collider>& collider : _randomSnapContainerFallColliders) collider->SetEnabled(false);
  SetCollidersToDisable(true);
}

void ZeroGravityComponent::OnSceneExit() {
  if (!_turnOffZeroGravityOnExit || !_isZeroGravityEnabled) return;
  TurnOffZeroGravity();
  if (_zeroGravityButton) _zeroGravityButton->SetButtonPressed(false, /*isInstant=*/true);
}

// Who floats

void ZeroGravityComponent::LevitateChildren(Ref<PropComponent> prop) {
  for (Ref<PropComponent> child : prop->GetChildren().Backwards()) {
    if (Stays(child)) continue;

    // What lies on a table rises alone. A character keeps what it holds, and a bin its rubbish.
    if (!child->GetCharacterPropComponent() && !child->HasTag<TrashcanComponent>()) LevitateChildren(child);
    if (child->IsMovableByUser()) {
      _floatParent->ForceAddChild(child, child->GetTransform()->GetPosition(), /*animate=*/false);
    } else {
      CloseSurfaces(child);
    }
  }
}

bool ZeroGravityComponent::Stays(Ref<PropComponent> child) const {
  const Ref<PropParent> surface = child->GetParentSurface();
  const Ref<MovableComponent> movable = child->GetMovableComponent();
  return surface == _floatParent || _parentTagIdsToSkip.Contains(surface->GetTagId()) ||
         !child->GetOwner()->IsActive() || (movable && movable->IsDragActive()) ||
         child->HasTag<TimedSpawnerComponent>() ||
         !_floatParentCollider->Contains(child->GetTransform()->GetPosition());
}

void ZeroGravityComponent::CloseSurfaces(Ref<PropComponent> furniture) {
  for (Ref<PropParent> surface : furniture->GetTags().GetPropParents()) {
    if (!surface.As<Surface>() && !surface.As<SnapContainer>()) continue;
    const Ref<RaycastTarget> target = furniture->GetTag<RaycastTarget>(surface->GetOwner());
    if (!target) continue;
    target->GetCollider()->SetEnabled(false);
    _disabledColliders.Add(target->GetCollider());
  }
}

void ZeroGravityComponent::OnFloatSurfaceChildAdded(Ref<PropComponent> prop) {
  constexpr float LeastRise = 3, MostRise = 5;

  const Vector3 position = prop->GetTransform()->GetPosition();
  const Ref<GravityComponent> gravity = prop->GetGravityComponent();
  // Whoever was let go on somebody floats to a place beside him, and what was only pressed back to its own.
  const std::optional<Vector3> landing = gravity->GetPendingLandPosition();
  const Vector3 goal = landing ? _floatParent->GetTransform()->TransformPoint(*landing) : position;
  gravity->SetIsZeroGravityEnabled(true);
  gravity->FallToFixedPosition(position, /*fallAnimationEnabled=*/false, /*bounceAnimationEnabled=*/false);

  const auto data = MakeShared<FloatData>();
  data->InitialPosition = position;
  data->FloatPosition = goal;
  data->Frequency = Random::Range(0.75f, 1.25f);
  const float highestY = GetHighestY(prop);
  data->IsStarting = _shouldFloatUp || position.y > highestY || distance(position, goal) > 0.01f;
  if (_shouldFloatUp) {
    data->FloatPosition.y = std::clamp(position.y + Random::Range(LeastRise, MostRise), MinFloatY, highestY);
  } else {
    data->FloatPosition.y = std::min(goal.y, highestY);
  }
  if (!data->IsStarting && prop->GetMovableComponent()) {
    data->Velocity = prop->GetMovableComponent()->GetLastAverageVelocity();
  }
  EnterNextStates(prop);
  _floatingProps.Set(prop, data);
}

void ZeroGravityComponent::OnFloatSurfaceChildRemoved(Ref<PropComponent> prop) {
  _floatingProps.Remove(prop);
  prop->GetGravityComponent()->SetIsZeroGravityEnabled(false);
  EnterNextStates(prop);
}

void ZeroGravityComponent::EnterNextStates(Ref<PropComponent> prop) const {
  for (const std::string& id : _targetStateMachineTagIds) {
    Ref<StateMachineComponent> machine;
    if (prop->GetTags().TryGetTagById(id, machine)) machine->EnterNextState();
  }
}

// Floating

void ZeroGravityComponent::Update() {
  if (!_isZeroGravityEnabled) return;

  std::vector<Fall> falls;
  for (const auto& [prop, data] : _floatingProps) {
    const bool wasStarting = data->IsStarting;
    if (data->IsStarting) {
      Start(*data, prop);
    } else if (data->Velocity == Vector3()) {
      Bob(*data, prop);
    } else {
      Drift(*data, prop);
    }
    if ((!wasStarting || data->IsStarting) && IsBesideRoom(prop)) falls.push_back({prop, data->Velocity});
  }
  // Falling takes them out of that list.
  for (const Fall& fall : falls) {
    if (fall.Prop->GetParentSurface() == _floatParent) FallFromZeroGravityWithMomentum(fall.Prop, fall.Momentum);
  }
}

void ZeroGravityComponent::Start(FloatData& data, Ref<PropComponent> prop) const {
  constexpr float StartFloatDuration = 1.5f;

  data.StartFloatTime += Clock::GetDeltaTime();
  data.IsStarting = data.StartFloatTime < StartFloatDuration;
  prop->GetTransform()->SetPosition(
      glm::mix(data.InitialPosition, data.FloatPosition, Clamp01(data.StartFloatTime / StartFloatDuration)));
}

void ZeroGravityComponent::Drift(FloatData& data, Ref<PropComponent> prop) const {
  constexpr float SpeedKeptEachFrame = 0.98f, SlowestSpeed = 0.5f;

  const Vector3 wanted = prop->GetTransform()->GetPosition() + data.Velocity * Clock::GetDeltaTime();
  Vector3 position = GetGameplaySession()->GetMap()->GetCameraDragComponent()->ClampToCameraFrustum(wanted);
  if (!_clampFloatingPropsToCameraFrustum) position.x = wanted.x;
  prop->GetTransform()->SetPosition(position);

  data.Velocity *= SpeedKeptEachFrame;
  if (glm::length(data.Velocity) >= SlowestSpeed) return;
  data.Velocity = {};
  data.SineTimer = data.StartFloatTime = 0;
  data.InitialPosition = position;
  // Beside whoever floats there already.
  const Vector2 foot = FindFoot(prop);
  const Vector2 place = FindRestingPlace(prop, _floatParent, Vector3(foot, 0), Mover::Finger).Position;
  data.FloatPosition = position + Vector3(place - foot, 0);
  data.FloatPosition.y = std::min(data.FloatPosition.y, GetHighestY(prop));
  data.IsStarting = data.FloatPosition != position;
}

// The sine's sum begins at 0 and comes back to it, so all of the way lies on one side: the one with more room. It is at
// most half as long as the band is high.
void ZeroGravityComponent::Bob(FloatData& data, Ref<PropComponent> prop) const {
  constexpr float FastestBobbing = 0.75f;

  Vector3 position = prop->GetTransform()->GetPosition();
  if (data.SineTimer == 0) {
    const float highestY = GetHighestY(prop);
    data.BobbingSpeed = FastestBobbing * (highestY - MinFloatY) / (MaxFloatY - MinFloatY);
    if (position.y > (highestY + MinFloatY) / 2) data.BobbingSpeed *= -1;
  }
  data.SineTimer += Clock::GetDeltaTime();
  position.y += data.BobbingSpeed * Clock::GetDeltaTime() * std::sin(data.SineTimer * data.Frequency);
  prop->GetTransform()->SetPosition(position);
}

float ZeroGravityComponent::GetHighestY(Ref<PropComponent> prop) const {
  const Ref<PropCatalogEntry> entry = prop->GetPropCatalogEntry();
  const float height = entry ? entry->GetBoundsSize().y : 0;
  return std::clamp(_floatParentCollider->GetBounds().GetMax().y - height, MinFloatY, MaxFloatY);
}

bool ZeroGravityComponent::IsBesideRoom(Ref<PropComponent> prop) const {
  const Bounds room = _floatParentCollider->GetBounds();
  return std::abs(prop->GetTransform()->GetPosition().x - room.Center.x) >= room.Extents.x;
}

void ZeroGravityComponent::FallFromZeroGravityWithMomentum(Ref<PropComponent> prop, Vector3 momentum) const {
  const Vector3 position = prop->GetTransform()->GetPosition();
  const float gravity = GameplaySettings::Current.MovableSettings.Gravity;
  const float seconds = std::sqrt(std::abs(2 * (position.y - _groundY) / gravity));
  const Vector2 landing = _groundSurfaceCollider->ClosestPoint(Vector2(position + momentum * seconds));

  prop->SetCurrentAttachPoint(prop->GetAttachPoint());
  SetDown(prop, GetGameplaySession()->GetGroundSurface(), Vector3(landing, 0), /*animate=*/true);
}

REGISTER(ZeroGravityComponent)

}  // namespace Corvane::World
