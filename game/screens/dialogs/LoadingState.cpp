/*
 * Drives a loading dialog with two timers that run one after the other. The first moves the bar,
 * and its completion shows the done text and starts the second, whose completion closes the
 * dialog. Both advance only through this state's update, and their lengths come from the state
 * data.
 */
#include "game/screens/dialogs/LoadingState.h"

#include "engine/core/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/presentation/StateTransitionComponent.h"

namespace Corvane::World {

void LoadingBar::SetProgress(float progress) {
  _filling->SetFillAmount(progress);
  const float width = _filling->GetTransform().As<RectTransform>()->GetSize().x;
  // With a filling 400 wide, a progress of 0.25 puts the figure at x = 100. Its height is left as
  // it was.
  _duck->SetAnchoredPosition({width * progress, _duck->GetAnchoredPosition().y});
}

void LoadingState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
  _loadingStateData = stateData.As<LoadingStateData>();
  RichTextExtensions::SetLocalizedText(_loadingText, _loadingStateData->LoadingText);
  RichTextExtensions::SetLocalizedText(_loadingDoneText, _loadingStateData->LoadingDoneText);
  _loadingDoneScreen->SetActive(false);

  _loadingBar->SetProgress(0);
  // The handlers are added before the timer starts, so no progress or completion can be missed.
  _loadingTimer.OnUpdate.Add(this, [this](float progress) { _loadingBar->SetProgress(progress); }).Keep();
  _loadingTimer.OnComplete.Add(this, &LoadingState::ShowText).Keep();
  _loadingDoneTimer.OnComplete.Add(this, &LoadingState::CloseDialog2).Keep();
  _loadingTimer.Start(_loadingStateData->LoadingDuration, /*loop=*/false);
}

// Passes the moment on to whoever opened the dialog, through the event in the data they share.
void LoadingState::OnTransitionInCompleted() { _loadingStateData->OnTransitionInCompleted.Raise(); }

void LoadingState::OnUpdate() {
  _loadingTimer.Update(Clock::GetDeltaTime());
  _loadingDoneTimer.Update(Clock::GetDeltaTime());
}

void LoadingState::ShowText() {
  _loadingDoneScreen->SetActive(true);
  GetStateTransitionComponent()->PlayTransitionOut("LoadingState");  // the bar gives way; the dialog stays
  _loadingDoneTimer.Start(_loadingStateData->LoadingDoneDuration, /*loop=*/false);
}

REGISTER(LoadingBar)
REGISTER(LoadingState)

}  // namespace Corvane::World
