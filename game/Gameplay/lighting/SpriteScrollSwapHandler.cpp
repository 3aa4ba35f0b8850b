#include "game/Gameplay/lighting/SpriteScrollSwapHandler.h"

#include "engine/graphics/SpriteRenderer.h"

namespace Corvane::World {

void SpriteScrollSwapHandler::SetScrollVelocity(Vector4 velocity) {
  static const PropertyId scrollVelocityId = "_scrollVelocity";
  PropertyBlock block = _renderer->GetPropertyBlock();
  block.SetVector(scrollVelocityId, velocity);
  _renderer->SetPropertyBlock(std::move(block));
}

REGISTER(SpriteScrollSwapHandler, &SpriteScrollSwapHandler::StartScrolling, &SpriteScrollSwapHandler::StopScrolling)

}  // namespace Corvane::World
