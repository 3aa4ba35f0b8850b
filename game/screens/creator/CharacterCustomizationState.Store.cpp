// The creator's ways to the store, and what it does after a purchase.

#include "game/screens/creator/CharacterCustomizationState.h"

#include "engine/assets/AssetReference.h"
#include "engine/core/WhileAlive.h"
#include "game/data/remote/IapListing.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/presentation/BaseState.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/screens/creator/CharacterPreview.h"
#include "game/screens/creator/store/CharacterCustomizationIapTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/Displayables.h"
#include "game/screens/selector/CharacterSelectorState.h"
#include "game/screens/shop/IapPurchaseConfirmStateData.h"
#include "game/screens/shop/OfferActions.h"
#include "game/screens/shop/SubscriptionPageStateData.h"
#include "game/states/StateAction.h"

namespace Corvane::World {

// Purchases are listened for only once OnEnter has run to its end, since the callbacks refill tabs
// that an unfinished entry may lack. Start is called again at each later return to the front.
void CharacterCustomizationState::OnWillBringToFront() {
  BaseState::OnWillBringToFront();
  if (!_hasEntered) return;

  _purchases.Start(this, {.Refresh = [this] { HandlePurchasableDataUpdated(); },
                          .Confirm = [this](const auto& offer) { HandlePurchaseConfirmed(offer); },
                          .ConfirmSubscription = [this] { QueueSubscriptionActivatedPopupState(); }});
}

// The result has two guards. WhileAlive drops the call once the screen object is gone, and
// _hasEntered drops it when the object lives on but OnExit has run: a purchase that ends after the
// player has left refills nothing.
std::function<void()> CharacterCustomizationState::Bind(void (CharacterCustomizationState::*operation)()) {
  return WhileAlive(this, [this, operation] {
    if (_hasEntered) (this->*operation)();
  });
}

// Call it after BuildTabs, which makes the adapter handed over here. The tab joins _tabs but not
// _optionsTabs, so RepopulateOptionsTabs passes it by and it has to be refilled separately.
Shared<CharacterCustomizationIapTab> CharacterCustomizationState::AddIapTab() {
  _iapTab = MakeShared<CharacterCustomizationIapTab>(
      Ref(this), _iapListViewDataAdapter,
      WhileAlive(this, [this](Shared<IapOfferData> offer) { SendIapPackShownEvent(offer); }));
  _iapTab->Initialize(GetAssetLoader());
  _tabs.Add(_iapTab);
  return _iapTab;
}

// Buttons

void CharacterCustomizationState::HandleIapBlockElementClicked(ActionData block) {
  OfferActions::Buy(this, block.As<Shared<DisplayableIapBlock>>()->GetOfferData()->_worldIapPack);
}

void CharacterCustomizationState::OnIapPackBuyButtonPressed(ActionData offer) {
  OfferActions::Buy(this, OfferActions::GetOfferToBuy(offer)->_worldIapPack);
}

// The callback only refills the tabs. Unlike HandlePurchasableDataUpdated it neither leaves an
// unavailable tab nor raises OnPurchasableDataUpdated.
void CharacterCustomizationState::OnIapPackViewClicked(ActionData offer) {
  QueueDetailedViewStateChange(offer.As<Shared<IapOfferData>>(), IapStoreListingType::MiniStoreCharacterCreator,
                               Bind(&CharacterCustomizationState::HandleIapPackPurchasedFromDetailedView));
}

void CharacterCustomizationState::HandleSubscriptionDetailsButtonClicked() {
  QueueStateChange(SceneSM::Dialog3::SubscriptionPageState,
                   MakeShared<SubscriptionPageStateData>(IapStoreListingType::MiniStoreCharacterCreator));
}

void CharacterCustomizationState::HandleSubscriptionPurchaseButtonClicked() {
  OfferActions::Buy(this, GameSubscriptionManager::GetSubscriptionPack());
}

// The character id is read before closing, because OnExit destroys the preview. The skip is also
// set before CloseDialog2, so that it is in place when the closing starts.
void CharacterCustomizationState::OnExploreIapShopButtonPressed() {
  if (!_stateData->CharacterSelectorState) return;
  _stateData->CharacterSelectorState->OpenIapShop(_characterPreview->GetCharacterId());
  GetStateTransitionComponent()->SetSkipNextTransitionOut(true);
  CloseDialog2();
}

// After a purchase

void CharacterCustomizationState::HandlePurchaseConfirmed(Shared<IapOfferData> offer) {
  // The page gets the refresh through Bind, as it may call back when this screen has already been
  // left.
  QueueStateChange(SceneSM::Dialog4::IapPurchaseConfirmState,
                   MakeShared<IapPurchaseConfirmStateData>(
                       offer, Ref<BaseState>(this), Bind(&CharacterCustomizationState::HandlePurchasableDataUpdated)));
}

void CharacterCustomizationState::QueueSubscriptionActivatedPopupState() {
  QueueStateChange(SceneSM::Dialog4::SubscriptionActivatedState);
}

void CharacterCustomizationState::HandleIapPackPurchasedFromDetailedView() {
  RepopulateOptionsTabs();
  if (_iapTab) _iapTab->RepopulateData();
}

void CharacterCustomizationState::HandlePurchasableDataUpdated() {
  HandleIapPackPurchasedFromDetailedView();
  for (const auto tab : _tabs) {
    // The active tab is asked for anew at each turn, so the first available tab wins. If the
    // active one has become unavailable and _tabs holds A unavailable, B and C available, then A
    // is skipped, B is entered, and at C nothing more happens.
    if (!GetActiveTab()->GetIsAvailable() && tab->GetIsAvailable()) EnterTransitionTo(tab);
  }
  // Raised last, so listeners find the tabs refilled and a switch, if there was one, done.
  OnPurchasableDataUpdated.Raise();
}

}  // namespace Corvane::World
