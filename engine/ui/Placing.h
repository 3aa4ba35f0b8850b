#pragma once

#include "engine/core/Enum.h"
#include "engine/math/Alignment.h"
#include "engine/math/Rect.h"

// The words in which the UI says where something goes. All lengths are the canvas's units.
namespace Engine {

ENUM(Axis, Horizontal, Vertical);

inline float& Along(Vector2& vector, Axis axis) { return axis == Axis::Horizontal ? vector.x : vector.y; }
inline float Along(const Vector2& vector, Axis axis) { return axis == Axis::Horizontal ? vector.x : vector.y; }
inline Axis Across(Axis axis) { return axis == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal; }

/// Room kept free inside the edges of a rectangle; negative reaches out. Content writes [left, bottom, right, top].
using Padding = Vector4;

Rect Inset(const Rect& rect, const Padding& padding);
/// The left or the top one: rows and columns run from there.
inline float PaddingBefore(const Padding& padding, Axis axis) {
  return axis == Axis::Horizontal ? padding.x : padding.w;
}
inline float PaddingAfter(const Padding& padding, Axis axis) {
  return axis == Axis::Horizontal ? padding.z : padding.y;
}
inline float PaddingAlong(const Padding& padding, Axis axis) {
  return PaddingBefore(padding, axis) + PaddingAfter(padding, axis);
}

/// The size of that aspect (width by height) which just fits into the room, or just covers it.
Vector2 FitInside(Vector2 room, float aspect);
Vector2 FitAround(Vector2 room, float aspect);

}  // namespace Engine
