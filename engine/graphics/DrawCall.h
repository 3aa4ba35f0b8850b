#pragma once

#include "engine/graphics/SeenParts.h"

namespace Engine {

/// Items that the device draws at once.
struct DrawCall {
  const DrawState* State;
  WorldRect Place;            // around them
  std::vector<size_t> Items;  // their numbers
};

/// Gives each item that is seen anywhere to a call. What looks alike shares one, unless something in between lies over
/// the same place.
std::vector<DrawCall> JoinItems(std::span<const DrawItem> items, const SeenParts& parts);

}  // namespace Engine
