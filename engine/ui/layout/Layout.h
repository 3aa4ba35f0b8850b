#pragma once

#include "engine/ui/LayoutSize.h"
#include "engine/ui/UiComponent.h"

namespace Engine {

/// A component that places or sizes rectangles: its own, or those of its children. It is asked in every frame.
class LayoutController : public UiComponent {
 public:
  LayoutController();

  /// All controllers arrange widths, parents first; then all arrange heights.
  virtual void Arrange(Axis axis) = 0;
  /// Those that size their own rectangle go before the others of their object.
  virtual bool SizesItself() const { return false; }

  FIELDS(UiComponent)
};

/// Settles all rectangles before a frame is drawn.
class Layout {
 public:
  /// Now, for whoever needs sizes before the frame's end: every canvas and every controller.
  static void SettleAll();
  /// Like SettleAll, for one object and what lies below it, also while it is switched off.
  static void Settle(Ref<RectTransform> rect);

  /// The most that any component of the object asks for, unless a LayoutElement there says otherwise.
  static LayoutSize Measure(Ref<RectTransform> rect, Axis axis);
};

}  // namespace Engine
