#pragma once

#include <memory>

#include "engine/graphics/PictureChanges.h"

namespace Engine {

class GpuTexture;
struct Shot;

/// What a camera shows, as strips of the world that stay while it scrolls, so that only what comes into view is drawn.
/// Each strip is as wide as the screen, and always drawn with the same matrix in the same half of a texture: that alone
/// gives equal pixels.
class ScrollingPicture {
 public:
  /// Moves the view sideways to the nearest whole pixel. False for one that has a slant, doesn't wipe the screen, or is
  /// too wide for the device's textures.
  static bool Align(Shot& shot, Vector2Int screenSize);

  /// Draws where something has changed since the last time, or has come into view. Adds where the screen looks
  /// otherwise.
  void Draw(Shot& shot, Vector2Int screenSize, PictureChanges& changes);
  /// Copies a part of the view into the same place of the target whose pass has begun.
  void CopyTo(const PixelRect& part) const;

  void Forget() { _seen = {}; }

 private:
  /// Calls with the parts that lie in one strip each, and the way from there to the texture.
  template <class Take>
  void ForEachStrip(const PixelRect& worldPart, Take take) const;

  std::unique_ptr<GpuTexture> _strips;
  Matrix4 _worldToPixels{0};
  Color _background;
  PixelRect _seen;  // in pixels of the world
  std::vector<DrawnMark> _before;
};

}  // namespace Engine
