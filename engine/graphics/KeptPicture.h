#pragma once

#include <optional>
#include <vector>

#include "engine/graphics/Backdrop.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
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
  /// Draws all anew, in the way in which the other one was drawn last.
  void DrawWholeLike(const KeptPicture& other, std::span<Shot> shots, GpuTexture& target);
  /// From now on the first shot may scroll, and things may move on it all the time. Each takes one more texture.
  void LetMove() {
    _ground.emplace();
    _backdrop.emplace();
  }
  /// The next picture is drawn whole. A target that somebody else has drawn into is noticed without it.
  void Forget();

 private:
  /// Whether the view has moved to the side, and nothing else, in this frame or shortly before.
  bool IsScrolling(const Matrix4& view);
  bool DrawWhereChanged(std::span<Shot> shots, GpuTexture& target);
  void DrawWithin(std::span<DrawnArea> areas, std::span<Shot> shots);
  void MarkShots(std::span<Shot> shots, Vector2Int size);

  std::optional<ScrollingPicture> _ground;
  std::optional<Backdrop> _backdrop;
  bool _usesGround = false;
  Matrix4 _view{0};
  int _framesAtRest = 0;
  std::vector<DrawnMark> _before;
  std::vector<DrawnMark> _now;
  std::vector<size_t> _firstMarks;  // of each shot's drawings
  uint64_t _versionOfTarget = 0;
};

}  // namespace Engine
