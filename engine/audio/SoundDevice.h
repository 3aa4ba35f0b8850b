#pragma once

#include <cstdint>

namespace Engine {

class Mixdown;

/// The speakers: while it is open, a thread of the device renders a mixdown.
class SoundDevice {
 public:
  /// A machine without sound gets a line in the log, and the device stays closed.
  explicit SoundDevice(Mixdown& mixdown);
  ~SoundDevice();
  SoundDevice(const SoundDevice&) = delete;
  SoundDevice& operator=(const SoundDevice&) = delete;

  bool IsOpen() const { return _id != 0; }
  void SetIsPaused(bool isPaused);

 private:
  static constexpr int BufferFrames = 512;

  bool _hasDriver = false;
  uint32_t _id = 0;
};

}  // namespace Engine
