/*
 * Answers which tutorials are done or due from flags in the saved user data, and sets those flags
 * as tutorials finish. The character tray's tutorial also waits for a gate, which opens through a
 * countdown or through the end of the builder's tutorial and then stays open in the saved flags.
 * The world map's tutorial sets its flags directly and posts no event; the others finish through a
 * shared helper that reports them.
 */
#include "game/managers/progression/FtueManager.h"

#include "engine/core/Clock.h"
#include "game/analytics/events/AppEvents.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/PlayTime.h"

namespace Corvane::World {

FtueManager::FtueManager(Shared<DiskSavedUserData> diskSavedUserData)
    : _diskSavedUserData(std::move(diskSavedUserData)) {}

bool FtueManager::IsWorldMapTutorialComplete() const { return GetFlags()._worldMapTutorialComplete; }

bool FtueManager::IsCharacterTrayTutorialComplete() const { return GetFlags()._characterTrayTutorialComplete; }

bool FtueManager::IsCharacterCreatorTutorialComplete() const { return GetFlags()._characterCreatorTutorialComplete; }

bool FtueManager::IsBuilderTutorialComplete() const { return GetFlags()._builderTutorialComplete; }

bool FtueManager::IsTalkbackTutorialComplete() const { return GetFlags()._talkbackTutorialComplete; }

bool FtueManager::IsNewBuildingsWorldMapTutorialEnabled() const {
  return GetFlags()._enableNewBuildingsWorldMapTutorial;
}

bool FtueManager::ShouldShowCharacterTrayTutorial() const {
  return GetFlags()._canShowCharacterTrayTutorial && !IsCharacterTrayTutorialComplete();
}

bool FtueManager::ShouldUpdateCanShowCharacterTrayTutorialValue() const {
  return !GetFlags()._canShowCharacterTrayTutorial && !IsCharacterTrayTutorialComplete();
}

void FtueManager::UpdateCanShowCharacterTrayTutorialValue(bool& newValue) {
  // Call once a frame: each call takes off the whole frame time, so two calls a frame would use up
  // the 40 seconds in 20. At 0.02 seconds a frame, the gate opens after about 2000 calls.
  _timeUntilTrayTutorialIsAvailable -= Clock::GetDeltaTime();
  newValue = _timeUntilTrayTutorialIsAvailable <= 0;
  if (newValue) ForceEnableCanShowCharacterTrayTutorialValue();
}

void FtueManager::ForceEnableCanShowCharacterTrayTutorialValue() { GetFlags()._canShowCharacterTrayTutorial = true; }

void FtueManager::FinishWorldMapTutorial() {
  GetFlags()._worldMapTutorialComplete = true;
  GetFlags()._enableNewBuildingsWorldMapTutorial = false;
  _diskSavedUserData->ProgressionData->NewPurchasedMaps.Clear();
}

void FtueManager::FinishCharacterTrayTutorial() {
  Finish(GetFlags()._characterTrayTutorialComplete, TrayAnalyticsAction);
}

void FtueManager::FinishCharacterCreatorTutorial() {
  Finish(GetFlags()._characterCreatorTutorialComplete, CreatorAnalyticsAction);
}

void FtueManager::FinishBuilderTutorial() {
  Finish(GetFlags()._builderTutorialComplete, BuilderAnalyticsAction);
  // Opens the gate at once, however much of the countdown is left.
  ForceEnableCanShowCharacterTrayTutorialValue();
}

void FtueManager::FinishTalkbackTutorial() { Finish(GetFlags()._talkbackTutorialComplete, TalkbackAnalyticsAction); }

// The flag is a reference into the saved data, so it must be read before it is set; finishing a
// second time posts nothing.
void FtueManager::Finish(bool& isComplete, const Text& actionId) {
  if (!isComplete) PostFtueCompleteAnalyticsEvent(actionId);
  isComplete = true;
}

void FtueManager::PostFtueCompleteAnalyticsEvent(const Text& actionId) {
  TutorialComplete::Create(GetTimeSinceFirstStartAppMs(), actionId).Post();
}

void FtueManager::PostFtueShowAnalyticsEvent(const Text& actionId) {
  TutorialShow::Create(GetTimeSinceFirstStartAppMs(), actionId).Post();
}

// Returns the saved flags themselves, not a copy, so that callers can write through it even from a
// const method.
FtueData& FtueManager::GetFlags() const { return *_diskSavedUserData->FtueData; }

}  // namespace Corvane::World
