/*
 * Takes a screen from its entry through its transitions to the change that replaces or covers it.
 * OnEnter finds the layer and connects the timers, and OnAfterStateEnter brings the screen to the
 * front and plays the transition in. A requested change waits in a queue while a transition runs;
 * then the transition out plays, and its end hands the change to the state machine. Update drives
 * both timers, so a transition with a duration ends only if Update keeps being called. Camera
 * depths and visibility are worked out over the screens of all layers together.
 */
#include "game/presentation/BaseState.h"

#include "engine/audio/AudioListener.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/log/CvLog.h"
#include "game/managers/ManagerSystem.h"
#include "game/media/audio/AudioManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/DeveloperMenuInfo.h"
#include "game/presentation/InputManager.h"
#include "game/presentation/MusicManager.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/presentation/StateTransitionObserver.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

Ref<StateMachineManager> BaseState::GetSceneStateMachineManager() {
  return ManagerSystem::Instance()->GetStateMachineManager();
}

Ref<BaseState> BaseState::Of(const Shared<LayerState>& layerState) {
  return layerState->GetCurrentSceneComponent().As<BaseState>();
}

Ref<BaseState> BaseState::GetBaseScreen() {
  return Of(GetSceneStateMachineManager()->GetLayerState(SceneSM::Layer::Base));
}

// Gives null while the front screen is in a transition or a state change is queued, so a caller
// only gets a screen that is at rest.
Ref<BaseState> BaseState::GetSettledFront() {
  const Ref<StateMachineManager> machine = GetSceneStateMachineManager();
  const Ref<BaseState> front = Of(machine->GetHighestActiveLayerState());
  return front && !front->IsInTransition() && !machine->IsAnyStateQueued() ? front : nullptr;
}

void BaseState::OnEnter(Shared<StateData> stateData) {
  const Ref<StateMachineManager> machine = GetSceneStateMachineManager();
  _layerState = FindLayerState();
  _didExit = _isInTransitionOut = false;  // an instance that was kept is entered again
  _stateData = std::move(stateData);
  _assetLoader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  StateEnter.Raise();

  _transitionInEnded = _transitionInTimer.OnComplete.Add(this, &BaseState::OnTransitionInAnimationCompleted);
  _transitionOutEnded = _transitionOutTimer.OnComplete.Add(this, &BaseState::OnTransitionOutAnimationCompleted);
  _afterStateEnter = machine->OnAfterStateEnter.Add(this, &BaseState::OnAfterStateEnter);
  _waterfallStateChange = machine->OnWaterfallStateChange.Add(this, [this](auto&&...) {
    // A screen that this very change has brought to the front may be on its way out again.
    if (!_transitionOutTimer.IsPlaying()) _isInTransitionOut = false;
  });
}

// Searches for the layer whose current component is this screen, so the state machine must have
// put the screen there before OnEnter runs.
Shared<LayerState> BaseState::FindLayerState() const {
  for (const Shared<LayerState> layer : GetSceneStateMachineManager()->GetLayerStates()) {
    if (layer->GetCurrentSceneComponent() == this) return layer;
  }
  throw InvalidOperationError("Unable to get layer state");
}

void BaseState::OnAfterStateEnter(Shared<LayerState> layerState, Shared<SceneStateMachine::State>) {
  // The event comes for the entries of other layers too.
  if (layerState->GetCurrentSceneComponent() != this) return;

  const auto previous = PresentationSystem::Instance()->GetStateTransitionObserver()->GetPreviousState();
  if (previous) BringToFront(previous->GetName());
  UpdateCameraDepths();
  UpdateStateVisibility();
}

void BaseState::OnExit() {
  PresentationSystem::Instance()->GetMusicManager()->StopMusicIfTrigger(_musicState, StopMusicTrigger::OnExit);
  if (_assetLoader) _assetLoader->Dispose();
  StateExit.Raise();
  // The loops over all screens skip an exited one by this flag, as its layer may still hold it.
  _didExit = true;
  _afterStateEnter.Disconnect();
  _waterfallStateChange.Disconnect();
}

void BaseState::Update() {
  // The timer for the way out goes first. The end of the transition in can start a waiting change
  // and with it this timer, which would otherwise lose the current frame's time at once.
  _transitionOutTimer.Update(Clock::GetDeltaTime());
  _transitionInTimer.Update(Clock::GetDeltaTime());

  if (Input::KeyWentDown(Key::Escape) && CanTakeKeyPresses()) {
    CvLog::Report.LeaveBreadcrumb("OnBackButtonPressed: " + GetType().GetFullName());
    OnBackButtonPressed();
    AudioManager::PlayOneShot(ApplicationConfig::Instance()->GetBackButtonSFX());
  }
  OnUpdate();
}

