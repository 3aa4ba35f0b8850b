#pragma once

#include <array>

#include "engine/core/Event.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/touch/TouchEventData.h"

namespace Corvane::World {

class MaskController;
class MaskedBehaviour;
class PointerEventReceiver;
class PropComponent;

/// A list that stands in the world. A finger scrolls it up and down between two marks, and what is beyond them is cut.
/// The place's camera holds still meanwhile.
class WorldScrollView : public Component {
 public:
  Event<> OnValueChanged;

  /// Once the content is complete. One that is shorter than the viewport stays where it is.
  void Initialize(float contentHeight, Ref<PropComponent> prop);

  void StartScrolling();
  /// Whatever the finger still does.
  void StopScrolling();

  Ref<Transform> GetContent() const { return _content; }
  Vector3 GetViewportTopPosition() const { return _viewportTop->GetPosition(); }
  Vector3 GetViewportBottonPosition() const { return _viewportBottom->GetPosition(); }
  /// How far the content is moved up: from 0, which shows its top, to the maximum.
  float GetYPosition() const { return _yPosition; }
  float GetMaxYPosition() const { return _maxYPosition; }
  float ClampYPosition(float y) const;

 protected:
  void Enabled() override;
  void Disabled() override;

 private:
  void HandlePointerDown(Ref<PointerEventReceiver> receiver, Shared<TouchEventData> touch);
  void HandleDrag(Ref<PointerEventReceiver> receiver, Shared<TouchEventData> touch);
  void HandlePointerUp(Ref<PointerEventReceiver> receiver, Shared<TouchEventData> touch);

  Ref<Transform> _viewportTop;
  Ref<Transform> _viewportBottom;
  Ref<Transform> _content;
  Ref<PointerEventReceiver> _pointerEventReceiver;
  Ref<MaskController> _maskController;
  Ref<MaskedBehaviour> _maskedBehaviour;

  Ref<PropComponent> _prop;
  float _maxYPosition = 0;
  float _yPosition = 0;
  bool _isScrolling = false;
  Shared<TouchEventData> _touch;  // of several fingers the latest scrolls
  float _dragStartContentLocalPositionY = 0;
  std::array<Connection, 3> _pointerEvents;

  FIELDS(Component, _viewportTop, _viewportBottom, _content, _pointerEventReceiver, _maskController, _maskedBehaviour)
};

}  // namespace Corvane::World
