#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class SliderComponent;
class StateMachineComponent;

/// Tells how a train is driven. Its buttons and its lever call it.
class TrainStateTracker : public Component {
 public:
  /// The button and the train's state go by the names of their objects.
  void OnTrainButtonPressed(Ref<SceneObject> trainButton);
  /// In percent, with three digits.
  void OnTrainSpeedLeverDragEnded(Ref<SliderComponent> slider);

 private:
  Ref<StateMachineComponent> _trainStateMachineComponent;

  FIELDS(Component, _trainStateMachineComponent)
};

}  // namespace Corvane::World
