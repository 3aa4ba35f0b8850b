// The valley's cloud, and the fresh snow that it brings.

#include <optional>

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/CameraSplineFollower.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

/// Drifts after the camera on the path of the map's sun, and keeps to the side of the view that it is on.
class RoamingCloudBehaviourComponent : public PropTag {
  void OnPropLoaded() override {
    const Ref<MapComponent> map = GetGameplaySession()->GetMap();
    _sunSplineFollower = map->GetProp()->GetTag<CameraSplineFollower>();
    _cameraDragComponent = map->GetCameraDragComponent();
  }

  void FixedUpdate() override {
    if (!_sunSplineFollower || !_cameraDragComponent->GetWorldCamera()) return;
    if (Clock::GetTime() - _lastUpdateTime < _updateInterval) return;

    _lastUpdateTime = Clock::GetTime();
    const float cameraX = _cameraDragComponent->GetScrollPositionX();
    const float side = Sign(_targetTransform->GetPosition().x - cameraX);
    _followPosition = _sunSplineFollower->GetCameraClosestPointOnSpline(cameraX + side * _followRadius);
  }

  void Update() override {
    if (!_followPosition) return;
    const Vector3 position = _targetTransform->GetPosition();
    const Vector2 next = Lerp(Vector2(position), *_followPosition, Clock::GetDeltaTime() * _followSpeed);
    _targetTransform->SetPosition({next, position.z});
  }

  Ref<Transform> _targetTransform;
  float _followRadius = 0;
  float _updateInterval = 0;  // seconds
  float _followSpeed = 0;     // the part of the way that is made in a second

  double _lastUpdateTime = -Infinity;
  Ref<CameraSplineFollower> _sunSplineFollower;
  Ref<CameraDragComponent> _cameraDragComponent;
  std::optional<Vector2> _followPosition;

  FIELDS(PropTag, _targetTransform, _followRadius, _updateInterval, _followSpeed)
};

/// On the map: puts chosen props of its ground back into their first state.
class SnowValleyScenePropComponent : public PropTag {
 public:
  void ResetStateOfAllQualifyingProps() {
    for (Ref<PropComponent> prop : _propsToTransformOnStormyCloud) {
      const Ref<StateMachineComponent> machine = prop ? prop->GetTag<StateMachineComponent>() : nullptr;
      if (!machine || machine->GetAllStates().IsEmpty()) continue;

      const Ref<StateComponent> first = machine->GetAllStates().First().GetState();
      if (!machine->IsCurrentState(first)) machine->EnterState(first);
    }
  }

 private:
  void OnPropLoaded() override {
    for (Ref<PropComponent> prop : GetProp()->GetMapComponent()->GetGroundSurface()->GetChildren()) {
      if (_propsToReset.Contains(prop->GetPropCatalogEntry())) _propsToTransformOnStormyCloud.Add(prop);
    }
  }

  List<Ref<PropCatalogEntry>> _propsToReset;

  List<Ref<PropComponent>> _propsToTransformOnStormyCloud;

  FIELDS(PropTag, _propsToReset)
};

REGISTER(RoamingCloudBehaviourComponent)
REGISTER(SnowValleyScenePropComponent, &SnowValleyScenePropComponent::ResetStateOfAllQualifyingProps)

}  // namespace Corvane::World
