#pragma once

#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A point in the custom data of an event, in world units. Every use has a type of its own.
struct CoordinatesData {
  CoordinatesData() = default;
  CoordinatesData(double x, double y) : X(x), Y(y) {}

  double X = 0;
  double Y = 0;

  template <class Json>
  void Members(Json& json) {
    json("x", X)("y", Y);
  }
};

}  // namespace Corvane::World
