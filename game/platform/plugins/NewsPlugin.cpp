/*
 * Passes orders about the news to the phone's news manager and turns its four messages into
 * events. Three of them carry a flag as text, which becomes a bool; the button's text goes on
 * unread. Nothing is remembered here, so a listener must keep whatever state it needs.
 */
#include "game/platform/plugins/NewsPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"
#include "game/platform/bridge/MessagePayload.h"

namespace Corvane::Enterprise {

void NewsPlugin::InitNews() { AndroidPluginManager::Instance().CallAnActivityRef(Getter, "initNews"); }

void NewsPlugin::OpenManualNews() { AndroidPluginManager::Instance().CallAnActivityRef(Getter, "openManualNews"); }

void NewsPlugin::OpenAutoNews() { AndroidPluginManager::Instance().CallAnActivityRef(Getter, "openAutoNews"); }

void NewsPlugin::OnManualNewsButtonImpression() {
  AndroidPluginManager::Instance().CallAnActivityRef(Getter, "onManualNewsButtonImpression");
}

// Speaks of the news that open by themselves; SetManualNewsReady is its counterpart for the
// button.
void NewsPlugin::SetNewsReady(const Text& flag) { OnAutoNewsReady.Raise(MessagePayload::IsTrue(flag)); }

void NewsPlugin::UpdateManualNewsButton(const Text& button) { OnManualNewsButtonUpdate.Raise(button); }

// The flag tells which news were closed, not whether they were.
void NewsPlugin::SetNewsClosed(const Text& flag) { OnNewsClosed.Raise(MessagePayload::IsTrue(flag)); }

void NewsPlugin::SetManualNewsReady(const Text& flag) { OnManualNewsReady.Raise(MessagePayload::IsTrue(flag)); }

REGISTER(NewsPlugin, &NewsPlugin::SetNewsReady, &NewsPlugin::UpdateManualNewsButton, &NewsPlugin::SetNewsClosed,
         &NewsPlugin::SetManualNewsReady)

}  // namespace Corvane::Enterprise