// Other screens may be updated in the same frame, so only the one on the highest active layer
// answers the key, and not while a change is queued.
bool BaseState::CanTakeKeyPresses() const {
  const Ref<StateMachineManager> machine = GetSceneStateMachineManager();
  return PresentationSystem::Instance()->GetInputManager()->GetInputEnabled() && !machine->IsAnyStateQueued() &&
         machine->GetHighestActiveLayerState()->GetCurrentSceneComponent() == this &&
         !DeveloperMenuInfo::IsDeveloperMenuVisible();
}

void BaseState::BringToFront(const std::string& previousStateName) {
  if (_isInTransitionOut) return;

  // The hook runs only when the screen comes from the back; the event and the transition below
  // follow on each call.
  if (!std::exchange(_isInFront, true)) Barrier([this] { OnWillBringToFront(); });
  WillBringToFront.RaiseThrough(Barrier);
  PlayTransitionIn(previousStateName);
}

void BaseState::PlayTransitionIn(const std::string& previousStateName) {
  _isInTransitionIn = true;
  PresentationSystem::Instance()->GetMusicManager()->OnTransition(_musicState);
  Barrier([this] { OnTransitionInStarted(); });

  const float duration = _stateTransitionComponent ? _stateTransitionComponent->PlayTransitionIn(previousStateName) : 0;
  if (duration > 0) return _transitionInTimer.Start(duration, /*loop=*/false);
  // A timer still running from an earlier transition would report completion a second time.
  _transitionInTimer.Stop();
  OnTransitionInAnimationCompleted();
}

void BaseState::OnTransitionInAnimationCompleted() {
  _isInTransitionIn = false;
  UpdateStateVisibility();
  // A waiting change starts before the screen hears that its transition in is complete, so the way
  // out may already be running in that hook.
  if (!_pendingStateTransitionQueue.IsEmpty()) QueuePendingStateChange();
  Barrier([this] { OnTransitionInCompleted(); });
  TransitionInCompleted.RaiseThrough(Barrier);
}

void BaseState::QueueStateChange(uint32_t nextStateId, Shared<StateData> stateData) {
  if (!IsEntered()) {
    return CvLog::Report.LeaveBreadcrumb(
        Format("{0} already destroyed when trying to queue state change to {1}. Skipping state change.", GetName(),
               nextStateId));
  }
  // A screen may change its own layer or one above it.
  if (GetLayerIndex(nextStateId) < _layerState->GetLayerIndex()) {
    throw InvalidOperationError("You should not change the state of the layers below the current layer");
  }

  _pendingStateTransitionQueue.Add({nextStateId, std::move(stateData)});
  // During a transition the request only waits. The end of a transition in takes up the first
  // waiting entry, one each time.
  if (!IsInTransition()) return QueuePendingStateChange();
  CvLog::Report.LeaveBreadcrumb(Format(
      "{0}. Enqueued state transition to {1} transition will be played after all transitions on layer stop playing.",
      GetName(), nextStateId));
}

void BaseState::QueuePendingStateChange() {
  if (!IsEntered()) {
    return CvLog::Report.LeaveBreadcrumb(
        GetName() + " already destroyed when trying to queue pending state change. Skipping state change.");
  }

  // Kept in a field because the end of the transition out, perhaps many frames later, still needs
  // the id and the data.
  _currentPendingStateTransition = _pendingStateTransitionQueue.First();
  _pendingStateTransitionQueue.RemoveAt(0);
  const uint32_t stateId = GetPendingStateId();
  const Shared<StateData> stateData = _currentPendingStateTransition.Data;
  CvLog::Report.LeaveBreadcrumb(Format("{0}.QueueStateChange: {1}", GetName(), stateId));

  // A target on the same layer replaces this screen; one on a higher layer only covers it.
  _willStateBeDestroyed = _layerState->IsStateOnLayer(stateId);
  PlayTransitionOut(stateId);
  const auto observer = PresentationSystem::Instance()->GetStateTransitionObserver();
  observer->SetInputEnabled(false);
  observer->OnWayOutStarted.RaiseThrough(Barrier, stateId, stateData);
}

void BaseState::PlayTransitionOut(uint32_t nextStateId) {
  _isInTransitionOut = true;
  Barrier([this] { OnTransitionOutStarted(); });
  TransitionOutStarted.RaiseThrough(Barrier);
  // An opaque screen in transition no longer counts as covering, so those beneath it must be shown
  // from the start of its way out.
  UpdateStateVisibility();

  if (_stateTransitionComponent) {
    const auto [nextLayer, nextState] = GetSceneStateMachineManager()->GetLayerAndState(nextStateId);
    const float duration = _stateTransitionComponent->PlayTransitionOut(GetNextStateName(nextLayer, nextState));
    if (duration > 0) return _transitionOutTimer.Start(duration, /*loop=*/false);
  }
  // Without a component or a duration the way out ends within this call, before
  // QueuePendingStateChange raises OnWayOutStarted.
  OnTransitionOutAnimationCompleted();
}

