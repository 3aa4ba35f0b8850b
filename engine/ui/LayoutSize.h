#pragma once

#include "engine/ui/Placing.h"

namespace Engine {

/// The room that something asks of a layout, along one axis.
struct LayoutSize {
  float Min = 0;
  float Preferred = 0;
  float Flexible = 0;  // its weight when room is left over
};

/// A component that has a size of its own: a picture, a text, a group of children.
class IMeasurable {
 public:
  /// Widths are settled before heights are asked.
  virtual LayoutSize Measure(Axis axis) = 0;

 protected:
  ~IMeasurable() = default;
};

}  // namespace Engine
