/*
 * Ticks a repeating timer from Update and turns the transform by a fixed step whenever the timer
 * completes.
 */
#include "game/presentation/widgets/SpinningWheelAnimator.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Corvane::World {

void SpinningWheelAnimator::Started() {
  _spinnerTimer.OnComplete.Add(this, &SpinningWheelAnimator::TurnOneStep).Keep();
  _spinnerTimer.Start(StepSeconds, true);
}

void SpinningWheelAnimator::Update() { _spinnerTimer.Update(Clock::GetDeltaTime()); }

void SpinningWheelAnimator::TurnOneStep() {
  // Eight steps of 45 degrees at 0.12 seconds make a full turn in 0.96 seconds.
  GetTransform()->SetLocalRotation(GetTransform()->GetLocalRotation() * FromEuler({0, 0, -45}));
}

REGISTER(SpinningWheelAnimator)

}  // namespace Corvane::World
