/*
 * Follows the screens of the game and reports on them to analytics and the crash reporter.
 * AnalyticsTrackerSystem waits for the managers, then creates the two trackers that listen to the
 * state machine: one measures the time and frames spent on the front screen, the other makes a
 * tracker for a screen that has one and drops it at the exit. Update drives the per-screen
 * trackers and the frame rate sampler, while application pauses go only to the time measurement.
 */
#include "game/screens/trackers/ScreenTrackers.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/math/Math.h"
#include "game/analytics/events/AppEvents.h"
#include "game/analytics/events/SceneEvents.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferLocalData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/log/CvLog.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/screens/trackers/CharacterTrayStateTracker.h"
#include "game/screens/trackers/GameplayStateTracker.h"
#include "game/screens/trackers/WorldMapStateTracker.h"
#include "game/screens/tray/CharacterTrayState.h"
#include "game/screens/worldmap/WorldMapState.h"
#include "game/states/SceneSM.h"

namespace Corvane::World {

ScreenEnterTracker::ScreenEnterTracker(Ref<StateMachineManager> stateMachine)
    : _startTime(Clock::GetRealTime()), _frameCounter(Clock::GetFrameCount()) {
  stateMachine->OnWaterfallStateChange.Add(this, &ScreenEnterTracker::OnWaterfallStateChange).Keep();
}

// Before the first screen change there is no layer yet, and such a pause counts too, like one
// behind a native dialog. A second pause without a resume keeps the first time.
void ScreenEnterTracker::OnApplicationPause() {
  const bool counts = !_currentHighestLayer || _currentHighestLayer->GetLayerIndex() == SceneSM::Layer::NativeDialog;
  if (!counts && !_pauseTime) _pauseTime = Clock::GetRealTime();
}

// Moves the start forward by the length of the pause, and clears the pause so that a second call
// changes nothing. Started at 100 s and paused from 103 to 108, the start becomes 105, and at 112
// the screen has lasted 7 s.
void ScreenEnterTracker::OnApplicationResume() {
  if (_pauseTime) _startTime += Clock::GetRealTime() - *std::exchange(_pauseTime, std::nullopt);
}

// Null for other payloads, so callers need a name to fall back on.
Text ScreenEnterTracker::GetMapId(Shared<StateData> stateData) {
  if (const auto location = stateData.As<GameplayStateData>(); location && location->Map) return location->Map->GetId();
  const auto worldMap = stateData.As<WorldMapStateData>();
  return worldMap ? worldMap->LastMapId : nullptr;
}

void ScreenEnterTracker::OnWaterfallStateChange(Shared<LayerState> previousLayer, Shared<LayerState> currentLayer,
                                                Shared<SceneStateMachine::State> previousState,
                                                Shared<SceneStateMachine::State> currentState,
                                                Shared<StateData> stateData) {
  _currentHighestLayer = currentLayer;
  const std::string previousName = previousState->GetName() + "_" + previousLayer->GetName();
  const std::string currentName = currentState->GetName() + "_" + currentLayer->GetName();
  CvLog::Report.LeaveBreadcrumb("ScreenEnter: " + currentName);
  CvLog::Report.AddMetadata("Cv", "currentGameState", currentName);
  CvLog::Report.AddMetadata("Cv", "previousGameState", previousName);

  // A location goes by its own id.
  const auto idOf = [](const SceneStateMachine::State& state, Shared<StateData> data, const std::string& name) {
    const Text mapId = state.GetId() == SceneSM::Base::GameplayState ? GetMapId(data) : nullptr;
    return mapId ? mapId : Text(name);
  };
  // Back from a dialog, the location is entered with nothing new.
  const Shared<StateData> currentData = stateData ? stateData : currentLayer->GetStateData();

  // Closes a pause that is still open before the time is read; otherwise it would count as time on
  // the previous screen and later be taken off the next one's.
  OnApplicationResume();
  // Each exchange reads the old start and begins the new screen's count in one step. The event
  // thus carries the duration and frames of the screen being left, but the loading time of the one
  // entered.
  const double seconds = Clock::GetRealTime() - std::exchange(_startTime, Clock::GetRealTime());
  const int frames = Clock::GetFrameCount() - std::exchange(_frameCounter, Clock::GetFrameCount());
  ScreenScreenEnter::Create(static_cast<int64_t>(seconds * 1000),
                            idOf(*previousState, previousLayer->GetStateData(), previousName),
                            idOf(*currentState, currentData, currentName), frames,
                            static_cast<int64_t>(currentLayer->GetLastLoadingTime() * 1000))
      .Post();
}

ScreenStateTracker::ScreenStateTracker(Ref<StateMachineManager> stateMachine) {
  stateMachine->OnAfterStateEnter.Add(this, &ScreenStateTracker::OnAfterStateEnter).Keep();
  stateMachine->OnAfterStateExit.Add(this, &ScreenStateTracker::OnAfterStateExit).Keep();
}

void ScreenStateTracker::OnUpdate() {
  for (const Shared<IScreenStateTracker>& tracker : _currentScreenStateTrackers) tracker->OnUpdate();
}

Shared<IScreenStateTracker> ScreenStateTracker::GetScreenStateTracker(Ref<BaseState> screen) {
  if (const auto location = screen.As<GameplayState>()) return MakeShared<GameplayStateTracker>(location);
  if (const auto tray = screen.As<CharacterTrayState>()) return MakeShared<CharacterTrayStateTracker>(tray);
  if (const auto worldMap = screen.As<WorldMapState>()) return MakeShared<WorldMapStateTracker>(worldMap);
  return nullptr;
}

// A screen with no tracker of its own is passed over. For the others a new tracker is made at each
// entry, so its fields carry nothing over from the last visit.
void ScreenStateTracker::OnAfterStateEnter(Shared<LayerState> layerState, Shared<SceneStateMachine::State>) {
  const Shared<IScreenStateTracker> tracker = GetScreenStateTracker(BaseState::Of(layerState));
  if (!tracker) return;
  _currentScreenStateTrackers.Add(tracker);
  tracker->Enable();
}

// Walks backwards because entries are removed on the way. A tracker whose screen no longer exists
// is closed too, whichever state is exiting.
void ScreenStateTracker::OnAfterStateExit(Shared<LayerState> layerState, Shared<SceneStateMachine::State>) {
  for (const Shared<IScreenStateTracker>& tracker : _currentScreenStateTrackers.Backwards()) {
    if (tracker->GetState() && tracker->GetState() != BaseState::Of(layerState)) continue;
    tracker->Disable();
    _currentScreenStateTrackers.Remove(tracker);
  }
}

void FpsTracker::OnUpdate() {
  _timer += Clock::GetUnscaledDeltaTime();
  ++_frameCount;
  if (_timer < ReportCooldown) return;

  // Divides by the time that really passed, which may overshoot the second: 61 frames in 1.02 s
  // give 60. Both counters restart at zero, and the new sample overwrites the oldest.
  _fpsQueue[_queueStart] = RoundToInt(std::exchange(_frameCount, 0) / std::exchange(_timer, 0.0f));
  _queueStart = (_queueStart + 1) % HistoryLength;
  ReportFPS();
}

// Starts at _queueStart, so the list runs from oldest to newest. Until thirty samples exist, the
// places not yet filled read 0 and stand in front.
void FpsTracker::ReportFPS() const {
  std::string rates;
  for (int i = 0; i < HistoryLength; ++i)
    rates += (i ? "," : "") + std::to_string(_fpsQueue[(_queueStart + i) % HistoryLength]);
  CvLog::Report.AddMetadata("Cv", Format("FpsLast {0}s", HistoryLength * ReportCooldown), rates);
}

Task<> AnalyticsTrackerSystem::Initialize() {
  while (!ManagerSystem::Instance() || !ManagerSystem::Instance()->IsInitialized()) co_await NextFrame();

  const Ref<StateMachineManager> stateMachine = ManagerSystem::Instance()->GetStateMachineManager();
  _screenEnterTracker = MakeShared<ScreenEnterTracker>(stateMachine);
  _screenStateTracker = MakeShared<ScreenStateTracker>(stateMachine);
  PostApplicationLoadingTimeEvent();
  // Set last: until then Update and ApplicationPaused do nothing, as the trackers they use are
  // still null.
  _isInitialized = true;
}

void AnalyticsTrackerSystem::Update() {
  if (!_isInitialized) return;
  _screenStateTracker->OnUpdate();
  _fpsTracker.OnUpdate();
}

void AnalyticsTrackerSystem::ApplicationPaused(bool isPaused) {
  if (_isInitialized) isPaused ? _screenEnterTracker->OnApplicationPause() : _screenEnterTracker->OnApplicationResume();
}

void AnalyticsTrackerSystem::PostApplicationLoadingTimeEvent() {
  GameInfoLoadingTime::Create(static_cast<int64_t>(Clock::GetRealTime() * 1000)).Post();
}

void AnalyticsTrackerSystem::SendSceneStateEvent() {
  const auto data = MakeShared<SceneStateListData>(List<Shared<StateListData>>());
  const auto owned = InventoryManager::GetAllCompletedNonConsumableIapSuffixes();
  for (const Ref<WorldIapPack>& pack : IapPacks::GetAll()) {
    if (!pack->_iapOfferLocalData->_unlocksScene) continue;
    const std::string suffix = *pack->SuffixId;
    // Free goes before purchased, so an owned pack that is configured as free is told as free. A
    // suffix with no configuration isn't free.
    const bool isFree = Current::UserData()->SceneLockConfigs.TryGet(suffix) == LockConfig::Free;
    data->SceneList.Add(MakeShared<StateListData>(suffix, isFree                      ? "free"
                                                          : owned.ContainsKey(suffix) ? "purchased"
                                                                                      : "locked"));
  }
  SceneStateList::Create(GetTimeSinceFirstStartAppMs(), data).Post();
}

REGISTER(AnalyticsTrackerSystem, &AnalyticsTrackerSystem::SendSceneStateEvent)

}  // namespace Corvane::World
