#include "engine/core/Clock.h"
#include "engine/graphics/SlowMotion.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Random.h"
#include "game/util/Namespaces.h"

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

namespace Corvane::World::Utils {

/// Flips through pictures at an even pace, round and round, each time together with all that moves slowly.
class SpriteSheetAnimator : public Component {
  void Started() override {
    if (!_spritesList.IsEmpty()) Show(0);
  }

  void Update() override {
    if (_spritesList.IsEmpty()) return;
    _currentFrameTime += Clock::GetDeltaTime();
    constexpr float HalfFrame = 0.008f;  // for the clock's rounding
    const bool isOver = _currentFrameTime + HalfFrame > _duration / static_cast<float>(_spritesList.Count());
    if (isOver && SlowMotion::IsStepDue()) Show((_spriteIndex + 1) % _spritesList.Count());
  }

  void Show(int index) {
    _spriteIndex = index;
    _currentFrameTime = 0;
    _spriteRenderer->SetSprite(_spritesList[index]);
  }

  Ref<SpriteRenderer> _spriteRenderer;
  List<Ref<Sprite>> _spritesList;
  float _duration = 1;  // seconds for all of them

  int _spriteIndex = 0;
  float _currentFrameTime = 0;

  FIELDS(Component, _spriteRenderer, _spritesList, _duration)
};

REGISTER(SpriteSheetAnimator)

}  // namespace Corvane::World::Utils
