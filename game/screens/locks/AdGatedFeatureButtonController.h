#pragma once

#include <vector>

#include "game/Gameplay/widgets/FeatureLock.h"

namespace Corvane::World {

class WatchAdButtonUi;

/// The lock on something that is owned or else rented by a video: a video button, or a padlock while none is offered.
class AdGatedFeatureButtonController : public FeatureLock {
 public:
  /// After everything that may have changed IsUnlocked.
  Event<> OnLockChange;

  void Initialize(Ref<CatalogEntry> optionDefinition, Ref<PropComponent> prop) override;
  void Cleanup() override;
  bool IsInitialized() const { return _isInitialized; }
  /// Where there are no videos, every feature is unlocked.
  bool IsUnlocked() const override;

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

  FIELDS(FeatureLock, _relativelyOrderedCanvases, _canvasRelativeSortOrder, _watchAdButton, _lockUiObject,
         _watchAdButtonAnimationRoot)
};

/// Keeps parts of a prop switched off until its feature is unlocked. When it is locked again, the prop's state machine
/// goes back to its first state.
class AdGatedPropComponent : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override { _adGatedFeatureButtonController->Cleanup(); }

 private:
  void UpdateGate();
  void SwitchOff();

  Ref<AdGatedFeatureButtonController> _adGatedFeatureButtonController;  // unless set, the one on its object
  Ref<CatalogEntry> _featureAssociatedCatalogEntry;
  List<Ref<SceneObject>> _disableObjects;
  List<Ref<Component>> _disableBehaviours;

  FIELDS(PropTag, _adGatedFeatureButtonController, _featureAssociatedCatalogEntry, _disableObjects, _disableBehaviours)
};

}  // namespace Corvane::World
