/*
 * Builds the presentation services in a fixed order, then drives the state actions, the input
 * switch and the way back to the world map once per frame. That way is a flag and not a loop: each
 * call asks the settled front screen to leave, and a later change of the front or a later frame
 * takes the next step. The flag falls when the map is entered.
 */
#include "game/presentation/PresentationSystem.h"

#include "game/data/config/ApplicationConfig.h"
#include "game/log/CvLog.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/platform/localization/Localizer.h"
#include "game/presentation/BaseState.h"
#include "game/presentation/InputManager.h"
#include "game/presentation/MusicManager.h"
#include "game/presentation/ScreenManager.h"
#include "game/presentation/StateTransitionObserver.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/states/StateAction.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

Shared<AssetManager> PresentationSystem::GetAssetManager() { return ManagerSystem::GetAssetManager(); }

void PresentationSystem::Initialize(Ref<StateMachineManager> stateMachineManager) {
  const auto require = [](const auto& needed, std::string name) {
    if (!needed)
      CvLog::Report.Throw(InvalidOperationError("PresentationSystem.Initialize failed: " + name + " is null."));
  };
  const Ref<ApplicationConfig> config = ApplicationConfig::Instance();
  require(stateMachineManager, "stateMachineManager");
  // Has to come before the next check, which reads through config.
  require(config, "ApplicationConfig.Instance");
  require(config->GetLocalizationSettings(), "LocalizationSettings");
  require(GetAssetManager(), "AssetManager");

  _stateMachineManager = stateMachineManager;
  Localizer::Initialize(GetAssetManager(), config->GetLocalizationSettings());
  _stateActionManager = MakeShared<StateActionManager>(stateMachineManager);
  _musicManager = MakeShared<MusicManager>();
  // A screen that comes to the front on this way leaves at once, instead of coming in first.
  stateMachineManager->OnWaterfallStateChange.Add(this, [this](auto&&...) { ContinueToDefaultState(); }).Keep();
  stateMachineManager->OnBeforeStateEnter
      .Add(this,
           [this](const Shared<LayerState>& layer, const auto&) {
             // Only an entering of the map ends the way, so a map that already lies beneath the
             // dialogs is still entered anew.
             if (layer->IsCurrentState(SceneSM::Base::WorldMapState)) _isOnWayToDefaultState = false;
           })
      .Keep();
  // The constructor switches input off through PresentationSystem::Instance(), so this system must
  // be published before Initialize runs.
  _stateTransitionObserver = MakeShared<StateTransitionObserver>();

  const Shared<RefundManager> refunds = ManagerSystem::Instance()->GetRefundManager();
  require(refunds, "RefundManager");
  refunds->OnRefund.Add(this, &PresentationSystem::ToDefaultState).Keep();
  // Set last: until then Update and the resume event do nothing, as the services may not exist
  // yet.
  _isInitialized = true;
}

void PresentationSystem::ToDefaultState() {
  _isOnWayToDefaultState = true;
  ContinueToDefaultState();
}

/// The layer in front goes first, and the place last.
void PresentationSystem::ContinueToDefaultState() {
  if (!_isOnWayToDefaultState) return;
  const Ref<BaseState> screen = BaseState::GetSettledFront();
  const Shared<LayerState> front = screen ? screen->GetLayerState() : nullptr;
  // The flag stays set on these returns, so Update tries again on the next frame.
  if (!front || front->IsCurrentState(SceneSM::Base::StartupState)) return;
  if (front->IsCurrentState(SceneSM::Dialog4::SaveShareState)) return;  // its film would be lost

  const uint32_t index = front->GetLayerIndex();
  // The top eight bits of a state id hold its layer, so the shift names state 0 of that layer:
  // index 2 gives 0x02000000.
  screen->QueueStateChange(index == SceneSM::Layer::Base ? SceneSM::Base::WorldMapState : index << 24);
}

void PresentationSystem::Update() {
  if (!_isInitialized) return;
  _stateActionManager->OnUpdate();
  // Asked every frame, because a transition can end without a change of the front.
  _stateTransitionObserver->TryEnableOrDisableInputSystem();
  ContinueToDefaultState();
}

void PresentationSystem::ApplicationPaused(bool isPaused) {
  if (_isInitialized && !isPaused) OnResumed.Raise();
}

REGISTER(PresentationSystem)

}  // namespace Corvane::World
