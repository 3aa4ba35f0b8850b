/*
 * Lets a developer unlock purchases, force gifts, change the offer rotation, start or end the
 * subscription, refund packs and check the pack setup. The pages keep little themselves: they read
 * the purchase managers while building and call those managers from their buttons. After a change
 * that affects what a page shows, it asks for a rebuild, so conditions in Build decide anew which
 * controls appear. Several controls depend on loaded prices or packs, which is why some pages
 * offer a Refresh button.
 */
#include "game/devmenu/pages/ShopPages.h"

#include "game/data/config/ApplicationConfig.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapConfig.h"
#include "game/data/shop/IapOfferLocalData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/managers/Current.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/monetization/subscriptions/SubscriptionManager.h"
#include "game/screens/selector/CharacterSelectorState.h"
#include "game/states/LayerState.h"
#include "game/states/StateMachineManager.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {
namespace {

// The one list of packs behind both refunds and validation, so the two agree on which packs exist.
Ref<WorldIapPacksGroup> GetAllPacks() { return ApplicationConfig::Instance()->_iapConfig->GetIapPacksGroup(); }

}  // namespace

// Gifts and packs

void IapPage::Build() {
  AddHeader("General");
  // Looks the manager up at the press, so the button holds on to nothing.
  AddButton("Unlock all IAPs", [] { ManagerSystem::Instance()->GetGamePurchaseManager()->DebugUnlockAllIaps(); });
  AddToggle("Bypass store purchase flow", false, nullptr);
  AddHeader("Character Creator");
  AddToggle("Enable unlimited characters", false,
            [](bool isOn) { CharacterSelectorState::DebugEnableUnlimitedCharacters = isOn; });
  AddHeader(
      "Welcome Gift \nShould trigger welcome gift popup after next world map enter if the gift has not yet been "
      "claimed.");
  AddToggle("Force Welcome Gift", false, [](bool isOn) { OfferLimitedTimeGift("WelcomeGift", isOn); });
  AddHeader(
      "Christmas Gift \nShould trigger christmas gift popup after next world map enter if the gift has not yet been "
      "claimed.");
  AddToggle("Force Christmas Gift", false, [](bool isOn) { OfferLimitedTimeGift("ChristmasGift", isOn); });
}

// Changes the configuration held in memory, the place where the offered gifts are listed; it
// doesn't show a popup itself.
void IapPage::OfferLimitedTimeGift(const Text& giftId, bool isOffered) {
  const auto sections =
      ManagerSystem::Instance()->GetGameBackendConfigurationManager()->GetBackendConfiguration()->_configQ;
  // A reference is needed here: a section created on the next line must land in the configuration
  // and not just in a local pointer.
  Shared<LimitedTimeGiftConfiguration>& section = sections->_limitedTimeGiftConfiguration;
  if (!section) section = MakeShared<LimitedTimeGiftConfiguration>();
  if (!section->_availableLimitedTimeGifts) section->_availableLimitedTimeGifts = {};

  List<Text> offered = section->_availableLimitedTimeGifts;
  if (isOffered) {
    // Switching the gift on again leaves a single entry, so one removal is enough to withdraw it.
    CollectionExtensions::AddIfNotContains(offered, giftId);
  } else {
    offered.Remove(giftId);
  }
}

void IapRotationPage::Build() {
  const Shared<IapRotationManager> rotation = ManagerSystem::Instance()->GetIapRotationManager();
  AddToggle("Use custom rotation time", rotation->_dbgUseCustomRotationTime, [this, rotation](bool isOn) {
    // The flag must be set before the rebuild, because Build reads it to decide whether the time
    // slider exists.
    rotation->_dbgUseCustomRotationTime = isOn;
    RequestRebuild();
  });
  // Without custom time the page ends here, with the toggle alone.
  if (!rotation->_dbgUseCustomRotationTime) return;
  // Allows 10 to 100 seconds, written once the slider is released.
  AddIntSlider("Time in S", rotation->_dbgCustomRotationTime, 10, 100, SliderCallbackMode::OnRelease,
               [rotation](int seconds) { rotation->_dbgCustomRotationTime = seconds; });
}

// The subscription

void SubscriptionPage::Build() {
  // Comes before the early return, so that the page can be tried again while prices or packs are
  // still missing.
  AddButton("Refresh", [this] { RequestRebuild(); });

  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  Text price;
  Text discountedPrice;
  // Both the prices and the packs must be there; if either is absent, no purchase button is
  // offered.
  if (!GameSubscriptionManager::TryGetSubscriptionPrices(price, discountedPrice) ||
      !managers->GetGamePurchaseManager()->GetIapPacksAvailable()) {
    return;
  }
  // An active subscription can only be ended here, so the two buttons never stand side by side.
  if (managers->GetGameSubscriptionManager()->IsSubscriptionActive()) {
    AddButton("Unsubscribe", [this] { SimulateSubscriptionDeactivated(); });
    return;
  }
  const Text firstMonthPrice = GameSubscriptionManager::FindFirstMonthPrice();
  // Shows the price of the first month if there is one, otherwise the regular price.
  AddButton("Subscribe - " + (firstMonthPrice ? firstMonthPrice : price).ToString(),
            [this] { StartSubscriptionPurchase(); });
}

