#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/liquids/ILiquidReceiver.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class ParticleSystem;
class Renderer;
}  // namespace Engine

namespace Corvane::World {

class AudioEventData;
class LiquidColorReplacerComponent;
class PotentialDropActivator;
class StateComponent;
class StateMachineComponent;
class TappableEventComponent;

/// Base of the containers: holds one liquid, and pours it into the receiver that it has hovered over for a moment.
/// States give the look. Their machine must come after it among the prop's tags, so that it has started first.
class LiquidComponent : public PropTag, public IPotentialDropHandler, public ILiquidReceiver {
 public:
  // In seconds.
  static constexpr float StartPouringDelay = 0.5f;
  static constexpr float PouringLoopDelay = 2;

  /// With the container, the old liquid and the new one.
  Event<Ref<LiquidComponent>, Ref<LiquidCatalogEntry>, Ref<LiquidCatalogEntry>> OnCurrentLiquidChanged;

  /// None when it is empty.
  Ref<LiquidCatalogEntry> GetCurrentLiquid() const { return _currentLiquid; }
  Ref<StateMachineComponent> GetStateMachineComponent() const { return _stateMachineComponent; }
  bool IsPouringAnimationInProgress() const;
  void SetPouringDuration(float seconds) { _pouringDuration = seconds; }

  /// Throws InvalidOperationError when it is empty.
  void StartPouring();
  void EndPouring();
  void StopAllTimers();

  Ref<RaycastTarget> GetRaycastTarget() const override { return _liquidReceiverTarget; }
  bool CanReceiveLiquid(Ref<LiquidCatalogEntry> liquid) const override { return liquid != _currentLiquid; }
  void ReceiveLiquid(Ref<LiquidCatalogEntry> liquid) override;
  /// Without sound or motion.
  void ReceiveLiquidImmediate(Ref<LiquidCatalogEntry> liquid);
  /// With the liquid that is nearest to that prop's colour.
  void FillWithLiquidFromPropColor(Ref<PropComponent> prop);

  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;

 protected:
  LiquidComponent() = default;

  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Update() override;

  /// The current liquid is still the old one.
  virtual void OnFillWillStart(Ref<LiquidCatalogEntry> /*liquid*/, bool& /*animated*/) {}
  virtual void OnUpdate() {}
  /// Scales the lips, from which the streams hang, so that these end where the receiver says.
  void FitStreamsToReceiver();

 private:
  Ref<LiquidCatalogEntry> GetInitialLiquid(Shared<SavedProp> savedProp) const;
  bool CanPourIntoReceiver() const;
  void HandleStartPouringTimerCompleted();
  void Fill(Ref<LiquidCatalogEntry> liquid, bool animated, bool useDefaultState);
  void ShowColorsOf(Ref<LiquidCatalogEntry> liquid, bool animated);
  void SetCurrentLiquid(Ref<LiquidCatalogEntry> liquid);

  Ref<LiquidCatalogEntry> _liquid;  // at first, and again after it was saved empty
  bool _infinite = true;            // pouring doesn't empty it
  float _pouringDuration = 0.5f;
  List<Ref<Renderer>> _flowRenderers;  // their shader gets "_MainColor" and "_SecondaryColor"
  List<Ref<ParticleSystem>> _flowParticleSystems;
  Ref<LiquidColorReplacerComponent> _colorReplacerComponent;
  Ref<RaycastTarget> _liquidReceiverTarget;
  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _pouringStartedState;
  Ref<StateComponent> _pouringEndedState;
  Ref<StateComponent> _fillState;
  Ref<AudioEventData> _fillAudioEventData;

  Ref<LiquidCatalogEntry> _currentLiquid;
  Ref<ILiquidReceiver> _liquidReceiver;
  SimpleTimer _startPouringTimer;
  SimpleTimer _pouringLoopTimer;
  SimpleTimer _endPouringTimer;

  FIELDS(PropTag, _liquid, _infinite, _pouringDuration, _flowRenderers, _flowParticleSystems, _colorReplacerComponent,
         _liquidReceiverTarget, _stateMachineComponent, _pouringStartedState, _pouringEndedState, _fillState,
         _fillAudioEventData)
};

/// A container that stays where it is, such as a tap. It runs from one touch to the next, into what is below it.
class StaticLiquidComponent : public LiquidComponent {
 public:
  void TogglePouring();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void FixedUpdate() override;
  void OnFillWillStart(Ref<LiquidCatalogEntry> liquid, bool& animated) override;

 private:
  List<Ref<RaycastSource>> _raycastSources;
  Ref<TappableEventComponent> _tappableEventComponent;

  Shared<PotentialDropActivator> _potentialDropActivator;

  FIELDS(LiquidComponent, _raycastSources, _tappableEventComponent)
};

/// A container that tilts while it is carried. Its machine must not be saved.
class MovableLiquidComponent : public LiquidComponent {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnFillWillStart(Ref<LiquidCatalogEntry> liquid, bool& animated) override;
  void OnUpdate() override;

 private:
  bool IsCarried() const;
  void TryTilt();
  void HandleDragEnded();

  Ref<StateComponent> _tiltedState;
  Ref<StateComponent> _untiltedState;
  Ref<StateComponent> _pouringInterruptedState;

  SimpleTimer _tiltTimer;

  FIELDS(LiquidComponent, _tiltedState, _untiltedState, _pouringInterruptedState)
};

}  // namespace Corvane::World
