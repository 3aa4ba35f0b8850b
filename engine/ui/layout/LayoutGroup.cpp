/*
 * Gathers the children that a layout may place, and works out the room within the padding and
 * where a block of a given size starts in it.
 */
#include "engine/ui/layout/LayoutGroup.h"

#include "engine/ui/layout/LayoutElement.h"

namespace Engine {

std::vector<Ref<RectTransform>> LayoutGroup::ListChildren() const {
  std::vector<Ref<RectTransform>> children;
  for (const SceneObject* child : GetOwner()->PeekChildren()) {
    auto* rect = child->IsActive() ? dynamic_cast<RectTransform*>(&child->PeekTransform()) : nullptr;
    const auto* element = rect ? PeekEnabled<LayoutElement>(*child) : nullptr;
    if (rect && !(element && element->IgnoresLayout())) children.push_back(rect);
  }
  return children;
}

float LayoutGroup::GetRoom(Axis axis) const { return Along(GetRect().GetSize(), axis) - PaddingAlong(_padding, axis); }

// Shares on y count from the bottom, hence 1 - y. With 10 of padding before, a room of 100, a size
// of 40 and a share of 0.5, the start is 10 + 60 / 2 = 40.
float LayoutGroup::GetStartOf(float size, Axis axis) const {
  const Vector2 shares = ToShares(_alignment);
  return PaddingBefore(_padding, axis) + (GetRoom(axis) - size) * (axis == Axis::Horizontal ? shares.x : 1 - shares.y);
}

REGISTER(LayoutGroup)

}  // namespace Engine
