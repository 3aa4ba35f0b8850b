/*
 * Posts the use of a train's controls as events of one kind, told apart by the control's name: a
 * button comes with the train's current state, the speed lever with its position.
 */
#include "game/screens/trackers/TrainStateTracker.h"

#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "game/Gameplay/states/StateComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/touch/SliderComponent.h"
#include "game/analytics/events/ObjectEvents.h"
#include "game/managers/PlayTime.h"

namespace Corvane::World {

void TrainStateTracker::OnTrainButtonPressed(Ref<SceneObject> trainButton) {
  PropTrainButtonClick::Create(GetTimeSinceFirstStartAppMs(), trainButton->GetName(),
                               _trainStateMachineComponent->GetCurrentState()->GetOwner()->GetName())
      .Post();
}

void TrainStateTracker::OnTrainSpeedLeverDragEnded(Ref<SliderComponent> slider) {
  // Fractions are cut, not rounded, and the number is padded with zeros: 0.456 gives "045", and
  // the full 1 gives "100".
  const int percent = static_cast<int>(slider->GetNormalizedValue() * 100);
  PropTrainButtonClick::Create(GetTimeSinceFirstStartAppMs(), "TrainSpeedLever", Format("{0:D3}", percent)).Post();
}

REGISTER(TrainStateTracker, &TrainStateTracker::OnTrainButtonPressed, &TrainStateTracker::OnTrainSpeedLeverDragEnded)

}  // namespace Corvane::World
