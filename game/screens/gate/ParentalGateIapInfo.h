#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
class Label;
class Sprite;
}  // namespace Engine

namespace Corvane::World {

/// Shows at the gate what is about to be bought. An original price that is empty is not shown.
class ParentalGateIapInfo : public Component {
 public:
  void SetupSimpleIap(Ref<Sprite> sprite, const Text& name, const Text& originalPrice, const Text& price);
  void SetupBundleIap(Ref<Sprite> sprite, const Text& name, const Text& originalPrice, const Text& price);
  /// With the price of a month; the first may be cheaper.
  void SetupSubscription(const Text& price);

 private:
  void ShowOnly(Ref<SceneObject> view);
  void SetTexts(const Text& name, const Text& originalPrice, const Text& price);

  Ref<SceneObject> _simpleIapContainer;
  Ref<SceneObject> _bundleIapContainer;
  Ref<SceneObject> _subscriptionImage;
  Ref<SceneObject> _subscriptionInfo;
  Ref<SceneObject> _lifetimePurchaseInfo;
  Ref<Image> _simpleIapImage;  // both keep their sprite's aspect
  Ref<Image> _bundleIapImage;
  Ref<Label> _iapNameText;
  Ref<Label> _iapOriginalPriceText;
  Ref<Label> _iapPriceText;
  Ref<Label> _monthlyPriceText;
  Ref<Label> _afterFirstMonthText;

  FIELDS(Component, _simpleIapContainer, _bundleIapContainer, _subscriptionImage, _subscriptionInfo,
         _lifetimePurchaseInfo, _simpleIapImage, _bundleIapImage, _iapNameText, _iapOriginalPriceText, _iapPriceText,
         _monthlyPriceText, _afterFirstMonthText)
};

}  // namespace Corvane::World
