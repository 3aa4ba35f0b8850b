#include "engine/graphics/DrawList.h"

#include <algorithm>

#include "engine/graphics/gl/GpuProgram.h"

namespace Engine {

void DrawList::Submit(const Matrix4& worldToTarget) {
  DropHidden();
  const DrawnArea everywhere{.WorldToTarget = worldToTarget};
  _parts.clear();
  for (const Item& item : _items) _parts.push_back({item.FirstIndex, item.IndexCount});
  DrawParts({&everywhere, 1}, {});
  Clear();
}

void DrawList::DrawWithin(std::span<const DrawnArea> areas, DrawnMarks marks) {
  const size_t vertexCount = _vertices.size(), indexCount = _indices.size();
  FindParts(areas, marks);
  DrawParts(areas, marks);
  _vertices.resize(vertexCount);
  _indices.resize(indexCount);
}

void DrawList::AddToBatch(const Item& item) {
  constexpr size_t MostBatchesToPass = 100;
  const auto overlaps = [&](const Vector4& other) {
    return item.Covered.x < other.z && other.x < item.Covered.z && item.Covered.y < other.w && other.y < item.Covered.w;
  };

  // What has no palette would take several times as long in a call that has one. If it is large, it isn't worth that.
  constexpr float MostAsGuest = 1;  // square units of the world
  const Vector2 size = Vector2(item.Covered.z, item.Covered.w) - Vector2(item.Covered);
  const bool canBeGuest = size.x * size.y < MostAsGuest;

  // The earliest that it can join, which leaves the most room for what comes to lie on it.
  const DrawState& state = _states[item.State];
  Batch* earliest = nullptr;
  for (size_t passed = 0; passed < std::min(_batchCount, MostBatchesToPass); ++passed) {
    Batch& batch = _batches[_batchCount - 1 - passed];
    const bool isGuest = batch.Shared->HasPalette != state.HasPalette;
    if (batch.Shared->Admits(state) && (canBeGuest || !isGuest)) earliest = &batch;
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

/// Without marks, nothing limits it.
void DrawList::DrawParts(std::span<const DrawnArea> areas, DrawnMarks marks) {
  const auto partOf = [&](size_t area, size_t number) { return _parts[area * _items.size() + number]; };
  _batchCount = 0;
  for (size_t number = 0; number < _items.size(); ++number) {
    for (size_t area = 0; area < areas.size(); ++area) {
      if (partOf(area, number).IndexCount == 0) continue;
      AddToBatch(_items[number]);
      break;
    }
  }
  if (_batchCount == 0) return;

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
    for (size_t area = 0; area < areas.size(); ++area) {
      const size_t first = indices.size();
      PixelRect masks;
      for (const Item* item : batch.Items) {
        const size_t number = item - _items.data();
        const Part part = partOf(area, number);
        if (part.IndexCount == 0) continue;
        if (!marks.empty() && marks[number].IsMask) {
          masks = marks[number].Place.Around(masks.IsEmpty() ? marks[number].Place : masks);
        }
        const auto begin = _indices.begin() + part.FirstIndex;
        indices.insert(indices.end(), begin, begin + part.IndexCount);
      }
      const PixelRect& place = areas[area].Place;
      ranges.push_back({first, indices.size() - first, masks.IsEmpty() ? place : place.Intersection(masks)});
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
