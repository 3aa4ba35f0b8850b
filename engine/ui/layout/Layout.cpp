/*
 * Runs the layout controllers in rounds until a round resizes nothing or the limit is reached.
 * SettleAll does this for all active controllers as a frame step, Settle for those under one
 * rectangle at once. Within a round, parents go before children, and Measure tells controllers how
 * much room an object wants.
 */
#include "engine/ui/layout/Layout.h"

#include <algorithm>

#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/graphics/Roster.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Engine {
namespace {

/// A height can change a width, and a list can bring new cells. Controllers that fight each other stop here.
constexpr int MostLayoutRounds = 4;

Roster<LayoutController> layoutRoster;

int GetLayoutRank(const Ref<LayoutController>& controller) {
  int depth = 0;
  for (const SceneObject* object = controller->GetOwner().Get(); object; object = object->PeekParent()) ++depth;
  // Doubling the depth leaves a place between levels: at depth 3, a controller that sizes its own
  // object ranks 6, one that arranges children 7, and the next level starts at 8.
  return 2 * depth + (controller->SizesItself() ? 0 : 1);
}

/// Whether a rectangle changed its size.
bool ArrangeOnce(List<Ref<LayoutController>> controllers) {
  const uint32_t resizesBefore = RectTransform::GetResizeCount();
  std::ranges::stable_sort(controllers.Items(), {}, GetLayoutRank);
  // All widths come before any height, since a height may depend on the width, as in a grid with
  // free columns.
  for (Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    for (const Ref<LayoutController>& controller : controllers) {
      if (controller && controller->IsEnabled()) Barrier([&] { controller->Arrange(axis); });
    }
  }
  return RectTransform::GetResizeCount() != resizesBefore;
}

FRAME_STEP(Layout, &Layout::SettleAll)

}  // namespace

LayoutController::LayoutController() { layoutRoster.Join(this); }

void Layout::SettleAll() {
  // Canvases come first because the rectangles below build on their size, and clipping last, once
  // these have settled.
  for (const Ref<Canvas>& canvas : Canvas::GetAll()) canvas->FitToCamera();
  for (int round = 0; round < MostLayoutRounds; ++round) {
    if (!ArrangeOnce(layoutRoster.GetActive())) break;
  }
  RectMask::ClipRenderers();
}

void Layout::Settle(Ref<RectTransform> rect) {
  // Asked again each round, as a controller may destroy the rectangle.
  for (int round = 0; round < MostLayoutRounds && rect; ++round) {
    if (!ArrangeOnce(rect->GetComponentsInChildren<LayoutController>())) break;
  }
}

LayoutSize Layout::Measure(Ref<RectTransform> rect, Axis axis) {
  LayoutSize most;
  for (const Ref<IMeasurable>& measurable : rect->GetComponents<IMeasurable>()) {
    if (!measurable.As<Component>()->IsEnabled()) continue;
    const LayoutSize size = measurable->Measure(axis);
    // Each figure is the largest on its own: 80 and 200 beside 100 and 150 make a minimum of 100
    // and a preferred 200.
    most = {std::max(most.Min, size.Min), std::max(most.Preferred, size.Preferred),
            std::max(most.Flexible, size.Flexible)};
  }
  if (const auto* element = PeekEnabled<LayoutElement>(*rect->GetOwner())) element->Override(most, axis);
  most.Preferred = std::max(most.Min, most.Preferred);
  return most;
}

REGISTER(LayoutController)

}  // namespace Engine