std::string BaseState::GetNextStateName(Shared<LayerState> nextLayerState, Shared<SceneStateMachine::State> nextState) {
  const int index = nextLayerState->GetLayerIndex();
  // For the default state of a layer above the lowest, the transition is told what lies one layer
  // down: on layer 2 it gets the name of the current state of layer 1.
  if (!nextState->IsDefault() || index == 0) return nextState->GetName();
  return GetSceneStateMachineManager()->GetLayerState(index - 1)->GetCurrentStateName();
}

void BaseState::OnTransitionOutAnimationCompleted() {
  PresentationSystem::Instance()->GetMusicManager()->StopMusicIfTrigger(_musicState, StopMusicTrigger::OnSentToBack);
  _isInFront = false;
  Barrier([this] { OnDidSendToBack(); });
  DidSendToBack.RaiseThrough(Barrier);
  // To give way to itself is no change of the front, of which the observer would hear.
  if (_layerState->IsCurrentState(GetPendingStateId()))
    PresentationSystem::Instance()->GetStateTransitionObserver()->SetPreviousState(_layerState->GetCurrentState());
  // Comes last, so that the hooks and the observer are done before the state machine learns of the
  // change.
  GetSceneStateMachineManager()->QueueStateChange(GetPendingStateId(), _currentPendingStateTransition.Data);
}

/// Bottom to top.
List<Ref<BaseState>> BaseState::GetScreens() {
  List<Ref<BaseState>> screens;
  for (const Shared<LayerState> layer : GetSceneStateMachineManager()->GetLayerStates()) {
    if (const Ref<BaseState> screen = Of(layer)) screens.Add(screen);
  }
  return screens;
}

void BaseState::UpdateCameraDepths() {
  constexpr float Spacing = 500;  // units along x, so that no camera sees what belongs to another
  float depth = 0;
  float x = 0;
  for (const Ref<BaseState> screen : GetScreens()) {
    screen->GetTransform()->SetLocalPosition({x, 0, 0});
    // The depth runs on from screen to screen, so each camera of a higher screen lies above those
    // of the lower ones.
    for (const Ref<Camera> camera : screen->_cameraStack) camera->SetDepth(depth++);
    // A first screen with two canvases stands at 0, its canvas cameras at 500 and 1000, and the
    // next screen at 1500.
    x += Spacing;
    for (const Ref<Canvas> canvas : screen->_canvases) {
      canvas->GetCamera()->GetTransform()->SetPosition({x, 0, 0});
      x += Spacing;
    }
  }
}

void BaseState::UpdateStateVisibility() {
  bool hasCleared = false;
  for (const Ref<BaseState> screen : GetScreens()) {
    if (screen->_didExit) continue;
    const bool isVisible = !IsStateCoveredByOpaqueState(screen);
    screen->SetVisible(isVisible);
    // Only the lowest visible screen clears the colour; a higher one would wipe out what is
    // beneath. The exchange is not reached for a hidden screen, which thus cannot use up the one
    // clearing.
    screen->SetClearFlags(isVisible && !std::exchange(hasCleared, true));
  }
}

bool BaseState::IsStateCoveredByOpaqueState(Ref<BaseState> state) {
  // Goes from the top down and stops at the screen itself, since nothing below can cover it. One
  // opaque screen at rest above it is enough.
  for (const Ref<BaseState> screen : GetScreens().Backwards()) {
    if (screen == state) break;
    if (!screen->_didExit && screen->_opaque && !screen->IsInTransition()) return true;
  }
  return false;
}

void BaseState::SetVisible(bool visible) {
  for (const Ref<Camera> camera : _cameraStack) camera->SetEnabled(visible);
  for (const Ref<Canvas> canvas : _canvases) canvas->SetEnabled(visible);
}

void BaseState::SetClearFlags(bool shouldClear) {
  // Only the first camera of the stack is switched; the others draw over its picture and keep
  // their mode.
  if (!_cameraStack.IsEmpty()) _cameraStack.First()->SetClearMode(shouldClear ? ClearMode::Color : ClearMode::Stencil);
}

REGISTER(BaseState, &BaseState::CloseDialog, &BaseState::CloseDialog2, &BaseState::CloseDialog3,
         &BaseState::CloseDialog4, &BaseState::OpenNoInternetState, &BaseState::OpenTermsOfSubscription,
         &BaseState::OpenPrivacyPolicyLink)

}  // namespace Corvane::World
