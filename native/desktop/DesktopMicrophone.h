#pragma once

#include <memory>
#include <vector>

#include "engine/core/Event.h"
#include "native/Value.h"

namespace Engine {
class Microphone;
class Sound;
}  // namespace Engine

namespace Native {

class DesktopPhone;

/// The listening half of the phone's audio service. The game never gives the microphone back, so it closes by itself:
/// in a pause, and when nobody has fetched its sound for a while.
class DesktopMicrophone {
 public:
  static constexpr int SampleRate = 44100;
  static constexpr double LongestIdleSeconds = 3;

  DesktopMicrophone(DesktopPhone& phone, Service& audio);
  ~DesktopMicrophone();

  bool IsOpen() const { return _device || _file; }
  void CloseIfIdle();

 private:
  bool IsAvailable() const;
  void Open();
  void Close();
  std::vector<float> Take();
  std::vector<float> TakeFromFile();

  DesktopPhone& _phone;
  std::unique_ptr<Microphone> _device;
  std::unique_ptr<Sound> _file;  // in its place: heard once from the opening on, then silence
  int64_t _samplesTaken = 0;
  double _openingTime = 0;  // real time
  double _lastUseTime = 0;
  Connection _suspending;
};

}  // namespace Native
