#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/FingerClaim.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

class AudioEventHelper;
class StateComponent;
class StateMachineComponent;

/// A handle that a finger moves up and down the tag's object. The record has room for one a prop.
class SliderComponent : public PropTag, public ITouchHandler {
 public:
  AuthoredEvent<float>& GetOnNormalizedValueChanged() { return _onNormalizedValueChanged; }

  /// From 0 at the lower end to 1.
  float GetNormalizedValue() const { return _normalizedValue; }
  float GetValue() const { return _value; }
  void SetNormalizedValue(float value);
  /// SetNormalizedValue without a sound.
  void LoadNormalizedValue(float value);
  float GetNormalizedValueFromWorldPoint(Vector3 worldPos) const;
  void UpdateSliderPosition();

  bool IsSilentInBuilder() const override { return true; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  void Apply(float normalizedValue);
  void OnLetGo(Shared<TouchEventData>) { _onDragEnded.Raise(Ref(this)); }

  float _minAxis = 0;  // the handle's local height at either end
  float _maxAxis = 0;
  Ref<Transform> _slider;
  float _normalizedValue = 0;
  float _minValue = 0;
  float _maxValue = 1;
  AuthoredEvent<float> _onValueChanged;
  AuthoredEvent<float> _onNormalizedValueChanged;
  AuthoredEvent<Ref<SliderComponent>> _onDragEnded;
  Ref<AudioEventHelper> _onDragAudioHelper;
  float _playDragAudioDistanceThreshold = 0.1f;  // of the value

  FingerClaim _fingers{this, &SliderComponent::OnLetGo};
  float _lastDragAudioValue = 0;
  float _value = 0;

  FIELDS(PropTag, _minAxis, _maxAxis, _slider, _normalizedValue, _minValue, _maxValue, _onValueChanged,
         _onNormalizedValueChanged, _onDragEnded, _onDragAudioHelper, _playDragAudioDistanceThreshold)
};

class StateThresholdValue : public Record {
 public:
  Ref<StateComponent> _state;
  float _transformThresholdValue = 0;  // the highest normalized value that has this state

  FIELDS(Record, _state, _transformThresholdValue)
};

/// Lets a slider choose a machine's state. Above the last threshold the state stays.
class SliderTransformerComponent : public PropTag {
 public:
  void OnSliderValueChanged(float normalizedValue);

 protected:
  void Created() override { ValidateThresholds(); }
  void Enabled() override;
  void Disabled() override { _valueChanged.Disconnect(); }

 private:
  /// Raises each that is lower than the one before.
  void ValidateThresholds();

  Ref<StateMachineComponent> _stateMachine;
  Ref<SliderComponent> _slider;  // left out: that of its object
  List<StateThresholdValue> _stateThresholds;

  Connection _valueChanged;

  FIELDS(PropTag, _stateMachine, _slider, _stateThresholds)
};

}  // namespace Corvane::World
