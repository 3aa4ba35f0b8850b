#pragma once

#include "engine/graphics/Pixels.h"
#include "engine/math/Vector.h"

namespace Engine {

/// Reads the screen frame after frame without waiting for the device: a copy is asked for in one frame and taken in the
/// next. While there is a reader, the screen is drawn every frame, also headless.
class ScreenReader {
 public:
  ScreenReader();
  ScreenReader(const ScreenReader&) = delete;
  ~ScreenReader();

  static bool IsAnyReading() { return _count > 0; }

  /// Of what the cameras have drawn so far. Replaces one that wasn't taken.
  void Copy();
  /// Without bytes when no copy waits. The opacity means nothing.
  Pixels Take();

 private:
  static inline int _count = 0;

  unsigned _buffer = 0;
  Vector2Int _size{0, 0};  // of the copy that waits
};

}  // namespace Engine
