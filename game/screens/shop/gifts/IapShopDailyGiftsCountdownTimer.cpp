/*
 * Keeps a label with the time until the next daily gift up to date. Created hooks Tick to a timer
 * and FixedUpdate drives that timer; each Tick asks the manager anew, so no remaining time is
 * stored here.
 */
#include "game/screens/shop/gifts/IapShopDailyGiftsCountdownTimer.h"

#include "engine/core/Clock.h"
#include "engine/ui/Label.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/platform/localization/RichTextLocalizer.h"

namespace Corvane::World {

void IapShopDailyGiftsCountdownTimer::UpdateTimerText(TimeSpan remaining) {
  RichTextExtensions::SetLocalizedText(_countdownText, IapUtils::GetFormattedCountdownText(remaining));
}

void IapShopDailyGiftsCountdownTimer::Created() {
  _ticked = _tickTimer.OnComplete.Add(this, &IapShopDailyGiftsCountdownTimer::Tick);
  _tickTimer.Start(1, true);
  // Without this the view would stay as authored until the timer first completes.
  Tick();
}

void IapShopDailyGiftsCountdownTimer::FixedUpdate() { _tickTimer.Update(Clock::FixedDeltaTime); }

void IapShopDailyGiftsCountdownTimer::Tick() {
  const Shared<DailyGiftsManager> gifts = ManagerSystem::Instance()->GetDailyGiftsManager();
  const TimeSpan remaining = gifts->GetNextGiftClaimRemainingTime();
  _timerView->SetActive(gifts->GetUnclaimedGiftCount() >= 1 && remaining > TimeSpan::Zero());
  UpdateTimerText(remaining);
}

REGISTER(IapShopDailyGiftsCountdownTimer)

}  // namespace Corvane::World
