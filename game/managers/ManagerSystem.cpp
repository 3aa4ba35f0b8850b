/*
 * Starts the game in steps spread over several frames, then drives the managers it has made.
 * Initialize makes the state machine manager, the framework services, the game managers and
 * finally the ads and pop-ups, with the shaders warmed in between, and sets _isInitialized close
 * to its end. Until then Update, ApplicationPaused and Destroyed do nothing, which is why they can
 * use most managers without checking them. Later steps read what earlier ones have stored, so
 * their order matters.
 */
#include "game/managers/ManagerSystem.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Machine.h"
#include "engine/device/Window.h"
#include "engine/graphics/ShaderCollection.h"
#include "engine/text/Font.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/unlocks/RewardedVideoConfig.h"
#include "game/log/CvLog.h"
#include "game/managers/ShaderManager.h"
#include "game/managers/progression/GradualReleaseManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/monetization/popups/PopUp.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/backend/BackendSettings.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/compliance/AntiAddictionManager.h"
#include "game/platform/lifecycle/LifecycleEventHandler.h"
#include "game/platform/plugins/EmailPlugin.h"
#include "game/platform/plugins/NetworkPlugin.h"
#include "game/platform/plugins/Publishing.h"
#include "game/platform/support/MailSender.h"
#include "game/platform/timing/AppTiming.h"
#include "game/states/StateMachineManager.h"
#include "game/util/BuildConfig.h"

