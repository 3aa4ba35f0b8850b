#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class RectTransform;
}

namespace Corvane::World {

/// A tray that slides open to show its buttons, and shut again.
class ExpandableButtonComponent : public Component {
 public:
  /// At every step of the movement.
  Event<> WidthChanged;

  void TryExpand();
  void TryCollapse();
  /// An open tray shuts.
  void SetRecordButtonActive(bool active);
  /// In the world.
  Vector3 GetStopRecordingButtonLocatorPosition() const;

 protected:
  void Created() override;
  void Update() override;

 private:
  static constexpr float Duration = 0.5f;

  void SetIsExpanded(bool isExpanded);
  void Resize();
  void ShowStep(float progress, float backgroundWidth, float buttonScale);
  void ScaleButtons(float scale);

  Ref<SceneObject> _startRecordingButton;
  Ref<SceneObject> _openButton;
  Ref<SceneObject> _closeButton;
  Ref<SceneObject> _openedState;  // shown until the tray has shut
  Ref<RectTransform> _expandedButtonsTrayRectTransform;
  Ref<RectTransform> _backgroundRectTransform;
  Ref<Transform> _stopRecordingButtonLocator;
  float _defaultButtonWidth = 220;
  float _emptyExpandedWidth = 200;
  Curve _trayCurve;  // the share of the remaining way that each step goes; it must end at 1
  Curve _showButtonCurve;
  Curve _hideButtonCurve;
  List<Ref<RectTransform>> _buttons;

  bool _isExpanded = false;
  bool _isRecordingButtonActive = false;
  float _currentWidth = 0;  // where the tray is going
  SimpleTimer _expandTimer;
  SimpleTimer _collapseTimer;

  FIELDS(Component, _startRecordingButton, _openButton, _closeButton, _openedState, _expandedButtonsTrayRectTransform,
         _backgroundRectTransform, _stopRecordingButtonLocator, _defaultButtonWidth, _emptyExpandedWidth, _trayCurve,
         _showButtonCurve, _hideButtonCurve, _buttons)
};

}  // namespace Corvane::World
