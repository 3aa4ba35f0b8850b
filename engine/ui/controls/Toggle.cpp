/*
 * Flips on a tap and shows the object that belongs to the new state.
 */
#include "engine/ui/controls/Toggle.h"

namespace Engine {

void Toggle::SetIsOn(bool isOn) {
  if (_isOn == isOn) return;
  SetIsOnWithoutNotice(isOn);
  OnValueChanged.Raise(isOn);
}

void Toggle::SetIsOnWithoutNotice(bool isOn) {
  _isOn = isOn;
  if (_shownWhenOn) _shownWhenOn->SetActive(isOn);
  if (_shownWhenOff) _shownWhenOff->SetActive(!isOn);
}

void Toggle::OnPointerClick(const PointerEvent&) {
  if (AnswersFingers()) SetIsOn(!_isOn);
}

// Brings both objects in line with the stored state, without an event.
void Toggle::Enabled() {
  Control::Enabled();
  SetIsOnWithoutNotice(_isOn);
}

REGISTER(Toggle, &Toggle::SetIsOn)

}  // namespace Engine
