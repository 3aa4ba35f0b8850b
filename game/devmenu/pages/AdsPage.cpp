/*
 * Builds the developer menu's page for ads: switches that go straight to the ad managers, buttons
 * that alter show counters or send events, and labels with the live state. A looping timer, driven
 * by Update in unscaled time, rewrites the labels through OnTimerTick. Build has to come before
 * the first tick, because it creates the labels that the tick writes to.
 */
#include "game/devmenu/pages/AdsPage.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/AdStateData.h"
#include "game/managers/ads/GameAdManager.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/monetization/ads/AdManager.h"
#include "game/monetization/ads/InterstitialAdManager.h"
#include "game/monetization/ads/VideoAdManager.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {
namespace {

constexpr float AdLabelsInterval = 0.25f;  // seconds

// The text is what Format makes of a bool; the words in the name aren't chosen here.
Text YesOrNo(bool value) { return Format("{0}", value); }

// Looked up at each use, so the switches' handlers needn't hold on to the manager that was there
// when the page was built.
Shared<GameVideoAdManager> GetGameVideos() { return ManagerSystem::Instance()->GetGameVideoAdManager(); }

}  // namespace

AdsPage::AdsPage(std::string name) : DeveloperMenuPage(std::move(name)) {
  _timer.OnComplete.Add(this, &AdsPage::OnTimerTick).Keep();
  _timer.Start(AdLabelsInterval, /*loop=*/true);
}

void AdsPage::Build() {
  const Shared<GameVideoAdManager> videos = GetGameVideos();
  AddHeader("Common");
  AddToggle("Force disable all ads", GameAdManager::GetDeveloperMenuForceDisableAllAds(),
            &GameAdManager::SetDeveloperMenuForceDisableAllAds);
  AddToggle("Auto-complete video ads", videos->GetDeveloperMenuForceAutoCompleteAllAds(),
            [](bool isOn) { GetGameVideos()->SetDeveloperMenuForceAutoCompleteAllAds(isOn); });
  AddToggle("Show rewarded video settings", videos->GetDeveloperMenuShowRewardedVideoSettings(),
            [](bool isOn) { GetGameVideos()->SetDeveloperMenuShowRewardedVideoSettings(isOn); });
  // Kept, because SendAvailabilityEventToAllButtons later turns this switch off itself.
  _noFillToggle = AddToggle("Force all ads no fill", videos->GetDeveloperMenuForceAllAdsResponseNoFill(),
                            [](bool isOn) { GetGameVideos()->SetDeveloperMenuForceAllAdsResponseNoFill(isOn); });
  AddButton("Set all daily caps to zero", &AdsPage::SetAllDailyCapsToZero);
  AddButton("Reset all daily caps for videos", &AdsPage::ResetShowCountForAllVideos);
  AddButton("Send fake availability event to all buttons", [this] { SendAvailabilityEventToAllButtons(); });
  _commonAdsEnabledLabel = AddLabel("AdsEnabled", nullptr);

  AddHeader("Interstitials");
  AddButton("Force open interstitial state", &AdsPage::OpenInterstitial);
  _interstitialAdReadyLabel = AddLabel("AdReady", nullptr);
  _interstitialCanPrepareLabel = AddLabel("CanPrepare", nullptr);
  // The labels start without a value; this fills them now instead of after the first interval of
  // 0.25 seconds.
  OnTimerTick();
}

void AdsPage::Update() { _timer.Update(Clock::GetUnscaledDeltaTime()); }

void AdsPage::OnTimerTick() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  _commonAdsEnabledLabel->SetValue(YesOrNo(managers->GetAdManager()->GetAdsEnabled()));
  _interstitialAdReadyLabel->SetValue(YesOrNo(managers->GetInterstitialAdManager()->GetAdReady()));
  _interstitialCanPrepareLabel->SetValue(YesOrNo(managers->GetInterstitialAdManager()->CanPrepare()));
}

// The caps themselves stay as they are; what changes is the show counter. A placement with a cap
// of 5 gets five increments, whatever was counted before, and one with a cap of 0 gets none.
// Placements come from the subscriber map, so one without an entry there is left alone.
void AdsPage::SetAllDailyCapsToZero() {
  const auto videos = ManagerSystem::Instance()->GetVideoAdManager();
  for (const auto& [placement, subscribers] : GetGameVideos()->GetDeveloperMenuSubscribersByPlacementId()) {
    const int cap = videos->GetCap(placement);
    for (int i = 0; i < cap; ++i) videos->DebugIncrementShowCounter(placement);
  }
}

// Walks the same map as SetAllDailyCapsToZero, so it reaches the same placements as long as the
// entries haven't changed.
void AdsPage::ResetShowCountForAllVideos() {
  const auto videos = ManagerSystem::Instance()->GetVideoAdManager();
  for (const auto& [placement, subscribers] : GetGameVideos()->GetDeveloperMenuSubscribersByPlacementId()) {
    videos->DebugResetShowCounter(placement);
  }
}

void AdsPage::SendAvailabilityEventToAllButtons() {
  for (const auto& [placement, subscribers] : GetGameVideos()->GetDeveloperMenuSubscribersByPlacementId()) {
    // A copy is walked, since a handler may add or remove subscribers of its placement while it
    // runs. Those without an owner or a handler are passed over.
    for (const auto subscriber : subscribers.Clone()) {
      if (subscriber->Owner && subscriber->OnAvailabilityChanged) {
        subscriber->OnAvailabilityChanged({placement, VideoAdAvailabilityStatus::Available});
      }
    }
  }
  // The event has just reported ads as available, so the forced lack of them ends too. The switch
  // is set along with it, or it would go on showing the old state.
  GetGameVideos()->SetDeveloperMenuForceAllAdsResponseNoFill(false);
  _noFillToggle->SetState(false);
}

// The change is queued rather than made within the tap, and neither GetAdReady nor CanPrepare is
// asked first, so the state can be requested whatever the labels show.
void AdsPage::OpenInterstitial() {
  ManagerSystem::Instance()->GetStateMachineManager()->QueueStateChange(
      SceneSM::NativeDialog::InterstitialNativeDialogState,
      MakeShared<InterstitialStateData>("DeveloperMenu", "InterstitialState"));
}

}  // namespace Corvane::World
