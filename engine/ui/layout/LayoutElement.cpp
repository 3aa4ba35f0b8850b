/*
 * Replaces those parts of a measured size for which the element holds a number of zero or more: a
 * width of 0 overrides, -1 keeps what was measured.
 */
#include "engine/ui/layout/LayoutElement.h"

namespace Engine {

void LayoutElement::Override(LayoutSize& size, Axis axis) const {
  const LayoutSize own = axis == Axis::Horizontal ? LayoutSize{_minWidth, _preferredWidth, _flexibleWidth}
                                                  : LayoutSize{_minHeight, _preferredHeight, _flexibleHeight};
  if (own.Min >= 0) size.Min = own.Min;
  if (own.Preferred >= 0) size.Preferred = own.Preferred;
  if (own.Flexible >= 0) size.Flexible = own.Flexible;
}

REGISTER(LayoutElement)

}  // namespace Engine
