#pragma once

#include "engine/graphics/DrawnMark.h"

namespace Engine {

/// A part of a target that is drawn in.
struct DrawnArea {
  PixelRect Place;   // in the pixels of the marks
  Vector2Int Shift;  // from there to the target's
  Matrix4 WorldToTarget;
  const std::vector<char>* Shown = nullptr;  // which items, by their number; without it, all
  bool UsesMasks = false;

  bool Shows(size_t number, const DrawnMark& mark) const {
    return (!Shown || (*Shown)[number]) && (UsesMasks || !mark.IsMask) && Place.Touches(mark.Place);
  }
};

}  // namespace Engine
