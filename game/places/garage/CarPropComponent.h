#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class ParticleSystem;
}

namespace Corvane::World {

class AudioEventHelper;
class CarWheelComponent;
class LiquidCatalogEntry;
class PropCatalogEntry;
class StateComponent;
class StateMachineComponent;

/// A car that a finger pushes along the street. It runs on two wheels, which are props of their own, and can be washed.
/// Content enables it when a drag begins; it stops by itself when nothing moves any more.
class CarPropComponent : public PropTag {
 public:
  /// The kind that it comes with, and leaves with.
  Ref<PropCatalogEntry> GetOwnWheel() const { return _defaultWheelProp; }
  Ref<CarWheelComponent> GetCurrentWheelFront() const { return _currentWheelFront; }
  Ref<CarWheelComponent> GetCurrentWheelRear() const { return _currentWheelRear; }
  Ref<SceneObject> GetCarEngineAudioHelper() const { return _carEngineAudioHelper; }
  Ref<ParticleSystem> GetMoveSmokeParticles() const { return _moveSmokeParticles; }
  Ref<ParticleSystem> GetDriveSmokeParticles() const { return _driveSmokeParticles; }

  bool IsWet() const;
  bool IsSoapy() const;
  void EnterWetState();
  /// The foam and the sparkle leave by themselves.
  void EnterShampooState();
  void EnterPolishState();
  void ExitWetState();
  void ExitShampooState();
  void ExitPolishState();

  /// Leans the car on its flat wheels.
  void CheckCarWheels();
  /// Before it drives away: what it carries falls off, also wheels that it didn't come with, and nothing can be dropped
  /// on it any more.
  void DisableInteractionsAndUnparentChildren();
  /// Its exhaust keeps the colour.
  void PlayOilSmokePuffVfx(Ref<LiquidCatalogEntry> liquid);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;
  void Enabled() override;
  void Disabled() override;
  void Update() override;

 private:
  static constexpr float WheelSettlingSpeed = 540;  // degrees a second

  void FitMissingWheels();
  /// It pushes off the one that is there.
  void FitOwnWheel(Ref<PropParent> surface);
  void OnWheelAdded(Ref<PropComponent> wheelProp);
  void OnMoveWillStart(Ref<PropComponent> prop);
  void OnMoveEnded(Ref<PropComponent> prop, Ref<PropParent> oldSurface, Ref<PropParent> newSurface);
  void ClampPosition();
  void RollWheels();
  /// False when they stand as they should.
  bool SettleWheels();

  Ref<StateMachineComponent> _carShampooStateMachine;
  Ref<StateComponent> _carShampooOnState;
  Ref<StateComponent> _carShampooOffState;
  float _shampooFxDuration = 0;  // seconds
  Ref<StateMachineComponent> _carPolishStateMachine;
  Ref<StateComponent> _carPolishOnState;
  Ref<StateComponent> _carPolishOffState;
  float _polishFxDuration = 3;
  Ref<StateMachineComponent> _carWetStateMachine;
  Ref<StateComponent> _carWetOnState;
  Ref<StateComponent> _carWetOffState;
  VfxPrefabIdentifier _oilSmokePuffVfx;
  Ref<Transform> _oilSmokePuffVfxParent;  // left out: its own
  Ref<PropCatalogEntry> _defaultWheelProp;
  Ref<PropParent> _wheelFrontSurface;
  Ref<PropParent> _wheelRearSurface;
  float _wheelRotationFactor = 0;  // degrees per unit of the way
  float _minCarPositionX = 0;      // on the street
  float _maxCarPositionX = 0;
  Ref<StateMachineComponent> _carTiltStateMachine;
  List<Ref<StateComponent>> _carTiltStates;  // both wheels flat, the rear one, the front one, none
  Ref<AudioEventHelper> _wheelReplacedAudio;
  Ref<SceneObject> _carEngineAudioHelper;
  Ref<ParticleSystem> _moveSmokeParticles;
  Ref<ParticleSystem> _driveSmokeParticles;

  Ref<CarWheelComponent> _currentWheelFront;
  Ref<CarWheelComponent> _currentWheelRear;
  float _lastCarPositionX = 0;
  SimpleTimer _bubbleRemoveTimer;
  SimpleTimer _polishRemoveTimer;

  FIELDS(PropTag, _carShampooStateMachine, _carShampooOnState, _carShampooOffState, _shampooFxDuration,
         _carPolishStateMachine, _carPolishOnState, _carPolishOffState, _polishFxDuration, _carWetStateMachine,
         _carWetOnState, _carWetOffState, _oilSmokePuffVfx, _oilSmokePuffVfxParent, _defaultWheelProp,
         _wheelFrontSurface, _wheelRearSurface, _wheelRotationFactor, _minCarPositionX, _maxCarPositionX,
         _carTiltStateMachine, _carTiltStates, _wheelReplacedAudio, _carEngineAudioHelper, _moveSmokeParticles,
         _driveSmokeParticles)
};

}  // namespace Corvane::World