void SubscriptionPage::StartSubscriptionPurchase() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  // The name of the state at index 0 goes along with the purchase. Nothing here waits for the
  // outcome, so Refresh is the way to see it on this page later.
  managers->GetGamePurchaseManager()->StartBuying(GameSubscriptionManager::GetSubscriptionPack(),
                                                  managers->GetStateMachineManager()->GetCurrentState(0)->GetName());
  RequestRebuild();
  DeveloperMenuComponent::Instance()->Close();
}

void SubscriptionPage::SimulateSubscriptionDeactivated() {
  // The same call that RefundsPage makes for a subscription pack; the rebuild then lets Build
  // choose the button again.
  ManagerSystem::Instance()->GetSubscriptionManager()->DeactivateSubscription();
  RequestRebuild();
  DeveloperMenuComponent::Instance()->Close();
}

// Refunds

void RefundsPage::Build() {
  std::vector<std::string> suffixes;
  for (const auto& [suffix, isOwned] : Current::UserData()->SerializedCompletedNonConsumableIapSuffixes) {
    suffixes.push_back(suffix);
  }
  // Sorted in a list of its own, so that the buttons stand in alphabetical order whatever order
  // the saved data has.
  std::ranges::sort(suffixes);

  AddHeader(suffixes.empty() ? "No purchased iaps found." : "Select Iap to refund.");
  for (const std::string& suffix : suffixes) {
    // The suffix is copied into the callback, since the list is gone when the button is pressed.
    AddButton(suffix, [this, suffix] { OnIapRefund(suffix); });
  }
}

void RefundsPage::OnIapRefund(const Text& iapSuffix) {
  // The saved data knows packs by suffix, the refund manager by full id; the pack links the two. A
  // suffix that no longer belongs to a pack is ignored.
  const Ref<IapPack> pack = GetAllPacks()->GetIapPackByIdSuffix(iapSuffix);
  if (!pack) return;
  if (pack->IsSubscription()) {
    ManagerSystem::Instance()->GetSubscriptionManager()->DeactivateSubscription();  // the store would say that it lasts
  } else {
    ManagerSystem::Instance()->GetRefundManager()->OnIapRefundReceived(pack->Id);
  }
  // Builds the list again from the saved purchases, so it reflects what the managers have changed
  // by then.
  RequestRebuild();
}

// Checks

void IapValidationPage::Build() {
  if (ManagerSystem::Instance()->GetGamePurchaseManager()->GetIapPacksAvailable()) {
    // Choosing an entry runs the checks again; the callback accepts whatever arguments the list
    // passes and uses none.
    AddList("Iaps with problems", ValidateIaps(), [this](auto&&...) { RequestRebuild(); });
    return;
  }
  AddHeader("Store not loaded yet.");
  AddButton("Refresh", [this] { RequestRebuild(); });
}

// One pack can add up to three lines, one for each place that doesn't know it, and an empty result
// means that no check failed.
List<Text> IapValidationPage::ValidateIaps() {
  const Shared<GamePurchaseManager> offers = ManagerSystem::Instance()->GetGamePurchaseManager();
  const auto purchases = ManagerSystem::Instance()->GetPurchaseManager();
  List<Text> problems;
  for (const Ref<IapPack> pack : GetAllPacks()->GetIapPacks()) {
    const std::string suffix = pack->SuffixId.ToString();
    // Packs with this part anywhere in their suffix are left out of all three checks.
    if (suffix.find("disc1") != suffix.npos) continue;

    // Only the pack whose suffix is the main one of its offer is looked up among the offer
    // configurations. The others are compared just with the store and the backend.
    const bool isMainPack = pack.Cast<WorldIapPack>()->_iapOfferLocalData->GetMainSuffixId() == pack->SuffixId;
    if (isMainPack && !offers->HasOfferConfiguration(suffix)) problems.Add(suffix + " not in GRID");
    if (!purchases->GetStoreIapPackManager()->GetPack(pack->Id)) problems.Add(suffix + " not in STORE");
    if (!purchases->GetBackendIapPackManager()->GetPack(pack->Id)) problems.Add(suffix + " not in SHEETS");
  }
  return problems;
}

}  // namespace Corvane::World
