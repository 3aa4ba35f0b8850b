/*
 * Colours page buttons, plays a switch's on and off timelines, and counts quick presses to flip
 * the frame-rate panel.
 */
#include "game/screens/settings/SettingsControls.h"

#include "engine/core/Clock.h"
#include "engine/ui/Image.h"
#include "game/presentation/widgets/FpsCounterPanel.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

void SettingsPageButton::SetIsActive(bool isActive) {
  _background->SetColor(isActive ? _activeStateColor : _inactiveStateColor);
}

void SettingsToggle::SetChecked(bool newChecked, bool animated) {
  _checked = newChecked;
  (newChecked ? _inactiveStateHelper : _activeStateHelper)->Pause();
  const Ref<TimelineDirectorHelper> target = newChecked ? _activeStateHelper : _inactiveStateHelper;
  animated ? target->PlayFromStart() : target->PlayLastFrame();
}

void SecretFpsCounterToggle::TryToggleFpsCounter() {
  const double now = Clock::GetTime();
  // A gap above 0.5 seconds resets the count, and the late press then counts as 1. The seventh
  // press in an unbroken run flips the panel.
  if (now - std::exchange(_gameOptionsLastTapTime, now) > LongestPause) _gameOptionsTapCount = 0;
  if (++_gameOptionsTapCount < PressesToToggle) return;

  _gameOptionsTapCount = 0;
  if (const auto panel = FpsCounterPanel::Instance()) panel->SetVisible(!panel->GetVisible());
}

REGISTER(SettingsPageButton)
REGISTER(SettingsToggle)
REGISTER(SecretFpsCounterToggle)

}  // namespace Corvane::World
