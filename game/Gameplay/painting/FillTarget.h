#pragma once

#include "engine/graphics/DrawList.h"
#include "game/util/Namespaces.h"

namespace Engine {
class RenderTexture;
}

namespace Corvane::World {

/// Draws what fills the texture, in place of all that it showed: without a picture plain white. No light falls on it,
/// whatever its material says.
void FillTarget(Ref<RenderTexture> target, Drawing drawing = {});

}  // namespace Corvane::World
