#pragma once

#include "engine/graphics/Geometry.h"

// The ways in which a sprite fills a rectangle. `unitsPerPixel` is the size of one pixel of the sprite in the units of
// `place`. Where the place is smaller than the borders, they shrink alike.
namespace Engine {

class Sprite;

/// One quad.
void AddStretched(Geometry& geometry, const Sprite& sprite, const Rect& place);

/// The borders keep their size, what lies between them stretches.
void AddSliced(Geometry& geometry, const Sprite& sprite, const Rect& place, float unitsPerPixel);

/// The borders keep their size, what lies between them repeats from the bottom left; the last tiles are cut.
void AddTiled(Geometry& geometry, const Sprite& sprite, const Rect& place, float unitsPerPixel);

}  // namespace Engine
