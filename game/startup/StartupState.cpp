/*
 * Runs the progress bar while the language loads, then asks the phone for its dialog. Once that is
 * closed and the language is there, ShowFirstState applies fresh configuration and queues a deep
 * link's screen, the cover page or the world map, in that order of preference. A separate task
 * waits for that screen to be entered and then hides the loading screen, so it has to outlast this
 * state.
 */
#include "game/startup/StartupState.h"

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/analytics/performance/PerformanceTracker.h"
#include "game/data/config/FeatureFlags.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/progression/AbTestManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/plugins/LoadingScreenPlugin.h"
#include "game/screens/shop/CoverPageStateData.h"
#include "game/screens/worldmap/Introduction.h"
#include "game/startup/DeepLinkManager.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {
namespace {

/// For the rest of the run, far from every screen's cameras.
void AddForDevelopers(const AssetReference& reference, Vector3 position) {
  if (!FeatureFlags::Instance()->IsDeveloperMenuEnabled() || !reference.RuntimeKeyIsValid()) return;
  const auto added = ManagerSystem::GetAssetManager()->Load<Template>(reference, /*ownerId=*/0);
  // As a child of the manager system, it doesn't go away with the screen that added it.
  Instantiate(added, ManagerSystem::Instance()->GetTransform())->GetTransform()->SetLocalPosition(position);
}

}  // namespace

void StartupState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  LightingManager::InitializeShaderProperties(LightingManager::GetDefaultColorArray());
  _loadApplicationResourcesTask = Localizer::SetSelectedLanguageAsync(AppPlugin::GetAppLanguage());
  // Connected on entry, before OnUpdate can ask for the dialog, so its closing can't be missed.
  _dialogClosed = NativePlatformContext::GetLoadingScreenPlugin()->OnPostLoadingDialogClosed.Add(
      this, &StartupState::OnPostLoadingDialogClosed);
}

void StartupState::OnUpdate() {
  if (_hasAskedForDialog) return;

  _loadingScreenTimer += Clock::GetDeltaTime();
  // With a duration of 2, a timer at 0.5 shows 0.25, and from 2 on the bar shows 1 and the dialog
  // is asked for once. A duration of 0 ends on the first update and never reaches the division.
  _hasAskedForDialog = _loadingScreenTimer >= _loadingScreenDuration;
  const Ref<ILoadingScreenPlugin> loadingScreen = NativePlatformContext::GetLoadingScreenPlugin();
  loadingScreen->SetLoadingScreenProgress(_hasAskedForDialog ? 1 : _loadingScreenTimer / _loadingScreenDuration);
  if (_hasAskedForDialog) loadingScreen->ShowPostLoadingDialog();
}

Task<> StartupState::OnPostLoadingDialogClosed() {
  // Disconnected first, so that a second closing can't choose a first screen again.
  _dialogClosed.Disconnect();
  co_await _loadApplicationResourcesTask;
  // Off until now, so that a resume during loading can't leave this state early.
  DeepLinkManager::Instance()->SetCanOpenDeepLinkOnAppResume(true);
  ShowFirstState();
}

/// None when the map comes first.
Shared<CoverPageStateData> StartupState::FindCoverPage() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<DiskSavedUserData> saved = managers->GetPersistentDataManager()->GetDiskSavedUserData();
  const Shared<GameSubscriptionManager> subscription = managers->GetGameSubscriptionManager();
  if (!saved->CoverPageData->GetShowCoverPage() || subscription->IsSubscriptionActive()) return nullptr;

  // A subscription on offer goes first. The pack rotation is asked only without one, and with
  // nothing left to feature there is no cover page.
  const bool showsSubscription = subscription->IsOnOffer();
  if (!showsSubscription && managers->GetIapRotationManager()->HasNothingLeftToFeature()) return nullptr;
  return MakeShared<CoverPageStateData>(showsSubscription);
}

/// Each step that fails costs itself alone. Else this start would hang behind the loading screen, and the next ones
/// too.
void StartupState::ShowFirstState() {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  Barrier([&] { managers->GetGameBackendConfigurationManager()->TryToApplyFreshBackendConfiguration(); });
  Barrier([] { AbTestManager::OnBeforeFirstStateEnter(); });
  Barrier([&] { managers->GetIapRotationManager()->OnBeforeFirstStateEnter(); });
  Introduction::SkipForScript();

  // Called before any change is queued, because it has to be listening when the next state is
  // entered.
  HideLoadingScreenAfterNextEnter(_developerMenuAssetReference);
  bool isFollowingLink = false;
  Barrier([&] { isFollowingLink = DeepLinkManager::Instance()->TryHandleStoreEventStateTransition(); });
  if (isFollowingLink) return;

  // Stays null if FindCoverPage fails, which leads to the world map.
  Shared<CoverPageStateData> coverPage;
  Barrier([&] { coverPage = FindCoverPage(); });
  QueueStateChange(coverPage ? SceneSM::Base::CoverPageState : SceneSM::Base::WorldMapState, coverPage);
}

// Static and with its own copy of the reference, because it goes on after this state has been
// left.
Task<> StartupState::HideLoadingScreenAfterNextEnter(AssetReference developerMenu) {
  _isHandingOver = true;
  const TaskSource<std::string> entered;
  const Connection watching = GetSceneStateMachineManager()->OnAfterStateEnter.Add(
      [entered](Shared<LayerState>, Shared<SceneStateMachine::State> state) {
        // The connection lasts until this task ends, so another state may be entered meanwhile.
        // TrySetResult lets the first name stand.
        entered.TrySetResult(state->GetName());
      });
  const Task<std::string> entering = entered.GetTask();
  const std::string stateName = co_await entering;

  // The first screen is drawn before anybody sees it.
  co_await NextFrame();
  co_await NextFrame();
  NativePlatformContext::GetLoadingScreenPlugin()->HideLoadingScreen();
  ManagerSystem::Instance()->GetPerformanceTracker()->TrackAppFinishedLoad(stateName);
  _isHandingOver = false;
  TryInitializeDeveloperMenu(developerMenu);
}

void StartupState::OnExit() {
  BaseState::OnExit();
  TryInitializeFpsCounter();
  // Already done on the usual path. This covers leaving before the dialog was closed.
  _dialogClosed.Disconnect();
}

// The developer menu goes to 16000, so the two lie 1000 units apart.
void StartupState::TryInitializeFpsCounter() const { AddForDevelopers(_fpsCounterAssetReference, {15000, 0, 0}); }

/// Its pages ask everything that the start has made.
void StartupState::TryInitializeDeveloperMenu(const AssetReference& developerMenu) {
  AddForDevelopers(developerMenu, {16000, 0, 0});
}

REGISTER(StartupState)
ON_RESET(Game, &StartupState::Reset)

}  // namespace Corvane::World
