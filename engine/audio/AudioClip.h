#pragma once

#include <memory>
#include <vector>

#include "engine/assets/Asset.h"

namespace Engine {

class Sound;

/// A sound as an asset: an Ogg Vorbis file of the content, or samples made at run time. One that is missing or
/// damaged is a short silence.
class AudioClip : public Asset {
 public:
  /// Of interleaved samples. It lasts until it is unloaded.
  static Ref<AudioClip> Create(std::vector<float> samples, int channels, int sampleRate);

  AudioClip();

  /// In seconds.
  float GetLength() const;
  /// Of each channel.
  int GetSamples() const;
  int GetSampleRate() const;

 protected:
  void Decode(std::string bytes) override;
  bool UseStandIn() override;

 private:
  friend class AudioSource;

  std::shared_ptr<Sound> _sound;  // never none; a voice keeps it until it has died away

  FIELDS(Asset)
};

}  // namespace Engine
