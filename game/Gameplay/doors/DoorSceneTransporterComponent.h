#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class InterSceneTransporterComponent;
class PotentialDropActionComponent;
class StateComponent;
class StateMachineComponent;
class TappableEventComponent;

/// A door to another location. It opens for what is held before it; a tap, or what lands in it, takes the player there.
class DoorSceneTransporterComponent : public PropTag {
 public:
  bool IsDestinationUnlocked() const;
  bool DidDestinationLoadingStart() const { return _didDestinationLoadingStart; }
  void SetDidDestinationLoadingStart(bool didStart) { _didDestinationLoadingStart = didStart; }

  /// Zooms in on the door and leaves through it, once. A lock doesn't stop it.
  void LoadDestinationScene();
  /// Shows or hides the lock.
  void TryEnableTransporter();
  /// For what has arrived: out of the doorway, so that the way back stays in sight.
  void StepAside(Ref<PropComponent> prop);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  void SpreadArrived();
  void OnTapped();
  void TryEnterState(Ref<StateComponent> state);

  bool _startTransportationOnPropLanded = true;
  Ref<TappableEventComponent> _tappableEventComponent;
  Ref<TappableEventComponent> _externalTappableEventComponent;  // may be none, as may all but the transporter below
  Ref<PotentialDropActionComponent> _potentialDropEvent;
  Ref<InterSceneTransporterComponent> _interSceneTransporterComponent;
  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _doorOpenedState;
  Ref<StateComponent> _doorClosedState;
  AuthoredEvent<> _onDestinationLoadingStarted;
  Ref<SceneObject> _lockedDoorVisualRoot;
  Vector2 _cameraAnimationTargetOffset{0, 2};
  float _arrivalOffset = 0;  // units to the right

  bool _didDestinationLoadingStart = false;
  List<Ref<PropComponent>> _arrived;  // until the place is open

  FIELDS(PropTag, _startTransportationOnPropLanded, _tappableEventComponent, _externalTappableEventComponent,
         _potentialDropEvent, _interSceneTransporterComponent, _stateMachineComponent, _doorOpenedState,
         _doorClosedState, _onDestinationLoadingStarted, _lockedDoorVisualRoot, _cameraAnimationTargetOffset,
         _arrivalOffset)
};

}  // namespace Corvane::World
