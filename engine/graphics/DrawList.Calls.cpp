#include "engine/graphics/DrawList.h"

#include <algorithm>

#include "engine/graphics/gl/GpuProgram.h"

namespace Engine {

void DrawList::Submit(const Matrix4& worldToTarget) {
  DropHidden();
  if (!_items.empty()) {
    _batchCount = 0;
    for (const Item& item : _items) AddToBatch(item);
    const DrawnArea everywhere{.WorldToTarget = worldToTarget};
    DrawBatches({&everywhere, 1}, {});
  }
  Clear();
}

void DrawList::DrawWithin(std::span<const DrawnArea> areas, DrawnMarks marks) {
  _batchCount = 0;
  for (size_t number = 0; number < _items.size(); ++number) {
    const auto isShown = [&](const DrawnArea& area) { return area.Shows(number, marks[number]); };
    if (std::ranges::any_of(areas, isShown)) AddToBatch(_items[number]);
  }
  if (_batchCount > 0) DrawBatches(areas, marks);
}

void DrawList::AddToBatch(const Item& item) {
  constexpr size_t MostBatchesToPass = 100;
  const auto overlaps = [&](const Vector4& other) {
    return item.Covered.x < other.z && other.x < item.Covered.z && item.Covered.y < other.w && other.y < item.Covered.w;
  };

  // The earliest that it can join, which leaves the most room for what comes to lie on it.
  const DrawState& state = _states[item.State];
  Batch* earliest = nullptr;
  for (size_t passed = 0; passed < std::min(_batchCount, MostBatchesToPass); ++passed) {
    Batch& batch = _batches[_batchCount - 1 - passed];
    if (batch.Shared->Admits(state)) earliest = &batch;
    if (overlaps(batch.Covered) &&
        std::ranges::any_of(batch.Items, [&](const Item* other) { return overlaps(other->Covered); }))
      break;
  }
  if (!earliest) {
    if (_batchCount == _batches.size()) _batches.emplace_back();
    earliest = &_batches[_batchCount++];
    earliest->Shared = &state;
    earliest->Covered = item.Covered;
    earliest->Items.clear();
  }
  earliest->Items.push_back(&item);
  earliest->Covered = {
      glm::min(Vector2(earliest->Covered), Vector2(item.Covered)),
      glm::max(Vector2(earliest->Covered.z, earliest->Covered.w), Vector2(item.Covered.z, item.Covered.w))};
}

/// Without marks, all is drawn in every area, and nothing limits it.
void DrawList::DrawBatches(std::span<const DrawnArea> areas, DrawnMarks marks) {
  struct Range {
    size_t First;
    size_t Count;
    PixelRect Limit;  // masks are painted only where they count
  };
  static std::vector<uint32_t> indices;
  static std::vector<Range> ranges;  // one a batch and area
  indices.clear();
  ranges.clear();
  for (const Batch& batch : std::span(_batches).first(_batchCount)) {
    for (const DrawnArea& area : areas) {
      const size_t first = indices.size();
      PixelRect masks;
      for (const Item* item : batch.Items) {
        const size_t number = item - _items.data();
        if (!marks.empty() && !area.Shows(number, marks[number])) continue;
        if (!marks.empty() && marks[number].IsMask) {
          masks = marks[number].Place.Around(masks.IsEmpty() ? marks[number].Place : masks);
        }
        const auto begin = _indices.begin() + item->FirstIndex;
        indices.insert(indices.end(), begin, begin + item->IndexCount);
      }
      const PixelRect limit = masks.IsEmpty() ? area.Place : area.Place.Intersection(masks);
      ranges.push_back({first, indices.size() - first, limit});
    }
  }
  Upload(indices);

  const Range* range = ranges.data();
  for (const Batch& batch : std::span(_batches).first(_batchCount)) {
    const DrawState& state = *batch.Shared;
    const bool isWhole = state.BindTextures();
    if (isWhole) {
      state.Program->Use(state.Clip, state.OwnValues);
      GpuPass::UseModes(state.Blend, state.Stencil);
    }
    for (const DrawnArea& area : areas) {
      const auto [first, count, limit] = *range++;
      if (!isWhole || count == 0) continue;
      if (!marks.empty()) GpuPass::LimitTo(limit.Moved(area.Shift));
      state.Program->UseView(area.WorldToTarget);
      GpuPass::Draw(first, count);
    }
  }
}

}  // namespace Engine
