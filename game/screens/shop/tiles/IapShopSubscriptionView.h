#pragma once

#include "engine/scene/Component.h"
#include "game/states/StateAction.h"

namespace Engine {
class Label;
}  // namespace Engine

namespace Corvane::World {

class ButtonUI;

/// The tile of the subscription.
class IapShopSubscriptionView : public Component {
 public:
  Ref<ButtonUI> GetCreativeImageButton() const { return _creativeImageButton; }
  Ref<ButtonUI> GetSubscribeButton() const { return _subscribeButton; }

  /// Writes the prices.
  void RefreshSubscriptionView();
  /// Of the picture too.
  void SetSubscribeButtonAction(const StateAction& buttonAction);
  /// Offline it has neither button nor prices.
  void SetOfflineView(bool isOffline);

 private:
  Ref<ButtonUI> _creativeImageButton;
  Ref<ButtonUI> _subscribeButton;
  Ref<Label> _firstMonthText;
  Ref<Label> _afterFirstMonthText;  // may be missing
  bool _getShorterTexts = false;

  FIELDS(Component, _creativeImageButton, _subscribeButton, _firstMonthText, _afterFirstMonthText, _getShorterTexts)
};

}  // namespace Corvane::World
