/*
 * Moves the clocks of time-dependent features forward and steers the rating popup and the
 * progression index. MockTimePage collects days, hours and minutes from sliders and passes the sum
 * to PutForward, which the special offers, gradual release and daily gifts pages each direct to
 * their own manager. So time moves for one feature and not for the whole program. Pages with a
 * feature toggle show the time controls only while that feature is on.
 */
#include "game/devmenu/pages/TimePages.h"

#include "engine/core/Clock.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/managers/gifts/DailyGiftsManager.h"
#include "game/managers/progression/GradualReleaseManager.h"
#include "game/managers/progression/ProgressionManager.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

// Clocks

void MockTimePage::AddMockTime() {
  AddHeader("Mock Time");
  // The sliders merely note the amounts; no clock moves until the button below is pressed.
  AddIntSlider("Days", _mockTimeDaysIncrement, 0, 30, SliderCallbackMode::OnRelease,
               [this](int days) { _mockTimeDaysIncrement = days; });
  AddIntSlider("Hours", _mockTimeHoursIncrement, 0, 24, SliderCallbackMode::OnRelease,
               [this](int hours) { _mockTimeHoursIncrement = hours; });
  AddIntSlider("Minutes", _mockTimeMinutesIncrement, 0, 60, SliderCallbackMode::OnRelease,
               [this](int minutes) { _mockTimeMinutesIncrement = minutes; });
  AddButton("Increment to current time", [this] { AddToMockedTime(); });
}

void MockTimePage::AddToMockedTime() {
  // Each amount is read and set to zero in one step, so a second press doesn't add it again. With
  // 2 days, 3 hours and 30 minutes the sum is 51.5 hours.
  PutForward(TimeSpan::FromDays(std::exchange(_mockTimeDaysIncrement, 0)) +
             TimeSpan::FromHours(std::exchange(_mockTimeHoursIncrement, 0)) +
             TimeSpan::FromMinutes(std::exchange(_mockTimeMinutesIncrement, 0)));
  // Needed to bring the sliders back to the zeros that were just stored.
  RequestRebuild();
}

void SpecialOffersPage::PutForward(TimeSpan delta) {
  ManagerSystem::Instance()->GetSpecialSaleEventManager()->DebugIncrementMockedTimeDelta(delta);
}

void GradualReleasePage::Build() {
  const Shared<FeatureFlags> flags = FeatureFlags::Instance();
  AddToggle("Gradual Release", flags->IsGradualReleaseEnabled(), [this, flags](bool isOn) {
    // Set before the rebuild, as Build reads the flag again to decide about the time controls.
    flags->SetIsGradualReleaseEnabled(isOn);
    RequestRebuild();
  });
  if (flags->IsGradualReleaseEnabled()) AddMockTime();
}

void GradualReleasePage::PutForward(TimeSpan delta) {
  ManagerSystem::Instance()->GetGradualReleaseManager()->DebugIncrementMockedTimeDelta(delta);
}

void DailyGiftsPage::Build() {
  const Shared<FeatureFlags> flags = FeatureFlags::Instance();
  AddToggle("Daily Gifts", flags->IsDailyGiftsEnabled(), [this, flags](bool isOn) {
    flags->SetIsDailyGiftsEnabled(isOn);
    RequestRebuild();
  });
  // With the gifts off, neither the time controls nor the gift buttons are built.
  if (!flags->IsDailyGiftsEnabled()) return;

  AddMockTime();
  AddButtonGroup(2,
                 {MakeShared<DeveloperMenuButton>("Skip to claim time", [this] { SkipUntilSecondsBeforeClaimTime(0); }),
                  MakeShared<DeveloperMenuButton>("Skip to 10s before claim time",
                                                  [this] { SkipUntilSecondsBeforeClaimTime(10); })});
  AddOverrideGiftsOptionButtons();
}

