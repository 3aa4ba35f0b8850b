#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::World {

/// The subscription's price, laid over a screen while its tab of offers is open.
class SubscriptionOverlay : public Component {
 public:
  /// Whether the test group is shown the subscription, the tab is open, and subscribing would give anything.
  static bool GetShouldShow(bool isIapTabActive);
  bool GetShouldShow() const { return GetShouldShow(GetIsIapTabActive()); }

  /// Writes the price.
  void UpdateLayout();
  void UpdateVisibility() { SetVisible(GetShouldShow()); }
  void HandleStatePurchasableDataUpdated();
  void SetVisible(bool visible);

 protected:
  /// Writes the price, and keeps up with the screen from now on.
  void Follow(Event<>& tabSwitched, Event<>& purchasableDataUpdated);
  virtual bool GetIsIapTabActive() const = 0;

 private:
  Ref<Label> _monthlyPriceLabel;

  FIELDS(Component, _monthlyPriceLabel)
};

}  // namespace Corvane::World
