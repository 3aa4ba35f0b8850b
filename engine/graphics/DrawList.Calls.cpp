#include "engine/graphics/DrawList.h"

#include <algorithm>

#include "engine/graphics/gl/GpuProgram.h"

namespace Engine {
namespace {

/// Whether one is a mask and the other paints masks too, or asks for them. A mask is painted beyond the place where it
/// counts, so that even those who don't touch there mustn't change places.
bool KeepTheirOrder(const StencilUse& one, const StencilUse& other) {
  const bool isAnyMask = one.Change != StencilChange::Keep || other.Change != StencilChange::Keep;
  return isAnyMask && !one.IsIdle() && !other.IsIdle();
}

}  // namespace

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
    if (KeepTheirOrder(batch.Shared->Stencil, state.Stencil)) break;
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
    const Batch* Of;
    const DrawnArea* Where;
    PixelRect Limit;  // in the target
    size_t First;
    size_t Count;
  };
  static std::vector<uint32_t> indices;
  static std::vector<Range> ranges;
  indices.clear();
  ranges.clear();
  for (const Batch& batch : std::span(_batches).first(_batchCount)) {
    Range common{&batch, &areas[0], {{0, 0}, GpuPass::GetTargetSize()}, indices.size(), 0};
    std::vector<size_t> others;
    for (size_t area = 0; area < areas.size(); ++area) {
      const bool isAlike = areas[area].WorldToTarget == areas[0].WorldToTarget;
      const bool fitsIn = isAlike && std::ranges::all_of(batch.Items, [&](const Item* item) {
                            const Part part = partOf(area, item - _items.data());
                            return part.FitsIn || part.IndexCount == 0;
                          });
      fitsIn ? void(AddIndices(batch, area, indices)) : others.push_back(area);
    }
    common.Count = indices.size() - common.First;
    if (common.Count > 0) ranges.push_back(common);

    for (size_t area : others) {
      const size_t first = indices.size();
      AddIndices(batch, area, indices);
      // A mask has a call of its own, and is painted only where it counts.
      const size_t number = batch.Items.front() - _items.data();
      const bool isMask = !marks.empty() && marks[number].IsMask;
      const PixelRect& place = areas[area].Place;
      const PixelRect limit = isMask ? place.Intersection(marks[number].Place) : place;
      ranges.push_back({&batch, &areas[area], limit.Moved(areas[area].Shift), first, indices.size() - first});
    }
  }
  Upload(indices);

  const Batch* current = nullptr;
  bool isWhole = false;
  for (const Range& range : ranges) {
    const DrawState& state = *range.Of->Shared;
    if (std::exchange(current, range.Of) != range.Of) {
      isWhole = state.BindTextures();
      if (isWhole) {
        state.Program->Use(state.Clip, state.OwnValues);
        GpuPass::UseModes(state.Blend, state.Stencil);
      }
    }
    if (!isWhole) continue;
    if (!marks.empty()) GpuPass::LimitTo(range.Limit);
    state.Program->UseView(range.Where->WorldToTarget);
    GpuPass::Draw(range.First, range.Count);
  }
}

/// Of what an area shows of a draw call.
void DrawList::AddIndices(const Batch& batch, size_t area, std::vector<uint32_t>& indices) const {
  for (const Item* item : batch.Items) {
    const Part part = _parts[area * _items.size() + (item - _items.data())];
    const auto begin = _indices.begin() + part.FirstIndex;
    indices.insert(indices.end(), begin, begin + part.IndexCount);
  }
}

}  // namespace Engine
