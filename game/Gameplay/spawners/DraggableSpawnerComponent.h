#pragma once

#include "game/Gameplay/touch/DraggableComponent.h"

namespace Corvane::World {

/// A source, such as a bowl of biscuits: each finger that pulls at it gets a new prop to carry.
class DraggableSpawnerComponent : public DraggableComponent {
 public:
  /// The prop hangs on the drag parent, and is about to be lifted.
  Event<Ref<PropComponent>> OnPropSpawned;

  Ref<PropComponent> GetPropToSpawn() const { return _propToSpawn; }
  void SetPropToSpawn(Ref<PropComponent> prop) { _propToSpawn = prop; }
  bool CanSpawn() const { return _canSpawn; }
  void SetCanSpawn(bool canSpawn) { _canSpawn = canSpawn; }

  bool IsSilentInBuilder() const override { return _disableInBuilderMode; }

 protected:
  void HandleBeginDrag(Shared<TouchEventData> touch) override;

 private:
  Ref<PropComponent> _propToSpawn;
  AuthoredEvent<Ref<PropComponent>> _onPropSpawned;
  Ref<Transform> _positionTransform;  // left out: its own
  bool _disableInBuilderMode = false;

  bool _canSpawn = true;

  FIELDS(DraggableComponent, _propToSpawn, _onPropSpawned, _positionTransform, _disableInBuilderMode)
};

}  // namespace Corvane::World
