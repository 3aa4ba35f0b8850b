#pragma once

#include <vector>

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Canvas;
}

namespace Corvane::World {

class CatalogEntry;
class WatchAdButtonUi;

/// The lock on something that is owned or else rented by a video: a video button, or a padlock while none is offered.
class AdGatedFeatureButtonController : public Component {
 public:
  /// After everything that may have changed IsUnlocked.
  Event<> OnLockChange;

  void Initialize(Ref<CatalogEntry> optionDefinition, Ref<PropComponent> prop);
  void Cleanup();
  bool IsInitialized() const { return _isInitialized; }
  /// Where there are no videos, everything is.
  bool IsUnlocked() const;

 private:
  void UpdateAdButtonVisibility();
  void OnStatusChanged();
  void OnRewardedVideoCompleted(bool success);
  void OrderCanvases(int highestSortingOrder);

  List<Ref<Canvas>> _relativelyOrderedCanvases;  // drawn above the prop
  int _canvasRelativeSortOrder = 0;
  Ref<WatchAdButtonUi> _watchAdButton;
  Ref<SceneObject> _lockUiObject;
  Ref<SceneObject> _watchAdButtonAnimationRoot;

  Text _sceneId;
  Ref<CatalogEntry> _optionDefinition;
  bool _isOwnedOrRented = false;
  bool _isInitialized = false;
  Connection _sortOrderSet;
  std::vector<Connection> _connections;  // until Cleanup

  FIELDS(Component, _relativelyOrderedCanvases, _canvasRelativeSortOrder, _watchAdButton, _lockUiObject,
         _watchAdButtonAnimationRoot)
};

/// Keeps parts of a prop switched off until its feature is unlocked.
class AdGatedPropComponent : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override { _adGatedFeatureButtonController->Cleanup(); }

 private:
  void UpdateGate();

  Ref<AdGatedFeatureButtonController> _adGatedFeatureButtonController;  // unless set, the one on its object
  Ref<CatalogEntry> _featureAssociatedCatalogEntry;
  List<Ref<SceneObject>> _disableObjects;
  List<Ref<Component>> _disableBehaviours;

  FIELDS(PropTag, _adGatedFeatureButtonController, _featureAssociatedCatalogEntry, _disableObjects, _disableBehaviours)
};

/// Lets fingers reach a canvas on a prop through the location's camera.
class PropAttachedWorldSpaceCanvas : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  Ref<Canvas> _canvas;  // unless set, the one on its object

  FIELDS(PropTag, _canvas)
};

}  // namespace Corvane::World
