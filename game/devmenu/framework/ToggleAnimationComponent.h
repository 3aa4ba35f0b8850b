#pragma once

#include "engine/core/Event.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
class RectTransform;
}  // namespace Engine

namespace Corvane::DeveloperMenu {

/// Slides the knob of a switch between two places, and blends the colour behind it.
class ToggleAnimationComponent : public Component {
 public:
  /// Once a frame while the knob moves, with how far it has come.
  Event<float> AnimationUpdateCallback;

  /// An animated change begins wherever the knob is.
  void SetState(bool isOn, bool animate);
  /// The background takes its colour with the next SetState.
  void SetOnOffColor(Color onColor, Color offColor, Color knobColor);

 protected:
  void Update() override;

 private:
  struct Look {
    Vector3 KnobPosition;
    Color Background;
  };

  Look GetLook(bool isOn) const;
  void Show(const Look& look);

  Ref<Image> _knob;  // beside the two places
  Ref<Image> _backgroundImage;
  Ref<RectTransform> _offPosition;
  Ref<RectTransform> _onPosition;
  Curve _animationCurve;
  float _animationDuration = 0.2f;  // seconds

  Color _onColor;
  Color _offColor;
  bool _isOn = false;
  Look _start;
  float _animationTimer = 0;
  bool _isAnimating = false;

  FIELDS(Component, _knob, _backgroundImage, _offPosition, _onPosition, _animationCurve, _animationDuration)
};

}  // namespace Corvane::DeveloperMenu
