/*
 * Records that the rating question was shown, takes the player's stars and, for a high answer,
 * goes on to the parental gate of the screen below. A tap on a star stores the number and starts a
 * timeline, and the end of that timeline decides what follows. While it runs,
 * _isTapTimelineInProgress makes ClosePopup do nothing, so that way out is shut between a tap and
 * its outcome.
 */
#include "game/screens/dialogs/RateThisAppNativeDialogState.h"

#include "engine/core/Clock.h"
#include "game/analytics/events/AppEvents.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/timing/AppTiming.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/gameplay/GameplayStateData.h"
#include "game/states/LayerState.h"

namespace Corvane::World {

void RateThisAppNativeDialogState::OnEnter(Shared<StateData> stateData) {
  NativeDialogStateComponent::OnEnter(stateData);
  SetOpaque(false);
  // Has to be set before RecordShow, which reads it through GetScreenBelow.
  _rateUsData = stateData.As<GamePopUpManager::RateUsPopupStateData>();
  RecordShow();
  // Without stars the showing is still recorded, but no handlers are added and no show event is
  // posted.
  if (_starButtons.IsEmpty()) return;

  for (int i = 0; i < _starButtons.Count(); ++i) {
    _starButtons[i]->OnClicked.Add(this, [this, i] { StarButtonPressed(i); }).Keep();
    _starButtons[i]->SetSelected(false);
  }
  _starTapTimeline->GetPlayer()->Completed.Add(this, [this](auto&&) { OnStarTapCompleted(); }).Keep();

  RateThisAppShow::Create(GetTimeSinceFirstStartAppMs(), _rateUsData->PreviousStateName).Post();
}

void RateThisAppNativeDialogState::RecordShow() const {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  const Shared<PersistentDataManager> persistent = managers->GetPersistentDataManager();
  const Shared<RateUsPopUpData> record = persistent->GetDiskSavedUserData()->RateUsPopUpData;
  const int days = managers->GetAppTiming()->GetActiveDaysSinceInstall() +
                   managers->GetGamePopUpManager()->DevMenuRateUsPopUpSkipDays;
  ++record->PopUpShowCount;
  record->LastTimeShown = Clock::GetUtcNow();
  // Both flags are set anew at each showing: 2 days give true and false, 5 days give true and
  // true. The flags joined with |= below stay true once they are.
  record->ShownAfterTwoDays = days > 1;
  record->ShownAfterFiveDays = days > 4;
  record->ShownAfterFreeSceneEntry |= record->ShouldShowAfterFreeSceneEntry;
  record->ShownPopUpAfterPurchase |= record->ShouldShowAfterPurchase;

  const Ref<BaseState> below = GetScreenBelow();
  const auto location = below ? below->GetStateData<GameplayStateData>() : nullptr;
  // No screen below, or one without gameplay data, leaves this flag as it was.
  if (location && !IapUtils::IsMapFree(location->Map)) record->ShownAfterPurchasedSceneEntry = true;
  persistent->Save();  // the game may be closed over the question
}

Ref<BaseState> RateThisAppNativeDialogState::GetScreenBelow() const {
  return _rateUsData->CurrentLayerState ? Of(_rateUsData->CurrentLayerState) : nullptr;
}

void RateThisAppNativeDialogState::StarButtonPressed(int index) {
  // The index counts from 0: the third button gives 3 stars and selects buttons 0 to 2.
  _stars = index + 1;
  for (int i = 0; i < _starButtons.Count(); ++i) _starButtons[i]->SetSelected(i < _stars);
  _starTapTimeline->GetPlayer()->PlayFromStart();
  _isTapTimelineInProgress = true;
  RateThisAppClick::Create("rate-this-app", std::to_string(_stars)).Post();
}

void RateThisAppNativeDialogState::OnStarTapCompleted() {
  _isTapTimelineInProgress = false;
  // With 3 stars or fewer the dialog stays open, and another star can be tapped.
  if (_stars >= 4) OpenNativeRateUsDialog();
}

void RateThisAppNativeDialogState::OpenNativeRateUsDialog() {
  // Without a screen below there is no gate to open, and the dialog just closes.
  if (const Ref<BaseState> below = GetScreenBelow()) below->OpenParentalGateForRateUsNative();
  Close();
}

void RateThisAppNativeDialogState::ClosePopup() {
  if (!_isTapTimelineInProgress) Close();
}

void RateThisAppNativeDialogState::Close() {
  // Posts the stars tapped last, or 0 if none was.
  RateThisAppClick::Create("close", std::to_string(_stars)).Post();
  NativeDialogStateComponent::Close();
}

REGISTER(RateThisAppNativeDialogState, &RateThisAppNativeDialogState::ClosePopup)

}  // namespace Corvane::World
