/*
 * Fills the purchase panel of the gate for a single item, a bundle or a subscription. Each setup
 * method has ShowOnly pick the container and the matching info block, then passes name and prices
 * through SetTexts. The first two also set a picture, each on its own image.
 */
#include "game/screens/gate/ParentalGateIapInfo.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/localization/RichTextLocalizer.h"

namespace Corvane::World {

void ParentalGateIapInfo::SetupSimpleIap(Ref<Sprite> sprite, const Text& name, const Text& originalPrice,
                                         const Text& price) {
  ShowOnly(_simpleIapContainer);
  SetTexts(name, originalPrice, price);
  _simpleIapImage->SetSprite(sprite);
}

void ParentalGateIapInfo::SetupBundleIap(Ref<Sprite> sprite, const Text& name, const Text& originalPrice,
                                         const Text& price) {
  ShowOnly(_bundleIapContainer);
  SetTexts(name, originalPrice, price);
  _bundleIapImage->SetSprite(sprite);
}

void ParentalGateIapInfo::SetupSubscription(const Text& price) {
  ShowOnly(_subscriptionImage);
  const Text firstMonthPrice = GameSubscriptionManager::FindFirstMonthPrice();
  // A first-month price takes the place of the price, and the regular one becomes the original:
  // 9.99 regular and 4.99 at first shows 4.99 with 9.99 as the original. Without one, the original
  // is null and its label is hidden.
  SetTexts(Localizer::GetText("subscription.popup.club-name"), firstMonthPrice ? price : nullptr,
           firstMonthPrice ? firstMonthPrice : price);
  IapUtils::SetSubscriptionPriceTexts(_monthlyPriceText, _afterFirstMonthText, /*useShorterTexts=*/false);
}

void ParentalGateIapInfo::ShowOnly(Ref<SceneObject> view) {
  // The view has to be one of these three; any other would leave all of them off.
  for (const auto& each : {_simpleIapContainer, _bundleIapContainer, _subscriptionImage}) each->SetActive(each == view);
  _subscriptionInfo->SetActive(view == _subscriptionImage);
  _lifetimePurchaseInfo->SetActive(view != _subscriptionImage);
}

void ParentalGateIapInfo::SetTexts(const Text& name, const Text& originalPrice, const Text& price) {
  std::string oneLine;
  char previous = 0;
  for (const char letter : name.OrEmpty()) {
    // A line break becomes one space, also when it is a carriage return plus line feed, whose
    // second character is dropped; two line feeds in a row give two spaces.
    if (letter != '\n' || previous != '\r') oneLine += letter == '\n' || letter == '\r' ? ' ' : letter;
    previous = letter;
  }
  RichTextExtensions::SetLocalizedText(_iapNameText, oneLine);
  _iapPriceText->SetText(price);
  _iapOriginalPriceText->SetText(originalPrice);
  _iapOriginalPriceText->GetOwner()->SetActive(!originalPrice.IsNullOrEmpty());
}

REGISTER(ParentalGateIapInfo)

}  // namespace Corvane::World
