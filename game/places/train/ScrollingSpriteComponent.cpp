#include "game/places/train/ScrollingSpriteComponent.h"

#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/rendering/ScrollingPicture.h"

namespace Corvane::World {

void ScrollingSpriteComponent::SetVelocity(Vector4 velocity) const {
  ScrollingPicture::SetVelocity(NamedOrOwn(_spriteRenderer, *this), velocity);
}

REGISTER(ScrollingSpriteComponent)

}  // namespace Corvane::World
