#pragma once

#include "engine/ui/layout/LayoutGroup.h"

namespace Engine {

/// Who sizes a child along one axis: nobody, the child by what it asks for, or the layout by sharing out all its room.
ENUM(ChildSizing, Keep, Preferred, Fill);

/// Lines its children up. Short of room they shrink alike from their preferred to their least sizes; room that is left
/// over goes to the flexible ones.
class StackLayout : public LayoutGroup {
 public:
  float GetSpacing() const { return _spacing; }
  void SetSpacing(float spacing) { _spacing = spacing; }

  LayoutSize Measure(Axis axis) override;
  void Arrange(Axis axis) override;

 protected:
  virtual Axis GetAxis() const = 0;

 private:
  LayoutSize MeasureChild(Ref<RectTransform> child, Axis axis) const;
  /// Without the padding.
  LayoutSize Combine(const std::vector<LayoutSize>& sizes, Axis axis) const;
  void ArrangeAlong(Axis axis);
  void ArrangeAcross(Axis axis);

  float _spacing = 0;
  ChildSizing _widths = ChildSizing::Keep;
  ChildSizing _heights = ChildSizing::Keep;

  FIELDS(LayoutGroup, _spacing, _widths, _heights)
};

/// From left to right.
class HorizontalLayout : public StackLayout {
 protected:
  Axis GetAxis() const override { return Axis::Horizontal; }

  FIELDS(StackLayout)
};

/// From top to bottom.
class VerticalLayout : public StackLayout {
 protected:
  Axis GetAxis() const override { return Axis::Vertical; }

  FIELDS(StackLayout)
};

}  // namespace Engine
