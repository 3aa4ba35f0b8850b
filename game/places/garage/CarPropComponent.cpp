#include "game/places/garage/CarPropComponent.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/LiquidCatalog.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/audio/AudioEventHelper.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/places/garage/CarWheelComponent.h"
#include "game/presentation/VfxLibrary.h"

namespace Corvane::World {

void CarPropComponent::OnInit(Shared<SavedProp> savedProp) {
  UntilDespawn(_wheelFrontSurface->OnChildAdded.Add(this, &CarPropComponent::OnWheelAdded));
  UntilDespawn(_wheelRearSurface->OnChildAdded.Add(this, &CarPropComponent::OnWheelAdded));
  UntilDespawn(_bubbleRemoveTimer.OnComplete.Add(this, &CarPropComponent::ExitShampooState));
  UntilDespawn(_polishRemoveTimer.OnComplete.Add(this, &CarPropComponent::ExitPolishState));
  if (!savedProp) FitMissingWheels();
  UntilDespawn(GetGameEventBus()->OnPropMoveWillStart.Add(this, &CarPropComponent::OnMoveWillStart));
  UntilDespawn(GetGameEventBus()->OnPropMoveEnded.Add(this, &CarPropComponent::OnMoveEnded));
}

void CarPropComponent::OnPropLoaded() { FitMissingWheels(); }

// Wheels

void CarPropComponent::FitMissingWheels() {
  for (Ref<PropParent> surface : {_wheelFrontSurface, _wheelRearSurface}) {
    if (surface->GetChildren().IsEmpty()) FitOwnWheel(surface);
  }
}

void CarPropComponent::FitOwnWheel(Ref<PropParent> surface) {
  const Ref<PropComponent> wheel = GetPropLifeTimeUtils()->Spawn(_defaultWheelProp);
  surface->ForceAddChild(wheel, surface->GetTransform()->GetPosition(), /*animate=*/false);
}

void CarPropComponent::OnWheelAdded(Ref<PropComponent> wheelProp) {
  const Ref<CarWheelComponent> wheel = wheelProp->GetTag<CarWheelComponent>();
  if (!wheel) return;

  wheel->OnWheelAddedToCar(this);
  Ref<CarWheelComponent>& slot =
      wheelProp->GetParentSurface() == _wheelFrontSurface ? _currentWheelFront : _currentWheelRear;
  if (slot) {
    slot->GetProp()->GetMovableComponent()->SetEnabled(true);
    // One of its own, of which it gets another when it leaves.
    const bool isOwn = slot->GetProp()->GetPropCatalogEntry() == _defaultWheelProp;
    if (isOwn) slot->GetProp()->SetSpawnSource(PropSpawnSource::PropSpawner);
  }
  wheelProp->GetMovableComponent()->SetEnabled(false);
  slot = wheel;

  if (!GetProp()->HasLoadedChildren()) return;
  _wheelReplacedAudio->PlayFromStart();
  CheckCarWheels();
}

void CarPropComponent::CheckCarWheels() {
  if (!_currentWheelFront || !_currentWheelRear) return;
  const int index = 2 * _currentWheelRear->IsInflated() + _currentWheelFront->IsInflated();
  _carTiltStateMachine->EnterStateSafe(_carTiltStates[index], /*preventReenteringCurrentState=*/true);
}

// On the street

void CarPropComponent::OnMoveWillStart(Ref<PropComponent> prop) {
  if (prop != GetProp()) return;
  prop->GetMovableComponent()->UpdateLastPositionChangeTime();
  GetGameplaySession()->RequestSortingOrderUpdate();
}

void CarPropComponent::OnMoveEnded(Ref<PropComponent> prop, Ref<PropParent>, Ref<PropParent>) {
  if (prop == GetProp()) ClampPosition();
}

void CarPropComponent::ClampPosition() {
  Vector3 position = GetTransform()->GetLocalPosition();
  position.x = Clamp(position.x, _minCarPositionX, _maxCarPositionX);
  GetTransform()->SetLocalPosition(position);
}

void CarPropComponent::Enabled() { _lastCarPositionX = GetTransform()->GetLocalPosition().x; }

void CarPropComponent::Disabled() {
  for (Ref<PropParent> surface : {_wheelFrontSurface, _wheelRearSurface}) {
    if (surface) surface->GetTransform()->SetLocalRotation(Quaternion());
  }
}

void CarPropComponent::Update() {
  const bool isDragged = GetProp()->GetMovableComponent()->IsDragActive();
  bool isBusy = isDragged;
  if (isDragged) {
    ClampPosition();
    RollWheels();
  } else {
    isBusy = SettleWheels();
  }

  for (SimpleTimer* timer : {&_bubbleRemoveTimer, &_polishRemoveTimer}) {
    if (!timer->IsPlaying()) continue;
    timer->Update(Clock::GetDeltaTime());
    isBusy = true;
  }
  if (!isBusy) SetEnabled(false);
}

void CarPropComponent::RollWheels() {
  const float x = GetTransform()->GetLocalPosition().x;
  const Quaternion turn = AngleAxis((_lastCarPositionX - x) * _wheelRotationFactor, {0, 0, 1});
  for (Ref<PropParent> surface : {_wheelFrontSurface, _wheelRearSurface}) {
    surface->GetTransform()->SetLocalRotation(surface->GetTransform()->GetLocalRotation() * turn);
  }
  _lastCarPositionX = x;
}

// They roll on to where they stand upright, for a flat one lies on its flat side.
bool CarPropComponent::SettleWheels() {
  bool isTurning = false;
  for (Ref<PropParent> surface : {_wheelFrontSurface, _wheelRearSurface}) {
    const Ref<Transform> hub = surface->GetTransform();
    const float angle = DeltaAngle(0, hub->GetLocalEulerAngles().z);
    const float settled = MoveTowards(angle, 0, WheelSettlingSpeed * Clock::GetDeltaTime());
    if (angle != 0) hub->SetLocalRotation(AngleAxis(settled, {0, 0, 1}));
    isTurning |= settled != 0;
  }
  return isTurning;
}

void CarPropComponent::DisableInteractionsAndUnparentChildren() {
  for (Ref<PropParent> surface : {_wheelFrontSurface, _wheelRearSurface}) {
    const ReadOnlyList<Ref<PropComponent>> wheels = surface->GetChildren();
    if (wheels.IsEmpty() || wheels.Last()->GetPropCatalogEntry() != _defaultWheelProp) FitOwnWheel(surface);
  }
  GetProp()->UnparentChildrenByPredicate([&](Ref<PropComponent> child) {
    return child->GetParentSurface() != _wheelFrontSurface && child->GetParentSurface() != _wheelRearSurface;
  });
  PropLifeTimeUtils::SetTakesDrops(GetProp(), false);
}

// Washing

bool CarPropComponent::IsWet() const { return _carWetStateMachine->IsCurrentState(_carWetOnState); }

bool CarPropComponent::IsSoapy() const { return _carShampooStateMachine->IsCurrentState(_carShampooOnState); }

void CarPropComponent::EnterWetState() { _carWetStateMachine->EnterState(_carWetOnState); }

void CarPropComponent::EnterShampooState() {
  ExitWetState();
  _carShampooStateMachine->EnterState(_carShampooOnState);
  _bubbleRemoveTimer.Start(_shampooFxDuration, /*loop=*/false);
  SetEnabled(true);
}

void CarPropComponent::EnterPolishState() {
  ExitWetState();
  ExitShampooState();
  _carPolishStateMachine->EnterState(_carPolishOnState);
  _polishRemoveTimer.Start(_polishFxDuration, /*loop=*/false);
  SetEnabled(true);
}

void CarPropComponent::ExitWetState() {
  if (IsWet()) _carWetStateMachine->EnterState(_carWetOffState);
}

void CarPropComponent::ExitShampooState() {
  if (IsSoapy()) _carShampooStateMachine->EnterState(_carShampooOffState);
}

void CarPropComponent::ExitPolishState() { _carPolishStateMachine->EnterState(_carPolishOffState); }

void CarPropComponent::PlayOilSmokePuffVfx(Ref<LiquidCatalogEntry> liquid) {
  if (!_oilSmokePuffVfx.GetValid()) return;

  const Ref<SceneObject> effect = VfxLibraryManager::Instance()->GetPrefab(_oilSmokePuffVfx);
  const ColorPair& colors = liquid->GetColorPair();
  colors.ApplyToParticleSystem(effect->GetTransform()->GetChild(0)->GetComponent<ParticleSystem>());
  colors.ApplyToParticleSystem(_driveSmokeParticles);
  colors.ApplyToParticleSystem(_moveSmokeParticles);

  const Ref<TimelineDirector> director = effect->RequireComponent<TimelineDirector>();
  director->SetTrackBinding("VfxRootTransform", _oilSmokePuffVfxParent ? _oilSmokePuffVfxParent : GetTransform());
  director->BuildPlayer()->PlayFromStart();  // a new one, for the track looks its object up when it is built
}

REGISTER(CarPropComponent, &CarPropComponent::EnterWetState, &CarPropComponent::EnterShampooState,
         &CarPropComponent::EnterPolishState, &CarPropComponent::ExitWetState, &CarPropComponent::ExitShampooState,
         &CarPropComponent::ExitPolishState)

}  // namespace Corvane::World
