#pragma once

#include <vector>

#include "engine/graphics/DrawItem.h"

namespace Engine {

/// Most of a picture is what the picture before was. So a list asks here for what is added to it, and only what is new
/// is worked out.
class KnownItems {
 public:
  /// Good until the next call.
  const DrawItem& Make(const Geometry& geometry, const Drawing& drawing);
  /// From now on the next picture is made.
  void EndPicture();

 private:
  struct Picture {
    std::vector<uint64_t> Sources;  // for each item a number for all that it is made of
    std::vector<DrawItem> Items;
  };

  const DrawItem* Find(uint64_t source);

  Picture _before;
  Picture _now;
  size_t _next = 0;  // which of those before most likely comes now
};

}  // namespace Engine
