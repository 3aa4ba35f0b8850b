#pragma once

namespace Engine {

/// A point of the curve that leaves its start towards the first handle, and comes to its end from the second. The share
/// runs from 0 to 1.
template <class Vector>
Vector GetBezierPoint(Vector start, Vector first, Vector second, Vector end, float share) {
  const float left = 1 - share;
  return left * left * left * start + 3 * left * left * share * first + 3 * left * share * share * second +
         share * share * share * end;
}

}  // namespace Engine
