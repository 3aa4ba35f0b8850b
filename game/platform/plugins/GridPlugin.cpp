/*
 * Fetches the remote configuration's JSON from the phone, hands back the copy worth keeping, and
 * raises an event when a fresh download arrives. The text is neither parsed nor checked on its
 * way.
 */
#include "game/platform/plugins/GridPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

Text GridPlugin::LoadGridData() { return AndroidPluginManager::Instance().ActivityCall<Text>("loadGridData"); }

void GridPlugin::KeepGoodGridData(const Text& json) {
  AndroidPluginManager::Instance().ActivityCall("keepGoodGridData", json);
}

// Gives what KeepGoodGridData stored, which can be older than the last download.
Text GridPlugin::LoadGoodGridData() { return AndroidPluginManager::Instance().ActivityCall<Text>("loadGoodGridData"); }

void GridPlugin::_OnFreshGridDataDownload(const Text& json) { OnFreshDataDownload.Raise(json); }

REGISTER(GridPlugin, &GridPlugin::_OnFreshGridDataDownload)

}  // namespace Corvane::Enterprise
