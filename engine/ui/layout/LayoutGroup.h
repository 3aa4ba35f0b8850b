#pragma once

#include <vector>

#include "engine/ui/layout/Layout.h"

namespace Engine {

/// Places the active children of its object.
class LayoutGroup : public LayoutController, public IMeasurable {
 public:
  Padding GetPadding() const { return _padding; }
  void SetPadding(Padding padding) { _padding = padding; }
  /// Where the children go when they leave room.
  Alignment GetAlignment() const { return _alignment; }
  void SetAlignment(Alignment alignment) { _alignment = alignment; }

 protected:
  std::vector<Ref<RectTransform>> ListChildren() const;
  /// The size of the rectangle within the padding.
  float GetRoom(Axis axis) const;
  /// How far from the left or top edge something of that size begins, by padding and alignment.
  float GetStartOf(float size, Axis axis) const;

 private:
  Padding _padding;
  Alignment _alignment = Alignment::TopLeft;

  FIELDS(LayoutController, _padding, _alignment)
};

}  // namespace Engine
