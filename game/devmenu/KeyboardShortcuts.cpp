/*
 * Looks at the keys once a frame and changes the clock's time scale or opens and closes the menu,
 * unless a text field is being edited or the digit input is shown.
 */
#include "game/devmenu/KeyboardShortcuts.h"

#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/ui/controls/InputField.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/screens/gate/DigitInput.h"

namespace Corvane::World {
namespace {

constexpr float PaceStep = 1.5f;
constexpr float SlowestPace = 0.1f;
constexpr float FastestPace = 5;

}  // namespace

void KeyboardShortcuts::Update() {
  if (InputField::IsAnyEditing() || DigitInput::IsAnyShown()) return;

  const float pace = Clock::GetTimeScale();
  if (Input::KeyWentDown(Key::Digit1)) Clock::SetTimeScale(0);
  if (Input::KeyWentDown(Key::Digit2)) Clock::SetTimeScale(pace / PaceStep);
  if (Input::KeyWentDown(Key::Digit3)) {
    // A stopped game would stay at 0 if it were multiplied, so it starts again at 0.1. From 1 the
    // next step is 1.5, and from 4 it is 5, not 6.
    Clock::SetTimeScale(pace == 0 ? SlowestPace : std::min(pace * PaceStep, FastestPace));
  }
  if (Input::KeyWentDown(Key::Digit4)) Clock::SetTimeScale(1);

  const auto menu = DeveloperMenu::DeveloperMenuComponent::Instance();
  if (!Input::KeyWentDown(Key::Tab) || !menu) return;
  if (menu->GetVisible()) return menu->Close();
  menu->OpenActiveOrRoot();
}

REGISTER(KeyboardShortcuts)

}  // namespace Corvane::World
