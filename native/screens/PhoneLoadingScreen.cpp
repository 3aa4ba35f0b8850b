#include "native/screens/PhoneLoadingScreen.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Native {

void PhoneLoadingScreen::SetProgress(float progress) {
  progress = std::isnan(progress) ? 1 : std::clamp(progress, 0.0f, 1.0f);  // 0 of 0 seconds is done
  _barFill->SetAnchorMax({progress, 1});
  _house->SetSprite(_wakingHouse[static_cast<int>(progress * (_wakingHouse.Count() - 1))]);
}

void PhoneLoadingScreen::SetText(const std::string& text, int color) {
  const auto channel = [color](int shift) { return (color >> shift & 0xFF) / 255.0f; };
  _text->SetText(text);
  _text->SetColor({channel(16), channel(8), channel(0), channel(24)});
}

Task<> PhoneLoadingScreen::ShowDialog(std::optional<float> seconds) {
  SetProgress(1);
  _bar->SetActive(false);
  _dialog->SetActive(true);

  const double shownAt = Clock::GetRealTime();
  while (IsAlive() && _dialog->IsActive()) {
    if (seconds && Clock::GetRealTime() - shownAt >= *seconds) co_return CloseDialog();
    co_await NextFrame();
  }
}

void PhoneLoadingScreen::CloseDialog() { _dialog->SetActive(false); }

REGISTER(PhoneLoadingScreen, &PhoneLoadingScreen::CloseDialog)

}  // namespace Native
