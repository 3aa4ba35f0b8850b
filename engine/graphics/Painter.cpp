/*
 * Turns a draw list into steps, each a range of triangles with one limit and one view, and sends
 * them to the device. DrawWithin finds what is seen of each item in each area, joins items into
 * calls and plans these in order, which gathers all triangles in one buffer. That buffer is
 * uploaded once before the steps run. The painter is shared between calls, so one drawing must end
 * before the next begins.
 */
#include "engine/graphics/Painter.h"

#include <algorithm>

#include "engine/graphics/gl/GpuProgram.h"

namespace Engine {

void Painter::Draw(const DrawList& list, const Matrix4& worldToTarget) {
  const Vector2Int size = GpuPass::GetTargetSize();
  const DrawnArea whole{.Place = {{0, 0}, size}, .WorldToTarget = worldToTarget, .UsesMasks = true};
  DrawWithin(list, MarkItems(list.GetItems(), worldToTarget, size), {&whole, 1});
}

void Painter::DrawWithin(const DrawList& list, DrawnMarks marks, std::span<const DrawnArea> areas) {
  static Painter painter;  // so that its memory serves again: to get so much anew takes longer than to fill it
  painter._marks = marks;
  painter._areas = areas;
  painter._parts.Find(list.GetItems(), marks, areas);
  painter._triangles.Clear();
  painter._steps.clear();
  // The steps point into these calls, which therefore have to live until the painter has drawn.
  const std::vector<DrawCall> calls = JoinItems(list.GetItems(), painter._parts);
  for (const DrawCall& call : calls) painter.Plan(call);
  painter.Draw();
}

void Painter::Plan(const DrawCall& call) {
  std::vector<size_t> free, limited;
  for (size_t area = 0; area < _areas.size(); ++area) {
    // Areas drawn in one step share its view, so only those with the first area's matrix may be
    // joined.
    const bool isAlike = _areas[area].WorldToTarget == _areas[0].WorldToTarget;
    // Nothing of the call sticks out of the area, so it needs no limit. Of three areas where this
    // holds for two, those two make one step and the third gets its own.
    const bool fitsIn = isAlike && std::ranges::all_of(call.Items, [&](size_t item) {
                          const SeenParts::Part& part = _parts.Get(area, item);
                          return part.FitsIn || !part.Shape;
                        });
    (fitsIn ? free : limited).push_back(area);
  }
  AddStep(call, free, {{0, 0}, GpuPass::GetTargetSize()});

  for (const size_t& area : limited) {
    // A mask has a call of its own, and is painted only where it counts.
    const DrawnMark& mark = _marks[call.Items.front()];
    const PixelRect& place = _areas[area].Place;
    const PixelRect limit = mark.IsMask ? place.Intersection(mark.Place) : place;
    // The place is in the picture's pixels, and the shift takes it to the target's.
    AddStep(call, {&area, 1}, limit.Moved(_areas[area].Shift));
  }
}

void Painter::AddStep(const DrawCall& call, std::span<const size_t> areas, const PixelRect& limit) {
  const size_t firstIndex = _triangles.Indices.size();
  for (size_t area : areas) {
    for (size_t item : call.Items) {
      if (const Triangles* shape = _parts.Get(area, item).Shape) _triangles.Add(*shape);
    }
  }
  const size_t count = _triangles.Indices.size() - firstIndex;
  // A call that shows nothing makes no step. This also covers an empty list of areas, which has no
  // front to point to.
  if (count > 0) _steps.push_back({&call, &_areas[areas.front()], limit, firstIndex, count});
}

void Painter::Draw() const {
  if (_steps.empty()) return;

  GpuPass::Upload(_triangles.Vertices, _triangles.Indices);
  const DrawCall* current = nullptr;
  bool isWhole = false;
  for (const Step& step : _steps) {
    const DrawState& state = *step.Call->State;
    // The steps of a call follow each other, so its state is set just once, at the first.
    if (std::exchange(current, step.Call) != step.Call) {
      isWhole = state.BindTextures();
      if (isWhole) {
        state.Program->Use(state.Clip, state.OwnValues);
        GpuPass::UseModes(state.Blend, state.Stencil);
      }
    }
    // When the textures couldn't be bound, all steps of the call are left out.
    if (!isWhole) continue;
    GpuPass::LimitTo(step.Limit);
    // Set for each step, as the areas of one call may differ in their matrix.
    state.Program->UseView(step.Area->WorldToTarget);
    GpuPass::Draw(step.FirstIndex, step.IndexCount);
  }
}

}  // namespace Engine
