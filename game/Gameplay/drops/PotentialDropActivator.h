#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/drops/RaycastSystem.h"

namespace Corvane::World {

/// Follows what a carried prop hovers over, and tells the handlers of both props, and then the session's bus.
class PotentialDropActivator : public SharedObject {
 public:
  /// The carried prop's handlers are those on `handlerObject`. Without a filter, surfaces are passed through.
  PotentialDropActivator(List<Ref<RaycastSource>> raycastSources, Ref<SceneObject> handlerObject,
                         Ref<PropComponent> prop, RaycastTargetFilter raycastTargetFilter = nullptr);

  /// Once a physics step, while the prop is carried.
  void TryBeginOrEndPotentialDrop();
  /// The end of the drag calls it.
  void EndPotentialDrop();
  /// The surface on which the prop lands if it is let go now, whatever stands before it. Usually none.
  Ref<PropParent> FindReceiver() const;

  static RaycastFilterResult DefaultFilter(Ref<PropComponent> prop, Ref<RaycastTarget> target);

 private:
  using Hook = void (IPotentialDropHandler::*)(Ref<RaycastSource>, Ref<RaycastTarget>);

  std::optional<RaycastSystemResult> FindPotentialDrop() const;
  /// False when neither prop has a handler.
  bool TellHandlers(Hook hook, const RaycastSystemResult& drop) const;

  List<Ref<RaycastSource>> _raycastSources;
  Ref<SceneObject> _handlerObject;
  Ref<PropComponent> _prop;
  RaycastTargetFilter _raycastTargetFilter;
  std::optional<RaycastSystemResult> _potentialDrop;
  Vector3 _potentialDropStartPropPosition;
  Connection _dragEnded;
};

/// Lets a carried prop hover with other rays than those that it falls by: a spout, the head of a brush.
class PotentialDropActivatorComponent : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Disabled() override;
  void FixedUpdate() override;

 private:
  List<Ref<RaycastSource>> _raycastSources;  // left out, those on this object
  bool _disabledWhenBuilderModeActive = true;

  Shared<PotentialDropActivator> _potentialDropActivator;

  FIELDS(PropTag, _raycastSources, _disabledWhenBuilderModeActive)
};

}  // namespace Corvane::World
