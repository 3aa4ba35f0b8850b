// The tray of buttons in the corner, and the film that its record button begins.

#include "game/screens/gameplay/GameplayState.h"

#include "engine/scene/Transform.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/analytics/events/MediaEvents.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/progression/FtueManager.h"
#include "game/presentation/widgets/ExpandableButtonComponent.h"
#include "game/screens/dialogs/Notices.h"
#include "game/screens/recording/VideoRecorderManager.h"

namespace Corvane::World {

bool GameplayState::IsRecodingEnabled() {
  return Current::Section(&ConfigQ::_screenRecordingConfiguration)->_screenRecordingEnabled;
}

// The tutorial of the character tray is not asked about here; only the builder's and the character
// creator's count.
bool GameplayState::AreTutorialsDone() const {
  return !GetShowBuilderFTUE() && ManagerSystem::Instance()->GetFtueManager()->IsCharacterCreatorTutorialComplete();
}

void GameplayState::TryEnableExpandableButton() {
  // Where nothing may be filmed, the tray in the corner would be empty.
  const std::optional<LockedPart> locked = GetMap()->GetLockedPart();
  // An empty optional is unequal to both values, so a location with no locked part passes both
  // comparisons and only the tutorials and the configuration decide.
  _expandableButton->GetOwner()->SetActive(AreTutorialsDone() && IsRecodingEnabled() && locked != LockedPart::All &&
                                           locked != LockedPart::ContextualShop);
}

// Asked again on each expansion, because a recording may have begun or ended since. A contextual
// shop needs no test here, as TryEnableExpandableButton hides the whole tray there.
void GameplayState::TryEnableRecordingButton() {
  _expandableButton->SetRecordButtonActive(GetMap()->GetLockedPart() != LockedPart::All && IsRecodingEnabled() &&
                                           !VideoRecorderManager::Instance()->IsRecording() && AreTutorialsDone());
}

void GameplayState::ExpandButtonPressed() {
  TryEnableRecordingButton();
  _expandableButton->TryExpand();
}

void GameplayState::CollapseButtonPressed() { _expandableButton->TryCollapse(); }

void GameplayState::OnRecordButtonClicked() {
  const Ref<VideoRecorderManager> recorder = VideoRecorderManager::Instance();
  // A second tap during the countdown or the film does nothing, so neither is started twice.
  if (recorder->IsRecording() || recorder->IsCountingDown()) return;
  // The folder comes first, and the space is not measured if it can't be set up. Either failure
  // leads to the same popup, with no event posted and no countdown begun.
  if (!recorder->TrySetupTempRecordingFolder() || !recorder->HasEnoughSpaceForRecording())
    return QueueStateChange(SceneSM::Dialog4::VideoErrorPopupState, VideoErrorPopupStateData::OfRecording(true));

  RecordingTap::Create(GetTimeSinceFirstStartAppMs(), GetMapId()).Post();
  _expandableButton->TryCollapse();
  TryMoveStopRecordingButton();
  recorder->StartCountdown();
}

// Called when the countdown is about to start and whenever the expandable button changes its
// width, so that the locator follows the button's layout.
void GameplayState::TryMoveStopRecordingButton() {
  _stopButtonLocator->GetTransform()->SetPosition(_expandableButton->GetStopRecordingButtonLocatorPosition());
  _stopButtonLocator->SetHasChanged(true);
}

void GameplayState::OnBackButtonPressed() {
  const Ref<VideoRecorderManager> recorder = VideoRecorderManager::Instance();
  // During the countdown the back button only cancels it, and a second press leaves. A film that
  // is already running doesn't hold the player here.
  recorder->IsCountingDown() ? recorder->StopCountdown() : ExitScene();
}

}  // namespace Corvane::World
