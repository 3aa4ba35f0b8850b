/*
 * Shows the subscription's prices and passes film control on to the video, with Refresh choosing
 * between filling the view and hiding its prices.
 */
#include "game/screens/shop/subscription/SubscriptionView.h"

#include "engine/ui/Label.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/screens/shop/SubscriptionVideo.h"

namespace Corvane::World {

void SubscriptionView::Refresh() {
  Text price;
  Text discountedPrice;
  // The two texts serve only to learn whether prices are known; Initialize has the labels written
  // separately.
  GameSubscriptionManager::TryGetSubscriptionPrices(price, discountedPrice) ? Initialize() : HidePricesText();
}

void SubscriptionView::Initialize() {
  // Undoes an earlier HidePricesText, so prices that arrive late become visible again.
  ShowPrices(true);
  IapUtils::SetSubscriptionPriceTexts(_priceOneText, _priceTwoText, /*useShorterTexts=*/false);
  _video->Initialize();
}

void SubscriptionView::ShowPrices(bool areShown) {
  _priceOneText->GetOwner()->SetActive(areShown);
  _priceTwoText->GetOwner()->SetActive(areShown);
}

void SubscriptionView::PlayVideo(bool forcePrepare) { _video->PlayVideo(forcePrepare); }

void SubscriptionView::StopVideo() { _video->StopVideo(); }

REGISTER(SubscriptionView)

}  // namespace Corvane::World
