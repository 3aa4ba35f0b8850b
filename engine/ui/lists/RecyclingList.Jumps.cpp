/*
 * Moves a list to a cell, at once or over several frames. JumpToDataIndex stores the jump and
 * Update advances it; the target is worked out anew in each step, so it follows a changed padding
 * or view size. A jump leaves _jump before its end is reported, so OnEnded may start another.
 */
#include "engine/ui/lists/RecyclingList.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/math/Math.h"
#include "engine/ui/lists/ScrollView.h"

namespace Engine {

void RecyclingList::JumpToDataIndex(int dataIndex, Jump jump) {
  // A list that is switched off gets no frames to move in.
  if (!IsActiveAndEnabled()) jump.Seconds = 0;
  // The new jump is in place before the old one reports. If that callback jumps in turn, its jump
  // is the one in _jump afterwards.
  Report(std::exchange(_jump, RunningJump{std::move(jump), dataIndex, GetScrollPosition()}), JumpEnd::Interrupted);
  AdvanceJump(0);
}

void RecyclingList::Update() { AdvanceJump(Clock::GetUnscaledDeltaTime()); }

float RecyclingList::GetTargetOf(const RunningJump& jump) const {
  if (GetNumberOfCells() == 0) return 0;

  const int index = std::clamp(jump.DataIndex, 0, GetNumberOfCells() - 1);
  const float margin = jump.How.IncludesSpacing ? _spacing : 0;
  // A cell from 100 to 150, a spacing of 10 and both offsets at 0.5 give the point 125; a view of
  // 200 then puts the target at 25.
  const float point =
      LerpUnclamped(_spans.GetStart(index) - margin, _spans.GetEnd(index) + margin, jump.How.CellOffset);
  const float viewSize = Along(GetScrollView()->GetViewport()->GetSize(), GetAxis());
  return Clamp(point - viewSize * jump.How.ViewOffset, 0, GetScrollRange());
}

void RecyclingList::AdvanceJump(float deltaTime) {
  if (!_jump) return;

  _jump->Elapsed += deltaTime;
  const float target = GetTargetOf(*_jump);
  // With zero seconds this is false at once, so nothing is divided by zero.
  if (_jump->Elapsed < _jump->How.Seconds) {
    return ScrollTo(Lerp(_jump->From, target, Ease(_jump->How.Ease, _jump->Elapsed / _jump->How.Seconds)));
  }

  const std::optional<RunningJump> arrived = std::exchange(_jump, std::nullopt);
  Barrier([&] { ScrollTo(target); });
  Report(arrived, JumpEnd::Arrived);
}

void RecyclingList::StopJump() { Report(std::exchange(_jump, std::nullopt), JumpEnd::Interrupted); }

void RecyclingList::Report(const std::optional<RunningJump>& jump, JumpEnd end) {
  if (jump && jump->How.OnEnded) Barrier([&] { jump->How.OnEnded(end); });
}

}  // namespace Engine
