#pragma once

#include "game/Gameplay/props/IUnfinished.h"
#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Collider;
}

namespace Corvane::World {

class Surface;
class ZeroGravityButton;

/// On a map's prop: switches weight off in one of its rooms. Whatever can be carried there rises, bobs, and drifts on
/// when it is thrown. It floats for as long as it rests on the floating surface.
class ZeroGravityComponent : public PropTag, public IUnfinished {
 public:
  // The band in which things float. What is tall stays below the ceiling.
  static constexpr float MinFloatY = 4.5f;
  static constexpr float MaxFloatY = 8.5f;

  bool IsZeroGravityEnabled() const { return _isZeroGravityEnabled; }
  void SetZeroGravityButton(Ref<ZeroGravityButton> button) { _zeroGravityButton = button; }
  void OnZeroGravityButtonPressed();
  void TurnOnZeroGravity();
  void TurnOffZeroGravity();
  bool IsUnfinished() const override;

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  struct FloatData {
    bool IsStarting = false;  // on its straight way to where it floats
    Vector3 InitialPosition;
    Vector3 FloatPosition;
    float StartFloatTime = 0;
    double SineTimer = 0;
    float Frequency = 1;
    float BobbingSpeed = 0;  // units per second; negative is down
    Vector3 Velocity;        // units per second; none while it bobs
  };
  struct Fall {
    Ref<PropComponent> Prop;
    Vector3 Momentum;
  };

  void OnFloatSurfaceChildAdded(Ref<PropComponent> prop);
  void OnFloatSurfaceChildRemoved(Ref<PropComponent> prop);
  void OnSceneExit();
  void EnterNextStates(Ref<PropComponent> prop) const;
  void SetCollidersToDisable(bool isEnabled) const;

  void LevitateChildren(Ref<PropComponent> prop);
  bool Stays(Ref<PropComponent> child) const;
  void CloseSurfaces(Ref<PropComponent> furniture);

  void Start(FloatData& data, Ref<PropComponent> prop) const;
  void Drift(FloatData& data, Ref<PropComponent> prop) const;
  void Bob(FloatData& data, Ref<PropComponent> prop) const;
  /// From there all of it is still seen.
  float GetHighestY(Ref<PropComponent> prop) const;
  bool IsBesideRoom(Ref<PropComponent> prop) const;
  void FallFromZeroGravityWithMomentum(Ref<PropComponent> prop, Vector3 momentum) const;

  Ref<Surface> _floatParent;
  Ref<PropComponent> _map;
  Ref<Collider> _floatParentCollider;  // the room
  Ref<Collider> _groundSurfaceCollider;
  List<Ref<Collider>> _randomSnapContainerFallColliders;  // only for what falls when the weight comes back
  bool _clampFloatingPropsToCameraFrustum = true;
  bool _turnOffZeroGravityOnExit = false;
  List<Ref<Collider>> _collidersToDisable;      // while there is no weight
  List<std::string> _targetStateMachineTagIds;  // of a prop, which go on when it begins or ends to float
  List<std::string> _parentTagIdsToSkip;        // surfaces whose children stay

  bool _isZeroGravityEnabled = false;
  bool _shouldFloatUp = false;  // just now
  float _groundY = 0;
  Ref<ZeroGravityButton> _zeroGravityButton;
  OrderedMap<Ref<PropComponent>, Shared<FloatData>> _floatingProps;
  List<Ref<Collider>> _disabledColliders;

  FIELDS(PropTag, _floatParent, _map, _floatParentCollider, _groundSurfaceCollider, _randomSnapContainerFallColliders,
         _clampFloatingPropsToCameraFrustum, _turnOffZeroGravityOnExit, _collidersToDisable, _targetStateMachineTagIds,
         _parentTagIdsToSkip)
};

}  // namespace Corvane::World
