/*
 * Caches the plugin's answer about waiting messages, drops it when a support page is opened, and
 * replaces it when the plugin reports a change.
 */
#include "game/platform/compliance/UserSupportManager.h"

#include "game/platform/events/ServiceEvents.h"
#include "game/platform/plugins/UserSupportPlugin.h"

namespace Corvane::Enterprise {

UserSupportManager::UserSupportManager(Ref<IUserSupportPlugin> userSupportPlugin) : _plugin(userSupportPlugin) {
  _pendingChanged = _plugin->OnUserSupportMessagePendingChange.Add(this, &UserSupportManager::PendingMessageChanged);
}

bool UserSupportManager::IsMessagePending() {
  // Availability is asked only when a message is pending, and a false answer is cached too.
  if (!_isMessagePendingCached) _isMessagePendingCached = _plugin->IsMessagePending() && _plugin->IsAvailable();
  return *_isMessagePendingCached;
}

void UserSupportManager::ShowCenter(const Text& currentScreenId) {
  AppFeaturesSupportClick::Create(currentScreenId).Post();
  _isMessagePendingCached.reset();
  _plugin->ShowCenter();
}

void UserSupportManager::ShowPendingMessage() {
  _isMessagePendingCached.reset();
  _plugin->ShowPendingMessage();
}

void UserSupportManager::PendingMessageChanged(bool isPending) {
  // Stored first, so listeners that call IsMessagePending get the new value.
  _isMessagePendingCached = isPending;
  OnSupportMessagePending.Raise(isPending);
}

}  // namespace Corvane::Enterprise
