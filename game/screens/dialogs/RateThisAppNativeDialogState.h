#pragma once

#include "game/managers/ads/GamePopUpManager.h"
#include "game/screens/dialogs/NativeDialogStates.h"

namespace Corvane::World {

class StarButtonComponent;
class TimelineDirector;

/// Asks for stars. Four or five lead through the parental gate to the store's own review.
class RateThisAppNativeDialogState : public NativeDialogStateComponent {
 public:
  void Close() override;

 protected:
  void OnEnter(Shared<StateData> stateData) override;

 private:
  void RecordShow() const;
  Ref<BaseState> GetScreenBelow() const;
  void StarButtonPressed(int index);
  void OnStarTapCompleted();
  void OpenNativeRateUsDialog();
  void ClosePopup();

  List<Ref<StarButtonComponent>> _starButtons;
  Ref<TimelineDirector> _starTapTimeline;

  Shared<GamePopUpManager::RateUsPopupStateData> _rateUsData;
  bool _isTapTimelineInProgress = false;
  int _stars = 0;

  FIELDS(NativeDialogStateComponent, _starButtons, _starTapTimeline)
};

}  // namespace Corvane::World
