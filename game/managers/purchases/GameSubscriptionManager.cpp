/*
 * Turns the start and end of a subscription, as the framework reports them, into saved ownership,
 * a new inventory and a pop-up, and answers whether and at what price the subscription is offered.
 * Activation puts the pack's main suffix into the same saved set as ordinary purchases, and
 * deactivation takes it out. The pop-up depends on a pending flag and a screen's callback, which
 * may arrive in either order. Prices are read through GamePurchaseManager, and the introductory
 * one also depends on the remote configuration.
 */
#include "game/managers/purchases/GameSubscriptionManager.h"

#include "engine/core/WhileAlive.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapConfig.h"
#include "game/managers/Current.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ParentalGateManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/monetization/subscriptions/SubscriptionManager.h"
#include "game/platform/plugins/Publishing.h"
#include "game/platform/plugins/StorePlugin.h"

namespace Corvane::World {

GameSubscriptionManager::GameSubscriptionManager(Shared<SubscriptionManager<WorldIapPack>> subscriptionManager,
                                                 Ref<IStorePlugin> storePlugin)
    : _subscriptionManager(std::move(subscriptionManager)), _storePlugin(storePlugin) {
  _subscriptionManager->RegisterSubscriptionActivated(
      WhileAlive(this, &GameSubscriptionManager::OnSubscriptionActivated));
  // The handler is static and touches no member, so unlike the one above it needs no guard for the
  // lifetime of this object.
  _subscriptionManager->RegisterSubscriptionDeactivated(OnSubscriptionDeactivated);
}

Ref<WorldIapPack> GameSubscriptionManager::GetSubscriptionPack() {
  return ApplicationConfig::Instance()->_iapConfig->_subscriptionPack;
}

bool GameSubscriptionManager::GetShowDiscountedSubscription() {
  const auto remote = ManagerSystem::Instance()->GetGameBackendConfigurationManager();
  remote->TryToApplyFreshBackendConfiguration();

  const Shared<BackendConfiguration> configuration = remote->GetBackendConfiguration();
  // An unknown history counts as no earlier subscription. Where the data is there, a count of 0
  // gives true and 1 gives false.
  if (!configuration || !configuration->_uD || !configuration->_uD->_purchaseInfo) return true;
  return configuration->_uD->_purchaseInfo->_numberOfSubscriptionPurchases == 0;
}

bool GameSubscriptionManager::TryGetSubscriptionPrices(Text& price, Text& discountedPrice) {
  IapInfo info;
  const bool isKnown = ManagerSystem::Instance()->GetGamePurchaseManager()->GetIapInfo(GetSubscriptionPack(), info);
  price = info.FormattedPrice;
  // The conversion makes a missing introductory price an empty text, which keeps it distinct from
  // the absent one that stands for failure.
  discountedPrice = isKnown ? Text(info.FormattedIntroductoryPrice.ToString()) : Text();
  return isKnown;
}

// The result of TryGetSubscriptionPrices needs no check, since a failure leaves discountedPrice
// absent and the test below catches that. GetShowDiscountedSubscription is asked last because it
// may apply a waiting configuration.
Text GameSubscriptionManager::FindFirstMonthPrice() {
  Text price;
  Text discountedPrice;
  TryGetSubscriptionPrices(price, discountedPrice);
  return !discountedPrice.IsNullOrEmpty() && GetShowDiscountedSubscription() ? discountedPrice : nullptr;
}

bool GameSubscriptionManager::IsSubscriptionActive() const { return _subscriptionManager->IsSubscriptionActive(); }

bool GameSubscriptionManager::CanShowSubscription() const {
  return !IsSubscriptionActive() && !Publishing::IsSubscriptionBasedGroup() &&
         !ManagerSystem::Instance()->GetInventoryManager()->DoesUserOwnAllIaps();
}

bool GameSubscriptionManager::IsOnOffer() const {
  // It is asked every frame, and the group is the quicker question.
  return Current::UserData()->SubscriptionAbTestData->GetShowSubscription() && CanShowSubscription();
}

// Passes the store's id, not the suffix under which the game keeps its records.
void GameSubscriptionManager::OpenSubscriptionCenter() {
  _storePlugin->OpenSubscriptionCenter(GetSubscriptionPack()->Id);
}

// The callback is stored first, so a pop-up left over from an activation without a screen is shown
// at once.
void GameSubscriptionManager::SubscribeToPopupAction(std::function<void()> popupAction) {
  _showSubscriptionPopupAction = std::move(popupAction);
  HandlePendingPopupAction();
}

void GameSubscriptionManager::HandlePendingPopupAction() {
  const std::function<void()> show = _showSubscriptionPopupAction;  // it may unsubscribe
  // The order of the test matters: without a callback the exchange isn't reached and the pop-up
  // stays pending. With one, the flag is cleared before the call, so a nested call can't show it
  // twice.
  if (show && std::exchange(_subscriptionPopupActionPending, false)) show();
}

void GameSubscriptionManager::TryTriggerPopupAction() {
  _subscriptionPopupActionPending = true;
  HandlePendingPopupAction();
}

// Parental mode is left even if the id names no known pack; the rest is then skipped.
void GameSubscriptionManager::OnSubscriptionActivated(const Text& packId) {
  ManagerSystem::Instance()->GetParentalGateManager()->ExitParentalMode();
  const Ref<WorldIapPack> pack = IapPacks::FindById(packId);
  if (!pack) return;

  const auto managers = ManagerSystem::Instance();
  const Shared<InventoryManager> inventory = managers->GetInventoryManager();
  // Must be taken before RecalculateItems, or the items the player had earlier could no longer be
  // told from the new ones when the badges are set.
  const List<Text> availableBefore = inventory->GetAllAvailableItems();
  // Also when it is recorded already, as it is after an end that was never saved.
  inventory->RecalculateItems();

  // TryAdd is false if the suffix is still recorded. Badges, save and pop-up are then left out,
  // while the recalculation above and the refresh below happen either way.
  if (Current::UserData()->SerializedCompletedNonConsumableIapSuffixes.TryAdd(IapPacks::GetMainSuffix(pack), true)) {
    inventory->AddNotificationBadgesForAllItems(availableBefore);
    Current::SaveUserData();
    TryTriggerPopupAction();
  }
  managers->GetGamePurchaseManager()->TryRefreshIapUi(true);
}

// The record is removed before the inventory is recalculated, so the recalculation no longer finds
// it. The refund manager comes last and works on the updated inventory.
void GameSubscriptionManager::OnSubscriptionDeactivated(const Text& packId) {
  const Ref<WorldIapPack> pack = IapPacks::FindById(packId);
  if (!pack) return;

  Current::UserData()->SerializedCompletedNonConsumableIapSuffixes.Remove(IapPacks::GetMainSuffix(pack));
  const auto managers = ManagerSystem::Instance();
  managers->GetInventoryManager()->RecalculateItems();
  managers->GetInventoryManager()->ClearAllNotificationBadges(NotificationClearMode::All);
  managers->GetRefundManager()->HandleSubscriptionDeactivation();
}

}  // namespace Corvane::World
