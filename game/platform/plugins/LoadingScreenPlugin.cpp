/*
 * Passes progress, text and orders to the phone's loading screen, and raises an event once the
 * dialog shown after loading is closed.
 */
#include "game/platform/plugins/LoadingScreenPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

// The value is not clamped, so the caller must keep to the range.
void LoadingScreenPlugin::SetLoadingScreenProgress(float progress) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "setProgress", progress);
}

void LoadingScreenPlugin::ShowPostLoadingDialog() {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "showPostLoadingDialog");
}

void LoadingScreenPlugin::HideLoadingScreen() { AndroidPluginManager::Instance().CallAnActivityRef(Getter, "hide"); }

// An opaque colour is negative as an int: white, 0xFFFFFFFF, is -1.
void LoadingScreenPlugin::SetLoadingScreenProgressText(const Text& text, int color, int outlineColor) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "setProgressText", text, color, outlineColor);
}

void LoadingScreenPlugin::_OnPostLoadingDialogClosed() { OnPostLoadingDialogClosed.Raise(); }

REGISTER(LoadingScreenPlugin, &LoadingScreenPlugin::_OnPostLoadingDialogClosed)

}  // namespace Corvane::Enterprise
