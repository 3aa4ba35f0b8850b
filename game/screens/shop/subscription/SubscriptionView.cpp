#include "game/screens/shop/subscription/SubscriptionView.h"

#include "engine/ui/Label.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/SubscriptionVideo.h"
#include "game/shell/presentation/BaseState.h"
#include "game/shell/startup/ManagerSystem.h"

namespace Corvane::World {

bool SubscriptionView::ArePricesKnown() {
  Text price;
  Text discountedPrice;
  return GameSubscriptionManager::TryGetSubscriptionPrices(price, discountedPrice);
}

void SubscriptionView::Subscribe(Ref<BaseState> screen) {
  if (!ArePricesKnown() || !ManagerSystem::Instance()->GetGameSubscriptionManager()->CanShowSubscription())
    return screen->OpenOfferUnavailablePopup();
  OfferActions::Buy(screen, GameSubscriptionManager::GetSubscriptionPack());
}

void SubscriptionView::Refresh() { ArePricesKnown() ? Initialize() : HidePricesText(); }

void SubscriptionView::Initialize() {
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
