/*
 * Measures scroll views, lists and masks: whether an edge has more content beyond it, whether a
 * span is in view, whether a jump would run past the end. Each answer is worked out from the
 * present layout, with nothing cached. Content scrolls towards negative x but positive y, hence
 * the opposite signs in the horizontal and vertical versions.
 */
#include "game/presentation/widgets/UiUtils.h"

#include <algorithm>

#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/lists/RecyclingList.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/util/MathUtils.h"

namespace Corvane::World::UiUtils {

// Counts corners and not area: a rectangle that covers the whole screen and reaches past it on all
// sides gives 0. Depth and whatever lies in front play no part.
int CountCornersVisibleFrom(Ref<RectTransform> rectTransform, Ref<Camera> camera) {
  const Rect screen = Rect::FromMinMax({}, Window::GetSize());
  const auto isVisible = [&](Vector3 corner) { return screen.Contains(Vector2(camera->WorldToScreenPoint(corner))); };
  return static_cast<int>(std::ranges::count_if(rectTransform->GetWorldCorners(), isVisible));
}

bool IsFullyVisibleFrom(Ref<RectTransform> rectTransform, Ref<Camera> camera) {
  return CountCornersVisibleFrom(rectTransform, camera) == 4;
}

float GetViewportWidth(Ref<ScrollView> scrollRect) { return scrollRect->GetRect().Width; }

float GetContentWidth(Ref<ScrollView> scrollRect) {
  const Ref<RectTransform> content = scrollRect->GetContent();
  // A width of 0 is taken as a layout that has not run yet, so asking for the width may settle the
  // content.
  if (content->GetSize().x == 0) Layout::Settle(content);
  return content->GetSize().x;
}

void GetShouldShowHorizontalScrollShadows(Ref<ScrollView> scrollRect, bool& shouldShowLeftShadow,
                                          bool& shouldShowRightShadow) {
  const float contentWidth = GetContentWidth(scrollRect);
  const float x = scrollRect->GetContent()->GetAnchoredPosition().x;
  shouldShowLeftShadow = x < -1;
  // What is left at the right, with one unit of slack against rounding: content of 1000 in a view
  // of 400 leaves 400 at x = -200, and 0 at x = -600, where the shadow goes.
  shouldShowRightShadow = contentWidth - (GetViewportWidth(scrollRect) - x) > 1;
}

void GetShouldShowVerticalScrollShadows(Ref<ScrollView> scrollRect, bool& shouldShowTopShadow,
                                        bool& shouldShowBottomShadow) {
  const Ref<RectTransform> content = scrollRect->GetContent();
  const float y = content->GetAnchoredPosition().y;
  shouldShowTopShadow = y > 1;
  // Takes the height as it stands, without settling it as the horizontal version does, so the
  // layout must have run before.
  shouldShowBottomShadow = content->GetSize().y - (scrollRect->GetRect().Height + y) > 1;
}

bool CheckOverlaps(Ref<ScrollView> scrollRect, float candidateMinY, float candidateMaxY) {
  const float y = scrollRect->GetContent()->GetAnchoredPosition().y;
  // The view spans from the scroll offset down by its own height, such as 300 to 800 for a height
  // of 500. The candidate must be measured the same way, downwards from the top of the content.
  return MathUtils::CheckIntervalsOverlap(y, y + scrollRect->GetRect().Height, candidateMinY, candidateMaxY);
}

bool GetVerticalScrollingToDataIndexRequiresClamping(Ref<RecyclingList> scroller, int dataIndex) {
  const Ref<ScrollView> view = scroller->GetScrollView();
  // The furthest offset that still fills the view is content less view: with 2000 and 500 it is
  // 1500, so an item at 1700 cannot be brought to the top.
  return scroller->GetScrollPositionOf(dataIndex) > view->GetContent()->GetSize().y - view->GetRect().Height;
}

void MoveHorizontalFalloffOffscreen(Ref<RectMask> rectMask, bool shouldShowLeftFalloff, bool shouldShowRightFalloff) {
  // Negative padding widens the mask by the depth of its soft edge, so a softness of 20 gives -20
  // and the fade falls outside the rectangle. A side that should show its fade gets 0.
  const float outside = -rectMask->GetSoftness().x;
  const Padding padding = rectMask->GetPadding();
  rectMask->SetPadding(
      {shouldShowLeftFalloff ? 0 : outside, padding.y, shouldShowRightFalloff ? 0 : outside, padding.w});
}

void MoveVerticalFalloffOffscreen(Ref<RectMask> rectMask, bool shouldShowTopFalloff, bool shouldShowBottomFalloff) {
  const float outside = -rectMask->GetSoftness().y;
  const Padding padding = rectMask->GetPadding();
  // The bottom sits in y and the top in w, so the order here is the reverse of the parameters.
  rectMask->SetPadding(
      {padding.x, shouldShowBottomFalloff ? 0 : outside, padding.z, shouldShowTopFalloff ? 0 : outside});
}

}  // namespace Corvane::World::UiUtils
