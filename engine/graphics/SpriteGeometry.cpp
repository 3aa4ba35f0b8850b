/*
 * Turns a sprite into quads that are stretched, sliced or tiled over a rectangle. Each axis is
 * divided by itself into bands that carry a place along with the matching piece of the texture,
 * and AddBands crosses all columns with all rows. Tiling starts from the slices and replaces just
 * the middle one, so borders come out alike in both.
 */
#include "engine/graphics/SpriteGeometry.h"

#include "engine/graphics/Sprite.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

/// Beyond so many, tiles grow instead: a tiny picture on a huge wall must not take all memory.
constexpr int MostTilesAlongAxis = 256;

/// A column or a row of quads.
struct SpriteBand {
  float Start;
  float Length;
  float UvStart;
  float UvLength;
};

/// The low border, the middle and the high border along x (axis 0) or y (axis 1).
std::vector<SpriteBand> SliceAxis(const Sprite& sprite, const Rect& place, float unitsPerPixel, int axis) {
  const float start = place.GetMin()[axis];
  const float length = place.GetSize()[axis];
  const Vector2 border(sprite.GetBorder()[axis], sprite.GetBorder()[axis + 2]);

  const float borderPixels = border.x + border.y;
  // Borders shrink together when the place is too short for them. Two of 20 pixels at 0.01 units
  // need 0.4; in a place of 0.2 the scale drops to 0.005, each gets 0.1, and the middle has no
  // length.
  if (borderPixels > 0) unitsPerPixel = std::min(unitsPerPixel, length / borderPixels);
  const Vector2 kept = border * unitsPerPixel;

  const float uvStart = sprite.GetUvRect().GetMin()[axis];
  const float uvLength = sprite.GetUvRect().GetSize()[axis];
  // The texture's share comes from the unshrunk border, so a narrowed border still shows all of
  // its pixels.
  const Vector2 uvKept = border * uvLength / sprite.GetRect().GetSize()[axis];

  return {{start, kept.x, uvStart, uvKept.x},
          {start + kept.x, length - kept.x - kept.y, uvStart + uvKept.x, uvLength - uvKept.x - uvKept.y},
          {start + length - kept.y, kept.y, uvStart + uvLength - uvKept.y, uvKept.y}};
}

std::vector<SpriteBand> TileAxis(const Sprite& sprite, const Rect& place, float unitsPerPixel, int axis) {
  const std::vector<SpriteBand> slices = SliceAxis(sprite, place, unitsPerPixel, axis);
  const SpriteBand& middle = slices[1];
  const float tilePixels = sprite.GetRect().GetSize()[axis] - sprite.GetBorder()[axis] - sprite.GetBorder()[axis + 2];
  // With no pixels between the borders, or no room there, nothing can repeat and the slices are
  // used as they are.
  if (tilePixels <= 0 || middle.Length <= 0) return slices;

  // A middle of 1000 units with tiles of 1 would need 1000 of them along this axis; they grow to
  // about 3.9 instead.
  const float tile = std::max(tilePixels * unitsPerPixel, middle.Length / MostTilesAlongAxis);
  const int count = CeilToInt(middle.Length / tile);

  std::vector<SpriteBand> bands{slices[0], slices[2]};
  for (int index = 0; index < count; ++index) {
    // The last tile is cut, not squeezed. A middle of 2.5 with tiles of 1 gives three, the last
    // 0.5 long with half of the texture's piece.
    const float length = std::min(tile, middle.Length - index * tile);
    bands.push_back({middle.Start + index * tile, length, middle.UvStart, middle.UvLength * length / tile});
  }
  return bands;
}

void AddBands(Geometry& geometry, const std::vector<SpriteBand>& columns, const std::vector<SpriteBand>& rows) {
  for (const SpriteBand& row : rows) {
    for (const SpriteBand& column : columns) {
      const Rect place{column.Start, row.Start, column.Length, row.Length};
      // Drops bands without length, such as the borders of a sprite that has none.
      if (!place.IsEmpty()) geometry.AddQuad(place, {column.UvStart, row.UvStart, column.UvLength, row.UvLength});
    }
  }
}

}  // namespace

void AddStretched(Geometry& geometry, const Sprite& sprite, const Rect& place) {
  geometry.AddQuad(place, sprite.GetUvRect());
}

void AddSliced(Geometry& geometry, const Sprite& sprite, const Rect& place, float unitsPerPixel) {
  AddBands(geometry, SliceAxis(sprite, place, unitsPerPixel, 0), SliceAxis(sprite, place, unitsPerPixel, 1));
}

void AddTiled(Geometry& geometry, const Sprite& sprite, const Rect& place, float unitsPerPixel) {
  // Both axes repeat, so border pieces are tiled along the edges while the corners appear once.
  AddBands(geometry, TileAxis(sprite, place, unitsPerPixel, 0), TileAxis(sprite, place, unitsPerPixel, 1));
}

}  // namespace Engine
