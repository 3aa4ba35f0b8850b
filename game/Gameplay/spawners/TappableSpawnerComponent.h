#pragma once

#include "game/Gameplay/reactions/TappableComponent.h"

namespace Corvane::World {

class SnapPoint;

/// A tap drops one of its props onto a snap point, as a vending machine does.
class TappableSpawnerComponent : public TappableComponent {
 protected:
  void HandleTap(Shared<TouchEventData> touch) override;

 private:
  void PushOut(Ref<PropComponent> child) const;

  List<Ref<PropComponent>> _propsToSpawn;
  Ref<SnapPoint> _targetSnapPoint;
  Vector3 _offset;  // from this tag to where the prop appears
  AuthoredEvent<> _onSpawn;
  bool _disableOnContainerOccupied = true;  // else a full point loses its oldest prop
  Vector2 _dropMinRandomOffset;             // of where that lands
  Vector2 _dropMaxRandomOffset;

  FIELDS(TappableComponent, _propsToSpawn, _targetSnapPoint, _offset, _onSpawn, _disableOnContainerOccupied,
         _dropMinRandomOffset, _dropMaxRandomOffset)
};

}  // namespace Corvane::World
