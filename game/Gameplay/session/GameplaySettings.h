#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// How props are carried and fall. Distances are in units, times in seconds; an overlap is the part of the tween before
/// it that a tween runs alongside.
struct MovableSettings {
  Vector2 DragOffsetSmallObjects{0, 0.5f};  // lifts a small prop out from under the finger
  float DragOffsetLerpDuration = 0.15f;
  float MinDragScaleDown = 0.65f;
  float MaxDragScaleDown = 0.8f;
  float MinDragScaleUp = 1.1f;
  float MaxDragScaleUp = 1.25f;
  float DragScaleNormalizedAreaMidpoint = 0.5f;  // the part of the largest area at which the scale is midway
  float DragScaleBias = -0.15f;                  // radians; its sine weighs the area
  float DragScaleSteepness = 1;
  float DragScaleLerpDuration = 0.15f;
  float DragScaleLerpOverlap = 0.65f;
  float DragFollowSpeed = 0.9f;           // the part of the way to the finger that is made in a frame
  float StartDragFromTouchDelay = 0.15f;  // a still finger lifts after this time
  float DropOffsetFromScreenEdgeX = 0.5f;
  float DropOffsetFromScreenEdgeYTop = 0.7f;
  float DropOffsetFromScreenEdgeYBottom = 0;

  float Gravity = -90;  // units per second squared, negative is down
  float GravityBounceDuration = 0.3f;
  float GravityBounceOverlap = 0.5f;
  float GravityBounceIntensity = 0.5f;
  float GravityPutDownDuration = 0.12f;
  float GravityPutDownOverlap = 0.87f;
  float GravityPutDownIntensity = 0.12f;
  static constexpr float GravityHorizontalTweenMinDuration = 0.05f;
  static constexpr float GravityUpMultiplier = 3;  // for a prop that rises to its place

  // In the builder.
  float InvalidSurfaceDistanceThreshold = 0;  // a landing farther away is invalid
  static constexpr Color InvalidSurfaceColor{1, 0.15f, 0.15f, 1};
  static constexpr Color ValidSurfaceColor{1, 1, 1, 1};
  float OrderingCheckTimeInterval = 0.1f;
  float OrderingCheckPositionInterval = 0.01f;
};

/// How the world's camera scrolls.
struct CameraSettings {
  float ScrollSpeed = 65;
  float StopDistance = 14;  // from the speed of release to the way that a fling coasts
  float StopDuration = 0.35f;
  float SideDragAreaSize = 0.1f;  // of the screen's width: where a carried prop scrolls the room
  float SideDragAreaSpeed = 25;   // at the outer edge of that band
  static constexpr float DragXDeltaErrorMargin = 0.002f;  // of the screen's width: a smaller move is none
};

/// How a carried character leans into its movement.
struct CharacterSettings {
  Vector3 Scale{1, 1, 1};
  Vector2 MovementBlendTreeSensitivity{0.5f, 0.5f};
  float MovementBlendTreeFollowSpeed = 5;  // a second
};

/// The feel of play, for all sessions: `GameplaySettings::Current.MovableSettings.Gravity`. Read a value when it is
/// needed, so that it can be tuned while the game runs.
struct GameplaySettings {
  static GameplaySettings Current;

  World::MovableSettings MovableSettings;
  World::CameraSettings CameraSettings;
  World::CharacterSettings CharacterSettings;
  bool PropInfoTextVisible = false;
};

inline GameplaySettings GameplaySettings::Current;

}  // namespace Corvane::World
