/*
 * Holds a number between two limits and ties it to the anchors of a fill and a handle. Changes of
 * the value, from code or finger, end in SetValueWithoutNotice, which rounds, clamps and shows;
 * SetValue adds the event. A finger is first turned into a share of the track, then into a value.
 */
#include "engine/ui/controls/Slider.h"

#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/ui/controls/PointerEvents.h"

namespace Engine {

void Slider::SetValue(float value) {
  const float before = _value;
  SetValueWithoutNotice(value);
  // Compared after rounding and clamping, so pushing against a limit raises nothing.
  if (_value != before) OnValueChanged.Raise(float(_value));
}

void Slider::SetValueWithoutNotice(float value) {
  // The limits come after the rounding and win over it: with a maximum of 2.5, 2.6 becomes 3 and
  // then 2.5.
  _value = Clamp(_hasWholeNumbers ? std::nearbyint(value) : value, _minValue, _maxValue);
  ShowValue();
}

float Slider::GetNormalizedValue() const { return InverseLerp(_minValue, _maxValue, _value); }

void Slider::SetNormalizedValue(float share) { SetValue(Lerp(_minValue, _maxValue, share)); }

void Slider::SetMinValue(float value) {
  _minValue = value;
  // Even a value that stays the same must be shown again: 5 of 0 to 10 sits at 0.5, but at 0.25
  // once the maximum is 20.
  SetValue(_value);
}

void Slider::SetMaxValue(float value) {
  _maxValue = value;
  SetValue(_value);
}

void Slider::SetHasWholeNumbers(bool hasWholeNumbers) {
  _hasWholeNumbers = hasWholeNumbers;
  SetValue(_value);
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Control::OnPointerDown(event);
  const std::optional<float> share = AnswersFingers() ? FindShareAt(event) : std::nullopt;
  if (!share) return;

  const bool isOnHandle =
      _handle && _handle->GetRect().Contains(ScreenToLocalPoint(_handle, event.Position, event.PressCamera));
  _fingerId = event.FingerId;
  // Keeps the handle from jumping to the finger: grabbed at 0.53 with the value at 0.5, the grip
  // is -0.03, and a drag to 0.63 gives 0.6.
  _grip = isOnHandle ? GetNormalizedValue() - *share : 0;
  if (!isOnHandle) SetNormalizedValue(*share);
}

void Slider::OnDrag(const PointerEvent& event) {
  if (event.FingerId != _fingerId || !AnswersFingers()) return;
  if (const std::optional<float> share = FindShareAt(event)) SetNormalizedValue(*share + _grip);
}

void Slider::Enabled() {
  Control::Enabled();
  SetValueWithoutNotice(_value);
}

std::optional<float> Slider::FindShareAt(const PointerEvent& event) const {
  const Ref<RectTransform> moved = _handle ? _handle : _fill;
  const Ref<RectTransform> track = moved ? moved->GetParent().As<RectTransform>() : GetRectTransform();
  if (!track || !event.PressCamera || Along(track->GetSize(), _axis) <= 0) return std::nullopt;

  // Measured from the track's lower corner: in a rect from -100 to 100, a local 50 is 150 of 200,
  // or 0.75. Past the ends the share leaves 0 to 1, and SetValue clamps the result.
  const Vector2 point = ScreenToLocalPoint(track, event.Position, event.PressCamera) - track->GetRect().GetMin();
  return Along(point, _axis) / Along(track->GetSize(), _axis);
}

void Slider::ShowValue() {
  const auto anchor = [&](RectTransform& rect, float from, float to) {
    Vector2 min = rect.GetAnchorMin();
    Vector2 max = rect.GetAnchorMax();
    Along(min, _axis) = from;
    Along(max, _axis) = to;
    rect.SetAnchors(min, max);
  };
  const float share = GetNormalizedValue();
  if (_fill) anchor(*_fill, 0, share);
  if (_handle) anchor(*_handle, share, share);
}

REGISTER(Slider, &Slider::SetValue, &Slider::SetNormalizedValue)

}  // namespace Engine
