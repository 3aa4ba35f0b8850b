#pragma once

#include "game/Gameplay/lighting/TextureSwapHandlers.h"

namespace Corvane::World {

/// A piece of land or sky that runs past on demand, by day and by night.
class SpriteScrollSwapHandler : public SpriteSwapHandler {
 public:
  void StartScrolling() { SetScrollVelocity(_scrollVelocity); }
  void StopScrolling() { SetScrollVelocity({}); }
  void SetScrollVelocity(Vector4 velocity);

 private:
  Vector4 _scrollVelocity{};  // widths and heights of its picture a second

  FIELDS(SpriteSwapHandler, _scrollVelocity)
};

}  // namespace Corvane::World
