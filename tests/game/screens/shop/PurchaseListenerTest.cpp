/*
 * Completes a purchase while the settings are in front, once for a pack and once for a
 * subscription, and checks that the matching thanks appear only after the return to the map.
 */
#include "tests/game/screens/locks/Resort.h"

namespace PurchaseListenerTest {

using namespace Testing;

TEST("what is bought while no screen that sells is in front waits for the next one") {
  Resort resort;
  for (const auto& [pack, thanks] :
       {std::pair("dress_up", "IapPurchaseConfirmState"), std::pair("club", "SubscriptionActivatedState")}) {
    resort.GetFront()->QueueStateChange(SceneSM::Dialog::SettingsState);
    resort.Settle();
    resort.CompletePurchase(pack);
    CHECK(resort.GetFrontName() == "SettingsState");

    resort.PressBack();
    resort.Settle();
    CHECK(resort.GetFrontName() == thanks);
    // Leaving the thanks ends on the map, where the next round starts.
    resort.PressBack();
    resort.Settle();
    CHECK(resort.GetFrontName() == "WorldMapState");
  }
}

}  // namespace PurchaseListenerTest
