/*
 * Sets up the screen and canvas that UI tests build on, moves fingers over it and collects what
 * the spies hear. Press, Move and Lift let a frame pass after their input, and Tap and Slide are
 * made of them. The spies share one string, which a reset empties, so that no test hears the one
 * before it.
 */
#include "tests/engine/ui/UiStage.h"

#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/ui/Canvas.h"

using namespace Engine;

namespace Testing {
namespace {

std::string heardBySpies;

ON_RESET(Engine, [] { heardBySpies.clear(); })

}  // namespace

Ref<SceneObject> BuildCanvas(std::string_view children) {
  Window::SetSize(1000, 600);
  return Build(R"({"name": "Screen", "children": [
    {"name": "Camera", "at": [500, 0], "components": [{"is": "Camera"}]},
    {"name": "Canvas", "components": [{"is": "Canvas", "camera": "#Camera"},
                                      {"is": "CanvasScaler", "referenceResolution": [1000, 600]}],
     "children": [)" +
               std::string(children) + "]}]}");
}

std::string PlaceOf(std::string_view path) {
  const Ref<RectTransform> rect = Named<RectTransform>(path);
  const Ref<Camera> camera = rect->GetComponentInParent<Canvas>()->GetCamera();
  // Corner 0 is the lower left and corner 2 the upper right, so their difference is the size.
  const Vector2 min = camera->WorldToScreenPoint(rect->GetWorldCorners()[0]);
  const Vector2 size = Vector2(camera->WorldToScreenPoint(rect->GetWorldCorners()[2])) - min;
  return Format("{0} {1} {2} {3}", RoundToInt(min.x), RoundToInt(min.y), RoundToInt(size.x), RoundToInt(size.y));
}

int Press(Vector2 point) {
  const int finger = InputFeed::PressFinger(point);
  Step();
  return finger;
}

void Move(int finger, Vector2 point) {
  InputFeed::MoveFinger(finger, point);
  Step();
}

void Lift(int finger) {
  InputFeed::LiftFinger(finger);
  Step();
}

void Tap(Vector2 point) { Lift(Press(point)); }

void Slide(int finger, Vector2 way, int frames) {
  const Vector2 from = Input::FindTouch(finger).value().Position;
  // Each place is reckoned from the start, so no rounding adds up: a way of 100 in 4 frames goes
  // to 25, 50, 75 and 100.
  for (int frame = 1; frame <= frames; ++frame) Move(finger, from + way * float(frame) / float(frames));
}

std::string PressSpy::TakeHeard() { return std::exchange(heardBySpies, {}); }

void PressSpy::Note(const Component& spy, const char* what, const PointerEvent& event) {
  // Canceled wins over dragging, and dragging is noted for "up" alone.
  const char* state = event.IsCanceled                                ? " (canceled)"
                      : event.IsDragging && what == std::string("up") ? " (dragging)"
                                                                      : "";
  heardBySpies += Format("{0}{1} {2}{3}", heardBySpies.empty() ? "" : ", ", what, spy.GetName(), state);
}

REGISTER(PressSpy)
REGISTER(DragSpy)

}  // namespace Testing