void DailyGiftsPage::AddOverrideGiftsOptionButtons() {
  const Shared<DailyGiftsManager> gifts = ManagerSystem::Instance()->GetDailyGiftsManager();
  List<Shared<DeveloperMenuButton>> buttons;
  Ref<GiftDefinition> gift;
  // Asks for the next unclaimed gift, the one after it and so on until the manager has no more,
  // which gives one button for each. The same variable is filled every time, so the callback must
  // take the gift by value.
  for (int skip = 0; gifts->TryGetNextUnclaimedGiftDefinition(gift, skip); ++skip) {
    buttons.Add(MakeShared<DeveloperMenuButton>(gift->GetId(), [this, gifts, gift] {
      gifts->DebugSetNextUnclaimedGiftDefinition(gift);
      // The choice changes which gift is next, so the buttons are listed anew.
      RequestRebuild();
    }));
  }
  AddHeader("Override Next Gift Order");
  AddButtonGroup(3, buttons);
}

void DailyGiftsPage::SkipUntilSecondsBeforeClaimTime(double seconds) {
  // With an hour left, 10 seconds before means a step of 3590 seconds. When less than that is left
  // the step is negative: 4 seconds left gives -6.
  PutForward(ManagerSystem::Instance()->GetDailyGiftsManager()->GetNextGiftClaimRemainingTime() -
             TimeSpan::FromSeconds(seconds));
}

void DailyGiftsPage::PutForward(TimeSpan delta) {
  ManagerSystem::Instance()->GetDailyGiftsManager()->DebugIncrementMockedTimeDelta(delta);
}

// The question for a rating

void RateUsPopupPage::Build() {
  AddButton("Force open Rate Us Popup", &RateUsPopupPage::OpenPopup);
  AddIntSlider("Days Skip Forward", 0, 0, 8, SliderCallbackMode::OnChange,
               [this](int days) { _daysSliderValue = days; });
  AddLabel("Current Days Skip", std::to_string(_currentSkipDays));
  AddButton("Increment Days Skip", [this] { IncrementDaysSkip(); });
}

void RateUsPopupPage::OpenPopup() {
  const Ref<StateMachineManager> machine = ManagerSystem::Instance()->GetStateMachineManager();
  // Queues the popup directly, with no check here of whether it is due, and passes along the state
  // that was on top.
  machine->QueueStateChange(
      SceneSM::NativeDialog::RateThisAppNativeDialogState,
      MakeShared<GamePopUpManager::RateUsPopupStateData>("DeveloperMenu", machine->GetHighestActiveLayerState()));
}

void RateUsPopupPage::IncrementDaysSkip() {
  // The running total that the label shows: 3 days added twice make 6.
  _currentSkipDays += _daysSliderValue;
  ManagerSystem::Instance()->GetGamePopUpManager()->DevMenuRateUsPopUpSkipDays = _currentSkipDays;

  // A reference into the player's data, so the lines below change the saved date itself.
  DateTime& lastShown = Current::UserData()->RateUsPopUpData->LastTimeShown;
  // The smallest date means that none has been set. Going back from it would leave the range of
  // dates, so the count starts from today.
  if (lastShown == DateTime::MinValue()) lastShown = Clock::GetUtcNow().ToLocalTime().GetDate();
  // Goes back by this step and not by the total, because earlier presses have already moved the
  // date.
  lastShown = lastShown.AddDays(-_daysSliderValue);
  RequestRebuild();
}

// Segments

void ProgressionPage::Build() {
  // The text is fixed when the page is built, which is why the button asks for a rebuild after
  // raising the index.
  AddLabel("Increment Current Index",
           "Current Index: " + std::to_string(Current::UserData()->ProgressionData->CurrentSegmentIndex));
  AddButton("Increment Current Index", [this] {
    ManagerSystem::Instance()->GetProgressionManager()->IncreaseIndex();
    RequestRebuild();
  });
}

}  // namespace Corvane::World
