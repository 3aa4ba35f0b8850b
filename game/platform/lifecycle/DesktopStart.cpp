// Gives the program its phone. Tests load no first scene, and so keep the silent one.

#include "engine/device/Application.h"
#include "game/util/BuildConfig.h"
#include "native/desktop/DesktopPhone.h"

namespace Corvane::Enterprise {

BEFORE_FIRST_SCENE([] { Native::DesktopPhone::Start(BuildConfig::Version); })

}  // namespace Corvane::Enterprise
