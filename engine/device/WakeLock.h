#pragma once

namespace Engine {

/// A wish that the display stays on although nobody touches it. It does while any of these is on; a new one is off.
class WakeLock {
 public:
  WakeLock() = default;
  WakeLock(const WakeLock&) = delete;
  WakeLock& operator=(const WakeLock&) = delete;
  ~WakeLock() { SetIsOn(false); }

  void SetIsOn(bool isOn);
  static bool IsAnyOn();
  /// Meanwhile the display may sleep all the same.
  static void SetIsProgramPaused(bool isPaused);

 private:
  bool _isOn = false;
};

}  // namespace Engine
