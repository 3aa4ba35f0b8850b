#pragma once

#include "engine/core/Enum.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// With which layer of its prop a renderer is drawn, or the props on a surface: just above its back or its front, or
/// above all resting props and below or above the carried ones.
ENUM(RenderFollowTarget, BackFace, FrontFace, BeforeDragged, AfterDragged, None);

}  // namespace Corvane::World
