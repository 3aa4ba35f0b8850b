#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class BoxCollider;
}

namespace Corvane::World {

class CameraSplineFollower;
class ContextualShopSpaceComponent;
class SplineContainer;

/// Lines a street's shops up side by side, and fits the scrolling and the sun's way to them; anew whenever a pack
/// changes hands.
class BoutiqueLaneComponent : public PropTag {
 public:
  /// For authors: the slots that have no place in the order.
  List<Ref<ContextualShopSpaceComponent>> GetOptions() const;

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  void Setup();
  /// Answers their width.
  float LineUpShops();
  void AdjustColliders(float shopsWidth);

  Ref<BoxCollider> _background;  // what the camera may show
  Ref<Transform> _mapLeftEdgeLocator;
  Ref<Transform> _mapRightEdgeLocator;
  Ref<Transform> _shopBuildingsContainer;
  Ref<CameraSplineFollower> _cameraSplineFollower;
  Ref<SplineContainer> _sunMoonSplineContainer;
  Ref<Transform> _splineStartLocator;
  List<Ref<ContextualShopSpaceComponent>> _allShopBuildings;  // without the shops inside a bundle
  List<Ref<ContextualShopSpaceComponent>> _shopsOrder;        // from left to right

  FIELDS(PropTag, _background, _mapLeftEdgeLocator, _mapRightEdgeLocator, _shopBuildingsContainer,
         _cameraSplineFollower, _sunMoonSplineContainer, _splineStartLocator, _allShopBuildings, _shopsOrder)
};

}  // namespace Corvane::World
