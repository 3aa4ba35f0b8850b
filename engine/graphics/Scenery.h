#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/math/Bounds.h"

namespace Engine {

class Drawable;
class SortingGroup;

/// What all cameras of a frame choose from. The drawables are asked where they are only once, when the first camera
/// looks: what moves later in the frame is seen there by the cameras of the next.
class Scenery {
 public:
  struct Part {
    Ref<Drawable> What;
    int Layer;                    // of its object
    std::optional<Bounds> Place;  // in the world; without one, it tells itself which cameras see it
  };

  /// The oldest first.
  const std::vector<Part>& GetParts();
  /// The outermost one that holds the part, or none.
  Ref<SortingGroup> FindGroup(const Part& part) const;

 private:
  void Ask();
  void FindGroups();

  bool _isAsked = false;
  std::vector<Part> _parts;
  std::unordered_map<Ref<Drawable>, Ref<SortingGroup>> _groups;
};

}  // namespace Engine
