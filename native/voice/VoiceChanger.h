#pragma once

#include <memory>
#include <span>

namespace soundtouch {
class SoundTouch;
}

namespace Native {

/// Changes the pitch and the tempo of one channel, each without the other. For any one thread at a time.
class VoiceChanger {
 public:
  explicit VoiceChanger(int sampleRate);
  ~VoiceChanger();

  /// Forgets the sound that it still holds.
  void Clear();
  /// Factors; the rate changes both others together, as a faster tape does.
  void SetProperties(float tempo, float pitch, float rate);
  /// Answers how many samples it wrote. It holds some back until it is told to flush.
  int Process(std::span<const float> input, std::span<float> output, bool flush);

 private:
  std::unique_ptr<soundtouch::SoundTouch> _library;
};

}  // namespace Native
