/*
 * Answers whether there is a network, and raises an event when that changes, with the phone's text
 * turned into a bool.
 */
#include "game/platform/plugins/NetworkPlugin.h"

#include "engine/device/Machine.h"
#include "game/platform/bridge/MessagePayload.h"
#include "game/platform/plugins/AppPlugin.h"

namespace Corvane::Enterprise {

bool NetworkPlugin::IsNetworkAvailable() { return AppPlugin::IsNetworkAvailable(); }

// This asks the engine, not AppPlugin, so the two answers have different sources. Any other kind
// of connection gives false.
bool NetworkPlugin::IsLanOrWiFiNetworkAvailable() { return Machine::GetReachability() == Reachability::LocalNetwork; }

void NetworkPlugin::_OnInternetReachabilityChange(const Text& flag) {
  OnInternetReachabilityChange.Raise(MessagePayload::IsTrue(flag));
}

REGISTER(NetworkPlugin, &NetworkPlugin::_OnInternetReachabilityChange)

}  // namespace Corvane::Enterprise
