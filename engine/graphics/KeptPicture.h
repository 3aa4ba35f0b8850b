#pragma once

#include <optional>
#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/graphics/ScrollingPicture.h"

namespace Engine {

/// What a camera has to draw.
struct Shot {
  DrawList List;
  Matrix4 WorldToTarget;
  ClearMode Clear = ClearMode::Color;
  Color Background = Color::Clear;

  /// Wipes what it should, and draws the rest over what is there. Empties the list.
  void DrawOver(GpuTexture& target);
};

/// Remembers what a target shows, and draws only where the next shots differ from that.
class KeptPicture {
 public:
  /// The shots lie one over the other, and the first one wipes the target. They keep their lists. False when nothing
  /// had to be drawn.
  bool Draw(std::span<Shot> shots, GpuTexture& target);
  /// From now on the first shot may scroll, which takes a second texture.
  void LetScroll() { _ground.emplace(); }
  /// The next picture is drawn whole. A target that somebody else has drawn into is noticed without it.
  void Forget();

 private:
  void MarkShots(std::span<Shot> shots, Vector2Int size);

  std::optional<ScrollingPicture> _ground;
  std::vector<DrawnMark> _before;
  std::vector<DrawnMark> _now;
  std::vector<size_t> _firstMarks;  // of each shot's drawings
  uint64_t _versionOfTarget = 0;
};

}  // namespace Engine
