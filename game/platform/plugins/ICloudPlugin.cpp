/*
 * Turns the phone's message about a changed cloud value into an event, text unchanged.
 */
#include "game/platform/plugins/ICloudPlugin.h"

namespace Corvane::Enterprise {

void ICloudPlugin::_ObservedICloudValueChanged(const Text& value) { OniOSiCloudValueChanged.Raise(value); }

REGISTER(ICloudPlugin, &ICloudPlugin::_ObservedICloudValueChanged)

}  // namespace Corvane::Enterprise
