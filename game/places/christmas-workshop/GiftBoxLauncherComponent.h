#pragma once

#include "engine/math/Curve.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/util/FloatRange.h"

namespace Corvane::World {

class ThumbnailDataDisplayComponent;

/// Lets gifts tumble out behind the sleigh. They are only to look at, and are used again.
class GiftBoxLauncherComponent : public PropTag {
 public:
  void StartLaunching() { _launching = true; }
  /// What flies already flies on.
  void StopLaunching() { _launching = false; }

 protected:
  void Update() override;

 private:
  struct LaunchMovement {
    Ref<SceneObject> Box;
    Ref<ThumbnailDataDisplayComponent> Display;
    Vector2 Start;
    Vector2 End;
    float Acceleration = 0;
    float Speed = 0;
    float Progress = 0;  // units along the way
    float XOffset = 0;
  };

  void Launch();
  LaunchMovement TakeBox();
  /// False when it has arrived.
  bool Advance(LaunchMovement& movement, float deltaTime) const;

  Ref<SceneObject> _giftBoxPrefab;
  Ref<SceneObject> _giftBoxesParent;
  Ref<Transform> _startPoint;
  float _startPointScatterRadius = 0;
  Ref<Transform> _endPoint;
  float _endPointScatterRadius = 0;
  FloatRange _launchDelayRange;  // seconds between two
  List<Ref<PropCatalogEntry>> _giftBoxPropCatalogEntries;
  FloatRange _accelerationRange;
  float _xDriftOverTime = 0;    // units per second
  Curve _movementYOffsetCurve;  // added to the straight way, from its start (0) to its end (1)

  bool _launching = false;
  double _nextLaunchTime = 0;  // game time; 0 while none is planned
  std::vector<LaunchMovement> _movements;
  std::vector<LaunchMovement> _inactiveMovements;

  FIELDS(PropTag, _giftBoxPrefab, _giftBoxesParent, _startPoint, _startPointScatterRadius, _endPoint,
         _endPointScatterRadius, _launchDelayRange, _giftBoxPropCatalogEntries, _accelerationRange, _xDriftOverTime,
         _movementYOffsetCurve)
};

}  // namespace Corvane::World
