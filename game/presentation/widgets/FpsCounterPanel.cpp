/*
 * Counts frames over unscaled time and turns them into a rate about once a second, while a
 * separate panel hands visibility on to its ToggleableComponent.
 */
#include "game/presentation/widgets/FpsCounterPanel.h"

#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/ui/Label.h"
#include "game/presentation/widgets/ToggleableComponent.h"
#include "game/util/BuildConfig.h"

namespace Corvane::World {

void FpsCounterPanel::Created() {
  _instance = this;
  SetVisible(BuildConfig::IsProdOrDevel);
}

bool FpsCounterPanel::GetVisible() const { return _toggleableComponent->GetVisible(); }

void FpsCounterPanel::SetVisible(bool visible) { _toggleableComponent->SetVisible(visible); }

void FrameRateLabel::Update() {
  ++_frames;
  _seconds += Clock::GetUnscaledDeltaTime();
  if (_seconds < 1) return;

  // Divides by the time really gathered, which overshoots a second: 61 frames in 1.02 seconds give
  // 59.8, written as 60.
  RequireComponent<Label>()->SetText(std::to_string(RoundToInt(_frames / _seconds)));
  _frames = 0;
  _seconds = 0;
}

REGISTER(FpsCounterPanel)
REGISTER(FrameRateLabel)

}  // namespace Corvane::World
