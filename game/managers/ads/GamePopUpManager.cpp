/*
 * Opens interstitials by itself when the front state changes, and the rate-us dialog when asked.
 * Both are only queued as state changes. The pop-up counts as open once a state that carries a
 * PopUp as its custom data has been entered, and as closed once that state has been left.
 * _openedPopUp holds it in the meantime and blocks both kinds, so no second one is queued over it.
 */
#include "game/managers/ads/GamePopUpManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/AdStateData.h"
#include "game/managers/ads/GameAdManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/monetization/ads/InterstitialAdManager.h"
#include "game/monetization/popups/PopUp.h"
#include "game/monetization/popups/PopUpManager.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/plugins/NetworkPlugin.h"
#include "game/platform/util/TimeUtils.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

GamePopUpManager::GamePopUpManager(Ref<StateMachineManager> stateMachineManager,
                                   const Shared<InterstitialAdManager>& interstitialAdManager,
                                   Shared<PopUpManager> popUpManager, Shared<GameAdManager> gameAdManager,
                                   Ref<PopUp> interstitialPopup, Ref<PopUp> rateThisAppPopUp)
    : _stateMachineManager(stateMachineManager),
      _popUpManager(popUpManager),
      _gameAdManager(std::move(gameAdManager)),
      _interstitialPopup(interstitialPopup),
      _rateThisAppPopUp(rateThisAppPopUp) {
  // In the other store groups the interstitial manager is none and must not be called.
  if (GameAdManager::AreInterstitialsEnabled()) {
    // Captures copies of the parameters, since the callback is called after the constructor has
    // returned.
    interstitialAdManager->SetCanPrepare([=] { return popUpManager->CanPrepare(interstitialPopup); });
  }

  const auto frontChanged = [this](auto&, auto&, auto& previous, auto& current, auto&) {
    TryToAutoOpenPopUp(previous->GetName(), current->GetName());
  };
  stateMachineManager->OnWaterfallStateChange.Add(this, frontChanged).Keep();
  stateMachineManager->OnAfterStateEnter.Add(this, &GamePopUpManager::OnAfterStateEnter).Keep();
  stateMachineManager->OnAfterStateExit.Add(this, &GamePopUpManager::OnAfterStateExit).Keep();
}

void GamePopUpManager::TryToAutoOpenPopUp(const Text& previousStateName, const Text& currentStateName) {
  // Several changes can fall in one frame, and only the first is checked. The frame is noted
  // before the checks, so a refusal counts too and a missed ad isn't reported twice.
  if (_openedPopUp || _checkedFrameCount == Clock::GetFrameCount()) return;
  _checkedFrameCount = Clock::GetFrameCount();

  std::string failReason;
  // The order matters: _gameAdManager is none where interstitials aren't enabled, and the first
  // test keeps it from being used.
  if (!GameAdManager::AreInterstitialsEnabled() ||
      !_gameAdManager->CanShowInterstitial(previousStateName, currentStateName, failReason) ||
      !_popUpManager->CanShow(_interstitialPopup, previousStateName, currentStateName, failReason)) {
    return;
  }

  OnBeforeInterstitialShow.Raise();
  _stateMachineManager->QueueStateChange(SceneSM::NativeDialog::InterstitialNativeDialogState,
                                         MakeShared<InterstitialStateData>(previousStateName, currentStateName));
}

// True means that the dialog has been queued, not that it is on screen yet. The reason for a
// refusal is dropped.
bool GamePopUpManager::TryShowRateUsPopUp(Shared<SceneStateMachine::State> previousState,
                                          Shared<SceneStateMachine::State> currentState,
                                          Shared<LayerState> currentLayerState, bool allowOnTransitionFromWorldMap) {
  if (_openedPopUp) return false;

  const Text previousName = previousState->GetName();
  std::string failReason;
  if (!NativePlatformContext::GetNetworkPlugin()->IsNetworkAvailable() ||
      !CanShowRateThisApp(previousName, allowOnTransitionFromWorldMap) ||
      !_popUpManager->CanShow(_rateThisAppPopUp, previousName, currentState->GetName(), failReason)) {
    return false;
  }

  _stateMachineManager->QueueStateChange(SceneSM::NativeDialog::RateThisAppNativeDialogState,
                                         MakeShared<RateUsPopupStateData>(previousName, currentLayerState));
  return true;
}

bool GamePopUpManager::CanShowRateThisApp(const Text& previousStateName, bool allowOnTransitionFromWorldMap) const {
  if (s_developerMenuForceDisableRateUsPopUp) return false;
  // Leaving the world map counts only if the caller allows it. Other states aren't affected by the
  // flag.
  if (previousStateName == "WorldMapState" && !allowOnTransitionFromWorldMap) return false;

  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<DiskSavedUserData> saved = managers->GetPersistentDataManager()->GetDiskSavedUserData();
  // Either list is enough to hold the dialog back, so that it doesn't cover the animation of newly
  // unlocked maps.
  const bool areMapsAboutToAppear = !saved->GradualReleaseData->NewUnlockedMapsToAnimate.IsNullOrEmpty() ||
                                    !saved->ProgressionData->NewUnlockedMapsToAnimate.IsNullOrEmpty();
  const bool isTutorialDue = !managers->GetFtueManager()->IsWorldMapTutorialComplete() ||
                             managers->GetFtueManager()->IsNewBuildingsWorldMapTutorialEnabled();
  if (areMapsAboutToAppear || isTutorialDue || !managers->IsVideoRecorderManagerIdle()) return false;

  const TimeSpan wait = TimeSpan::FromHours(HoursBetweenRateUsShows);
  // Both limits must hold: fewer than MostRateUsShows so far, and HoursBetweenRateUsShows gone by
  // since the last one.
  return saved->RateUsPopUpData->PopUpShowCount < MostRateUsShows &&
         TimeUtils::IsOver(saved->RateUsPopUpData->LastTimeShown + wait, wait);
}

void GamePopUpManager::OnAfterStateEnter(const Shared<LayerState>&, const Shared<SceneStateMachine::State>& state) {
  const Ref<PopUp> popUp = state->GetCustomData().As<PopUp>();
  // Most states carry no pop-up and pass through here without effect.
  if (!popUp) return;
  // Thrown before anything is recorded, so the pop-up that is already open stays the current one.
  if (_openedPopUp) throw InvalidOperationError("No pop-up should be open when opening a new one!");

  _popUpManager->OnPopUpOpened(popUp);
  _openedPopUp = popUp;
}

void GamePopUpManager::OnAfterStateExit(const Shared<LayerState>&, const Shared<SceneStateMachine::State>& state) {
  const Ref<PopUp> popUp = state->GetCustomData().As<PopUp>();
  if (!popUp) return;

  // Told while _openedPopUp is still set, so nothing it triggers can queue another pop-up before
  // the closing is done.
  _popUpManager->OnPopUpClosed(popUp);
  _openedPopUp = nullptr;
}

// Static like the switch for ads, so it has to be cleared by the reset.
ON_RESET(Game, [] { GamePopUpManager::SetDeveloperMenuForceDisableRateUsPopup(false); })

}  // namespace Corvane::World
