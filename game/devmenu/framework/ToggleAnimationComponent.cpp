/*
 * Moves a switch to its on or off look, at once or over several frames. SetState picks the target
 * and, if animated, stores the present look as the start; Update then blends from there, so a
 * change in mid-slide doesn't jump.
 */
#include "game/devmenu/framework/ToggleAnimationComponent.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/ui/Image.h"

namespace Corvane::DeveloperMenu {

void ToggleAnimationComponent::SetOnOffColor(Color onColor, Color offColor, Color knobColor) {
  _onColor = onColor;
  _offColor = offColor;
  _knob->SetColor(knobColor);
}

void ToggleAnimationComponent::SetState(bool isOn, bool animate) {
  _isOn = isOn;
  _isAnimating = animate;
  if (!animate) return Show(GetLook(isOn));

  _start = {_knob->GetTransform()->GetLocalPosition(), _backgroundImage->GetColor()};
  _animationTimer = 0;
}

void ToggleAnimationComponent::Update() {
  if (!_isAnimating) return;

  // The frame after the time is up still runs, with progress 1: a duration of 0.2 with frames of
  // 0.15 gives 0, 0.75, 1. This also keeps a duration of 0 from being a divisor.
  _isAnimating = _animationTimer < _animationDuration;
  const float progress = _isAnimating ? _animationTimer / _animationDuration : 1;
  const float way = std::clamp(_animationCurve.Evaluate(progress), 0.0f, 1.0f);
  // Looked up anew each frame, so colours set during the slide count at once.
  const Look end = GetLook(_isOn);
  Show({_start.KnobPosition + (end.KnobPosition - _start.KnobPosition) * way,
        _start.Background + (end.Background - _start.Background) * way});
  AnimationUpdateCallback.Raise(progress);
  _animationTimer += Clock::GetUnscaledDeltaTime();
}

ToggleAnimationComponent::Look ToggleAnimationComponent::GetLook(bool isOn) const {
  return {(isOn ? _onPosition : _offPosition)->GetLocalPosition(), isOn ? _onColor : _offColor};
}

void ToggleAnimationComponent::Show(const Look& look) {
  _knob->GetTransform()->SetLocalPosition(look.KnobPosition);
  _backgroundImage->SetColor(look.Background);
}

REGISTER(ToggleAnimationComponent)

}  // namespace Corvane::DeveloperMenu
