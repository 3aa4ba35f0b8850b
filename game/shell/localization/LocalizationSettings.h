#pragma once

#include "engine/assets/Asset.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::LocalizationV2 {

/// The languages of the game.
class LocalizationSettings : public Asset {
  FIELDS(Asset)
};

}  // namespace Corvane::LocalizationV2
