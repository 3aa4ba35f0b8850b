/*
 * Readies a brush for strokes; the step is kept at 1 or more because DrawLine takes a remainder by
 * it.
 */
#include "game/Gameplay/whiteboard/WhiteboardBrush.h"

#include "engine/graphics/Texture.h"

namespace Corvane::World {

void WhiteboardBrush::Initialize() {
  _pixels = _texture->GetPixels();
  _step = std::max(_step, 1);
}

REGISTER(WhiteboardBrush)

}  // namespace Corvane::World
