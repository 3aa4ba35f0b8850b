/*
 * Fetches the store event's data from the activity anew on each call, keeping no copy.
 */
#include "game/platform/plugins/DeepLinkPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

Text DeepLinkPlugin::GetInAppEventData() {
  return AndroidPluginManager::Instance().ActivityCall<Text>("getInAppEventData");
}

REGISTER(DeepLinkPlugin)

}  // namespace Corvane::Enterprise
