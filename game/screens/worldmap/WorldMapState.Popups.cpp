// What opens over the world map without a tap: a gift, purchases that have gone through, support messages, the rating.

#include "game/screens/worldmap/WorldMapState.h"

#include "engine/scene/SceneObject.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/managers/gifts/LimitedTimeGiftManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/platform/compliance/UserSupportManager.h"
#include "game/platform/timing/AppTiming.h"
#include "game/screens/dialogs/Notices.h"
#include "game/screens/shop/OfferActions.h"
#include "game/states/LayerState.h"

namespace Corvane::World {

/// Another window may lie over the map already, such as the question for a rating.
bool WorldMapState::IsAlone() const { return GetSettledFront() == this; }

/// Each step may open a dialog; those after it then wait until the map is in front again.
void WorldMapState::SubscribeToPopups() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();

  if (!IsAlone()) return;
  TryClaimLimitedTimeGift();

  if (!IsAlone()) return;
  _purchases.Start(this, {.Confirm = [this](const auto& offer) { OfferActions::Confirm(this, offer, ""); },
                          .ConfirmSubscription = [this] { OfferActions::ConfirmSubscription(this, ""); }});

  if (!IsAlone()) return;
  const Shared<UserSupportManager> support = managers->GetUserSupportManager();
  _supportMessagePending = support->OnSupportMessagePending.Add(this, &WorldMapState::OnSupportMessagePendingChanged);
  OnSupportMessagePendingChanged(support->IsMessagePending());
  if (support->IsMessagePending()) TryQueueUserSupportMessagePendingPopup();
}

bool WorldMapState::ShouldShowLimitedTimeGiftPopup() const {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  return managers->GetLimitedTimeGiftManager()->CanClaimAnyLimitedTimeGift() &&
         managers->GetFtueManager()->IsWorldMapTutorialComplete();
}

void WorldMapState::TryClaimLimitedTimeGift() {
  if (!ShouldShowLimitedTimeGiftPopup()) return;

  const auto gift = ManagerSystem::Instance()->GetLimitedTimeGiftManager()->ClaimFirstAvailableGift();
  QueueStateChange(SceneSM::Dialog4::WelcomeGiftClaimState, MakeShared<WelcomeGiftClaimStateData>(gift));
}

void WorldMapState::TryShowRateUsPopUp() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<GamePopUpManager> popUps = managers->GetGamePopUpManager();
  const Shared<RateUsPopUpData> asked = Current::UserData()->RateUsPopUpData;
  const int days = managers->GetAppTiming()->GetActiveDaysSinceInstall() + popUps->DevMenuRateUsPopUpSkipDays;

  const bool isDue = (!asked->ShownAfterFreeSceneEntry && asked->ShouldShowAfterFreeSceneEntry) ||
                     (!asked->ShownAfterTwoDays && days > 1) || (!asked->ShownAfterFiveDays && days > 4) ||
                     (!asked->ShownPopUpAfterPurchase && asked->ShouldShowAfterPurchase);
  const Shared<LayerState> layer = GetLayerState();
  if (isDue) popUps->TryShowRateUsPopUp(layer->GetPreviousState(), layer->GetCurrentState(), layer, true);
}

/// Once for each message.
void WorldMapState::TryQueueUserSupportMessagePendingPopup() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<DiskSavedUserData> saved = Current::UserData();
  if (saved->DidShowUserSupportMessagePendingPopup || !managers->IsNetworkAvailable()) return;

  QueueStateChange(SceneSM::NativeDialog::UserSupportState);
  saved->DidShowUserSupportMessagePendingPopup = true;
}

void WorldMapState::OnSupportMessagePendingChanged(bool isPending) {
  _supportMessagePendingNotificationBadge->SetActive(isPending);
  if (isPending) return;

  Current::UserData()->DidShowUserSupportMessagePendingPopup = false;
}

}  // namespace Corvane::World
