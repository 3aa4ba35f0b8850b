/*
 * Opens the phone's support centre or its waiting message, and raises an event when a message
 * starts or stops waiting.
 */
#include "game/platform/plugins/UserSupportPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"
#include "game/platform/bridge/MessagePayload.h"

namespace Corvane::Enterprise {

bool UserSupportPlugin::IsAvailable() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>(Getter, "isAvailable");
}

// Asks the phone at each call; the flag from the change message is not kept for it.
bool UserSupportPlugin::IsMessagePending() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>(Getter, "isMessagePending");
}

void UserSupportPlugin::ShowCenter() { AndroidPluginManager::Instance().CallAnActivityRef(Getter, "showCenter"); }

void UserSupportPlugin::ShowPendingMessage() {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "showPendingMessage");
}

// The text becomes a bool here, so listeners needn't know how the phone writes true.
void UserSupportPlugin::_OnUserSupportMessagePendingChange(const Text& flag) {
  OnUserSupportMessagePendingChange.Raise(MessagePayload::IsTrue(flag));
}

REGISTER(UserSupportPlugin, &UserSupportPlugin::_OnUserSupportMessagePendingChange)

}  // namespace Corvane::Enterprise
