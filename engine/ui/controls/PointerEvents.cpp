/*
 * Keeps one Pointer for each finger that went down on its watch and drives them all once a frame.
 * A frame drops the pointers that ended in the one before, follows the remaining ones, presses the
 * new ones and lastly turns the wheel, all against a single TouchTargets. The settings and the
 * pointers share one state, which a reset replaces as a whole.
 */
#include "engine/ui/controls/PointerEvents.h"

#include <algorithm>

#include "engine/core/Frame.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/Transform.h"
#include "engine/ui/controls/Pointer.h"

namespace Engine {
namespace {

struct PointerState {
  bool IsEnabled = true;
  int DragThreshold = 10;
  std::vector<Pointer> Pointers;
};

PointerState pointerState;

void FollowFinger(Pointer& pointer, const TouchTargets& targets) {
  const std::optional<Touch> touch = Input::FindTouch(pointer.GetFingerId());
  if (!pointerState.IsEnabled || !touch || touch->Phase == TouchPhase::Canceled) return pointer.Cancel();

  // Moved before it lifts, so that the up and the click see the place where the finger left.
  pointer.MoveTo(touch->Position, targets, static_cast<float>(pointerState.DragThreshold));
  if (touch->Phase == TouchPhase::Ended) pointer.Lift();
}

void SendPointerEvents() {
  std::vector<Pointer>& pointers = pointerState.Pointers;
  // Ended pointers stay until the next frame, which lets IsFingerOverUi still answer for a finger
  // that has just lifted.
  std::erase_if(pointers, [](const Pointer& pointer) { return pointer.HasEnded(); });
  const Vector2 wheel = Input::GetWheel();
  if (pointers.empty() && Input::GetTouches().empty() && wheel == Vector2()) return;

  const TouchTargets targets;
  for (Pointer& pointer : pointers) FollowFinger(pointer, targets);
  for (const Touch& touch : Input::GetTouches()) {
    // Asked anew for each touch, since a handler of an earlier one may have switched the events
    // off.
    if (touch.Phase != TouchPhase::Began || !pointerState.IsEnabled) continue;
    pointers.emplace_back(touch.FingerId).Press(touch.Position, targets);
  }
  if (wheel != Vector2() && pointerState.IsEnabled) Pointer(-1).TurnWheel(Input::GetMousePosition(), wheel, targets);
}

FRAME_STEP(PointerEvents, &SendPointerEvents)
ON_RESET(Engine, [] { pointerState = {}; })

}  // namespace

bool PointerEvents::IsEnabled() { return pointerState.IsEnabled; }
void PointerEvents::SetIsEnabled(bool isEnabled) { pointerState.IsEnabled = isEnabled; }
int PointerEvents::GetDragThreshold() { return pointerState.DragThreshold; }
void PointerEvents::SetDragThreshold(int pixels) { pointerState.DragThreshold = pixels; }

bool PointerEvents::IsFingerOverUi(int fingerId) {
  const auto found = std::ranges::find(pointerState.Pointers, fingerId, &Pointer::GetFingerId);
  return found != pointerState.Pointers.end() && found->IsOverUi();
}

Ref<SceneObject> PointerEvents::FindTopmost(Vector2 screenPoint) {
  return IsEnabled() ? TouchTargets().FindTopmost(screenPoint).Object : nullptr;
}

Vector2 ScreenToLocalPoint(Ref<Transform> transform, Vector2 screenPoint, Ref<Camera> camera) {
  // The point gets the depth of the transform's position, as the camera yields only x and y.
  return transform->InverseTransformPoint({camera->ScreenToWorldPoint(screenPoint), transform->GetPosition().z});
}

}  // namespace Engine
