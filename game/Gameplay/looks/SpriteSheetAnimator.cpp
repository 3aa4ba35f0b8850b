#include "engine/core/Clock.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Random.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World::Gameplay {

/// Flips through pictures, each for a time of its own. Without a loop it switches itself off on the last.
class SpriteSheetAnimator : public Component {
 public:
  struct Frame : Record {
    Ref<Sprite> sprite;
    bool useRandomDuration = false;
    float duration = 0;
    float minDuration = 0;
    float maxDuration = 0;

    float GetDuration() const { return useRandomDuration ? Random::Range(minDuration, maxDuration) : duration; }

    FIELDS(Record, sprite, useRandomDuration, duration, minDuration, maxDuration)
  };

 private:
  void Started() override { PlayFrame(currentFrameIndex); }

  void Update() override {
    if (frames.IsEmpty()) return;
    timer -= Clock::GetDeltaTime();
    if (timer > 0) return;

    if (++currentFrameIndex >= frames.Count()) {
      if (!loop) return SetEnabled(false);
      currentFrameIndex = 0;
    }
    PlayFrame(currentFrameIndex);
  }

  void PlayFrame(int frameIndex) {
    if (frameIndex >= frames.Count()) return;
    spriteRenderer->SetSprite(frames[frameIndex].sprite);
    timer = frames[frameIndex].GetDuration();
  }

  List<Frame> frames;
  bool loop = true;
  Ref<SpriteRenderer> spriteRenderer;

  int currentFrameIndex = 0;
  float timer = 0;  // seconds left of this frame

  FIELDS(Component, frames, loop, spriteRenderer)
};

REGISTER(SpriteSheetAnimator::Frame)
REGISTER(SpriteSheetAnimator)

}  // namespace Corvane::World::Gameplay
