/*
 * Raises OnNativeDialogCanceled when the phone reports that a dialog was cancelled.
 */
#include "game/platform/plugins/DialogsPlugin.h"

namespace Corvane::Enterprise {

void DialogsPlugin::_NativeDialogCancelled() { OnNativeDialogCanceled.Raise(); }

REGISTER(DialogsPlugin, &DialogsPlugin::_NativeDialogCancelled)

}  // namespace Corvane::Enterprise
