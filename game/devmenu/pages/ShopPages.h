#pragma once

#include "game/devmenu/framework/DeveloperMenuPage.h"

// What is bought, given and taken back.
namespace Corvane::World {

using namespace DeveloperMenu;

class IapPage : public DeveloperMenuPage {
 public:
  IapPage() : DeveloperMenuPage("Iap") {}

 protected:
  void Build() override;

 private:
  /// At the next visit of the world map, unless the player has it already.
  static void OfferLimitedTimeGift(const Text& giftId, bool isOffered);
};

/// Makes the shop's offers change places sooner.
class IapRotationPage : public DeveloperMenuPage {
 public:
  IapRotationPage() : DeveloperMenuPage("IapRotationPage") {}

 protected:
  void Build() override;
};

/// Buys the subscription as a player does, and ends it as the store does.
class SubscriptionPage : public DeveloperMenuPage {
 public:
  SubscriptionPage() : DeveloperMenuPage("Subscription") {}

 protected:
  void Build() override;

 private:
  void StartSubscriptionPurchase();
  void SimulateSubscriptionDeactivated();
};

/// Takes bought packs back, as the store does.
class RefundsPage : public DeveloperMenuFreshPage {
 public:
  RefundsPage() : DeveloperMenuFreshPage("Refunds") {}

 protected:
  void Build() override;

 private:
  void OnIapRefund(const Text& iapSuffix);
};

/// Lists the packs that the store or the remote configuration doesn't know.
class IapValidationPage : public DeveloperMenuPage {
 public:
  IapValidationPage() : DeveloperMenuPage("Iap Validation") {}

 protected:
  void Build() override;

 private:
  static List<Text> ValidateIaps();
};

}  // namespace Corvane::World
