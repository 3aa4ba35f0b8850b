#pragma once

#include "engine/graphics/Renderer.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// For a renderer whose picture repeats, as that of a land that runs past.
namespace ScrollingPicture {

/// In widths and heights of the picture a second. It goes on from where it is: only its speed changes.
void SetVelocity(Ref<Renderer> renderer, Vector4 velocity);

}  // namespace ScrollingPicture

}  // namespace Corvane::World
