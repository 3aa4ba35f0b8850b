#include "engine/graphics/DrawList.h"

#include <algorithm>

#include "engine/graphics/Shader.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

/// As the stencil test asks.
bool Holds(int reference, StencilComparison comparison, int value) {
  switch (comparison) {
    case StencilComparison::Never:
      return false;
    case StencilComparison::Less:
      return reference < value;
    case StencilComparison::Equal:
      return reference == value;
    case StencilComparison::LessOrEqual:
      return reference <= value;
    case StencilComparison::Greater:
      return reference > value;
    case StencilComparison::NotEqual:
      return reference != value;
    case StencilComparison::GreaterOrEqual:
      return reference >= value;
    case StencilComparison::Always:
      return true;
  }
  return true;
}

// Boxes of the world, as items have them.
Vector4 Around(const Vector4& one, const Vector4& other) {
  return {std::min(one.x, other.x), std::min(one.y, other.y), std::max(one.z, other.z), std::max(one.w, other.w)};
}
Vector4 Intersection(const Vector4& one, const Vector4& other) {
  return {std::max(one.x, other.x), std::max(one.y, other.y), std::min(one.z, other.z), std::min(one.w, other.w)};
}
bool IsNowhere(const Vector4& box) { return box.x >= box.z || box.y >= box.w; }

}  // namespace

std::optional<int> DrawList::Mask::FindRise(const Vector4& box) const {
  constexpr float Doubt = 0.01f;  // so near to an edge, a pixel may be on either side
  Vector2 min(Infinity), max(-Infinity);
  for (const Vector3& corner : {Vector3(box.x, box.y, 0), {box.z, box.y, 0}, {box.x, box.w, 0}, {box.z, box.w, 0}}) {
    const Vector2 place = TransformPoint(FromWorld, corner);
    min = glm::min(min, place - Doubt);
    max = glm::max(max, place + Doubt);
  }
  const auto isBelow = [](Vector2 one, Vector2 other) { return one.x <= other.x && one.y <= other.y; };
  if (isBelow(Solid.GetMin(), min) && isBelow(max, Solid.GetMax())) return 1;
  return Rect::FromMinMax(min, max).Overlaps(Shape) ? std::nullopt : std::optional(0);
}

void DrawList::SettleMasks() {
  static std::vector<Mask*> raised;  // and not yet lowered
  raised.clear();
  auto next = _masks.begin();
  for (Item& item : _items) {
    const StencilUse use = _states[item.State].Stencil;
    if (use.Change == StencilChange::Keep) {
      if (!use.IsIdle()) CompareWithMasks(item, raised);
      continue;
    }

    Mask& mask = *next++;
    if (use.Change == StencilChange::Raise) {
      raised.push_back(&mask);
      continue;
    }
    const auto taken = std::ranges::find_if(
        raised, [&](const Mask* other) { return mask.FromWorld == other->FromWorld && mask.Shape == other->Shape; });
    if (taken == raised.end()) return;  // from here on, only the buffer knows
    if (_states[item.State].Blend == BlendMode::Invisible) {
      Item& raising = _items[(*taken)->Item];
      raising.Covered = item.Covered = Intersection(item.Covered, (*taken)->Cuts);
      if (IsNowhere(item.Covered)) raising.IndexCount = item.IndexCount = 0;
    }
    raised.erase(taken);
  }
}

void DrawList::CompareWithMasks(Item& item, std::span<Mask* const> raised) {
  int value = 0;
  std::vector<const Mask*> cutting;
  for (const Mask* mask : raised) {
    const std::optional<int> rise = mask->FindRise(item.Covered);
    value += rise.value_or(0);
    if (!rise) cutting.push_back(mask);
  }

  const StencilUse use = _states[item.State].Stencil;
  const bool isSeen = Holds(use.Reference, use.Comparison, value);
  if (cutting.empty()) return isSeen ? CutTo(item, item.Covered) : void(item.IndexCount = 0);
  if (cutting.size() == 1 && cutting[0]->IsWindow() && !isSeen && Holds(use.Reference, use.Comparison, value + 1)) {
    return CutTo(item, _items[cutting[0]->Item].Covered);
  }
  for (Mask* mask : raised) {
    if (mask->FindRise(item.Covered) != 0) mask->Cuts = Around(mask->Cuts, item.Covered);
  }
}

/// Draws it without the stencil buffer.
void DrawList::CutTo(Item& item, const Vector4& window) {
  _state = _states[item.State];
  _state.Stencil = {};
  if (window != item.Covered) {
    const ClipRect clip{Rect::FromMinMax(Vector2(window), Vector2(window.z, window.w)), {}};
    _state.Clip = _state.Clip ? _state.Clip->Intersection(clip) : clip;
    _state.Program = &_state.Source->GetProgram(_state.GetFeatures());
    item.Covered = Intersection(item.Covered, window);
    if (IsNowhere(item.Covered)) item.IndexCount = 0;
  }
  item.State = KeepState();
}

}  // namespace Engine
