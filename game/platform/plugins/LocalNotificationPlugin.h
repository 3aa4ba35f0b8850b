#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class ILocalNotificationPlugin {
 public:
  virtual ~ILocalNotificationPlugin() = default;
};

/// Reminders that the phone shows while the game is closed.
class LocalNotificationPlugin : public Component, public ILocalNotificationPlugin {
 public:
  /// The game was opened through this notification.
  Event<Text> OnNotificationStart;

  void ClearNotifications();
  void SetReminders(const Text& jsonArray);

 private:
  // The phone's messages.
  void _SetPushNotificationStart(const Text& payload);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
