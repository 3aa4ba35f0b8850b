/*
 * Follows one finger from its press on the collider to its release, and tells subclasses through
 * Pressed, Held and Released. An update either looks for a new finger or follows the one it has,
 * so Held first comes in the update after Pressed.
 */
#include "samples/components/Touchable.h"

#include "engine/core/Clock.h"
#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "engine/run/TouchLayer.h"
#include "engine/scene/Transform.h"

namespace Corvane::Showroom {
namespace {

constexpr float TouchScalePerSecond = 1.5f;
constexpr float TapReach = 0.05f;  // of the screen's height

}  // namespace

void Touchable::Created() { _restScale = GetTransform()->GetLocalScale(); }

// A subclass with its own Update must call this one, or it takes no finger.
void Touchable::Update() {
  const float scale = MoveTowards(_scale, IsHeld() ? _heldScale : 1, TouchScalePerSecond * Clock::GetDeltaTime());
  if (scale != _scale) GetTransform()->SetLocalScale(_restScale * scale);
  _scale = scale;

  IsHeld() ? FollowFinger() : TakeNewFinger();
}

void Touchable::Disabled() {
  if (IsHeld()) LetGo();
}

void Touchable::TakeNewFinger() {
  for (const Touch& touch : Input::GetTouches()) {
    if (touch.Phase != TouchPhase::Began) continue;

    // The own collider first: to ask who is in front means to look at all the others.
    const Vector2 point = ToWorld(touch.Position);
    if (!RequireComponent<Collider>()->Contains(point)) continue;
    if (TouchLayer::FindReceiver(touch.Position) != GetOwner()) continue;

    _fingerId = touch.FingerId;
    return Pressed(point);
  }
}

void Touchable::FollowFinger() {
  const std::optional<Touch> touch = Input::FindTouch(*_fingerId);
  if (!touch) return LetGo();

  Held(ToWorld(touch->Position));
  if (!touch->IsLifted()) return;

  // Let go before the tap is raised, so that its handlers find IsHeld false.
  LetGo();
  // In a window 1000 high, the finger may end up to 50 from where it went down; how far it strayed
  // between doesn't count. A touch that was lifted in a phase other than Ended is no tap.
  const bool hasStayed = glm::distance(touch->Position, touch->PressPosition) <= TapReach * Window::GetHeight();
  if (touch->Phase == TouchPhase::Ended && hasStayed) OnTapped.Raise();
}

void Touchable::LetGo() {
  // Cleared first, so that Released already finds IsHeld false.
  _fingerId.reset();
  Released();
}

Vector2 Touchable::ToWorld(Vector2 screenPoint) const {
  return Camera::FindShowing(GetOwner()->GetLayer())->ScreenToWorldPoint(screenPoint);
}

REGISTER(Touchable)

}  // namespace Corvane::Showroom
