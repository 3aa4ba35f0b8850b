#include "game/Gameplay/rendering/ScrollingPicture.h"

#include "engine/core/Clock.h"

namespace Corvane::World {

// The shader moves the picture by the offset and by the velocity times the level's time.
void ScrollingPicture::SetVelocity(Ref<Renderer> renderer, Vector4 velocity) {
  const float time = Clock::GetTimeSinceLevelLoad();
  PropertyBlock block = renderer->GetPropertyBlock();
  const Vector4 reached =
      block.GetVector(BaseProperties::ScrollOffset) + block.GetVector(BaseProperties::ScrollVelocity) * time;
  block.SetVector(BaseProperties::ScrollVelocity, velocity);
  block.SetVector(BaseProperties::ScrollOffset, glm::fract(reached - velocity * time));
  renderer->SetPropertyBlock(std::move(block));
}

}  // namespace Corvane::World
