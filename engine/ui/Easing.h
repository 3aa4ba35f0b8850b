#pragma once

#include "engine/core/Enum.h"

namespace Engine {

ENUM(Easing, Linear, OutCubic, InOutCubic, InOutExponential);

/// How much of the way is done after the share `t` of the time; both from 0 to 1.
float Ease(Easing easing, float t);

}  // namespace Engine
