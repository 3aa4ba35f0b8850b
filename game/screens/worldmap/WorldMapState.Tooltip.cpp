// Which banner hangs below the shop's button, and where a tap on it leads.

#include "game/screens/worldmap/WorldMapState.h"

#include "game/analytics/events/ShopEvents.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/screens/recording/VideoRecorderManager.h"
#include "game/screens/worldmap/TooltipUiController.h"

namespace Corvane::World {

void WorldMapState::TryShowTooltipWithDelay() {
  if (!_tooltipShowDelayTimer.IsPlaying()) _tooltipShowDelayTimer.Start(_tooltipDelay, /*loop=*/false);
}

void WorldMapState::TryShowTooltip() {
  using Type = TooltipManager::Type;
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Ref<VideoRecorderManager> recorder = VideoRecorderManager::Instance();
  if (!managers->GetFtueManager()->IsWorldMapTutorialComplete()) return;
  if (recorder && (recorder->IsCountingDown() || recorder->IsRecording())) return;
  if (!IsAlone()) return;

  const bool hasGift =
      FeatureFlags::Instance()->IsDailyGiftsEnabled() && managers->GetDailyGiftsManager()->IsClaimableGiftAvailable();
  if (hasGift && _tooltipUi->TryShow(Type::DailyGift)) return;

  const Shared<DiskSavedUserData> saved = Current::UserData();
  const Shared<GameSubscriptionManager> subscription = managers->GetGameSubscriptionManager();
  if (subscription->IsSubscriptionActive()) return;
  if (subscription->IsOnOffer() && _tooltipUi->TryShow(Type::Subscription)) return;

  if (saved->IapRotationData->ShowIapBanner && saved->SubscriptionAbTestData->GetShowIaps()) TryShowFeaturedTooltip();
}

void WorldMapState::TryShowFeaturedTooltip() {
  using Type = TooltipManager::Type;
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  Shared<IapOfferData> offer;
  Text categoryId;
  if (!managers->GetIapRotationManager()->GetRotationFeaturedIap(offer, categoryId)) return;

  Ref<IapShopSpecialSaleListingCategory> sale;
  if (categoryId && managers->GetSpecialSaleEventManager()->TryGetActiveEventById(categoryId, sale)) {
    _tooltipUi->TryShow(Type::SpecialSaleEvent, GetAssetLoader(), sale);
  } else {
    _tooltipUi->TryShow(Type::IapPack, GetAssetLoader(), offer);
  }
}

void WorldMapState::FollowTooltip(ShopSection section) {
  ShopBannerClick::Create(GetTimeSinceFirstStartAppMs(), ToString(_tooltipUi->GetCurrentlyShowingTooltipType()),
                          _tooltipUi->GetCurrentlyShowingTooltipOffer())
      .Post();
  QueueIapShopState("map-tooltip", section);
}

void WorldMapState::OnTooltipSubscriptionBannerClicked() {
  FollowTooltip(ShopSection::Subscription);
  SubscriptionBannerClick::Create(GetTimeSinceFirstStartAppMs()).Post();
}

/// Whichever way the shop is opened, the offer on the banner counts as seen.
void WorldMapState::QueueIapShopState(const Text& entryPoint, ShopSection section) {
  using Type = TooltipManager::Type;
  const Type shown = _tooltipUi->GetCurrentlyShowingTooltipType();
  if (shown == Type::IapPack || shown == Type::SpecialSaleEvent) IapRotationManager::DisableCurrentIapRotationBanner();
  if (shown == Type::Subscription)
    ManagerSystem::Instance()->GetTooltipManager()->DisableTooltipTypeForCurrentSession(shown);

  const bool showsFeatured = shown == Type::IapPack && section == ShopSection::Packs;
  QueueStateChange(
      SceneSM::Dialog::IapShopState,
      MakeShared<IapShopStateData>(entryPoint, section, showsFeatured ? _featuredIapShopCategory : nullptr));
}

}  // namespace Corvane::World
