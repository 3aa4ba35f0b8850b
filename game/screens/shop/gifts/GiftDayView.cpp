/*
 * Fills the parts of one gift day from its state, so that the same view can be used again for a
 * different day. Claimed and Claiming look alike here: picture and checkmark instead of the
 * wrapped form. Initialize has to come before TriggerUnlockTimeline, since it stops that timeline,
 * and whoever fills the view also feeds the countdown through UpdateTimer.
 */
#include "game/screens/shop/gifts/GiftDayView.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/unlocks/GiftDefinition.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/screens/shop/IapShopUiResources.h"

namespace Corvane::World {

void GiftDayView::Initialize(Ref<IapShopUiResources> uiResources, Ref<GiftDefinition> gift, ClaimedState claimedState,
                             const Shared<AssetLoader>& assetLoader) {
  _unlockTimeline->Stop();
  const bool isClaimed = claimedState == ClaimedState::Claimed || claimedState == ClaimedState::Claiming;
  // An unclaimed day keeps whatever sprite it had, as its image is hidden below.
  if (isClaimed) _giftImage->SetSprite(assetLoader->Load<Sprite>(gift->GetGiftPreviewSpriteReference()));

  // A claimed day has the height that the resources call unclaimed, and they are authored for that.
  _podiumImage->GetRectTransform()->SetSizeAlong(Axis::Vertical, uiResources->GetDailyGiftPodiumHeight(isClaimed));
  _checkmark->SetActive(isClaimed);
  _giftImage->GetOwner()->SetActive(isClaimed);
  _unclaimedState->SetActive(!isClaimed);
  SetTimerActive(claimedState == ClaimedState::NextDay);
}

void GiftDayView::UpdateTimer(TimeSpan remaining) {
  RichTextExtensions::SetLocalizedText(_timerText, IapUtils::GetFormattedCountdownText(remaining));
}

void GiftDayView::TriggerUnlockTimeline() { _unlockTimeline->PlayFromStart(); }

REGISTER(GiftDayView)

}  // namespace Corvane::World
