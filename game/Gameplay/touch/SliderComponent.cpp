#include "game/Gameplay/touch/SliderComponent.h"

#include "engine/math/Math.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/saved/SavedProp.h"
#include "game/media/audio/AudioEventHelper.h"

namespace Corvane::World {

void SliderComponent::OnInit(Shared<SavedProp> savedProp) {
  if (savedProp && savedProp->VerticalSlider) LoadNormalizedValue(savedProp->VerticalSlider->Value);
}

void SliderComponent::OnSave(Shared<SavedProp> savedProp) {
  savedProp->VerticalSlider = MakeShared<SavedVerticalSliderTag>();
  savedProp->VerticalSlider->Value = _normalizedValue;
}

float SliderComponent::GetNormalizedValueFromWorldPoint(Vector3 worldPos) const {
  return InverseLerp(_minAxis, _maxAxis, GetTransform()->InverseTransformPoint(worldPos).y);
}

void SliderComponent::SetNormalizedValue(float value) {
  Apply(value);
  if (!_onDragAudioHelper || std::abs(_lastDragAudioValue - _value) <= _playDragAudioDistanceThreshold) return;
  _onDragAudioHelper->Play();
  _lastDragAudioValue = _value;
}

void SliderComponent::LoadNormalizedValue(float value) {
  Apply(value);
  _lastDragAudioValue = _value;
}

void SliderComponent::Apply(float normalizedValue) {
  _normalizedValue = std::isnan(normalizedValue) ? 0 : Clamp01(normalizedValue);
  UpdateSliderPosition();
  _value = Lerp(_minValue, _maxValue, _normalizedValue);
  _onNormalizedValueChanged.Raise(_normalizedValue);
  _onValueChanged.Raise(_value);
}

void SliderComponent::UpdateSliderPosition() {
  _slider->SetLocalPosition({0, Lerp(_minAxis, _maxAxis, _normalizedValue), 0});
}

void SliderComponent::OnPointerDown(Shared<TouchEventData> touch) { _fingers.Claim(touch, GetGameplaySession()); }

void SliderComponent::OnDrag(Shared<TouchEventData> touch) {
  if (_fingers.Has(touch)) SetNormalizedValue(GetNormalizedValueFromWorldPoint(touch->GetCurrentWorldPosition()));
}

void SliderTransformerComponent::ValidateThresholds() {
  for (int i = 1; i < _stateThresholds.Count(); ++i) {
    StateThresholdValue threshold = _stateThresholds[i];
    threshold._transformThresholdValue =
        std::max(threshold._transformThresholdValue, _stateThresholds[i - 1]._transformThresholdValue);
    _stateThresholds.Set(i, threshold);
  }
}

void SliderTransformerComponent::Enabled() {
  _slider = NamedOrOwn(_slider, *this);
  _valueChanged = _slider->GetOnNormalizedValueChanged().Add(this, &SliderTransformerComponent::OnSliderValueChanged);
}

void SliderTransformerComponent::OnSliderValueChanged(float normalizedValue) {
  for (const StateThresholdValue& threshold : _stateThresholds) {
    if (normalizedValue > threshold._transformThresholdValue) continue;
    if (threshold._state != _stateMachine->GetCurrentState()) _stateMachine->EnterState(threshold._state);
    return;
  }
}

REGISTER(SliderComponent, &SliderComponent::SetNormalizedValue, &SliderComponent::LoadNormalizedValue)
REGISTER(StateThresholdValue)
REGISTER(SliderTransformerComponent)

}  // namespace Corvane::World
