/*
 * Developer menu pages that let date-dependent features be tried without waiting. Three of them
 * share a base that holds day, hour and minute amounts and leaves it to the derived page, through
 * PutForward, to say where a time span goes. The rate-us and progression pages stand outside that
 * base.
 */
#pragma once

#include "engine/core/DateTime.h"
#include "game/devmenu/framework/DeveloperMenuPage.h"

// What depends on days, for those who can't wait for them.
namespace Corvane::World {

using namespace DeveloperMenu;

/// Puts one manager's clock forward. No other clock hears of it.
class MockTimePage : public DeveloperMenuFreshPage {
 protected:
  using DeveloperMenuFreshPage::DeveloperMenuFreshPage;

  void AddMockTime();
  // Pure virtual: a new time page cannot be created until it names the clock that receives the
  // span.
  virtual void PutForward(TimeSpan delta) = 0;

 private:
  void AddToMockedTime();

  // Kept in the page object, so pages do not share amounts and a new page starts from zero.
  int _mockTimeDaysIncrement = 0;
  int _mockTimeHoursIncrement = 0;
  int _mockTimeMinutesIncrement = 0;
};

class SpecialOffersPage : public MockTimePage {
 public:
  SpecialOffersPage() : MockTimePage("Special Offers") {}

 protected:
  void Build() override { AddMockTime(); }
  void PutForward(TimeSpan delta) override;
};

class GradualReleasePage : public MockTimePage {
 public:
  GradualReleasePage() : MockTimePage("Gradual Release") {}

 protected:
  void Build() override;
  void PutForward(TimeSpan delta) override;
};

class DailyGiftsPage : public MockTimePage {
 public:
  DailyGiftsPage() : MockTimePage("Daily Gifts") {}

 protected:
  void Build() override;
  void PutForward(TimeSpan delta) override;

 private:
  void AddOverrideGiftsOptionButtons();
  void SkipUntilSecondsBeforeClaimTime(double seconds);
};

class RateUsPopupPage : public DeveloperMenuFreshPage {
 public:
  RateUsPopupPage() : DeveloperMenuFreshPage("Rate Us Popup") {}

 protected:
  void Build() override;

 private:
  // Static, so it cannot see the slider or the skipped days.
  static void OpenPopup();
  void IncrementDaysSkip();

  int _currentSkipDays = 0;
  int _daysSliderValue = 0;
};

class ProgressionPage : public DeveloperMenuFreshPage {
 public:
  ProgressionPage() : DeveloperMenuFreshPage("Progression") {}

 protected:
  void Build() override;
};

}  // namespace Corvane::World
