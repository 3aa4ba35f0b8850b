#pragma once

#include <optional>

#include "game/Gameplay/camera/CameraSplineFollower.h"
#include "game/Gameplay/camera/SplineContainer.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class PropCatalogEntry;
struct SavedGame;

/// A stretch of the lane between two marks.
class ContextualShopSpaceComponent : public PropTag {
 public:
  /// In the world.
  struct EdgeXPoints {
    float Start = 0;
    float End = 0;
  };

  virtual float GetWidth() const;
  /// From its origin to its left edge, while it stands at the world's origin.
  virtual float GetStartPositionXOffset() const { return GetEdgeXPoints().Start; }
  virtual float GetMaxWidth() const { return ContextualShopSpaceComponent::GetWidth(); }
  virtual EdgeXPoints GetEdgeXPoints() const;
  /// Leads the sun's way from the last knot, if there is one, up to itself. Answers where the way goes on.
  virtual BezierKnot SplineSetup(Ref<SplineContainer> container, const std::optional<BezierKnot>& lastKnot,
                                 float height, List<CameraSplineFollower::LookUpPoint> lookUpPoints) const;

 protected:
  Ref<Transform> _leftEdgeLocator;
  Ref<Transform> _rightEdgeLocator;

  FIELDS(PropTag, _leftEdgeLocator, _rightEdgeLocator)
};

/// Which halves of a front show: the left, the right, or both.
ENUM(BuildingSize, Small, Medium, Big);

/// The front of a shop. That of a bundle gives way to its shops' own fronts, for good, once it can't be had whole.
class ContextualShopBuildingComponent : public ContextualShopSpaceComponent {
 public:
  bool IsBundleShowingSeparately() const;

  float GetWidth() const override;
  float GetStartPositionXOffset() const override;
  float GetMaxWidth() const override;
  EdgeXPoints GetEdgeXPoints() const override;
  BezierKnot SplineSetup(Ref<SplineContainer> container, const std::optional<BezierKnot>& lastKnot, float height,
                         List<CameraSplineFollower::LookUpPoint> lookUpPoints) const override;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Enabled() override;

 private:
  bool IsPackOwned() const;
  bool HasBundleFallenApart() const;
  float GetBundleWidth() const;
  Ref<Transform> GetStartLocator() const;
  void ShowBundleOrShops();
  /// Nobody can go back for it once the bundle has fallen apart. The shop's own record keeps it until the lane is saved
  /// with it.
  void BringOutWhatWasInside();

  Ref<PropCatalogEntry> _shopSceneCatalogEntry;
  BuildingSize _buildingSize = BuildingSize::Small;
  Ref<Transform> _leftInnerEdgeLocator;   // where the right half begins
  Ref<Transform> _rightInnerEdgeLocator;  // where the left half ends
  Ref<SceneObject> _leftPart;
  Ref<SceneObject> _rightPart;
  Ref<SceneObject> _shadowSmall;
  Ref<SceneObject> _shadowMedium;
  Ref<SceneObject> _shadowBig;
  Ref<SceneObject> _buildingRenderersContainer;
  Ref<SceneObject> _bundleBuildingsContainer;
  bool _isBundle = false;
  List<Ref<ContextualShopBuildingComponent>> _bundleShops;  // from left to right
  Ref<Transform> _leftEdgeBundleLocator;
  Ref<Transform> _rightEdgeBundleLocator;

  mutable bool _showBundleSeparately = false;
  Shared<SavedGame> _remains;  // of the shop; none until what was brought there is out

  FIELDS(ContextualShopSpaceComponent, _shopSceneCatalogEntry, _buildingSize, _leftInnerEdgeLocator,
         _rightInnerEdgeLocator, _leftPart, _rightPart, _shadowSmall, _shadowMedium, _shadowBig,
         _buildingRenderersContainer, _bundleBuildingsContainer, _isBundle, _bundleShops, _leftEdgeBundleLocator,
         _rightEdgeBundleLocator)
};

}  // namespace Corvane::World
