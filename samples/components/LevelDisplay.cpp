#include <algorithm>
#include <atomic>
#include <deque>

#include "engine/audio/AudioListener.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Gradient.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "game/util/Namespaces.h"

namespace Corvane::Showroom {

/// A row of bars through which the loudness of what the listener hears runs from left to right.
class LevelDisplay : public Component {
 protected:
  void Started() override {
    for (int i = 0; i < _barCount; ++i) {
      const Ref<SpriteRenderer> bar = i == 0 ? _bar : Instantiate(_bar, GetTransform());
      bar->GetTransform()->SetLocalPosition(_bar->GetTransform()->GetLocalPosition() + Vector3(i * _spacing, 0, 0));
      bar->SetColor(_colors.Evaluate(static_cast<float>(i) / _barCount));
      _bars.Add(bar);
    }
    _levels.resize(_barCount);

    AudioListener::GetHeard()->SetTap([peak = _peak](std::span<const float> samples, int) {
      float highest = *peak;
      for (float sample : samples) highest = std::max(highest, std::abs(sample));
      *peak = highest;
    });
  }

  void FixedUpdate() override {
    if (++_steps % StepsPerBar != 0 || _levels.empty()) return;

    _levels.pop_back();
    _levels.push_front(_peak->exchange(0));
  }

  void Update() override {
    constexpr float Quiet = 0.001f;
    _awake->SetActive(std::ranges::max(_levels) > Quiet);
    for (int i = 0; i < _bars.Count(); ++i) _bars[i]->SetSize({0.2f, Lerp(0.2f, 1.05f, 1.4f * std::sqrt(_levels[i]))});
  }

 private:
  static constexpr int StepsPerBar = 2;

  Ref<SpriteRenderer> _bar;  // the first; the others are copies
  Ref<SceneObject> _awake;   // active while a bar shows sound
  int _barCount = 1;
  float _spacing = 0.25f;
  Gradient _colors;

  std::shared_ptr<std::atomic<float>> _peak =
      std::make_shared<std::atomic<float>>();  // raised by the thread that mixes
  List<Ref<SpriteRenderer>> _bars;
  std::deque<float> _levels;  // latest first
  int _steps = 0;

  FIELDS(Component, _bar, _awake, _barCount, _spacing, _colors)
};

REGISTER(LevelDisplay)

}  // namespace Corvane::Showroom
