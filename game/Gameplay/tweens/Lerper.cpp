#include "game/Gameplay/tweens/Lerper.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"

namespace Corvane::World {

void Lerper::Play(bool reverse) {
  SetEnabled(true);
  _isReversing = reverse;
}

void Lerper::PlayFrom(bool reverse, float startValue) {
  _currentValue = startValue;
  Play(reverse);
}

void Lerper::LateUpdate() {
  const float target = _isReversing == _inverted ? 1 : 0;
  _currentValue = Clamp01(MoveTowards(_currentValue, target, Clock::GetDeltaTime() * std::max(_speed, 0.f)));
  OnValueChanged(_currentValue);
  if (_currentValue == target) SetEnabled(false);
}

/// Fades a sprite in and out.
class SpriteRendererFader : public Lerper {
  void OnValueChanged(float value) override {
    Color color = _spriteRenderer->GetColor();
    color.A = value;
    _spriteRenderer->SetColor(color);
  }

  Ref<SpriteRenderer> _spriteRenderer;

  FIELDS(Lerper, _spriteRenderer)
};

REGISTER(Lerper, &Lerper::Play, &Lerper::PlayFrom)
REGISTER(SpriteRendererFader)

}  // namespace Corvane::World
