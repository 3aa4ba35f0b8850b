// The ways to the dialogs that many screens share.

#include "game/presentation/BaseState.h"

#include "game/analytics/events/AppEvents.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/shop/IapOfferData.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/plugins/Publishing.h"
#include "game/platform/support/BuildInfo.h"
#include "game/platform/urls/UrlManager.h"
#include "game/presentation/dialogs/IapPackDetailedStateData.h"
#include "game/presentation/dialogs/ParentalGateStateData.h"
#include "game/presentation/dialogs/PopupStateData.h"
#include "game/presentation/dialogs/UrlOpener.h"
#include "game/states/LayerState.h"

namespace Corvane::World {

// Runs the action behind the parental gate. With the flag off or in China there is no gate, and
// the action runs before this returns; otherwise it travels in the dialog's data. A caller must be
// ready for both. The offer may be null, and the action then gets a null pack.
void BaseState::QueueParentalGateStateChange(OnParentalGateSuccess onSuccess, Shared<IapOfferData> offer) {
  const std::string openedFrom = _layerState->GetCurrentStateName();
  if (!FeatureFlags::Instance()->IsParentalGateEnabled() || Publishing::IsChina())
    return onSuccess(offer ? offer->_worldIapPack : nullptr, openedFrom);

  QueueStateChange(SceneSM::Dialog4::ParentalGateState,
                   MakeShared<ParentalGateStateData>(openedFrom, offer, std::move(onSuccess)));
}

// QueueStateChange throws for a layer below the caller's own, so this must not be called from a
// screen above the layer of this dialog.
void BaseState::QueueDetailedViewStateChange(Shared<IapOfferData> iapOfferData, IapStoreListingType iapStoreListingType,
                                             std::function<void()> reloadIapOffersAndUiAction) {
  QueueStateChange(
      SceneSM::Dialog3::IapPackDetailedState,
      MakeShared<IapPackDetailedStateData>(iapOfferData, iapStoreListingType, std::move(reloadIapOffersAndUiAction),
                                           _layerState->GetCurrentStateName()));
}

void BaseState::OpenTermsOfSubscription() {
  Text price;
  Text discountedPrice;
  // Without prices the terms still open, with the "pending" text in the place of the price. The
  // discounted price is only fetched because the call gives both.
  if (!GameSubscriptionManager::TryGetSubscriptionPrices(price, discountedPrice)) {
    price = Localizer::GetText("common.iap_shop.pending");
  }
  const std::string title = Localizer::GetText("subscription.cover-page.terms");
  const std::string body = Localizer::GetText(GetTermsOfSubscriptionLocalizationKey(), price);
  QueueStateChange(SceneSM::Dialog4::PopupState,
                   MakeShared<PopupStateData>("<size=150%>" + title + "</size><br><br>" + body));
}

const char* BaseState::GetTermsOfSubscriptionLocalizationKey() {
  // Every build that is not for iOS gets the Android text.
  return BuildInfo::IsIos ? "subscription.terms.ios" : "subscription.terms.android";
}

void BaseState::OpenPrivacyPolicyLink() {
  // Sent before the gate, so the click counts even if the gate is never passed.
  SendPrivacyPolicyClickedEvent();
  // The lambda captures nothing and looks up the address when it runs. It therefore does not need
  // this screen to be alive, and it opens the address that is valid by then.
  QueueParentalGateStateChange([](Ref<WorldIapPack>, Text) {
    UrlOpener::TryOpenUrl(ManagerSystem::Instance()->GetUrlManager()->GetPrivacyPolicy(), "privacy_policy");
  });
}

void BaseState::SendPrivacyPolicyClickedEvent() {
  PrivacyPolicyLinkClick::Create(_layerState->GetCurrentStateName()).Post();
}

void BaseState::OpenOfferUnavailablePopup() {
  // Without a network, offers cannot be on their way, so the player is told of the connection
  // instead.
  if (!ManagerSystem::Instance()->IsNetworkAvailable()) return OpenNoInternetState();
  OpenNotice("common.iap_shop.preparing_offers");
}

void BaseState::OpenPaymentPendingPopup() { OpenNotice("common.iap_shop.payment_pending"); }

void BaseState::OpenNotice(const char* localizationKey) {
  const auto popup = MakeShared<PopupStateData>(Localizer::GetText(localizationKey));
  // Set before the data is queued, because the change may start at once inside QueueStateChange.
  popup->PopupType = PopupStateType::InfoOneButton;
  QueueStateChange(SceneSM::Dialog4::PopupState, popup);
}

void BaseState::OpenParentalGateForRateUsNative() {
  // Pack and origin do not matter here; the gate only decides whether the system's rating dialog
  // opens.
  QueueParentalGateStateChange([](Ref<WorldIapPack>, Text) { RateThisAppPlugin::OpenSystemRateThisAppDialog(); });
}

}  // namespace Corvane::World
