#pragma once

#include <cstdint>

namespace Engine {

class Mixdown;

/// The speakers: while it is open, a thread of the device renders a mixdown.
class SoundDevice {
 public:
  /// A machine without sound gets a line in the log, and the device stays closed.
  explicit SoundDevice(Mixdown& mixdown);
  ~SoundDevice() { Close(); }
  SoundDevice(const SoundDevice&) = delete;
  SoundDevice& operator=(const SoundDevice&) = delete;

  bool IsOpen() const { return _id != 0; }
  void SetIsPaused(bool isPaused);
  /// Once a frame. A speaker that is pulled out, or a sound server that ends, closes it. It opens again when they are
  /// back.
  void Update();

 private:
  static constexpr int BufferFrames = 512;
  static constexpr double SecondsBetweenTries = 2;

  void TryOpen();
  void Close();

  Mixdown& _mixdown;
  bool _hasDriver = false;
  uint32_t _id = 0;
  bool _isPaused = false;
  bool _isMissed = false;  // it was open, and has gone
  double _nextTry = 0;     // in real time
};

}  // namespace Engine
