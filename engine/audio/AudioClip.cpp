#include "engine/audio/AudioClip.h"

#include "engine/audio/OggSound.h"
#include "engine/core/Background.h"

namespace Engine {
namespace {

std::shared_ptr<Sound> GetStandInSound() {
  static const auto tenthOfSecond = std::make_shared<SampledSound>(std::vector<float>(800), 1, 8000);
  return tenthOfSecond;
}

}  // namespace

Ref<AudioClip> AudioClip::Create(std::vector<float> samples, int channels, int sampleRate) {
  auto sound = std::make_shared<SampledSound>(std::move(samples), channels, sampleRate);
  Ref<AudioClip> clip = MakeAsset<AudioClip>();
  clip->_sound = std::move(sound);
  return clip;
}

AudioClip::AudioClip() : _sound(GetStandInSound()) {}

// Divided as double, since whole numbers would lose the fraction: 12000 samples at 8000 a second
// are 1.5 s.
float AudioClip::GetLength() const { return static_cast<double>(GetSamples()) / GetSampleRate(); }

int AudioClip::GetSamples() const { return _sound->GetFrames(); }

int AudioClip::GetSampleRate() const { return _sound->GetSampleRate(); }

void AudioClip::Decode(std::string bytes) {
  // The clip may be gone when a posted report runs, hence the test.
  const auto report = [clip = Ref(this)] {
    if (clip) clip->ReportDamage("a stretch of it can't be decoded");
  };
  _sound = std::make_shared<OggSound>(std::move(bytes), [report] { Post(report); });
}

bool AudioClip::UseStandIn() {
  _sound = GetStandInSound();
  return true;
}

REGISTER(AudioClip)

}  // namespace Engine
