/*
 * Fills the subscription tile, where the picture and the button share one action, and hides the
 * button and the prices while offline.
 */
#include "game/screens/shop/tiles/IapShopSubscriptionView.h"

#include "engine/ui/Label.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/presentation/widgets/ButtonUI.h"

namespace Corvane::World {

void IapShopSubscriptionView::RefreshSubscriptionView() {
  if (_firstMonthText) IapUtils::SetSubscriptionPriceTexts(_firstMonthText, _afterFirstMonthText, _getShorterTexts);
}

void IapShopSubscriptionView::SetSubscribeButtonAction(const StateAction& buttonAction) {
  for (const Ref<ButtonUI>& button : {_creativeImageButton, _subscribeButton}) {
    if (button) button->SetStateAction(buttonAction);
  }
}

// The picture is not among the parts switched here, so it keeps its action offline. Parts that are
// not set are skipped.
void IapShopSubscriptionView::SetOfflineView(bool isOffline) {
  const Ref<Component> parts[] = {_subscribeButton, _firstMonthText, _afterFirstMonthText};
  for (const Ref<Component>& part : parts) {
    if (part) part->GetOwner()->SetActive(!isOffline);
  }
}

REGISTER(IapShopSubscriptionView)

}  // namespace Corvane::World
