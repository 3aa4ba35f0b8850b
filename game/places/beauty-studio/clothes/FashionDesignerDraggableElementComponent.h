#pragma once

#include <array>

#include "game/Gameplay/widgets/PointerEventReceiver.h"
#include "game/presentation/widgets/DragDirectionRecognizer.h"

namespace Corvane::World {

/// Tells a tap on an item of a list from the wish to pull it out, which is a swipe to the side or a long press. A swipe
/// up or down is left to the list. Of several fingers it follows the latest.
class FashionDesignerDraggableElementComponent : public Component {
 public:
  /// A swipe says it in every frame, until somebody takes the finger over.
  PointerEventSet::PointerEvent OnCanStartDrag;
  Event<> OnClicked;

 protected:
  void Enabled() override;
  void Disabled() override;
  void Update() override;

 private:
  void HandlePointerDown(Ref<PointerEventReceiver> receiver, Shared<TouchEventData> touch);
  void HandleDrag(Ref<PointerEventReceiver> receiver, Shared<TouchEventData> touch);
  void HandleClick();
  void ClearPointerDown() { _isPointerDown = false; }

  Ref<PointerEventReceiverGroup> _pointerEventReceiverGroup;
  bool _suppressClickAfterDrag = true;

  DragDirectionRecognizer _dragDirectionRecognizer;
  bool _dragOccurred = false;
  bool _isPointerDown = false;  // while a long press may come of it
  Ref<PointerEventReceiver> _pointerDownReceiver;
  Shared<TouchEventData> _touch;
  double _pointerDownTime = 0;
  std::array<Connection, 4> _pointerEvents;

  FIELDS(Component, _pointerEventReceiverGroup, _suppressClickAfterDrag)
};

}  // namespace Corvane::World
