/*
 * Shows or hides the subscription's price as the tab and the purchase data change. A switch of tab
 * affects visibility alone, while new purchase data also rewrites the price.
 */
#include "game/screens/shop/subscription/SubscriptionOverlay.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapUtils.h"

namespace Corvane::World {

bool SubscriptionOverlay::GetShouldShow(bool isIapTabActive) {
  return isIapTabActive && ManagerSystem::Instance()->GetGameSubscriptionManager()->IsOnOffer();
}

// The closing call brings price and visibility up to date without waiting for an event. It asks
// GetIsIapTabActive at once, so a derived class must be able to answer before it calls this.
void SubscriptionOverlay::Follow(Event<>& tabSwitched, Event<>& purchasableDataUpdated) {
  tabSwitched.Add(this, &SubscriptionOverlay::UpdateVisibility).Keep();
  purchasableDataUpdated.Add(this, &SubscriptionOverlay::HandleStatePurchasableDataUpdated).Keep();
  HandleStatePurchasableDataUpdated();
}

void SubscriptionOverlay::UpdateLayout() { IapUtils::SetSubscriptionPriceTexts(_monthlyPriceLabel, nullptr, true); }

void SubscriptionOverlay::HandleStatePurchasableDataUpdated() {
  UpdateLayout();
  UpdateVisibility();
}

void SubscriptionOverlay::SetVisible(bool visible) { GetOwner()->SetActive(visible); }

REGISTER(SubscriptionOverlay)

}  // namespace Corvane::World
