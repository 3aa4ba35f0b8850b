#pragma once

#include <vector>

#include "engine/graphics/PixelRect.h"

namespace Engine {

/// What is still to be seen of a place when one goes through the pictures that lie there from front to back.
class SeenSquares {
 public:
  static constexpr int Side = 16;  // of a square

  /// Begins anew.
  void Reset(const PixelRect& place);
  /// Answers the parts of a picture that nothing hides yet: rectangles that don't overlap, until the next call.
  const std::vector<PixelRect>& FindSeen(const PixelRect& picture);
  /// From now on nothing is seen where a square lies wholly in there.
  void Hide(const PixelRect& part);

 private:
  /// The squares that a part touches, counted from the place's corner.
  PixelRect FindSquares(const PixelRect& part) const;

  PixelRect _place;
  int _columns = 0;
  std::vector<char> _isHidden;
  std::vector<PixelRect> _seen;
};

}  // namespace Engine
