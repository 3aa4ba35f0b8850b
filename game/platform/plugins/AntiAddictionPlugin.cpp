/*
 * Tells the phone of game transitions and keeps the enabled flag that its messages set.
 */
#include "game/platform/plugins/AntiAddictionPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"
#include "game/platform/bridge/MessagePayload.h"

namespace Corvane::Enterprise {

void AntiAddictionPlugin::OnStateTransition(AntiAddictionGameTransitionType transition) {
  // Crosses as a number: 1 for an interruptible transition, 2 for a non-interruptible one.
  AndroidPluginManager::Instance().ActivityCall("onGameTransition", static_cast<int>(transition));
}

void AntiAddictionPlugin::_AASEnabled(const Text& flag) { _isEnabled = MessagePayload::IsTrue(flag); }

REGISTER(AntiAddictionPlugin, &AntiAddictionPlugin::_AASEnabled)

}  // namespace Corvane::Enterprise
