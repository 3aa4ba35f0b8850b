#pragma once

#include <utility>

#include "engine/graphics/Pixels.h"
#include "engine/math/Vector.h"

namespace Engine {

/// Pixels on their way back from the device, which goes on drawing meanwhile.
class GpuReadback {
 public:
  GpuReadback() = default;
  GpuReadback(const GpuReadback&) = delete;
  ~GpuReadback();

  /// Asks for what the target of the pass that has begun shows by now. Replaces what wasn't taken.
  void Start();
  /// Whether Take would not wait. Also when nothing was asked for.
  bool IsFinished();
  /// Without bytes when nothing was asked for, or when the device has failed.
  Pixels Take();

 private:
  void ForgetFence();

  unsigned _buffer = 0;
  void* _fence = nullptr;
  Vector2Int _size{0, 0};  // of what is on its way
};

}  // namespace Engine
