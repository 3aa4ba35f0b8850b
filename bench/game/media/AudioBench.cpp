#include <benchmark/benchmark.h>

#include "engine/audio/AudioListener.h"
#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/math/Random.h"
#include "engine/scene/Transform.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"

namespace AudioBench {

using namespace Corvane;
using namespace Corvane::World;

/// A second of noise that loops at a pitch of its own.
Ref<AudioEventData> DefineNoise(int channels) {
  std::vector<float> samples(44100 * channels);
  for (float& sample : samples) sample = Random::Range(-0.05f, 0.05f);

  Ref<AudioEventData> data = MakeAsset<AudioEventData>();
  data->AudioDefinitions.Add({});
  data->AudioDefinitions[0].ClipReference = AudioClip::Create(samples, channels, 44100);
  data->LoopMode = ELoopMode::LoopSingle;
  data->Pitch = {0.9f, 1.1f};
  return data;
}

/// A whole frame with 60 of the pool's 512 instances sounding, a tenth of them in stereo. With a tap every sample is
/// mixed inside the frame, which a device does on its own thread.
void SixtyVoices(benchmark::State& state, bool isTapped) {
  Clock::UseVirtual({});
  AudioManager::Init(512);
  Ref<SceneObject> ears = SceneObject::Create("Ears");
  if (isTapped) {
    ears->AddComponent<AudioListener>()->SetTap([](auto samples, int) { benchmark::DoNotOptimize(samples[0]); });
  }
  for (int i = 0; i < 60; ++i) AudioManager::PlayOneShot(DefineNoise(i % 10 ? 1 : 2), ears->GetTransform());

  for (auto _ : state) {
    AudioManager::Update();
    Frame::Run();
  }
  Frame::Reset();
}
BENCHMARK_CAPTURE(SixtyVoices, Mixed, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SixtyVoices, Unheard, false)->Unit(benchmark::kMillisecond);

}  // namespace AudioBench
