#include "game/screens/settings/SettingsControls.h"

#include "engine/core/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/shell/localization/LocalizationSettings.h"
#include "game/shell/localization/Localizer.h"
#include "game/shell/ui/FpsCounterPanel.h"
#include "game/shell/ui/TimelineDirectorHelper.h"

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

void SettingsRowMirror::Started() {
  if (!LocalizationV2::Localizer::GetSelectedLanguage()->IsRightToLeftLanguage()) return;

  for (const Ref<Transform> child : GetTransform()->GetChildren()) {
    const Ref<RectTransform> part = child.As<RectTransform>();
    const Vector2 anchorMin = part->GetAnchorMin(), anchorMax = part->GetAnchorMax();
    const Vector2 offsetMin = part->GetOffsetMin(), offsetMax = part->GetOffsetMax();
    part->SetAnchors({1 - anchorMax.x, anchorMin.y}, {1 - anchorMin.x, anchorMax.y});
    part->SetOffsets({-offsetMax.x, offsetMin.y}, {-offsetMin.x, offsetMax.y});
    if (const Ref<Label> label = part->GetComponent<Label>()) label->SetAlignment(Alignment::Right);
  }
}

void SecretFpsCounterToggle::TryToggleFpsCounter() {
  const float now = Clock::GetTime();
  if (now - std::exchange(_gameOptionsLastTapTime, now) > LongestPause) _gameOptionsTapCount = 0;
  if (++_gameOptionsTapCount < PressesToToggle) return;

  _gameOptionsTapCount = 0;
  if (const auto panel = FpsCounterPanel::Instance()) panel->SetVisible(!panel->GetVisible());
}

REGISTER(SettingsPageButton)
REGISTER(SettingsToggle)
REGISTER(SettingsRowMirror)
REGISTER(SecretFpsCounterToggle)

}  // namespace Corvane::World
