#pragma once

#include <deque>

#include "engine/graphics/DrawItem.h"
#include "engine/graphics/DrawnArea.h"

namespace Engine {

/// What is to be seen of some items in some areas. Wherever much of a picture is hidden by others, only the rest is
/// left of it. Among several areas, pictures are also cut at their edges, so that one call can draw in all.
class SeenParts {
 public:
  struct Part {
    const Triangles* Shape = nullptr;  // none when nothing is seen
    bool FitsIn = false;               // so that no pixel outside the area could be drawn
  };

  /// Forgets what it found before, and keeps the memory.
  void Find(std::span<const DrawItem> items, DrawnMarks marks, std::span<const DrawnArea> areas);

  const Part& Get(size_t area, size_t item) const { return _parts[area * _itemCount + item]; }
  bool IsSeenAnywhere(size_t item) const;

 private:
  void FindIn(const DrawnArea& area, std::span<const DrawItem> items, DrawnMarks marks, std::span<Part> parts);

  size_t _itemCount = 0;
  bool _areSeveral = false;
  std::vector<Part> _parts;
  std::deque<Triangles> _cut;
};

}  // namespace Engine
