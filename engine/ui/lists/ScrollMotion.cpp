/*
 * Turns finger travel and speed into positions along one axis. The caller keeps position and
 * velocity between frames: Resist and Unresist convert between finger and content during a drag,
 * and Coast moves the content on without one.
 */
#include "engine/ui/lists/ScrollMotion.h"

#include <algorithm>

#include "engine/math/Math.h"

namespace Engine {
namespace {

constexpr float ScrollStretch = 0.55f;         // how much of the finger's way the content goes at first, beyond an end
constexpr float ScrollSpringTime = 0.1f;       // seconds
constexpr float ScrollSpeedKept = 0.135f;      // after a second
constexpr float ScrollRestingSpeed = 4;        // units a second
constexpr float ScrollRestingDistance = 0.1f;  // units

}  // namespace

float ScrollMotion::Limit(float position) const {
  return Movement == ScrollMovement::Unrestricted ? position : Clamp(position, 0, Range);
}

float ScrollMotion::Resist(float position) const {
  const float limit = Limit(position);
  if (Movement != ScrollMovement::Elastic || ViewSize <= 0) return limit;
  const float pull = (position - limit) * ScrollStretch;
  // In a view of 440, a finger 200 beyond the end gives a pull of 110 and moves the content 88.
  // However long the pull, the content stays less than a view beyond.
  return limit + pull * ViewSize / (ViewSize + std::abs(pull));
}

float ScrollMotion::Unresist(float position) const {
  const float limit = Limit(position);
  if (Movement != ScrollMovement::Elastic || ViewSize <= 0) return limit;
  const float beyond = position - limit;
  // The floor of 1 keeps the divisor positive when the content is a whole view or more beyond its
  // end.
  return limit + beyond * ViewSize / std::max(ViewSize - std::abs(beyond), 1.0f) / ScrollStretch;
}

float ScrollMotion::Coast(float position, float& velocity, float deltaTime) const {
  const float limit = Limit(position);
  if (Movement == ScrollMovement::Elastic && std::abs(position - limit) > ScrollRestingDistance) {
    return SmoothDamp(position, limit, velocity, ScrollSpringTime, Infinity, deltaTime);
  }

  // A power of the time makes the speed fall alike at different frame rates: 1000 becomes 135
  // after a second.
  velocity *= std::pow(ScrollSpeedKept, deltaTime);
  if (std::abs(velocity) < ScrollRestingSpeed) velocity = 0;
  const float next = limit + velocity * deltaTime;
  // An elastic content may run past the end with its speed; the spring takes over in the next
  // frame.
  if (Movement == ScrollMovement::Elastic || next == Limit(next)) return next;
  velocity = 0;
  return Limit(next);
}

}  // namespace Engine
