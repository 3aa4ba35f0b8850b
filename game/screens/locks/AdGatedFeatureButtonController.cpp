/*
 * Keeps a prop's feature locked until its catalog entry is owned or rented by watching a video.
 * The controller reads the entry's status from the inventory, shows either the video button or the
 * padlock, and then raises OnLockChange. The prop component answers that event by switching its
 * objects and behaviours on or off. Inventory changes and a finished video run through the same
 * status update, while a network change only refreshes the button.
 */
#include "game/screens/locks/AdGatedFeatureButtonController.h"

#include "engine/core/WhileAlive.h"
#include "engine/ui/Canvas.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/screens/ads/WatchAdButtonUi.h"

namespace Corvane::World {

void AdGatedFeatureButtonController::Initialize(Ref<CatalogEntry> optionDefinition, Ref<PropComponent> prop) {
  _sceneId = prop->GetGameplaySession()->GetMapID();
  _optionDefinition = optionDefinition;
  // Drops the handlers of an earlier call, so initializing again does not leave two of each.
  _connections.clear();

  if (GameVideoAdManager::AreVideoAdsEnabled()) {
    const Ref<ManagerSystem> managers = ManagerSystem::Instance();
    _watchAdButton->Init(managers->GetGameVideoAdManager(), managers->GetStateMachineManager());
    const Ref<OrderableComponent> orderable = prop->GetOrderableComponent();
    _sortOrderSet = orderable->OnAfterSortOrderSet.Add(
        this, [this, orderable] { OrderCanvases(orderable->GetHighestSortingOrder()); });
    _connections.push_back(managers->GetInventoryManager()->OnInventoryChanged.Add(
        this, &AdGatedFeatureButtonController::OnStatusChanged));
    _connections.push_back(
        managers->OnNetworkReachabilityChange.Add(this, [this](const auto&...) { UpdateAdButtonVisibility(); }));
  }
  // Runs without videos too, so a listener gets its first state from here. IsInitialized is still
  // false during that event.
  OnStatusChanged();
  _isInitialized = true;
}

void AdGatedFeatureButtonController::Cleanup() {
  _connections.clear();
  if (_watchAdButton->IsRegistered()) _watchAdButton->Unregister();
}

bool AdGatedFeatureButtonController::IsUnlocked() const {
  // With videos on, this is the status last read by OnStatusChanged, not a fresh look at the
  // inventory.
  return !GameVideoAdManager::AreVideoAdsEnabled() || _isOwnedOrRented;
}

void AdGatedFeatureButtonController::OnStatusChanged() {
  const auto status = ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(_optionDefinition);
  _isOwnedOrRented = status.IsAvailable || status.IsRented;
  // The button is brought up to date before listeners hear of the change.
  UpdateAdButtonVisibility();
  OnLockChange.Raise();
}

void AdGatedFeatureButtonController::UpdateAdButtonVisibility() {
  if (IsUnlocked()) {
    _watchAdButton->Unregister();
    _lockUiObject->SetActive(false);
    return;
  }

  _watchAdButton->Register(VideoAdPlacementId::Scene,
                           WhileAlive(this, &AdGatedFeatureButtonController::OnRewardedVideoCompleted), nullptr,
                           _sceneId, _optionDefinition->GetId());
  _watchAdButton->GetOwner()->SetActive(true);
  // While locked, exactly one of the two shows: the button if a video can be offered, otherwise
  // the padlock.
  const bool canOffer = _watchAdButton->CanOffer();
  _lockUiObject->SetActive(!canOffer);
  _watchAdButtonAnimationRoot->SetActive(canOffer);
}

void AdGatedFeatureButtonController::OnRewardedVideoCompleted(bool success) {
  if (!success) return;

  ManagerSystem::Instance()->GetInventoryManager()->RentItem(_optionDefinition);
  // The status is read again at once, so unlocking does not depend on the inventory's own event.
  OnStatusChanged();
}

void AdGatedFeatureButtonController::OrderCanvases(int highestSortingOrder) {
  // List order is drawing order: with a highest order of 40 and a relative order of 2, three
  // canvases get 42, 43 and 44.
  for (int i = 0; i < _relativelyOrderedCanvases.Count(); ++i)
    _relativelyOrderedCanvases[i]->SetSortingOrder(highestSortingOrder + i + _canvasRelativeSortOrder);
}

void AdGatedPropComponent::OnInit(Shared<SavedProp>) {
  if (!_adGatedFeatureButtonController)
    _adGatedFeatureButtonController = RequireComponent<AdGatedFeatureButtonController>();
  // Must come before Initialize, which raises the event itself and so sets the first state of the
  // gate.
  UntilDespawn(_adGatedFeatureButtonController->OnLockChange.Add(this, &AdGatedPropComponent::UpdateGate));
  _adGatedFeatureButtonController->Initialize(_featureAssociatedCatalogEntry, GetProp());
}

void AdGatedPropComponent::UpdateGate() {
  const bool isUnlocked = _adGatedFeatureButtonController->IsUnlocked();
  // The state machine goes back first, while the objects and behaviours below have not yet been
  // switched off by this call.
  if (!isUnlocked) SwitchOff();
  for (const Ref<SceneObject> object : _disableObjects) object->SetActive(isUnlocked);
  for (const Ref<Component> behaviour : _disableBehaviours) behaviour->SetEnabled(isUnlocked);
}

/// What was lent may run, and no tap would end that any more.
void AdGatedPropComponent::SwitchOff() {
  const Ref<StateMachineComponent> machine = GetComponent<StateMachineComponent>();
  // A prop without a state machine, or one whose machine has no current state, is left alone.
  if (machine && machine->GetCurrentState()) machine->EnterStateSafe(machine->GetAllStates().First().GetState(), true);
}

REGISTER(AdGatedFeatureButtonController)
REGISTER(AdGatedPropComponent)

}  // namespace Corvane::World