namespace Corvane::World {

Task<> ManagerSystem::Initialize(Shared<IPresentationMigrationUtils> presentationUtils) {
  _stateMachineManager = GetOwner()->AddComponent<StateMachineManager>();
  _stateMachineManager->Initialize(_stateMachine, _assetManager, /*cacheStateData=*/true);
  LeaveStepBreadcrumb(1);
  // Giving up the frame between steps spreads the work, so that the start doesn't become one long
  // frame.
  co_await NextFrame();

  const auto warmupLoader = MakeShared<AssetLoader>(_assetManager);
  // The load begins here but is awaited only after the framework services exist, so it can go on
  // during the steps between.
  const auto loadingShaders =
      warmupLoader->LoadAsync<ShaderCollection>(ApplicationConfig::Instance()->GetWarmupShadersReference());
  constexpr int EnoughMegabytes = 2600;
  // At 2048 the kerning is dropped, at 3072 it stays. Step 2 is reported only in the first case,
  // so a trail that goes from 1 to 3 is normal.
  if (Machine::GetMemorySize() < EnoughMegabytes) {
    _fontAsset->DropKerning();
    LeaveStepBreadcrumb(2);
    co_await NextFrame();
  }

  _backendSettings = MakeShared<BackendSettings>(BackendSettings::OfThisStart());
  Application::SetTargetFrameRate(ChooseFrameRate(Window::GetRefreshRates(), Window::GetRefreshRate()));
  InitializeNativeLibrary();
  StartNetworkPoll();
  LeaveStepBreadcrumb(3);
  co_await NextFrame();

  // Must come before the warm-up, which reads _appTiming to choose its batch size.
  CreateFrameworkServices(presentationUtils);
  LeaveStepBreadcrumb(4);

  const Ref<ShaderCollection> shaders = co_await loadingShaders;
  const Task<> warming = MakeShared<ShaderManager>(shaders, _appTiming->IsFirstStart())->WarmupAsync();
  co_await warming;
  LeaveStepBreadcrumb(5);

  // Not earlier, because the collection being warmed was loaded through this loader.
  warmupLoader->Dispose();
  CreateGameManagers();
  LeaveStepBreadcrumb(6);
  co_await NextFrame();

  CreateAdsAndPopUps();
  NativePlatformContext::StartSendingMessages();
  LeaveStepBreadcrumb(7);
  co_await NextFrame();

  // The end of a frame frees what the steps before have left behind.
  LeaveStepBreadcrumb(8);
  co_await NextFrame();

  // Comes after the loader's disposal and another frame, so that what they let go of can be
  // released too.
  const Task<> releasing = Application::ReleaseUnreferencedAssets();
  co_await releasing;
  LeaveStepBreadcrumb(9);

  // Not awaited: TickPlayTime loops forever, and waiting for it would keep _isInitialized from
  // being set.
  if (Publishing::IsChina()) StopWith(Ref(this), TickPlayTime());
  _isInitialized = true;
  CvLog::Report.LeaveBreadcrumb("ManagerSystem.Initialize Task - Success");
}

void ManagerSystem::LeaveStepBreadcrumb(int step) {
  CvLog::Report.LeaveBreadcrumb(Format("ManagerSystem.Initialize Task - Step{0} catching bugs", step));
}

// Takes the highest offered rate, or the current one if the list is empty or holds nothing above
// zero, and rounds it up to a multiple of 15. 59.94 becomes 60 and 90 stays 90, but 120 and 144
// (rounded to 150) both give 60, so the result is never above 105.
int ManagerSystem::ChooseFrameRate(const std::vector<float>& offeredRates, float currentRate) {
  const float highest = offeredRates.empty() ? 0 : std::ranges::max(offeredRates);
  const float rounded = std::ceil((highest > 0 ? highest : currentRate) / 15) * 15;
  return rounded > 119 ? 60 : static_cast<int>(rounded);
}

void ManagerSystem::InitializeNativeLibrary() {
  NativePlatformContext::Init();
  // The mail's body and attachments are gathered when the request comes, not when the handler is
  // added.
  const auto sendCrashReport = [] {
    NativePlatformContext::GetEmailPlugin()->SendEmailWithLatestException(
        BuildConfig::SupportEmail, "KLW World Crash Report", MailSender::GetEmailBodyWithEnvironmentInfo(),
        MailSender::GetAttachmentPaths());
  };
  NativePlatformContext::GetEmailPlugin()->OnRequestToShowIosExceptionEmail.Add(this, sendCrashReport).Keep();
}

void ManagerSystem::StartNetworkPoll() {
  const auto poll = [] { return NativePlatformContext::GetNetworkPlugin()->IsNetworkAvailable(); };
  const auto announceChange = [this, poll] {
    const bool isAvailable = poll();
    // The new value is stored before the event is raised, so a listener that calls
    // IsNetworkAvailable sees the same answer as its argument.
    if (std::exchange(_isNetworkAvailable, isAvailable) != isAvailable) OnNetworkReachabilityChange.Raise(isAvailable);
  };
  // The first answer is stored without an event. Listeners hear only of changes from it.
  _isNetworkAvailable = poll();
  _networkAvailabilityPollTimer.OnComplete.Add(this, announceChange).Keep();
  _networkAvailabilityPollTimer.Start(1, /*loop=*/true);
}

/// Gives the regional limits of play time their chance to stop the game, wherever the player is.
Task<> ManagerSystem::TickPlayTime() {
  while (true) {
    // An error in one check must not end the loop, or no later check would run.
    Barrier([this] { _gameAntiAddictionManager->DoAntiAddictionCheck("state1", "state2"); });
    co_await Delay(10);
  }
}

void ManagerSystem::Update() {
  if (!_isInitialized) return;

  Barrier(&LifecycleEventHandler::TriggerOnUpdateActions);  // or one that fails would stop the automatic saves
  _persistentDataManager->OnUpdate();
  // Unscaled time keeps the poll at its pace when the game's own time is slowed or stopped.
  _networkAvailabilityPollTimer.Update(Clock::GetUnscaledDeltaTime());
  _specialSaleEventManager->OnUpdate();
  _iapRotationManager->OnUpdate();
  _gradualReleaseManager->OnUpdate();
  _assetManager->Update();
}

void ManagerSystem::ApplicationPaused(bool isPaused) {
  if (_isInitialized) isPaused ? Pause() : Resume();
}

void ManagerSystem::Pause() {
  // The world is saved whatever fails before. Errors wait until then: their report may end the application.
  List<std::exception_ptr> errors;
  const auto attempt = [&](auto step) {
    try {
      step();
    } catch (...) {
      errors.Add(std::current_exception());
    }
  };
  attempt([] { LifecycleEventHandler::TriggerOnPauseActions(); });
  attempt([this] { _stateMachineManager->OnPause(); });
  attempt([this] { _iapRotationManager->OnPause(); });
  attempt([this] { _persistentDataManager->Save(); });
  for (const std::exception_ptr& error : errors) Log::Exception(error);
}

void ManagerSystem::Resume() {
  // Errors from these two are held back, so the rotation manager still hears of the resume.
  Barrier(&LifecycleEventHandler::TriggerOnResumeActions);
  Barrier([this] { _stateMachineManager->OnResume(); });
  _iapRotationManager->OnResume();
}

void ManagerSystem::Destroyed() {
  // A start that didn't finish may have left no purchase manager to unsubscribe.
  if (!_isInitialized) return;

  _gamePurchaseManager->UnsubscribeFromUiActions(/*exitParentalMode=*/true);
  if (_stateMachineManager) _stateMachineManager->Destroy();
}

// The asset manager sits in a static field, which outlives the component, so the reset below has
// to empty it.
REGISTER(ManagerSystem)
ON_RESET(Game, [] { ManagerSystem::SetAssetManager(nullptr); })

}  // namespace Corvane::World
