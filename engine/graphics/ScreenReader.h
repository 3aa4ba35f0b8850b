#pragma once

#include "engine/graphics/gl/GpuReadback.h"

namespace Engine {

/// Reads the screen frame after frame without waiting for the device: a copy is asked for in one frame and taken in the
/// next. While there is a reader, the screen is drawn every frame, also headless.
class ScreenReader {
 public:
  ScreenReader() { ++_count; }
  ScreenReader(const ScreenReader&) = delete;
  ~ScreenReader() { --_count; }

  static bool IsAnyReading() { return _count > 0; }

  /// Of what the cameras have drawn so far. Replaces one that wasn't taken.
  void Copy();
  /// Without bytes when no copy waits. The opacity means nothing.
  Pixels Take() { return _copy.Take(); }

 private:
  static inline int _count = 0;

  GpuReadback _copy;
};

}  // namespace Engine
