#pragma once

#include "engine/scene/Component.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

/// Turns a waiting wheel clockwise, an eighth at a time.
class SpinningWheelAnimator : public Component {
 protected:
  void Started() override;
  void Update() override;

 private:
  static constexpr float StepSeconds = 0.12f;

  void TurnOneStep();

  SimpleTimer _spinnerTimer;

  FIELDS(Component)
};

}  // namespace Corvane::World
