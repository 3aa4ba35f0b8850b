#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
}

namespace Corvane::World {

class TimelineDirectorHelper;

/// Opens a page of the settings, and is coloured while that is open.
class SettingsPageButton : public Component {
 public:
  void SetIsActive(bool isActive);

 protected:
  void Created() override { SetIsActive(false); }

 private:
  Color _activeStateColor;
  Color _inactiveStateColor;
  Ref<Image> _background;

  FIELDS(Component, _activeStateColor, _inactiveStateColor, _background)
};

/// Shows a switch as on or off. The screen decides which.
class SettingsToggle : public Component {
 public:
  bool IsChecked() const { return _checked; }
  void SetChecked(bool newChecked, bool animated);

 private:
  Ref<TimelineDirectorHelper> _activeStateHelper;
  Ref<TimelineDirectorHelper> _inactiveStateHelper;

  bool _checked = false;

  FIELDS(Component, _activeStateHelper, _inactiveStateHelper)
};

/// Flips the frame-rate panel after a run of quick presses.
class SecretFpsCounterToggle : public Component {
 public:
  static constexpr int PressesToToggle = 7;
  static constexpr float LongestPause = 0.5f;  // seconds

  void TryToggleFpsCounter();

 private:
  int _gameOptionsTapCount = 0;
  double _gameOptionsLastTapTime = 0;

  FIELDS(Component)
};

}  // namespace Corvane::World
