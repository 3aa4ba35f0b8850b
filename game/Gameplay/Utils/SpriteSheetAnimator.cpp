/*
 * Shows a list of sprites in turn on one renderer, adding up frame time in Update until the next
 * one is due.
 */
#include "engine/core/Clock.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World::Utils {

/// Flips through pictures at an even pace, round and round.
class SpriteSheetAnimator : public Component {
  void Started() override {
    if (!_spritesList.IsEmpty()) Show(0);
  }

  void Update() override {
    if (_spritesList.IsEmpty()) return;
    _currentFrameTime += Clock::GetDeltaTime();
    // Four sprites over one second get 0.25 seconds each. One Update moves on by one sprite at
    // most, so a long frame skips none.
    if (_currentFrameTime > _duration / static_cast<float>(_spritesList.Count())) {
      Show((_spriteIndex + 1) % _spritesList.Count());
    }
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
