/*
 * Turns the opacity of a picture into closed outlines by marching squares, then thins out their
 * points. The constructor of OutlineTracer visits each square between four neighbouring pixels and
 * notes where the outline enters and leaves it; TakeAll links these notes into loops and uses them
 * up. Simplify then drops points that a straight line nearly meets. Coordinates are in pixels from
 * the bottom left, and the shape is kept on the left, which gives holes the opposite direction.
 */
#include "tools/bake/pictures/Outline.h"

#include <algorithm>
#include <map>

#include "engine/math/Math.h"

namespace Bake {

using Engine::Vector2;

namespace {

/// Steps from the middle of one pixel to the next; where they leave the shape, the outline crosses them.
class OutlineTracer {
 public:
  OutlineTracer(const std::vector<uint32_t>& pixels, int width, int height)
      : _pixels(pixels), _width(width), _height(height) {
    // Starting at -1 and ending on the last pixel adds a ring of squares that reach outside, where
    // opacity is 0. Shapes that touch the border are closed by it.
    for (int y = -1; y < height; ++y) {
      for (int x = -1; x < width; ++x) CrossCell(x, y);
    }
  }

  std::vector<Outline> TakeAll() {
    std::vector<Outline> outlines;
    while (!_next.empty()) {
      Outline& outline = outlines.emplace_back();
      // Where one square is left, the next is entered, so the exit is looked up as the next entry.
      // The loop ends back at the start, whose entry has been erased.
      for (auto step = _next.begin(); step != _next.end(); step = _next.find(_end)) {
        outline.push_back(FindCrossing(step->first));
        // Copied before the erasure, which destroys the step.
        _end = step->second;
        _next.erase(step);
      }
    }
    return outlines;
  }

 private:
  /// From a pixel to the one at its right, or above it.
  struct Step {
    int X;
    int Y;
    bool IsUpwards;

    auto operator<=>(const Step&) const = default;
  };

  float GetOpacity(int x, int y) const {
    if (x < 0 || y < 0 || x >= _width || y >= _height) return 0;
    // The rows are stored from the top, while y counts from the bottom. Opacity is the highest
    // byte.
    return (_pixels[size_t(_height - 1 - y) * _width + x] >> 24) / 255.0f;
  }

  /// The outline through the square between four pixels, once for each way in which it enters.
  void CrossCell(int x, int y) {
    const Step bottom{x, y, false}, right{x + 1, y, true}, top{x, y + 1, false}, left{x, y, true};
    // One bit for each corner, anticlockwise from the bottom left: 1, 2, 4, 8.
    const int inside = (GetOpacity(x, y) >= 0.5f) + 2 * (GetOpacity(x + 1, y) >= 0.5f) +
                       4 * (GetOpacity(x + 1, y + 1) >= 0.5f) + 8 * (GetOpacity(x, y + 1) >= 0.5f);
    // Pairs of entry and exit. With only the bottom left inside (1), the line enters at the bottom
    // and leaves at the left. With two opposite corners inside (5 and 10) there are two pairs,
    // each cutting off one corner, so pixels that touch only diagonally stay separate.
    const Step* const ways[16][4] = {{},
                                     {&bottom, &left},
                                     {&right, &bottom},
                                     {&right, &left},
                                     {&top, &right},
                                     {&bottom, &left, &top, &right},
                                     {&top, &bottom},
                                     {&top, &left},
                                     {&left, &top},
                                     {&bottom, &top},
                                     {&right, &bottom, &left, &top},
                                     {&right, &top},
                                     {&left, &right},
                                     {&bottom, &right},
                                     {&left, &bottom},
                                     {}};
    for (int way : {0, 2}) {
      // No key is noted twice: with the shape on the left, an edge that is the entry of one square
      // is the exit of its neighbour.
      if (ways[inside][way]) _next.emplace(*ways[inside][way], *ways[inside][way + 1]);
    }
  }

  Vector2 FindCrossing(const Step& step) const {
    const Vector2 from = Vector2(step.X, step.Y) + 0.5f;
    const Vector2 way = step.IsUpwards ? Vector2(0, 1) : Vector2(1, 0);
    const float start = GetOpacity(step.X, step.Y);
    const float end = GetOpacity(step.X + !step.IsUpwards, step.Y + step.IsUpwards);
    // Finds where the opacity would pass one half if it changed evenly: from 1 to 0 that is
    // halfway, from 1 to 0.25 two thirds of the way. One end is at least 0.5 and the other below
    // it, so the divisor is not zero.
    return from + way * ((0.5f - start) / (end - start));
  }

  const std::vector<uint32_t>& _pixels;
  int _width;
  int _height;
  std::map<Step, Step> _next;
  Step _end{};
};

/// Keeps the ends and, of what lies between them, the points that a straight line would miss.
void KeepBends(const Outline& outline, size_t first, size_t last, Outline& kept) {
  constexpr float Tolerance = 0.5f;
  const Vector2 along = outline[last] - outline[first];
  float farthest = Tolerance;
  size_t bend = 0;
  for (size_t index = first + 1; index < last; ++index) {
    const Vector2 way = outline[index] - outline[first];
    const float square = glm::dot(along, along);
    // In a closed outline both ends are the same point, so the line has no length; the distance is
    // then taken from that point, and the farthest point becomes the first bend.
    const float share = square > 0 ? std::clamp(glm::dot(way, along) / square, 0.0f, 1.0f) : 0;
    const float distance = glm::distance(way, along * share);
    if (distance > farthest) farthest = distance, bend = index;
  }
  // Inner indices start at 1 or more, so 0 can stand for no bend. Only the last point is added,
  // which keeps the shared point of two halves from appearing twice.
  if (bend == 0) return kept.push_back(outline[last]);
  KeepBends(outline, first, bend, kept);
  KeepBends(outline, bend, last, kept);
}

Outline Simplify(Outline outline) {
  // The start is repeated to close the loop. KeepBends leaves out its first point, so the start
  // remains once, at the end.
  outline.push_back(outline.front());
  Outline kept;
  KeepBends(outline, 0, outline.size() - 1, kept);
  return kept;
}

float GetArea(const Outline& outline) {
  float area = 0;
  for (size_t index = 0; index < outline.size(); ++index) {
    // The area is signed: anticlockwise outlines count as positive and holes as negative, so
    // TakeLargest prefers a shape to any hole.
    area += Engine::Cross(outline[index], outline[(index + 1) % outline.size()]) / 2;
  }
  return area;
}

}  // namespace

std::vector<Outline> TraceOutlines(const std::vector<uint32_t>& pixels, int width, int height) {
  std::vector<Outline> outlines;
  for (Outline& outline : OutlineTracer(pixels, width, height).TakeAll()) {
    Outline simple = Simplify(std::move(outline));
    // Fewer than three points enclose nothing. A lone opaque pixel ends here: its outline is a
    // diamond of four points, of which Simplify keeps two.
    if (simple.size() >= 3) outlines.push_back(std::move(simple));
  }
  return outlines;
}

Outline TakeLargest(std::vector<Outline> outlines) {
  const auto largest = std::ranges::max_element(outlines, {}, GetArea);
  return largest == outlines.end() ? Outline() : std::move(*largest);
}

}  // namespace Bake
