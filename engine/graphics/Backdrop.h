#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/DrawnArea.h"
#include "engine/graphics/PictureChanges.h"

namespace Engine {

class GpuTexture;
struct Shot;

/// Where things move all the time, keeps the rest as a picture, so that it needn't be drawn with them each time. It
/// holds what hasn't changed for a while and doesn't lie over anything that has.
class Backdrop {
 public:
  /// Takes over the changes where it has a picture. In the areas that it answers, only some drawings are left to do.
  std::vector<DrawnArea> Take(PictureChanges& changes, Shot& shot, DrawnMarks marks, Vector2Int size);
  /// Copies a part into the same place of the target whose pass has begun.
  void CopyTo(const PixelRect& part) const;

 private:
  /// A place where something moves again and again.
  struct Nest {
    PixelRect Place;
    std::vector<uint64_t> Resting;  // the contents of what the picture holds there, in their order
    std::vector<char> Moves;        // by the number of a drawing: whether it is left to do
    int TimesUnchanged = 0;
    bool IsPainted = false;
  };

  /// Where much has changed lately, with what has stayed the same meanwhile.
  void FindNests(DrawnMarks marks);
  /// Whether the same rests there as before.
  bool FindResting(Nest& nest, DrawnMarks marks) const;
  /// Where the picture doesn't hold that yet.
  void Paint(const Nest& nest, Shot& shot, DrawnMarks marks);

  std::unique_ptr<GpuTexture> _picture;
  std::vector<uint64_t> _painted;  // in each square of the picture: what lies there, in its order
  Matrix4 _view{0};
  Color _background;
  std::vector<Nest> _nests;        // they don't overlap
  PictureChanges _recent{{0, 0}};  // in this period
  std::vector<uint64_t> _earlier;  // the contents of all drawings when it began, sorted
  int _changedOutside = 0;         // pixels in no nest that have changed since then, frame by frame
  int _frame = 0;
};

}  // namespace Engine
