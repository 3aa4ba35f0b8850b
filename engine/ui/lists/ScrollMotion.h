#pragma once

#include "engine/core/Enum.h"

namespace Engine {

/// What the content of a scroll view does at its ends: runs on, stretches and springs back, or stops.
ENUM(ScrollMovement, Unrestricted, Elastic, Clamped);

/// The feel of scrolling, along one axis. Positions run from 0 to `Range`.
struct ScrollMotion {
  ScrollMovement Movement = ScrollMovement::Elastic;
  float Range = 0;
  float ViewSize = 0;

  /// Where the content goes when a finger pulls it to `position`: beyond the ends it follows ever less.
  float Resist(float position) const;
  /// The inverse: how far a finger would have pulled to hold the content there.
  float Unresist(float position) const;
  /// The nearest position at which the content may rest.
  float Limit(float position) const;

  /// One frame without a finger: returns the new position and slows `velocity`, in units a second.
  float Coast(float position, float& velocity, float deltaTime) const;
};

}  // namespace Engine
