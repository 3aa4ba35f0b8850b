#pragma once

#include <cstdint>
#include <vector>

namespace Engine {

/// The computer's usual microphone, open for as long as this lives. One channel.
class Microphone {
 public:
  static bool IsPresent();

  explicit Microphone(int sampleRate);
  Microphone(const Microphone&) = delete;
  ~Microphone();

  bool IsOpen() const { return _id != 0; }
  /// What it has heard since the last call.
  std::vector<float> Take();

 private:
  bool _hasDriver = false;
  uint32_t _id = 0;
};

}  // namespace Engine
