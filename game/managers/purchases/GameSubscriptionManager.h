#pragma once

#include <functional>

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {
class IStorePlugin;
template <class Pack>
class SubscriptionManager;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

class WorldIapPack;

/// The game's side of the subscription: while it is active every pack counts as owned, and at its end they go back.
class GameSubscriptionManager : public SharedObject {
 public:
  GameSubscriptionManager(Shared<SubscriptionManager<WorldIapPack>> subscriptionManager, Ref<IStorePlugin> storePlugin);

  static Ref<WorldIapPack> GetSubscriptionPack();
  /// Whether the introductory price applies: the server knows of no earlier subscription. Applies a waiting remote
  /// configuration first.
  static bool GetShowDiscountedSubscription();
  /// As the store writes them; the second is empty without an introductory price. On failure both are absent.
  static bool TryGetSubscriptionPrices(Text& price, Text& discountedPrice);
  /// None unless this player pays less for the first month than for later ones.
  static Text FindFirstMonthPrice();

  bool IsSubscriptionActive() const;
  /// Whether it would give the player anything, and can have a price.
  bool CanShowSubscription() const;
  /// Whether CanShowSubscription holds, and the player's test group is shown it.
  bool IsOnOffer() const;
  void OpenSubscriptionCenter();

  // The screen in front shows the pop-up of an activation. Without one the pop-up waits, until the end of this run.
  void SubscribeToPopupAction(std::function<void()> popupAction);
  void UnsubscribeFromPopupAction() { _showSubscriptionPopupAction = nullptr; }
  void HandlePendingPopupAction();
  void TryTriggerPopupAction();

 private:
  void OnSubscriptionActivated(const Text& packId);
  static void OnSubscriptionDeactivated(const Text& packId);

  std::function<void()> _showSubscriptionPopupAction;
  Shared<SubscriptionManager<WorldIapPack>> _subscriptionManager;
  Ref<IStorePlugin> _storePlugin;
  bool _subscriptionPopupActionPending = false;
};

}  // namespace Corvane::World
