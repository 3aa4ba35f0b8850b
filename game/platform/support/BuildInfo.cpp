/*
 * Passes on the app's version and the display's densities; where ScreenExt has no density, the
 * caller's fallback is returned unchanged.
 */
#include "game/platform/support/BuildInfo.h"

#include "game/platform/hardware/ScreenExt.h"
#include "game/platform/plugins/AppPlugin.h"

namespace Corvane::World {

Text AppVersion::Get() { return AppPlugin::GetAppVersion(); }

float DeviceInfo::GetScreenDPI(float fallbackDpi) { return ScreenExt::GetScreenDPI(false).value_or(fallbackDpi); }

float DeviceInfo::GetRenderDPI(float fallbackDpi) { return ScreenExt::GetRenderDPI(false).value_or(fallbackDpi); }

}  // namespace Corvane::World
