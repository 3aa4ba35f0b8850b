/*
 * Walks the objects of a canvas depth first and notes each enabled graphic with the alpha, locks
 * and clip that hold for it. Surroundings::Of gathers what comes from above the canvas, and
 * CollectGraphics carries a copy of it down, so that siblings don't affect each other.
 */
#include "engine/ui/CanvasContents.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectMask.h"

namespace Engine {
namespace {

void CollectGraphics(const SceneObject& object, Surroundings within, std::vector<ShownGraphic>& graphics) {
  // Starts at the second component, so the object must have at least one.
  for (Component* component : object.PeekComponents().subspan(1)) {
    auto* graphic = QuickCast<Graphic>(*component);
    if (graphic && graphic->IsEnabled()) graphics.push_back({graphic, within});
  }
  if (object.PeekChildren().empty()) return;

  // Added after the object's own graphics were noted: a mask clips what is below it, not the
  // graphics beside it.
  if (const auto* mask = PeekEnabled<RectMask>(object)) within.Add(*mask);
  for (const SceneObject* child : object.PeekChildren()) {
    if (!child->IsActiveInHierarchy() || PeekComponent<Canvas>(*child)) continue;

    Surroundings inner = within;
    // A group also holds for its own object, so it is added before that object's graphics are
    // collected.
    if (const auto* group = PeekEnabled<CanvasGroup>(*child)) inner.Add(*group);
    CollectGraphics(*child, inner, graphics);
  }
}

}  // namespace

Surroundings Surroundings::Of(const SceneObject& object) {
  Surroundings within;
  if (const SceneObject* parent = object.PeekParent()) {
    // The parent's own mask is missing from its result, as it doesn't clip the parent, and is
    // added here for the child.
    within = Of(*parent);
    if (const auto* mask = PeekEnabled<RectMask>(*parent)) within.Add(*mask);
  }
  if (const auto* group = PeekEnabled<CanvasGroup>(object)) within.Add(*group);
  return within;
}

void Surroundings::Add(const CanvasGroup& group) {
  // Nested groups multiply: 0.5 within 0.5 gives 0.25. The two locks stay shut once one group has
  // shut them.
  Alpha *= group.GetAlpha();
  IsInteractable = IsInteractable && group.IsInteractable();
  TakesTouches = TakesTouches && group.TakesTouches();
}

void Surroundings::Add(const RectMask& mask) { Clip = Clip ? Clip->Intersection(mask.GetClip()) : mask.GetClip(); }

std::vector<ShownGraphic> ListGraphics(const Canvas& canvas) {
  std::vector<ShownGraphic> graphics;
  // Of has already counted the group on the canvas's own object; CollectGraphics adds those of
  // children, so none counts twice.
  CollectGraphics(*canvas.GetOwner(), Surroundings::Of(*canvas.GetOwner()), graphics);
  return graphics;
}

}  // namespace Engine
