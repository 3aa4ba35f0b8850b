/*
 * Switches a shop row between two looks: a button for a gift that can be claimed now, and a strip
 * of past and coming days. SetData picks the look whenever the list fills the row; Claim goes from
 * button to strip, and Tick goes back once the countdown has run out. Filling in a next day is
 * what starts the timer.
 */
#include "game/screens/shop/gifts/IapShopScrollerDailyGiftsRow.h"

#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/analytics/events/GiftEvents.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/presentation/widgets/Graphics.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

// With 7 slots half is 3. 1 claimed and 10 unclaimed give 1 and 6; 10 claimed and 2 unclaimed give
// 5 and 2, the past taking the slots that the future can't fill; 10 and 10 give 3 and 4, so an odd
// slot goes to the future.
IapShopScrollerDailyGiftsRow::GiftSlots IapShopScrollerDailyGiftsRow::GetDisplayableClaimedAndUnclaimedGiftSlots(
    int slots, int claimed, int unclaimed) {
  const int half = slots / 2;
  if (claimed < half) return {claimed, std::min(unclaimed, slots - claimed)};
  if (unclaimed < slots - half) return {std::min(claimed, slots - unclaimed), unclaimed};
  return {half, slots - half};
}

void IapShopScrollerDailyGiftsRow::SetData(Shared<IapShopScrollerRowData> data) {
  const auto row = data.As<IapShopScrollerDailyGiftsRowData>();
  StretchBackground(_backgroundGradient, row->RowIndex == 0, row->IsLastRow);
  ShowEdgeColors(_backgroundGradient, *row);
  if (ManagerSystem::Instance()->GetDailyGiftsManager()->IsClaimableGiftAvailable()) return ShowClaimButton(false);

  // A timeline that was put away with the row would go on from where it was.
  _claimButtonShowTimeline->Stop();
  _giftRevealTimeline->Stop();
  _claimUiParent->SetActive(false);
  PopulateGiftDaysUi(false);
}

void IapShopScrollerDailyGiftsRow::Enabled() {
  for (const Ref<ButtonUI> button : _claimButtons)
    _handlers.push_back(button->OnClicked.Add(this, &IapShopScrollerDailyGiftsRow::Claim));
  _handlers.push_back(_claimTimer.OnComplete.Add(this, &IapShopScrollerDailyGiftsRow::Tick));
}

// Unscaled time keeps the countdown at its pace when game time is slowed.
void IapShopScrollerDailyGiftsRow::Update() { _claimTimer.Update(Clock::GetUnscaledDeltaTime()); }

void IapShopScrollerDailyGiftsRow::Disabled() {
  _handlers.clear();
  _claimTimer.Stop();
}

void IapShopScrollerDailyGiftsRow::ShowClaimButton(bool animate) {
  const Shared<DailyGiftsManager> gifts = ManagerSystem::Instance()->GetDailyGiftsManager();
  Ref<GiftDefinition> gift;
  if (!gifts->TryGetNextUnclaimedGiftDefinition(gift)) return;

  // The exchange hands back the gift shown before, so filling the row again with the same gift
  // posts nothing. The number sent counts from 1: with 4 gifts claimed, this is gift 5.
  if (std::exchange(_shownGift, gift) != gift)
    DailyGiftShow::Create(GetTimeSinceFirstStartAppMs(), gift->GetId(), gifts->GetClaimedGiftCount() + 1).Post();
  _giftRevealTimeline->Stop();
  animate ? _claimButtonShowTimeline->PlayFromStart() : _claimButtonShowTimeline->PlayLastFrame();
  _claimButtonGiftImage->SetSprite(_setting.AssetLoader->Load<Sprite>(gift->GetGiftPreviewSpriteReference()));
  SetClaimButtonsInteractable(true);
}

void IapShopScrollerDailyGiftsRow::SetClaimButtonsInteractable(bool interactable) const {
  for (const Ref<ButtonUI> button : _claimButtons) button->SetInteractable(interactable);
}

void IapShopScrollerDailyGiftsRow::Claim() {
  _claimButtonShowTimeline->Stop();
  _giftRevealTimeline->PlayFromStart();
  // A second press during the reveal would run Claim again. ShowClaimButton turns the buttons back
  // on.
  SetClaimButtonsInteractable(false);

  // The clock may have been set back since the button came.
  const Shared<DailyGiftsManager> gifts = ManagerSystem::Instance()->GetDailyGiftsManager();
  const bool isDue = gifts->IsClaimableGiftAvailable();
  // Claimed before the strip is filled, because that reads the counts and takes the last claimed
  // gift for the one to reveal.
  if (isDue) gifts->ClaimNextGift();
  PopulateGiftDaysUi(isDue);
}

void IapShopScrollerDailyGiftsRow::PopulateGiftDaysUi(bool claiming) {
  const Shared<DailyGiftsManager> gifts = ManagerSystem::Instance()->GetDailyGiftsManager();
  const GiftSlots slots = GetDisplayableClaimedAndUnclaimedGiftSlots(_giftDays.Count(), gifts->GetClaimedGiftCount(),
                                                                     gifts->GetUnclaimedGiftCount());
  const List<Ref<GiftDefinition>> claimed = gifts->GetLastClaimedGifts(slots.Claimed);

  _giftDaysParent->SetActive(true);
  for (int i = 0; i < _giftDays.Count(); ++i) {
    // Counts from the gifts really returned. With 3 of them, slot 2 gives -1, the newest and the
    // one to reveal after a claim; slot 3 gives 0, the next day; slot 4 gives 1, a future one.
    const int daysAhead = i - claimed.Count();
    Ref<GiftDefinition> coming;
    if (daysAhead < 0) {
      SetGiftDayUiData(_giftDays[i], claimed[i],
                       claiming && daysAhead == -1 ? ClaimedState::Claiming : ClaimedState::Claimed);
    } else if (daysAhead < slots.Unclaimed && gifts->TryGetNextUnclaimedGiftDefinition(coming, daysAhead)) {
      SetGiftDayUiData(_giftDays[i], coming, daysAhead == 0 ? ClaimedState::NextDay : ClaimedState::Future);
    } else {
      _giftDays[i]->GetOwner()->SetActive(false);
    }
  }
}

void IapShopScrollerDailyGiftsRow::SetGiftDayUiData(Ref<GiftDayView> day, Ref<GiftDefinition> gift,
                                                    ClaimedState claimedState) {
  day->GetOwner()->SetActive(true);
  day->Initialize(_setting.UiResources, gift, claimedState, _setting.AssetLoader);

  if (claimedState == ClaimedState::Claiming) {
    _revealedGiftPointer->SetAnchoredPosition(day->RequireComponent<RectTransform>()->GetAnchoredPosition());
    day->TriggerUnlockTimeline();
  } else if (claimedState == ClaimedState::NextDay) {
    // Set before Tick, which writes to this view. Tick is called at once so that no old text shows
    // until the timer completes.
    _nextGiftDayView = day;
    _claimTimer.Start(1, true);
    Tick();
  }
}

void IapShopScrollerDailyGiftsRow::Tick() {
  const TimeSpan remaining =
      std::max(ManagerSystem::Instance()->GetDailyGiftsManager()->GetNextGiftClaimRemainingTime(), TimeSpan::Zero());
  _nextGiftDayView->UpdateTimer(remaining);
  if (remaining > TimeSpan::Zero()) return;

  // Stopped first, or each further tick would play the button's entrance again.
  _claimTimer.Stop();
  OnNextGiftBecameClaimable();
}

REGISTER(IapShopScrollerDailyGiftsRow)

}  // namespace Corvane::World
