/*
 * Measures a row or column of children and places them. Measuring and arranging both rest on
 * MeasureChild, so what the stack asks of its parent and what it hands out come from the same
 * figures. Along its own axis the children share the room; across it each is sized and aligned
 * alone.
 */
#include "engine/ui/layout/StackLayout.h"

#include <algorithm>

#include "engine/math/Math.h"

namespace Engine {

LayoutSize StackLayout::Measure(Axis axis) {
  std::vector<LayoutSize> sizes;
  for (const Ref<RectTransform>& child : ListChildren()) sizes.push_back(MeasureChild(child, axis));

  const LayoutSize all = Combine(sizes, axis);
  const float padding = PaddingAlong(GetPadding(), axis);
  return {all.Min + padding, all.Preferred + padding, all.Flexible};
}

void StackLayout::Arrange(Axis axis) { axis == GetAxis() ? ArrangeAlong(axis) : ArrangeAcross(axis); }

LayoutSize StackLayout::MeasureChild(Ref<RectTransform> child, Axis axis) const {
  const ChildSizing sizing = axis == Axis::Horizontal ? _widths : _heights;
  if (sizing == ChildSizing::Keep) return {Along(child->GetSize(), axis), Along(child->GetSize(), axis), 0};

  LayoutSize size = Layout::Measure(child, axis);
  // A weight of at least 1 lets a child that asks for no spare room take part in the sharing.
  if (sizing == ChildSizing::Fill) size.Flexible = std::max(size.Flexible, 1.0f);
  return size;
}

LayoutSize StackLayout::Combine(const std::vector<LayoutSize>& sizes, Axis axis) const {
  const bool isAlong = axis == GetAxis();
  const auto combine = [&](float all, float one) { return isAlong ? all + one : std::max(all, one); };
  const float gaps = isAlong && !sizes.empty() ? _spacing * static_cast<float>(sizes.size() - 1) : 0;

  LayoutSize all{gaps, gaps, 0};
  for (const LayoutSize& size : sizes) {
    all = {combine(all.Min, size.Min), combine(all.Preferred, size.Preferred), combine(all.Flexible, size.Flexible)};
  }
  return all;
}

void StackLayout::ArrangeAlong(Axis axis) {
  const std::vector<Ref<RectTransform>> children = ListChildren();
  std::vector<LayoutSize> sizes;
  for (const Ref<RectTransform>& child : children) sizes.push_back(MeasureChild(child, axis));

  const LayoutSize all = Combine(sizes, axis);
  const float room = GetRoom(axis);
  // Children of 20 to 60 and 40 to 80 with a spacing of 10 ask for 70 to 150. A room of 110 grants
  // half the way, so they get 40 and 60.
  const float granted = InverseLerp(all.Min, all.Preferred, room);
  const float spare = all.Flexible > 0 ? std::max(0.0f, room - all.Preferred) : 0;
  const float sparePerWeight = spare > 0 ? spare / all.Flexible : 0;

  // Spare room that is handed out counts as part of the block, which then fills the room and
  // leaves alignment nothing to shift.
  float start = GetStartOf(Lerp(all.Min, all.Preferred, granted) + spare, axis);
  for (size_t i = 0; i < children.size(); ++i) {
    const float size = Lerp(sizes[i].Min, sizes[i].Preferred, granted) + sizes[i].Flexible * sparePerWeight;
    children[i]->PlaceAlong(axis, start, size);
    start += size + _spacing;
  }
}

void StackLayout::ArrangeAcross(Axis axis) {
  const float room = GetRoom(axis);
  for (const Ref<RectTransform>& child : ListChildren()) {
    const LayoutSize asked = MeasureChild(child, axis);
    // In a room of 100 a child of 20 to 60 gets 60, a flexible one 100. In a room of 10 both get
    // 20 and stick out.
    const float size = Clamp(room, asked.Min, asked.Flexible > 0 ? Infinity : asked.Preferred);
    child->PlaceAlong(axis, GetStartOf(size, axis), size);
  }
}

REGISTER(StackLayout)
REGISTER(HorizontalLayout)
REGISTER(VerticalLayout)

}  // namespace Engine
