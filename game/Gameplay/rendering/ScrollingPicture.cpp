#include "game/Gameplay/rendering/ScrollingPicture.h"

#include "engine/core/Clock.h"

namespace Corvane::World {

// The shader moves the picture by the offset and by the velocity times the level's time.
void ScrollingPicture::SetVelocity(Ref<Renderer> renderer, Vector4 velocity) {
  const auto findWay = [](Vector4 velocity) {
    return Vector4(glm::fract(glm::dvec4(velocity) * Clock::GetTimeSinceLevelLoad()));
  };
  PropertyBlock block = renderer->GetPropertyBlock();
  const Vector4 reached =
      block.GetVector(BaseProperties::ScrollOffset) + findWay(block.GetVector(BaseProperties::ScrollVelocity));
  block.SetVector(BaseProperties::ScrollVelocity, velocity);
  block.SetVector(BaseProperties::ScrollOffset, glm::fract(reached - findWay(velocity)));
  renderer->SetPropertyBlock(std::move(block));
}

}  // namespace Corvane::World
