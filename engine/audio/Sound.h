#pragma once

#include <cstdint>
#include <vector>

namespace Engine {

/// Samples as the mixer reads them. A frame is one sample of each channel.
class Sound {
 public:
  /// A run of frames, channels interleaved. It stays valid until the next page is asked for.
  struct Page {
    const float* Samples;
    int64_t FirstFrame;
    int64_t EndFrame;
  };

  virtual ~Sound() = default;

  int64_t GetFrames() const { return _frames; }
  /// 1 or 2.
  int GetChannels() const { return _channels; }
  int GetSampleRate() const { return _sampleRate; }

  /// The page that holds a frame below GetFrames(). Only the thread that mixes may ask.
  virtual Page GetPage(int64_t frame) = 0;

 protected:
  /// Throws ArgumentError for what the mixer can't play.
  void SetFormat(int64_t frames, int channels, int sampleRate);

 private:
  int64_t _frames = 0;
  int _channels = 1;
  int _sampleRate = 1;
};

/// A sound whose samples are all at hand.
class SampledSound : public Sound {
 public:
  SampledSound(std::vector<float> samples, int channels, int sampleRate);

  Page GetPage(int64_t frame) override;

 private:
  std::vector<float> _samples;
};

}  // namespace Engine
