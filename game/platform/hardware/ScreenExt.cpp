/*
 * Works out how many dots an inch the glass and the rendered picture have. The phone is asked over
 * the Android bridge, and the engine's window figure stands in when that gives nothing above 0.
 * The outcome stays in two statics until a forced query or a game reset, while the picture's
 * figure is worked out from it on each call.
 */
#include "game/platform/hardware/ScreenExt.h"

#include <algorithm>

#include "engine/core/Frame.h"
#include "engine/device/Window.h"
#include "game/platform/bridge/AndroidPluginManager.h"
#include "native/Phone.h"

namespace Corvane::Enterprise {
namespace {

/// 0 when it has no answer.
float AskPhoneForDensity() try {
  using PhoneObject = Shared<Native::Service>;
  const auto windowManager = AndroidPluginManager::Instance().ActivityCall<PhoneObject>("getWindowManager");
  const auto display = windowManager->Call<PhoneObject>("getDefaultDisplay");
  const auto metrics = Native::Phone::Get().GetClass(Native::Phone::DisplayMetricsClass)->Call<PhoneObject>("new");
  display->Call("getMetrics", metrics);
  return std::min(metrics->Call<float>("xdpi"), metrics->Call<float>("ydpi"));
} catch (const std::exception&) {
  return 0;
}

}  // namespace

bool ScreenExt::_queriedScreenDPI = false;
std::optional<float> ScreenExt::_cachedScreenDPI;

std::optional<float> ScreenExt::GetScreenDPI(bool forceQuery) {
  // A remembered "none" is returned too, so a query without an answer isn't repeated on each call.
  if (_queriedScreenDPI && !forceQuery) return _cachedScreenDPI;

  const float phoneDensity = AskPhoneForDensity();
  const float density = phoneDensity > 0 ? phoneDensity : Window::GetDensity();
  _queriedScreenDPI = true;
  _cachedScreenDPI = density > 0 ? std::optional(density) : std::nullopt;
  return _cachedScreenDPI;
}

std::optional<float> ScreenExt::GetRenderDPI(bool forceQuery) {
  const std::optional<float> density = GetScreenDPI(forceQuery);
  if (!density || !Window::IsFullScreen()) return density;
  return *density * GetRenderScale(Window::GetSize(), Window::GetDisplaySize());
}

float ScreenExt::GetRenderScale(Vector2 pictureSize, Vector2 displaySize) {
  // The tighter axis decides: 1280x720 on a 2560x1600 display gives min(0.5, 0.45) = 0.45.
  return std::min(pictureSize.x / displaySize.x, pictureSize.y / displaySize.y);
}

void ScreenExt::Reset() {
  _queriedScreenDPI = false;
  _cachedScreenDPI.reset();
}

ON_RESET(Game, &ScreenExt::Reset)

}  // namespace Corvane::Enterprise
