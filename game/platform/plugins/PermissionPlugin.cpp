/*
 * Asks the phone for permissions and reads their state. A request returns at once without an
 * answer; the result comes later as a message, whose JSON is raised unread. The state can also be
 * asked for directly, and is not remembered here.
 */
#include "game/platform/plugins/PermissionPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

void PermissionPlugin::RequestOptionalPermission(const Text& permissionId, bool showExplanationDialogs,
                                                 bool showFixItDialog) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "requestOptionalPermission", permissionId,
                                                     showExplanationDialogs, showFixItDialog);
}

// Differs from the optional request only in the phone's method; what crucial means is up to the
// phone.
void PermissionPlugin::RequestCrucialPermission(const Text& permissionId, bool showExplanationDialogs,
                                                bool showFixItDialog) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "requestCrucialPermission", permissionId,
                                                     showExplanationDialogs, showFixItDialog);
}

// The cast ties the phone's numbers to the values of PermissionState: a new order of its names
// would change what an answer means.
PermissionState PermissionPlugin::GetPermissionState(const Text& permissionId) {
  const int state = AndroidPluginManager::Instance().CallAnActivityRef<int>(Getter, "getPermissionState", permissionId);
  return static_cast<PermissionState>(state);
}

bool PermissionPlugin::RequestPermissionViaSystemSettings(const Text& permissionId) {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "requestPermissionViaSystemSettings", permissionId);
  return true;
}

void PermissionPlugin::_OnPermissionRequestResult(const Text& json) { OnRequestedPermissionResult.Raise(json); }

REGISTER(PermissionPlugin, &PermissionPlugin::_OnPermissionRequestResult)

}  // namespace Corvane::Enterprise
