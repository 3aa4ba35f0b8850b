#pragma once

#include <array>

#include "engine/math/Color.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class Camera;
class Renderer;
class RenderTexture;
}  // namespace Engine

namespace Corvane::World {

/// Takes on the colours of what is behind it, at three points. Carried, it goes back to its own.
class ChameleonComponent : public PropTag {
 public:
  /// Looks, and begins to fade. Not while it is carried or out of view.
  void UpdateColors();

 protected:
  void Created() override;
  void OnInit(Shared<SavedProp> savedProp) override;
  void Started() override;
  void Update() override;
  void OnDespawn() override { ReleaseTexture(); }
  void Destroyed() override { ReleaseTexture(); }

 private:
  using Colors = std::array<Color, 3>;

  /// The camera's texture has a tenth of the screen's width and height.
  static constexpr int Coarseness = 10;

  Colors GetBaseColors() const { return {_baseColors[0], _baseColors[1], _baseColors[2]}; }
  Colors Sample() const;
  void FadeTo(const Colors& colors);
  void SetColors(float progress) const;
  void MoveStarted(Ref<PropComponent> prop);
  void ResetTimer() { _simpleTimer.Start(_colorUpdateInterval, /*loop=*/true); }
  void ReleaseTexture();

  float _colorUpdateInterval = 1;
  float _colorFadeDuration = 0.5f;
  Ref<Camera> _renderCamera;       // it must not see the renderers; it is never on, and draws only for a sample
  List<Ref<Renderer>> _renderers;  // the first one's bounds stand for the prop
  List<Ref<Transform>> _samplePoints;
  List<Color> _baseColors;

  Ref<RenderTexture> _renderTexture;
  SimpleTimer _simpleTimer;
  SimpleTimer _colorFadeTimer;
  Colors _lastColors;
  Colors _calculatedColors;

  FIELDS(PropTag, _colorUpdateInterval, _colorFadeDuration, _renderCamera, _renderers, _samplePoints, _baseColors)
};

}  // namespace Corvane::World
