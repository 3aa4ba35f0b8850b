#pragma once

#include <string>
#include <vector>

#include "tools/bake/pictures/Picture.h"

namespace Bake {

/// A texture that several pictures share. Places are pixels from its bottom left.
struct Page {
  struct Place {
    Picture Shown;
    int X;
    int Y;
  };

  /// Spreads pictures over as few pages as come easily.
  static std::vector<Page> Pack(std::vector<Picture> pictures);
  /// A page that is the picture and no more.
  static Page Alone(Picture picture);

  /// Everything that the pixels depend on.
  std::string Describe() const;

  /// Premultiplied RGBA, the bottom row first. Each picture's edge is repeated outwards, so that neither filtering
  /// nor tiling shows a neighbour or a seam.
  std::string Draw() const;

  int Width = 0;
  int Height = 0;
  int Bleed = 2;
  std::vector<Place> Places;
};

}  // namespace Bake
