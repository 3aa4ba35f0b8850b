/*
 * Hands the reminders to the phone as one JSON array, or has it clear them, and raises an event
 * with the payload of the notification that started the game. Neither text is read here.
 */
#include "game/platform/plugins/LocalNotificationPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

void LocalNotificationPlugin::ClearNotifications() { AndroidPluginManager::Instance().ActivityCall("clearReminders"); }

void LocalNotificationPlugin::SetReminders(const Text& jsonArray) {
  AndroidPluginManager::Instance().ActivityCall("setReminders", jsonArray);
}

void LocalNotificationPlugin::_SetPushNotificationStart(const Text& payload) { OnNotificationStart.Raise(payload); }

REGISTER(LocalNotificationPlugin, &LocalNotificationPlugin::_SetPushNotificationStart)

}  // namespace Corvane::Enterprise
