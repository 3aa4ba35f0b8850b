#pragma once

#include "engine/core/Event.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

class PointerEventReceiver;

/// The fingers on some colliders, each with the receiver that felt it.
struct PointerEventSet {
  using PointerEvent = Event<Ref<PointerEventReceiver>, Shared<TouchEventData>>;

  PointerEvent OnPointerDown;
  PointerEvent OnPointerClick;
  /// Comes for every finger that went down, also when the receiver is switched off under it.
  PointerEvent OnPointerUp;
  PointerEvent OnDrag;
};

/// Tells others of the fingers on the colliders of its object and below.
class PointerEventReceiver : public Component, public ITouchHandler {
 public:
  PointerEventSet Events;

  bool GetIgnoreSortingOrder() const override { return _ignoreSortingOrder; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnPointerClick(Shared<TouchEventData> touch) override { Events.OnPointerClick.Raise(this, touch); }
  void OnPointerUp(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override { Events.OnDrag.Raise(this, touch); }

 protected:
  void Disabled() override;

 private:
  bool _ignoreSortingOrder = false;

  List<Shared<TouchEventData>> _touches;

  FIELDS(Component, _ignoreSortingOrder)
};

/// Several receivers as one.
class PointerEventReceiverGroup : public Component {
 public:
  PointerEventSet Events;

 protected:
  void Created() override;
  void Enabled() override;
  void Disabled() override { _connections.clear(); }

 private:
  List<Ref<PointerEventReceiver>> _pointerEventReceivers;  // left out: all at and below its object

  std::vector<Connection> _connections;

  FIELDS(Component, _pointerEventReceivers)
};

}  // namespace Corvane::World
