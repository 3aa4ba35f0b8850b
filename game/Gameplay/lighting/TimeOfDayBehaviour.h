#pragma once

#include "engine/math/Color.h"
#include "engine/math/Gradient.h"
#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class LineRenderer;
class Renderer;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

/// Base of the tags that follow the time of day. In a place that has none each keeps its authored look.
class TimeOfDayBehaviour : public PropTag {
 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  /// 0 is night, 1 is day.
  virtual void HandleLightInterpolationChanged(float lightTime) = 0;

  FIELDS(PropTag)
};

/// Blends the colours of a line.
class DayNightLineGradientSwap : public TimeOfDayBehaviour {
 public:
  void SetSwapValue(float value);

 protected:
  void HandleLightInterpolationChanged(float lightTime) override { SetSwapValue(lightTime); }

 private:
  Ref<LineRenderer> _lineRenderer;
  Gradient _dayGradient;
  Gradient _nightGradient;
  int _precision = 2;  // the number of places at which they are blended

  Gradient _resultGradient;

  FIELDS(TimeOfDayBehaviour, _lineRenderer, _dayGradient, _nightGradient, _precision)
};

/// Blends the colour of a sprite.
class DayNightSpriteColorSwap : public TimeOfDayBehaviour {
 public:
  void SetSwapValue(float value);

 protected:
  void HandleLightInterpolationChanged(float lightTime) override { SetSwapValue(lightTime); }

 private:
  Ref<SpriteRenderer> _spriteRenderer;
  Color _dayColor = Color::White;
  Color _nightColor = Color::Blue;
  bool _invert = false;  // only with it is the day's colour shown at 1

  FIELDS(TimeOfDayBehaviour, _spriteRenderer, _dayColor, _nightColor, _invert)
};

/// Fades a sprite out as night falls; inverted, as day breaks.
class DayNightSpriteFade : public TimeOfDayBehaviour {
 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void HandleLightInterpolationChanged(float lightTime) override;

 private:
  Ref<SpriteRenderer> _spriteRenderer;
  bool _invert = false;

  float _initialAlpha = 1;

  FIELDS(TimeOfDayBehaviour, _spriteRenderer, _invert)
};

/// Shows a renderer once it is dark enough.
class NightActiveRenderer : public TimeOfDayBehaviour {
 protected:
  void HandleLightInterpolationChanged(float lightTime) override;

 private:
  Ref<Renderer> _nightOnRenderer;
  bool _invert = true;
  float _nightThreshold = 0;

  FIELDS(TimeOfDayBehaviour, _nightOnRenderer, _invert, _nightThreshold)
};

}  // namespace Corvane::World
