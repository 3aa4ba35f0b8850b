/*
 * Measures the camera's view and the screen's safe area, converting the area's corners from pixels
 * to world units where a camera is given, and draws a random yes or no by percentage.
 */
#include "game/util/MiscUtils.h"

#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Random.h"

namespace Corvane::World::MiscUtils {

Vector2 GetWorldFrustumSize(Ref<Camera> camera) { return camera->GetViewSize(); }

Vector2 GetSafeAreaSize(Ref<Camera> camera) {
  const Rect area = Window::GetSafeArea();
  return camera->ScreenToWorldPoint(area.GetMax()) - camera->ScreenToWorldPoint(area.GetMin());
}

float GetSafeAreaHorizontalOffset(Ref<Camera> camera) {
  const float left =
      camera->ScreenToWorldPoint(Window::GetSafeArea().GetMin()).x - camera->ScreenToWorldPoint(Vector2()).x;
  // What the left margin and the safe area leave of the view's width. In a view 10 wide with a
  // safe area from 1 to 9.5, left is 1, right is 0.5 and the result 0.5.
  const float right = GetWorldFrustumSize(camera).x - (left + GetSafeAreaSize(camera).x);
  return left - right;
}

float SafeAreaXOffset() { return Window::GetSafeArea().GetXMax() - Window::GetSize().x; }

bool RandomBool(float trueChancePercentNumber) { return Random::Value() <= trueChancePercentNumber / 100; }

}  // namespace Corvane::World::MiscUtils
