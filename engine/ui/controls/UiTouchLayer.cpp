#include "engine/graphics/Camera.h"
#include "engine/run/TouchLayer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContents.h"
#include "engine/ui/controls/PointerEvents.h"

// Lets scripts aim at UI objects.
namespace Engine {
namespace {

/// Of one that a mask cuts in two, the part that shows.
std::optional<Rect> FindUiArea(Ref<SceneObject> object) {
  const Ref<RectTransform> rect = object->GetTransform().As<RectTransform>();
  const Ref<Canvas> canvas = rect ? object->GetComponentInParent<Canvas>() : nullptr;
  const Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
  if (!camera) return std::nullopt;

  Rect area = rect->ToWorld(rect->GetRect());
  const std::optional<ClipRect> clip = Surroundings::Of(*object).Clip;
  if (clip && clip->Area.Overlaps(area)) area = area.Intersection(clip->Area);
  return Rect::FromMinMax(camera->WorldToScreenPoint(area.GetMin()), camera->WorldToScreenPoint(area.GetMax()));
}

const TouchLayer uiTouchLayer(TouchLayer::Ui, &FindUiArea, &PointerEvents::FindTopmost);

}  // namespace
}  // namespace Engine
