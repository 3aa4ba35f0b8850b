/*
 * Passes a sprite's scroll velocity on to ScrollingPicture; stopping is no separate path, just a
 * velocity of zero.
 */
#include "game/Gameplay/lighting/SpriteScrollSwapHandler.h"

#include "game/Gameplay/rendering/ScrollingPicture.h"

namespace Corvane::World {

void SpriteScrollSwapHandler::SetScrollVelocity(Vector4 velocity) {
  ScrollingPicture::SetVelocity(_renderer, velocity);
}

REGISTER(SpriteScrollSwapHandler, &SpriteScrollSwapHandler::StartScrolling, &SpriteScrollSwapHandler::StopScrolling)

}  // namespace Corvane::World
