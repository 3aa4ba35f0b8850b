#include "engine/graphics/DrawCall.h"

#include <algorithm>
#include <ranges>

namespace Engine {
namespace {

/// Whether one is a mask and the other paints masks too, or asks for them. A mask is painted beyond the place where it
/// counts, so that even those who don't touch there mustn't change places.
bool KeepTheirOrder(const StencilUse& one, const StencilUse& other) {
  const bool isAnyMask = one.Change != StencilChange::Keep || other.Change != StencilChange::Keep;
  return isAnyMask && !one.IsIdle() && !other.IsIdle();
}

/// The earliest that an item can join, which leaves the most room for what comes to lie on it.
DrawCall* FindEarliest(std::span<DrawCall> calls, const DrawItem& item, std::span<const DrawItem> items) {
  // What has no palette would take several times as long in a call that has one. If it is large, it isn't worth that.
  constexpr float MostAsGuest = 1;  // square units of the world
  const bool canBeGuest = item.Place.GetArea() < MostAsGuest;
  const auto liesOver = [&](size_t other) { return item.Place.Touches(items[other].Place); };

  constexpr size_t MostToPass = 100;
  DrawCall* earliest = nullptr;
  for (DrawCall& call : calls.last(std::min(calls.size(), MostToPass)) | std::views::reverse) {
    if (KeepTheirOrder(call.State->Stencil, item.State->Stencil)) break;
    const bool isGuest = call.State->HasPalette != item.State->HasPalette;
    if (call.State->Admits(*item.State) && (canBeGuest || !isGuest)) earliest = &call;
    if (item.Place.Touches(call.Place) && std::ranges::any_of(call.Items, liesOver)) break;
  }
  return earliest;
}

}  // namespace

std::vector<DrawCall> JoinItems(std::span<const DrawItem> items, const SeenParts& parts) {
  std::vector<DrawCall> calls;
  for (size_t number = 0; number < items.size(); ++number) {
    if (!parts.IsSeenAnywhere(number)) continue;

    const DrawItem& item = items[number];
    DrawCall* call = FindEarliest(calls, item, items);
    if (!call) call = &calls.emplace_back(DrawCall{item.State.get(), item.Place});
    call->Items.push_back(number);
    call->Place = call->Place.Around(item.Place);
  }
  return calls;
}

}  // namespace Engine
