/*
 * Joins each canvas to a roster as it is made, and finds its camera and root by walking up the
 * parents. FitToCamera lays an outermost canvas that isn't in the world over its camera's view.
 * Draw lists the graphics anew each time, so changes to objects, groups and masks need no notice.
 */
#include "engine/ui/Canvas.h"

#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Roster.h"
#include "engine/ui/CanvasContents.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Graphic.h"

namespace Engine {
namespace {

Roster<Canvas> canvasRoster;

}  // namespace

Canvas::Canvas() { canvasRoster.Join(this); }

List<Ref<Canvas>> Canvas::GetAll() { return canvasRoster.GetActive(); }

Ref<Camera> Canvas::GetCamera() const {
  if (_camera) return _camera;
  const Ref<Canvas> parent = GetParentCanvas();
  return parent ? parent->GetCamera() : Camera::FindShowing(GetOwner()->GetLayer());
}

Ref<Canvas> Canvas::GetParentCanvas() const {
  for (const SceneObject* above = GetOwner()->PeekParent(); above; above = above->PeekParent()) {
    if (Canvas* canvas = PeekComponent<Canvas>(*above)) return canvas;
  }
  return nullptr;
}

Ref<Canvas> Canvas::GetRootCanvas() const {
  const Ref<Canvas> parent = GetParentCanvas();
  return parent ? parent->GetRootCanvas() : PeekComponent<Canvas>(*GetOwner());
}

bool Canvas::IsShown() const {
  const Ref<Canvas> parent = GetParentCanvas();
  return IsActiveAndEnabled() && (!parent || parent->IsShown());
}

void Canvas::FitToCamera() {
  // A canvas below another is placed by its own rectangle, and one in the world keeps its place.
  // Without a camera the former place and size stay.
  const Ref<Camera> camera = _isInWorld || GetParentCanvas() ? nullptr : GetCamera();
  if (!camera) return;

  const auto* scaler = PeekEnabled<CanvasScaler>(*GetOwner());
  const float aspect = camera->GetAspect();
  const Vector2 size = scaler ? scaler->GetCanvasSize(aspect) : FitAround(CanvasScaler::UsualResolution, aspect);

  RectTransform& rect = *GetRectTransform();
  // With the pivot in the middle, the camera's position becomes the centre of the canvas.
  rect.SetPivot(Vector2(0.5f));
  rect.SetSize(size);
  rect.SetPosition(camera->GetTransform()->GetPosition());
  rect.SetRotation(camera->GetTransform()->GetRotation());
  // Setting it is a change for all below, even when it comes out the same.
  const Vector3 scale(camera->GetViewSize().y / size.y);
  // The height sets the scale for both axes: a view 9.6 high and a canvas of 960 units give 0.01.
  // The width fits too, since the size was made for the camera's aspect.
  if (rect.GetWorldScale() != scale) rect.SetWorldScale(scale);
}

bool Canvas::IsSeenBy(const Camera& camera) const {
  if (!IsShown()) return false;
  // The root decides for the canvases below it, whose own _isInWorld has no effect here. There is
  // a root in any case, as the search ends at this canvas.
  return GetRootCanvas()->_isInWorld ? Drawable::IsSeenBy(camera) : GetCamera() == &camera;
}

void Canvas::Draw(DrawList& list) {
  for (const ShownGraphic& shown : ListGraphics(*this)) {
    // The list was made before the first graphic drew, so each reference is tested again right
    // before its use.
    if (shown.What) Barrier([&] { shown.What->Draw(list, shown.Within); });
  }
}

const Type* Canvas::GetNeededTransform() const { return &TypeOf<RectTransform>(); }

REGISTER(Canvas)

}  // namespace Engine
