/*
 * Lets an object set its own rectangle during a layout pass, from its measured content, a fixed
 * shape or the window's safe area. Only the content fitter heeds the axis; the other two do the
 * same work in both passes.
 */
#include "engine/ui/layout/Fitters.h"

#include <cmath>

#include "engine/device/Window.h"

namespace Engine {

void ContentFitter::Arrange(Axis axis) {
  if (axis == Axis::Horizontal ? !_fitsWidth : !_fitsHeight) return;
  GetRectTransform()->SetSizeAlong(axis, Layout::Measure(GetRectTransform(), axis).Preferred);
}

void AspectFitter::Arrange(Axis) {
  if (!std::isfinite(_aspectRatio) || _aspectRatio <= 0) return;

  RectTransform& rect = *GetRectTransform();
  // With a ratio of 1.5, a width of 300 gives a height of 200, and the other way round below.
  if (_mode == AspectMode::HeightFromWidth) return rect.SetSizeAlong(Axis::Vertical, rect.GetSize().x / _aspectRatio);
  if (_mode == AspectMode::WidthFromHeight) return rect.SetSizeAlong(Axis::Horizontal, rect.GetSize().y * _aspectRatio);

  const Vector2 room = rect.GetParentRect().GetSize();
  rect.SetAnchors({0, 0}, {1, 1});
  rect.SetAnchoredPosition({});
  rect.SetSize(_mode == AspectMode::CoverParent ? FitAround(room, _aspectRatio) : FitInside(room, _aspectRatio));
}

void SafeAreaFitter::Arrange(Axis) {
  const Rect area = Window::GetSafeArea();
  // Anchors are shares of the parent: 100 to 1900 of a window 2000 high becomes 0.05 to 0.95.
  GetRectTransform()->SetAnchors(area.GetMin() / Window::GetSize(), area.GetMax() / Window::GetSize());
}

REGISTER(Fitter)
REGISTER(ContentFitter)
REGISTER(AspectFitter, &AspectFitter::SetAspectRatio)
REGISTER(SafeAreaFitter)

}  // namespace Engine
