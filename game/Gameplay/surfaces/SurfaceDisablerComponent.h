#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Shuts surfaces away, as a cupboard's door does. They keep their children.
class SurfaceDisablerComponent : public PropTag {
 public:
  /// Switches the objects of the surfaces, and so hides all that rests on them.
  void SetPropParentsEnabled(bool state);
  bool ArePropParentsEnabled() const { return _arePropParentsEnabled; }
  /// Switches the colliders that take drops.
  void SetSurfaceCollidersEnabled(bool state);
  bool AreSurfaceCollidersEnabled() const { return _areSurfaceCollidersEnabled; }

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  List<Ref<PropParent>> _propParents;
  List<Ref<RaycastTarget>> _raycastTargets;
  bool _defaultParentsEnabledState = true;
  bool _defaultRaycastTargetsEnabled = true;

  bool _arePropParentsEnabled = false;
  bool _areSurfaceCollidersEnabled = false;

  FIELDS(PropTag, _propParents, _raycastTargets, _defaultParentsEnabledState, _defaultRaycastTargetsEnabled)
};

}  // namespace Corvane::World
