/*
 * Gets the display's obstructions as JSON, on request through LoadInfo or by event when the phone
 * reports a change; neither path parses or keeps it.
 */
#include "game/platform/plugins/DisplayObstructionsPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

Text DisplayObstructionsPlugin::LoadInfo() {
  return AndroidPluginManager::Instance().ActivityCall<Text>("getDisplayObstructionsInfo");
}

void DisplayObstructionsPlugin::_OnDisplayObstructionsInfoChange(const Text& json) { OnInfoChanged.Raise(json); }

REGISTER(DisplayObstructionsPlugin, &DisplayObstructionsPlugin::_OnDisplayObstructionsInfoChange)

}  // namespace Corvane::Enterprise
