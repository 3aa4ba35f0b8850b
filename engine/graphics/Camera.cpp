/*
 * Keeps the roster of cameras and does the arithmetic between world, view, viewport and screen.
 * Screen and world points are converted by way of the viewport, using the target's pixel size on
 * one side and the view size with the camera's transform on the other. Drawing uses
 * GetWorldToTarget instead, which adds the shear.
 */
#include "engine/graphics/Camera.h"

#include <algorithm>

#include "engine/device/Window.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Roster.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

/// Keeps the conversions finite when the size or the aspect is zero.
constexpr float SmallestViewSide = 1e-5f;

Roster<Camera> cameraRoster;

}  // namespace

Camera::Camera() { cameraRoster.Join(this); }

List<Ref<Camera>> Camera::GetAll() {
  List<Ref<Camera>> cameras = cameraRoster.GetActive();
  // Stable, so cameras of equal depth keep their order in the roster.
  std::ranges::stable_sort(cameras.Items(), {}, [](const Ref<Camera>& camera) { return camera->_depth; });
  return cameras;
}

Ref<Camera> Camera::GetMain() {
  for (Ref<Camera> camera : GetAll()) {
    if (camera->DrawsToScreen()) return camera;
  }
  return nullptr;
}

Ref<Camera> Camera::FindShowing(int layer) {
  Ref<Camera> last;
  for (Ref<Camera> camera : GetAll()) {
    if (camera->DrawsToScreen() && camera->SeesLayer(layer)) last = camera;
  }
  return last;
}

float Camera::GetAspect() const { return _aspect > 0 ? _aspect : GetPixelSize().x / GetPixelSize().y; }

// The range is tested first, since shifting a 32-bit number by 32 or more, or by less than 0, is
// undefined.
bool Camera::SeesLayer(int layer) const { return layer >= 0 && layer < 32 && (_layers >> layer & 1); }

Vector2 Camera::GetPixelSize() const { return _targetTexture ? Vector2(_targetTexture->GetSize()) : Window::GetSize(); }

Vector2 Camera::GetViewSize() const {
  // A size of 4.8 gives a height of 9.6, and at 1280 by 720 a width of about 17.07.
  return glm::max(2 * _orthographicSize * Vector2(GetAspect(), 1), SmallestViewSide);
}

Vector3 Camera::WorldToViewportPoint(Vector3 point) const {
  const Vector3 inView = TransformPoint(GetWorldToView(), point);
  // The middle of the view becomes 0.5: in a view 16 wide, a point 4 to the right lands at 4 / 16
  // + 0.5 = 0.75.
  return {Vector2(inView) / GetViewSize() + 0.5f, inView.z};
}

Vector3 Camera::ViewportToWorldPoint(Vector3 point) const {
  const Vector3 inView((Vector2(point) - 0.5f) * GetViewSize(), point.z);
  return GetTransform()->GetPosition() + GetTransform()->GetRotation() * inView;
}

Vector3 Camera::ScreenToViewportPoint(Vector3 point) const { return point / Vector3(GetPixelSize(), 1); }

Vector3 Camera::ViewportToScreenPoint(Vector3 point) const { return point * Vector3(GetPixelSize(), 1); }

Ray Camera::ScreenPointToRay(Vector2 point) const {
  // The near plane is negative by default, so the ray starts behind the camera.
  return {ScreenToWorldPoint(Vector3(point, _nearPlane)), GetTransform()->GetRotation() * Vector3(0, 0, 1)};
}

/// The scale of the camera's object doesn't count.
Matrix4 Camera::GetWorldToView() const {
  const Quaternion turnBack = glm::conjugate(GetTransform()->GetRotation());
  // The position is turned as well, because the matrix turns a point before it shifts it.
  return MakeTransform(turnBack * -GetTransform()->GetPosition(), turnBack, Vector3(1));
}

Matrix4 Camera::GetWorldToTarget() const {
  Matrix4 projection = MakeTransform({}, {}, {2.0f / GetViewSize(), 1});
  // Column 0, row y: x adds to y. With a shear of 0.1, a point 3 units to the right rises by 0.3
  // of half the height.
  projection[0].y = _shear;
  return projection * GetWorldToView();
}

REGISTER(Camera)

}  // namespace Engine
