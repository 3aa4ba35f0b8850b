/*
 * Does the arithmetic of padding and aspect ratios.
 */
#include "engine/ui/Placing.h"

namespace Engine {

Rect Inset(const Rect& rect, const Padding& padding) {
  return Rect::FromMinMax(rect.GetMin() + Vector2(padding.x, padding.y), rect.GetMax() - Vector2(padding.z, padding.w));
}

Vector2 FitInside(Vector2 room, float aspect) {
  // In a room of 200 by 100, aspect 1 gives 100 by 100 here and 200 by 200 from FitAround.
  return room.y * aspect <= room.x ? Vector2(room.y * aspect, room.y) : Vector2(room.x, room.x / aspect);
}

Vector2 FitAround(Vector2 room, float aspect) {
  return room.y * aspect >= room.x ? Vector2(room.y * aspect, room.y) : Vector2(room.x, room.x / aspect);
}

}  // namespace Engine
