/*
 * Takes a snapshot of the touchable graphics and answers which one lies on top at a screen point.
 * The constructor sorts the visible canvases from back to front and makes a sheet of world-space
 * parallelograms for each; FindTopmost walks sheets and targets backwards and stops at the first
 * hit. Positions stay as they were at the start, but whether a graphic is still active is asked at
 * each search.
 */
#include "engine/ui/controls/TouchTargets.h"

#include <algorithm>
#include <tuple>

#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContents.h"
#include "engine/ui/Graphic.h"

namespace Engine {
namespace {

bool IsCanvasOffScreen(const Ref<Canvas>& canvas) {
  const Ref<Camera> camera = canvas->GetCamera();
  return !camera || !camera->IsActiveAndEnabled() || !camera->DrawsToScreen() || !canvas->IsSeenBy(*camera);
}

// Tuples compare from left to right, so distance decides last. It is negated to put the nearer
// canvas later: -10 comes before -5.
auto GetPaintingRank(const Ref<Canvas>& canvas) {
  const Ref<Camera> camera = canvas->GetCamera();
  const float distance = camera->WorldToViewportPoint(canvas->GetTransform()->GetPosition()).z;
  return std::tuple(camera->GetDepth(), camera->GetCreationNumber(), canvas->GetSortingLayer(),
                    canvas->GetSortingOrder(), -distance);
}

}  // namespace

TouchTargets::TouchTargets() {
  List<Ref<Canvas>> canvases = Canvas::GetAll();
  // Must precede the sort, because the rank uses the camera without asking whether there is one.
  canvases.RemoveAll(IsCanvasOffScreen);
  std::ranges::stable_sort(canvases.Items(), {}, GetPaintingRank);
  for (const Ref<Canvas>& canvas : canvases) _sheets.push_back(MakeSheet(*canvas));
}

TouchTargets::Sheet TouchTargets::MakeSheet(const Canvas& canvas) {
  Sheet sheet{canvas.GetCamera()};
  for (const auto& [graphic, within] : ListGraphics(canvas)) {
    const Rect rect = graphic->GetTouchRect();
    if (!graphic->TakesTouches() || !within.TakesTouches || rect.IsEmpty()) continue;

    const Matrix4& toWorld = graphic->GetTransform()->GetLocalToWorld();
    sheet.Targets.push_back({graphic, TransformPoint(toWorld, rect.GetMin()), Vector2(toWorld[0]) * rect.Width,
                             Vector2(toWorld[1]) * rect.Height,
                             within.Clip ? std::optional(within.Clip->Area) : std::nullopt});
  }
  return sheet;
}

TouchTargets::Hit TouchTargets::FindTopmost(Vector2 screenPoint) const {
  for (auto sheet = _sheets.rbegin(); sheet != _sheets.rend(); ++sheet) {
    if (!sheet->SeenBy) continue;

    const Vector2 point = sheet->SeenBy->ScreenToWorldPoint(screenPoint);
    for (auto target = sheet->Targets.rbegin(); target != sheet->Targets.rend(); ++target) {
      if (target->Contains(point) && target->What && target->What->IsActiveAndEnabled()) {
        return {target->What->GetOwner(), sheet->SeenBy};
      }
    }
  }
  return {};
}

bool TouchTargets::Target::Contains(Vector2 point) const {
  const float area = Cross(Width, Height);
  if (area == 0 || (Clip && !Clip->Contains(point))) return false;

  const Vector2 offset = point - Corner;
  // Solves for the shares of Width and Height that lead to the point. With Width (4, 0), Height
  // (0, 2) and offset (1, 1), the area is 8 and the shares are 0.25 and 0.5. Rotated and mirrored
  // graphics work too, as a negative area cancels out.
  return Rect{0, 0, 1, 1}.Contains({Cross(offset, Height) / area, Cross(Width, offset) / area});
}

}  // namespace Engine
