#pragma once

#include <array>

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/TouchEventData.h"

namespace Corvane::World {

class PointerEventReceiver;

/// Holds the place's camera while a finger is on a panel, and for the frame in which it lifts. One that carries
/// something away scrolls at the edges as everywhere.
class CameraPanLock : public PropTag {
 protected:
  void Enabled() override;
  void Disabled() override;
  void Update() override;

 private:
  void Lock(Ref<PointerEventReceiver> receiver, Shared<TouchEventData> touch);
  void Unlock();
  bool IsCarrying(const Shared<TouchEventData>& touch) const;

  Ref<PointerEventReceiver> _pointerEventReceiver;

  bool _isLocked = false;
  List<Shared<TouchEventData>> _touches;
  std::array<Connection, 2> _pointerEvents;

  FIELDS(PropTag, _pointerEventReceiver)
};

}  // namespace Corvane::World
