#pragma once

#include "engine/core/Shared.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::Enterprise {

ERROR_KIND(HttpCallException, Error, "The request failed.");

}  // namespace Corvane::Enterprise
