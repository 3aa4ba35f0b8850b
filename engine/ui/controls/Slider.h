#pragma once

#include <optional>

#include "engine/ui/controls/Control.h"

namespace Engine {

/// Picks a number by a handle that runs from left to right, or upwards. It shows the value by the anchors of its fill
/// and its handle, each within its own parent. The finger that came last moves it.
class Slider : public Control, public IDragHandler {
 public:
  AuthoredEvent<float> OnValueChanged;

  /// Kept within the limits, also when they change.
  float GetValue() const { return _value; }
  void SetValue(float value);
  void SetValueWithoutNotice(float value);
  /// From 0 at the lower limit to 1 at the upper one.
  float GetNormalizedValue() const;
  void SetNormalizedValue(float share);

  void SetMinValue(float value);
  void SetMaxValue(float value);
  void SetHasWholeNumbers(bool hasWholeNumbers);

  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;

 protected:
  void Enabled() override;

 private:
  /// Where the finger is along the track: 0 to 1 between its ends.
  std::optional<float> FindShareAt(const PointerEvent& event) const;
  void ShowValue();

  float _value = 0;
  float _minValue = 0;
  float _maxValue = 1;
  bool _hasWholeNumbers = false;
  Axis _axis = Axis::Horizontal;
  Ref<RectTransform> _fill;
  Ref<RectTransform> _handle;

  int _fingerId = -1;
  float _grip = 0;  // from the finger to the middle of the handle, as a share of the track

  FIELDS(Control, _value, _minValue, _maxValue, _hasWholeNumbers, _axis, _fill, _handle, OnValueChanged)
};

}  // namespace Engine
