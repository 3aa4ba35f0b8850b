#pragma once

#include "engine/core/Ref.h"

namespace Engine {

class Sprite;

/// Brings textures to the graphics device before they are first drawn, one a frame, so that the first sparkle of a
/// place doesn't hold up its picture.
class TexturesAhead {
 public:
  /// The page that a picture lies on. While nothing is drawn it waits.
  static void BringPageOf(Ref<Sprite> sprite);
};

}  // namespace Engine
