/*
 * Registers LocalizationSettings, an asset that lists no fields of its own.
 */
#include "game/shell/localization/LocalizationSettings.h"

namespace Corvane::LocalizationV2 {

REGISTER(LocalizationSettings)

}  // namespace Corvane::LocalizationV2
