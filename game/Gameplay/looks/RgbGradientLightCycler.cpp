/*
 * Animates three colour properties of one renderer, with the clock moving only their hue. Enabled
 * finds the renderer, may draw a random phase and switches the gradient map on; ApplyColors then
 * writes the colours through a property block, again in each LateUpdate.
 */
#include "engine/core/Clock.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Turns the three colours of a gradient-mapped picture round the hue circle.
class RgbGradientLightCycler : public Component {
  void Enabled() override {
    if (!_renderer) _renderer = GetComponent<Renderer>();
    if (_randomizeStart) _phaseOffset = Random::Value();
    // Without _instantiateMaterial the flag is set on the shared material, and so for whatever
    // else uses it.
    if (_renderer && _renderer->GetSharedMaterial()) {
      (_instantiateMaterial ? _renderer->GetMaterial() : _renderer->GetSharedMaterial())->SetFloat(UseGradientMap, 1);
    }
    ApplyColors();
  }

  void LateUpdate() override { ApplyColors(); }

  void ApplyColors() {
    if (!_renderer) return;

    // Whole turns are dropped before the phase is added: at a speed of 0.5, 3 seconds make 1.5
    // turns and a hue of 0.5. With the offsets the sum may pass 1, which Repeat wraps in GetColor.
    const float hue = static_cast<float>(std::fmod(Clock::GetTime() * _speed, 1)) + _phaseOffset;
    PropertyBlock block = _renderer->GetPropertyBlock();
    block.SetFloat(UseGradientMap, 1);
    block.SetColor(DarkColor, GetColor(hue + _darkOffset));
    block.SetColor(MidColor, GetColor(hue + _midOffset));
    block.SetColor(BrightColor, GetColor(hue + _brightOffset));
    _renderer->SetPropertyBlock(std::move(block));
  }

  /// The hue is in turns, from red over green and blue.
  Color GetColor(float hue) const {
    const auto channel = [&](float peak) {
      // A channel is full up to a sixth of a turn from its peak and gone from a third on. At a hue
      // of 1/6, red gives |1 - 3| - 1 = 1, green |5 - 3| - 1 = 1 and blue |3 - 3| - 1 = -1,
      // clamped to 0, which is yellow.
      const float pure = Clamp01(std::abs(Repeat(hue - peak, 1) * 6 - 3) - 1);
      // A saturation of 0 gives all three channels _value, a grey.
      return _value * Lerp(1, pure, _saturation);
    };
    return {channel(0), channel(1 / 3.0f), channel(2 / 3.0f), 1};
  }

  static inline const PropertyId UseGradientMap = "_UseGradientMap";
  static inline const PropertyId DarkColor = "_MainColorDark";
  static inline const PropertyId MidColor = "_MainColorMid";
  static inline const PropertyId BrightColor = "_MainColorBright";

  Ref<Renderer> _renderer;  // without one, that of its object
  bool _instantiateMaterial = true;
  float _speed = 0.5f;  // turns a second
  float _saturation = 1;
  float _value = 1;
  float _darkOffset = 0;
  float _midOffset = 0.03f;
  float _brightOffset = 0.15f;
  bool _randomizeStart = true;

  float _phaseOffset = 0;

  FIELDS(Component, _renderer, _instantiateMaterial, _speed, _saturation, _value, _darkOffset, _midOffset,
         _brightOffset, _randomizeStart)
};

REGISTER(RgbGradientLightCycler)

}  // namespace Corvane::World
