#pragma once

#include "engine/ui/controls/Control.h"

namespace Engine {

/// A switch: a tap turns it on or off.
class Toggle : public Control, public IClickHandler {
 public:
  AuthoredEvent<bool> OnValueChanged;

  bool IsOn() const { return _isOn; }
  void SetIsOn(bool isOn);
  void SetIsOnWithoutNotice(bool isOn);

  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void Enabled() override;

 private:
  bool _isOn = false;
  Ref<SceneObject> _shownWhenOn;
  Ref<SceneObject> _shownWhenOff;

  FIELDS(Control, _isOn, _shownWhenOn, _shownWhenOff, OnValueChanged)
};

}  // namespace Engine
